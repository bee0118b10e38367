#pragma once

#include "filedialog/panes/DriveNoticePage.h"

// Invites people to sign in who have opened the cloud drive without.
class CORVANE_EXPORT KNotLoginWidget : public DriveNoticePage
{
    Q_OBJECT

public:
    explicit KNotLoginWidget(QWidget* parent = nullptr);

private:
    void onLoginBtnClicked();
};
