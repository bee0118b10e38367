#pragma once

#include "filedialog/panes/DriveNoticePage.h"

// Tells the user that this system can't show the cloud drive, and offers help.
class CORVANE_EXPORT KReinstallGuideWidget : public DriveNoticePage
{
    Q_OBJECT

public:
    explicit KReinstallGuideWidget(QWidget* parent = nullptr);

    void setPersonalDrive(bool isPersonal);

private:
    void onReinstallGuideBtnClicked();
};
