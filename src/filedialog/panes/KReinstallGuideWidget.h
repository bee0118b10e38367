#pragma once

#include "filedialog/panes/DriveNoticePage.h"

// Says that the system can't show the cloud drive, and leads to what helps.
class CORVANE_EXPORT KReinstallGuideWidget : public DriveNoticePage
{
    Q_OBJECT

public:
    explicit KReinstallGuideWidget(QWidget* parent = nullptr);

    void setPersonalDrive(bool isPersonal);

private:
    void onReinstallGuideBtnClicked();
};
