#pragma once

#include "apps/loading/KAppLoadFailedWidget.h"

// The notice as a window that closes and deletes itself three seconds after it shows.
class CORVANE_EXPORT KAppLoadFailedWindow : public KAppLoadFailedWidget
{
    Q_OBJECT

public:
    explicit KAppLoadFailedWindow(QWidget* parent = nullptr);
    KAppLoadFailedWindow(QWidget* parent, const QString& appName);
    ~KAppLoadFailedWindow() override;

    void setContentText(const QString& text);

protected:
    void showEvent(QShowEvent* event) override;
    void timerEvent(QTimerEvent* event) override;
};

// Shows the notice without an app's name. Always true.
CORVANE_EXPORT bool runAppWindowTip();
