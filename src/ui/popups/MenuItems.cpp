#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuActionBase.h"

#include <QKeyEvent>
#include <QMenuBar>
#include <QScreen>
#include <QShowEvent>
#include <QStyleOptionMenuItem>

#include <private/qmenu_p.h>
#include <qpa/qplatformtheme.h>

// Functions for all items that consist of widgets.

namespace {

QMenu* openerOf(QMenu* menu)
{
    return qobject_cast<QMenu*>(QMenuPrivate::get(menu)->causedPopup.widget);
}

// Makes the action the result of each exec() that is running for the menu or for those from which it was
// opened. Returns false if there is none.
bool setExecResult(QMenu* menu, QAction* action)
{
    bool isRunning = false;
    for (; menu; menu = openerOf(menu)) {
        QMenuPrivate* const state = QMenuPrivate::get(menu);
        if (!state->eventLoop)
            continue;
        state->syncAction = action;
        isRunning = true;
    }
    return isRunning;
}

// The menus and the menu bar that report a choice, beginning with the nearest.
using Reporters = QVector<QPointer<QWidget>>;

// Returns the menu, those from which it was opened, and their menu bar. Menus that have closed are followed
// by their parents.
Reporters reportersOf(QMenu* menu)
{
    Reporters reporters;
    while (menu) {
        reporters.append(menu);
        QWidget* const opener = QMenuPrivate::get(menu)->causedPopup.widget;
        QWidget* const above = opener ? opener : menu->parentWidget();
        menu = qobject_cast<QMenu*>(above);
        if (qobject_cast<QMenuBar*>(above))
            reporters.append(above);
    }
    return reporters;
}

// Emits triggered() from each reporter, until the action is deleted.
void report(const Reporters& reporters, const QPointer<QAction>& action)
{
    for (const QPointer<QWidget>& reporter : reporters) {
        if (!action)
            return;
        if (auto* const menu = qobject_cast<QMenu*>(reporter))
            Q_EMIT menu->triggered(action);
        else if (auto* const bar = qobject_cast<QMenuBar*>(reporter))
            Q_EMIT bar->triggered(action);
    }
}

// Triggers the action. Each of the reporters emits triggered(), even if it has closed, as with QMenu's own
// entries.
void triggerFor(const Reporters& reporters, QAction* action)
{
    const QPointer<QAction> alive = action;
    Reporters silent = reporters;
    {
        QObject watch;
        for (const QPointer<QWidget>& reporter : reporters) {
            const auto onTriggered = [&silent, reporter, action](const QAction* triggered) {
                if (triggered == action)
                    silent.removeOne(reporter);
            };
            if (auto* const menu = qobject_cast<QMenu*>(reporter))
                QObject::connect(menu, &QMenu::triggered, &watch, onTriggered);
            else if (auto* const bar = qobject_cast<QMenuBar*>(reporter))
                QObject::connect(bar, &QMenuBar::triggered, &watch, onTriggered);
        }
        if (!kuiutil::triggerEnabled(action))
            return;
    }
    report(silent, alive);
}

} // namespace

QString NuvoMenu::actionItemThemeClass(const QString& custom, const QWidget* widget)
{
    if (!custom.isEmpty())
        return custom;
    NuvoMenu* const menu = relatedMenu(widget);
    if (!menu)
        return defaultMenuItemTheme();
    return menu->getThemeClassName().isEmpty() ? QString() : menu->getMenuItemTheme();
}

void NuvoMenu::reportTriggered(QAction* action)
{
    report(reportersOf(this), action);
}

QString NuvoMenuActionBase::autoSpyName(const QObject* object, const QString& suffix)
{
    if (suffix.isEmpty())
        return QStringLiteral("undefined");
    if (!object)
        return suffix;
    QString name = object->property("qtspyName").toString();
    if (name.isEmpty())
        name = object->objectName();
    return (name.isEmpty() ? QString(object->metaObject()->className()) : name) + suffix;
}

void NuvoMenuActionBase::actionWidgetSizeHint(const QWidget* widget, QMargins* margins, QSize* iconSize,
                                              int* spacing, bool singleLine)
{
    if (!widget)
        return;
    *margins = Scaling::dpiScaledMargins(8, 4, 8, 4);
    *iconSize = Scaling::dpiScaledSize(16, 16);
    *spacing = scaled(8);
    const NuvoStyle* const style = sizingStyle(widget->style());

    QStyleOptionMenuItem option;
    option.initFrom(widget);
    const auto metric = [&](QStyle::PixelMetric which) { return style->pixelMetric(which, &option, widget); };
    const int vertical = metric(NuvoStyle::PM_MenuItemVMargin);
    const int horizontal = metric(NuvoStyle::PM_MenuItemHPadding);
    const QMargins item = style->marginsMetric(NuvoStyle::MenuItem, &option, NuvoMenu::relatedMenu(widget));
    if (singleLine) {
        QMargins line = style->marginsMetric(NuvoStyle::MenuActionWidget, &option, widget);
        const int missing = metric(NuvoStyle::PM_MenuTitleHeight) - widget->fontMetrics().height();
        if (missing > 0)
            line += QMargins(0, missing / 2, 0, missing - missing / 2);
        *margins = line + QMargins(horizontal, vertical, horizontal, vertical);
    } else {
        *margins = QMargins(item.left() + horizontal, vertical, item.right() + horizontal, vertical);
    }
    const int icon = metric(QStyle::PM_SmallIconSize);
    *iconSize = QSize(icon, icon);
    *spacing =
        metric(NuvoStyle::PM_MenuTextOffset) + widget->property("item-text-offset").toInt() + item.right();
}

