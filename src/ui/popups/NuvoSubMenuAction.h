#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidgetAction>

#include <memory>

// An item that opens a menu of its entries. Where only one entry is to be seen, the item can stand for that
// one instead; without any it isn't to be seen itself.
class CORVANE_EXPORT NuvoSubMenuAction : public QWidgetAction
{
    Q_OBJECT

public:
    // A single entry gets a menu too when that is allowed.
    NuvoSubMenuAction(QWidget* parent, bool allowDisplaySingleSubItem);
    ~NuvoSubMenuAction() override;

    // Once. The item shows the icon and the text of the main action.
    void addSubActions(const QAction* mainAction, const QList<QAction*>& subActions);
    QList<QPointer<QAction>> getSubMenuActionList() const;
    bool isSingleSubActionVisible() const;
    bool allowDisplaySingleSubItem() const;

    QString getMenuItemTheme() const;
    // For an item that is made afterwards.
    void applyCustomMenuItemTheme(const QString& themeClass);
    // Around the whole line; none before it is made.
    QMargins contentsMargins() const;
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);

    void resetHoverStatus(bool hovered);
    bool underActivation() const;
    // Chooses the entry that the item stands for. False leaves the key to the menu.
    bool respondToTriggerOperation();

Q_SIGNALS:
    void sigMouseHover();
    void sigMouseLeave();
    void sigSubMenuVisibilityChanged(bool visible);
    // Emitted for an entry that has no menu to report it.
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
