#pragma once

#include "filedialog/panes/DriveNoticePage.h"

// Asks the user to sign in when they open the cloud drive.
class CORVANE_EXPORT KNotLoginWidget : public DriveNoticePage
{
    Q_OBJECT

public:
    explicit KNotLoginWidget(QWidget* parent = nullptr);

private:
    void onLoginBtnClicked();
};
