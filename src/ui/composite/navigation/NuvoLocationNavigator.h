#pragma once

#include "ui/controls/NuvoWidget.h"

// Shows a path as a row of buttons, from the computer or a root to the current folder. Folders that don't fit
// are in a menu at the front. In a path of this computer, the folders are separated by "/". Others, such as
// those in a cloud, consist of names and IDs that are separated by "\".
class CORVANE_EXPORT NuvoLocationNavigator : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(QString currentPath READ currentPath WRITE setCurrentPath)
    Q_PROPERTY(QString pathRoot READ pathRoot WRITE setPathRoot)
    Q_PROPERTY(QString rootPrefixName READ rootPrefixName WRITE setRootPrefixName)
    Q_PROPERTY(QString localPCName READ localPCName WRITE setLocalPCName)

public:
    explicit NuvoLocationNavigator(QWidget* parent = nullptr);
    ~NuvoLocationNavigator() override;

    QString currentPath() const;
    void setCurrentPath(const QString& path);
    // Sets a path with the IDs of its folders. If `path` has more names than idPath has IDs, one of the
    // folders has a name that contains "\".
    void setPath(const QString& path, const QString& idPath);

    // Returns the root. The root and the folders above it aren't shown.
    QString pathRoot() const;
    void setPathRoot(const QString& root);
    // Returns the name that is shown for the computer's root folder.
    QString rootPrefixName() const;
    void setRootPrefixName(const QString& name);
    QString localPCName() const;
    void setLocalPCName(const QString& name);

    // Shows as many folders as fit into `width`.
    void organize(int width);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

Q_SIGNALS:
    // Emitted when the user chooses a folder. `id` is empty for folders of this computer. For the computer
    // itself, `path` is also empty.
    void sigNavigationRequested(const QString& path, const QString& id);
    // Emitted when the user clicks the empty place after the path.
    void sigFullEditRequested();

protected:
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onNavItemBtnClicked();
    void onShowExtendNavItems();
    void onExtendedMenuTriggered(QAction* action);
    void onTailSpaceClicked();
    void onDelayOrganizing();

private:
    void readPath();

    class Private;
    const std::unique_ptr<Private> d;
};
