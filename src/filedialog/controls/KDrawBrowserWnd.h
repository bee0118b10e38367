#pragma once

#include "ui/windows/NuvoDialog.h"

class KDrawButton;
class QFileSystemModel;
class QTreeView;

// A small dialog for choosing a folder from the tree of all folders, where one can be made, too.
class CORVANE_EXPORT KDrawBrowserWnd : public NuvoDialog
{
    Q_OBJECT

public:
    explicit KDrawBrowserWnd(QWidget* owner);

    // The chosen folder; empty when the person gives up.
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
