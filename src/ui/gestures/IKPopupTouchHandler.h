#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidget>

// Whoever shows a popup can find here who answers for its touches.
class CORVANE_EXPORT IKPopupTouchHandler
{
public:
    // The popup names it once control is back in the event loop, and as long as it lives.
    explicit IKPopupTouchHandler(QWidget* popup);
    virtual ~IKPopupTouchHandler();
    Q_DISABLE_COPY(IKPopupTouchHandler)

    virtual void handlePopupTouch() = 0;

    static IKPopupTouchHandler* get(QWidget* widget);

private:
    const QPointer<QWidget> m_popup;
    QObject m_naming;
};
