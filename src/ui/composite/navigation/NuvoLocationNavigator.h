#pragma once

#include "ui/controls/NuvoWidget.h"

// Shows a path as a row of buttons, from the computer or a root to the current folder. Folders for which
// there is no room wait in a menu at the front. A path is one of this computer, with "/", or one of names
// with identifiers beside them, as of folders in a cloud, both separated by "\".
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
    // With identifiers, a name may itself contain "\": there are more names than identifiers then.
    void setPath(const QString& path, const QString& idPath);

    // What lies above isn't shown, nor the root itself.
    QString pathRoot() const;
    void setPathRoot(const QString& root);
    // What the computer's root and the computer are called.
    QString rootPrefixName() const;
    void setRootPrefixName(const QString& name);
    QString localPCName() const;
    void setLocalPCName(const QString& name);

    // Shows as many folders as fit.
    void organize(int width);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

Q_SIGNALS:
    // The identifier is empty for paths of this computer; both are for the computer itself.
    void sigNavigationRequested(const QString& path, const QString& id);
    // The place behind the path was clicked.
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
