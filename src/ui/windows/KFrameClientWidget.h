#pragma once

#include "ui/windows/KFrameWidget.h"

#include <QPointer>

class KFrameWindow;

// The widget below the title bar of a frame window.
class CORVANE_EXPORT KFrameClientWidget : public KFrameWidget
{
    Q_OBJECT

public:
    KFrameClientWidget(QWidget* parent, KFrameWindow* window);
    ~KFrameClientWidget() override;

protected:
    // Returns null if the window has been deleted.
    KFrameWindow* mainwindow() const;

private:
    const QPointer<KFrameWindow> m_window;
};
