#pragma once

#include "apps/loading/KAppLoadFailedWidget.h"

// A window with the message that an app couldn't be loaded. Closes and deletes itself three seconds after it
// is shown.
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

// Shows the message without an app's name. Always returns true.
CORVANE_EXPORT bool runAppWindowTip();
