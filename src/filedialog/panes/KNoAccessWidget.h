#pragma once

#include "filedialog/FileDialogCloud.h"
#include "filedialog/panes/DriveNoticePage.h"

class NuvoAvatarWidget;

// Tells the user that a folder of the cloud drive belongs to another of their accounts, and to which one.
class CORVANE_EXPORT KNoAccessWidget : public DriveNoticePage
{
    Q_OBJECT

public:
    explicit KNoAccessWidget(QWidget* parent = nullptr);

    void setAccount(const FileDialogAccount& account);

private:
    NuvoAvatarWidget* const m_avatar;
    QWidget* m_badge; // visible for accounts of a company
    NuvoLabel* const m_nickName;
    NuvoLabel* const m_accountLine;
};
