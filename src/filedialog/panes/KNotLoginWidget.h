#pragma once

#include "filedialog/panes/DriveNoticePage.h"

// Asks users to sign in who have opened the cloud drive.
class CORVANE_EXPORT KNotLoginWidget : public DriveNoticePage
{
    Q_OBJECT

public:
    explicit KNotLoginWidget(QWidget* parent = nullptr);

private:
    void onLoginBtnClicked();
};
