#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidgetAction>

#include <memory>

// A menu item that opens a sub-menu. If only one entry of the sub-menu is visible, the item can represent
// that entry instead. Without visible entries, the item is hidden.
class CORVANE_EXPORT NuvoSubMenuAction : public QWidgetAction
{
    Q_OBJECT

public:
    // If allowDisplaySingleSubItem is set, even a single entry is in a sub-menu.
    NuvoSubMenuAction(QWidget* parent, bool allowDisplaySingleSubItem);
    ~NuvoSubMenuAction() override;

    // Creates the item and its sub-menu. Call only once. The item has the icon and text of mainAction.
    void addSubActions(const QAction* mainAction, const QList<QAction*>& subActions);
    QList<QPointer<QAction>> getSubMenuActionList() const;
    bool isSingleSubActionVisible() const;
    bool allowDisplaySingleSubItem() const;

    QString getMenuItemTheme() const;
    // Sets the theme class of the items. Call before addSubActions().
    void applyCustomMenuItemTheme(const QString& themeClass);
    // Returns the margins around the item. Null before the item has been created.
    QMargins contentsMargins() const;
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);

    void resetHoverStatus(bool hovered);
    bool underActivation() const;
    // Triggers the entry that the item represents. Returns false if the menu must handle the key.
    bool respondToTriggerOperation();

Q_SIGNALS:
    void sigMouseHover();
    void sigMouseLeave();
    void sigSubMenuVisibilityChanged(bool visible);
    // Emitted when the user chooses an entry that isn't in a sub-menu.
    void sigActionTriggered(QAction* action);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

protected Q_SLOTS:
    void onMenuActionHovered(QAction* action);
    void onMenuHoverStateChanged(QAction* from, QAction* to);
    void onMenuAboutToShow(bool iconSpace);
    void onActionBtnClicked();

private Q_SLOTS:
    void onActionChanged();
    void trigger();
    void respondToSubMenuHidden();

private:
    void buildArrowItem(const QAction* mainAction, const QString& themeClass);
    void buildSubMenu();
    void buildEntryButton(const QString& themeClass);
    void followEntries();
    QAction* visibleEntry() const;
    int visibleEntryCount() const;
    bool isSingleForm() const;

    class Private;
    const std::unique_ptr<Private> d;
};
