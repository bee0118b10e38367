#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidget>

// The object that handles touches for a popup.
class CORVANE_EXPORT IKPopupTouchHandler
{
public:
    // Registers the handler with the popup on the next pass of the event loop. It is unregistered when it is
    // deleted.
    explicit IKPopupTouchHandler(QWidget* popup);
    virtual ~IKPopupTouchHandler();
    Q_DISABLE_COPY(IKPopupTouchHandler)

    virtual void handlePopupTouch() = 0;

    // Returns the popup's handler, or null if it has none.
    static IKPopupTouchHandler* get(QWidget* widget);

private:
    const QPointer<QWidget> m_popup;
    QObject m_naming;
};
