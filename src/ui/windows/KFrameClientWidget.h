#pragma once

#include "ui/windows/KFrameWidget.h"

#include <QPointer>

class KFrameWindow;

// What a frame window shows below its title bar.
class CORVANE_EXPORT KFrameClientWidget : public KFrameWidget
{
    Q_OBJECT

public:
    KFrameClientWidget(QWidget* parent, KFrameWindow* window);
    ~KFrameClientWidget() override;

protected:
    // Null once it is gone.
    KFrameWindow* mainwindow() const;

private:
    const QPointer<KFrameWindow> m_window;
};
