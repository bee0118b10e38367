#pragma once

#include "ui/windows/NuvoDialog.h"

class KDrawButton;
class QFileSystemModel;
class QTreeView;

// A small dialog in which the user chooses a folder from a tree, or creates one.
class CORVANE_EXPORT KDrawBrowserWnd : public NuvoDialog
{
    Q_OBJECT

public:
    explicit KDrawBrowserWnd(QWidget* owner);

    // Shows the dialog until it is closed. Returns the chosen folder, or an empty string if the user cancels.
    static QString browse(QWidget* owner, const QString& folder = QString());

    QString folder() const;
    void setFolder(const QString& path);

private:
    void createFolder();

    QFileSystemModel* const m_folders;
    QTreeView* const m_tree;
    KDrawButton* const m_newFolder;
    KDrawButton* const m_ok;
};
