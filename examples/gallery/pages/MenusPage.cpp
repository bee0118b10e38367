/*
 * Fills a menu through three functions, one for each group of items, and creates it twice with
 * createMenu, so that both copies have the same content. createPage attaches one copy to a button
 * and shows the text of the chosen action beside it. openMenu turns the other copy into an
 * ordinary child widget inside a MenuPlace, which highlights an entry whenever it is shown.
 * Actions belong to the menu or to the item that contains them, so deleting the menu deletes them
 * too.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoCompositeMenuAction.h"
#include "ui/popups/NuvoGroupMenuAction.h"
#include "ui/popups/NuvoSpacingMenuAction.h"
#include "ui/popups/NuvoSplitMenuAction.h"
#include "ui/popups/NuvoSubMenu.h"
#include "ui/popups/NuvoSubMenuAction.h"
#include "ui/popups/NuvoTitleMenuAction.h"
#include "ui/theme/NuvoSkin.h"

#include <QActionGroup>

// Shows a menu with every kind of item, as a real menu and as an image.

namespace {

// Without an icon name, the action gets a null icon and loadIcon isn't called.
QAction* action(QObject* owner, const QString& text, const QString& icon = QString())
{
    return new QAction(icon.isEmpty() ? QIcon() : KDrawHelper::loadIcon(icon), text, owner);
}

QList<QAction*> actions(QObject* owner, const QStringList& texts)
{
    QList<QAction*> list;
    for (const QString& text : texts)
        list.append(action(owner, text));
    return list;
}

void addOrdinaryItems(NuvoMenu* menu)
{
    // This title has index 0 and the search item index 1. MenuPlace highlights index 1, so an item
    // inserted before them would move the highlight.
    menu->addAction(new NuvoTitleMenuAction(menu, "Ordinary items"));
    QAction* const search = action(menu, "&Search", "combobox_stroke_search");
    search->setShortcut(QKeySequence::Find);
    menu->addAction(search);
    QAction* const ruler = action(menu, "&Ruler");
    ruler->setCheckable(true);
    ruler->setChecked(true);
    menu->addAction(ruler);
    QAction* const paste = action(menu, "&Paste");
    paste->setEnabled(false);
    menu->addAction(paste);
    auto* const subMenu = new NuvoSubMenu(menu);
    subMenu->setTitle("&Export");
    subMenu->addActions(actions(subMenu, {"As a &picture", "As &text"}));
    menu->addMenu(subMenu);
    menu->addSeparator();
}

void addButtonRows(NuvoMenu* menu)
{
    menu->addAction(new NuvoTitleMenuAction(menu, "Items with buttons"));
    auto* const alignment = new NuvoGroupMenuAction(menu);
    // An action group is exclusive unless told otherwise, so choosing one size unchecks the
    // others.
    auto* const choice = new QActionGroup(alignment);
    for (const auto& [text, icon] : {std::pair("Smaller", "button_stroke_minus"),
                                     std::pair("As large as the page", "combobox_stroke_search"),
                                     std::pair("Larger", "button_stroke_plus")}) {
        // The group returns the same action that it was given, so this makes the new action
        // checkable.
        QAction* const size = choice->addAction(action(choice, text, icon));
        size->setCheckable(true);
    }
    // Index 1 is "As large as the page". The actions have to be checkable by now, because
    // setChecked has no effect on others.
    choice->actions().at(1)->setChecked(true);
    alignment->addGroupActions(choice->actions(), Qt::AlignLeft);
    menu->addAction(alignment);

    auto* const split = new NuvoSplitMenuAction(menu);
    QAction* const more = action(split, "Recent files");
    // A menu needs a widget as its parent, so the outer menu owns this one and not the split
    // action, which is no widget.
    auto* const recent = new NuvoSubMenu(menu);
    recent->addActions(actions(recent, {"Letter to the council", "Minutes"}));
    more->setMenu(recent);
    split->addSplitActions(action(split, "Open", "combobox_stroke_search"), {more});
    menu->addAction(split);

    auto* const subMenu = new NuvoSubMenuAction(menu, false);
    subMenu->addSubActions(action(subMenu, "Insert"), actions(subMenu, {"Picture", "Table"}));
    menu->addAction(subMenu);
    menu->addAction(new NuvoSpacingMenuAction(menu, -1));
}

// The item is already in the menu when it is returned, so callers only add details to it. Without
// `more`, its list of further actions is empty.
NuvoCompositeMenuAction* addRichItem(NuvoMenu* menu, const QString& text, const QStringList& more = {})
{
    auto* const item = new NuvoCompositeMenuAction(menu);
    item->addSplitActions(action(item, text), actions(item, more));
    menu->addAction(item);
    return item;
}

void addRichItems(NuvoMenu* menu)
{
    menu->addAction(new NuvoTitleMenuAction(menu, "Items with details"));
    NuvoCompositeMenuAction* const marks = addRichItem(menu, "Show marks");
    marks->setActionCheckedEnabled(true);
    marks->setActionCheckStatus(true);
    marks->setActionCheckStayMode(true);
    marks->setActionHintText("Stays open");
    NuvoCompositeMenuAction* const backup = addRichItem(menu, "Save as you type");
    backup->setActionBottomHintText("Every change, immediately");
    backup->setActionSwitchEnabled(true);
    backup->setActionSwitchStatus(true);
    NuvoCompositeMenuAction* const share = addRichItem(menu, "Share", {"With a link", "By mail"});
    share->setActionIcon(KDrawHelper::loadIcon("format_fill_vek"));
    share->setActionHintIcon(KDrawHelper::loadIcon("combobox_stroke_search"));
    share->setActionHintToolTip("Who can see it");
}

NuvoMenu* createMenu(QWidget* parent)
{
    auto* const menu = new NuvoMenu(parent, NuvoMenu::EffectDropShadow);
    addOrdinaryItems(menu);
    addButtonRows(menu);
    addRichItems(menu);
    return menu;
}

// Keeps a menu in one column. Qt would break it into several where the screen is lower than the menu.
class OneColumnStyle : public NuvoStyle
{
public:
    // A nonzero answer to this one hint makes QMenu scroll instead of starting another column. The
    // other hints go to NuvoStyle unchanged.
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* returnData) const override
    {
        return hint == SH_Menu_Scrollable ? 1 : NuvoStyle::styleHint(hint, option, widget, returnData);
    }
};

// Shows its menu as if the mouse were over the first entry.
class MenuPlace : public QWidget
{
public:
    // The base class is complete before the member is initialized, so the menu can already take
    // this widget as its parent and is deleted with it.
    MenuPlace()
        : menu(createMenu(this))
    {}

    NuvoMenu* const menu;

protected:
    // A menu forgets the entry when it is hidden.
    void showEvent(QShowEvent*) override { menu->setActiveAction(menu->actions().at(1)); }
};

// Returns the menu as a part of the page, which can't be used.
QWidget* openMenu()
{
    auto* const place = new MenuPlace;
    auto* const layout = new QVBoxLayout(place);
    NuvoMenu* const menu = place->menu;
    menu->ensurePolished();
    // A menu is a popup window by default. As a plain widget, it can be placed by the layout.
    // Changing the flags of a window hides it, so show() has to follow below.
    menu->setWindowFlags(Qt::Widget);
    auto* const style = new OneColumnStyle;
    // setStyle doesn't take ownership, so the menu becomes the style's parent and deletes it.
    style->setParent(menu);
    menu->setStyle(style);
    menu->setAttribute(Qt::WA_TransparentForMouseEvents);
    // findChildren doesn't return the menu itself, so the menu gets its own call after the loop.
    // Without both, Tab could still reach the picture, although it ignores the mouse.
    for (QWidget* const part : menu->findChildren<QWidget*>())
        part->setFocusPolicy(Qt::NoFocus);
    menu->setFocusPolicy(Qt::NoFocus);
    layout->addWidget(menu, 0, Qt::AlignTop | Qt::AlignLeft);
    // QMenu emits this signal when it pops up, which doesn't happen to an embedded menu. Whatever
    // prepares the menu in response to the signal would otherwise not run.
    Q_EMIT static_cast<QMenu*>(menu)->aboutToShow();
    // The menu keeps the size that it asks for, even if the layout has more room.
    menu->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    menu->show();
    // Without this event, a menu keeps the heights of its items when the text size changes. Queued, because
    // its widgets get their new sizes after this signal.
    QObject::connect(
        KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, menu,
        [menu] {
            // sendEvent returns after the event has been handled, so the event can live on the
            // stack. The menu is the context of the connection, so no call arrives after its
            // deletion.
            QEvent change(QEvent::StyleChange);
            QApplication::sendEvent(menu, &change);
        },
        Qt::QueuedConnection);
    return place;
}

QWidget* createPage()
{
    auto* const page = new QWidget;
    auto* const layout = new QHBoxLayout(page);
    auto* const open = new NuvoButton("&Menu");
    open->setArrowType(Qt::DownArrow);
    // The page owns this menu. It is separate from the one in openMenu, which has its own parent
    // and changed window flags.
    NuvoMenu* const menu = createMenu(page);
    open->setMenu(menu);
    auto* const chosen = new NuvoLabel("Nothing chosen yet");
    QObject::connect(menu, &QMenu::triggered, chosen, [chosen](const QAction* action) {
        chosen->setText(NuvoMenuActionBase::plainText(action));
    });
    layout->addWidget(group("Opens a menu", {open, chosen}));
    layout->addWidget(group("Every kind of item", {openMenu()}), 1);
    return page;
}

const Page page(PageGroup::Popups, "menus", "Menus", "For buttons and menu bars, with switches and explanations",
                "NuvoMenu and its actions", createPage);

} // namespace