QColor NuvoMenuActionBase::defaultHoverMaskColor()
{
    static const QColor color("#0D0D0D0D");
    return color;
}

QString NuvoMenuActionBase::plainText(const QAction* action)
{
    return QPlatformTheme::removeMnemonics(action->text());
}

bool NuvoMenuActionBase::triggerAndClose(QAction* action, const QWidget* widget, bool hideMenu)
{
    if (!action)
        return false;
    const QPointer<NuvoMenu> menu = NuvoMenu::relatedMenu(widget);
    if (widget && !menu)
        return true;
    if (!menu || !menu->isVisible()) {
        kuiutil::triggerEnabled(action);
        return true;
    }
    if (!action->isEnabled())
        return true;

    // The menus forget from where they were opened when they close.
    const auto trigger = [action, reporters = reportersOf(menu)] { triggerFor(reporters, action); };
    if (setExecResult(menu, action) || menu->testAttribute(Qt::WA_DeleteOnClose))
        trigger();
    else
        QMetaObject::invokeMethod(action, trigger, Qt::QueuedConnection);
    if (menu && hideMenu)
        closeMenus(menu);
    return true;
}

void NuvoMenuActionBase::closeMenus(const QWidget* widget)
{
    QPointer<QMenu> menu = NuvoMenu::relatedMenu(widget);
    while (menu) {
        const QPointer<QMenu> opener = openerOf(menu);
        menu->hide();
        menu = opener;
    }
}

void NuvoMenuActionBase::refreshMenu(QMenu* menu)
{
    if (!menu || !menu->isVisible() || !QMenuPrivate::get(menu)->currentAction)
        return;
    // With a current item, the menu would open its sub-menu again.
    const QPointer<QMenu> alive = menu;
    const QPointer<QAction> current = std::exchange(QMenuPrivate::get(menu)->currentAction, nullptr);
    QShowEvent event;
    QCoreApplication::sendEvent(menu, &event);
    if (alive && alive->isVisible() && current)
        QMenuPrivate::get(menu)->currentAction = current;
}

bool NuvoMenuActionBase::staysHighlighted(const QWidget* widget, const QAction* item, bool isCurrent)
{
    bool stays = widget->rect().contains(widget->mapFromGlobal(QCursor::pos()));
    auto* const menu = qobject_cast<QMenu*>(item->parentWidget());
    if (!menu)
        return stays;
    stays |= isCurrent && menu->activeAction() == item;
    if (stays && widget->underMouse())
        refreshMenu(menu);
    return stays;
}

bool NuvoMenuActionBase::selectFirstEntry(QMenu* menu)
{
    if (!menu || !menu->isVisible() || menu->activeAction())
        return false;
    QCoreApplication::postEvent(menu, new QKeyEvent(QEvent::KeyPress, Qt::Key_Tab, Qt::NoModifier));
    return true;
}

void NuvoMenuActionBase::popupBeside(QMenu* menu, const QWidget* widget)
{
    menu->ensurePolished();
    const QMargins shadow = effectMargins(menu).value_or(QMargins());
    const int width = menu->sizeHint().width() - shadow.left() - shadow.right();
    int gap = 1;
    int rise = 0;
    const NuvoStyle* const toolkit = sizingStyle(widget->style());
    QStyleOptionMenuItem option;
    option.initFrom(widget);
    gap += toolkit->pixelMetric(NuvoStyle::PM_MenuItemHPadding, &option, widget);
    rise = toolkit->marginsMetric(NuvoStyle::MenuPanel, &option, widget).top();
    const QRect button(widget->mapToGlobal(QPoint()), widget->size());
    const QRect screen = widget->screen()->availableGeometry();
    const int right = button.right() + gap;
    const int left = button.left() - gap - width + 1;
    const bool isLeft = widget->isRightToLeft() ? left >= screen.left() : right + width - 1 > screen.right();
    // Makes QMenu report the choice to the menu above and close it.
    QMenuPrivate::get(menu)->causedPopup.widget = NuvoMenu::relatedMenu(widget);
    menu->popup(QPoint((isLeft ? left : right) - shadow.left(), button.top() - rise - shadow.top()));
}
