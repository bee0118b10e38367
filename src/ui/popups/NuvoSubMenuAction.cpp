#include "ui/popups/NuvoSubMenuAction.h"

#include "core/kuiutil.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/MenuArrow.h"
#include "ui/popups/NuvoMenuActionBase.h"
#include "ui/popups/NuvoSplitActionBtnWidget.h"
#include "ui/popups/NuvoSubMenu.h"
#include "ui/popups/NuvoSubMenuActionWidget.h"

#include <QHBoxLayout>
#include <QKeyEvent>

class NuvoSubMenuAction::Private
{
public:
    NuvoContentLabel* label = nullptr;
    QWidget* arrowItem = nullptr;
    QHBoxLayout* row = nullptr;
    QPointer<NuvoSubMenuActionWidget> widget;
    QPointer<NuvoSubMenu> subMenu;
    NuvoSplitActionBtnWidget* entryButton = nullptr;
    QList<QPointer<QAction>> entries;
    QMargins margins = Scaling::dpiScaledMargins(8, 4, 8, 4);
    QSize iconSize;
    int spacing = 0;
    QString itemTheme;
    QString title;
    bool allowsSingleEntry = false;
    bool isSingle = false;
};

NuvoSubMenuAction::NuvoSubMenuAction(QWidget* parent, bool allowDisplaySingleSubItem)
    : QWidgetAction(parent)
    , d(std::make_unique<Private>())
{
    d->allowsSingleEntry = allowDisplaySingleSubItem;
    // The item may also be triggered without the mouse, for example by a screen reader.
    connect(this, &QAction::triggered, this, &NuvoSubMenuAction::trigger);
    if (const auto* const menu = qobject_cast<NuvoMenu*>(parent)) {
        connect(menu, &QMenu::hovered, this, &NuvoSubMenuAction::onMenuActionHovered);
        connect(menu, &NuvoMenu::hoverChanged, this, &NuvoSubMenuAction::onMenuHoverStateChanged);
        connect(menu, &NuvoMenu::aboutToShow, this, &NuvoSubMenuAction::onMenuAboutToShow);
    }
}

NuvoSubMenuAction::~NuvoSubMenuAction()
{
    delete d->subMenu;
}

QString NuvoSubMenuAction::getMenuItemTheme() const
{
    return NuvoMenu::actionItemThemeClass(d->itemTheme, parentWidget());
}

void NuvoSubMenuAction::applyCustomMenuItemTheme(const QString& themeClass)
{
    if (!themeClass.isEmpty() && KDrawHelper::hasThemeClass(themeClass))
        d->itemTheme = themeClass;
}

QMargins NuvoSubMenuAction::contentsMargins() const
{
    return d->widget ? d->widget->contentsMargins() : QMargins();
}

void NuvoSubMenuAction::setContentsMargins(const QMargins& margins)
{
    if (d->widget)
        d->widget->setContentsMargins(margins);
}

void NuvoSubMenuAction::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

// Widgets.

void NuvoSubMenuAction::addSubActions(const QAction* mainAction, const QList<QAction*>& subActions)
{
    if (!parentWidget() || !mainAction || subActions.isEmpty() || d->widget)
        return;
    for (QAction* const entry : subActions)
        d->entries.append(entry);
    d->title = NuvoMenuActionBase::plainText(mainAction);
    const QString themeClass = getMenuItemTheme();
    NuvoMenuActionBase::actionWidgetSizeHint(parentWidget(), &d->margins, &d->iconSize, &d->spacing, false);

    d->widget = new NuvoSubMenuActionWidget(parentWidget());
    d->widget->setAttribute(Qt::WA_TranslucentBackground);
    d->widget->setProperty("themeClassName", themeClass);
    d->widget->setProperty("qtspyName", NuvoMenuActionBase::autoSpyName(this, "_actionContent"));
    if (const int radius = scaledHint(themeClass, "borderRadius", 4))
        d->widget->setRadius(radius);
    connect(d->widget, &NuvoSubMenuActionWidget::sigMouseHover, this, &NuvoSubMenuAction::sigMouseHover);
    connect(d->widget, &NuvoSubMenuActionWidget::sigMouseLeave, this, &NuvoSubMenuAction::sigMouseLeave);
    connect(d->widget, &NuvoSubMenuActionWidget::clicked, this, &QAction::trigger);
    connect(this, &NuvoSubMenuAction::sigSubMenuVisibilityChanged, d->widget,
            &NuvoSubMenuActionWidget::updateSubMenuVisibleFlag);
    d->widget->setAction(this);
    d->row = new QHBoxLayout(d->widget);
    d->row->setSpacing(0);

    if (d->allowsSingleEntry || subActions.size() > 1) {
        buildArrowItem(mainAction, themeClass);
        buildSubMenu();
    } else if (QAction* const entry = subActions.first()) {
        connect(entry, &QAction::triggered, this, [this, entry] { Q_EMIT sigActionTriggered(entry); });
    }
    buildEntryButton(themeClass);
    setDefaultWidget(d->widget);
    d->widget->installEventFilter(this);
    for (const QAction* const entry : subActions) {
        if (entry && !entry->isSeparator())
            connect(entry, &QAction::changed, this, &NuvoSubMenuAction::onActionChanged,
                    Qt::UniqueConnection);
    }
    followEntries();
}

void NuvoSubMenuAction::buildArrowItem(const QAction* mainAction, const QString& themeClass)
{
    d->arrowItem = new QWidget(d->widget);
    d->arrowItem->setProperty("qtspyName", NuvoMenuActionBase::autoSpyName(this, "_subMenu_arrowMenuItem"));
    d->arrowItem->setAttribute(Qt::WA_TranslucentBackground);
    d->arrowItem->setAttribute(Qt::WA_TransparentForMouseEvents);
    d->arrowItem->setMinimumWidth(scaled(100));
    auto* const row = new QHBoxLayout(d->arrowItem);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);

    d->label = new NuvoContentLabel(d->arrowItem);
    d->label->textLabel()->setTextFormat(Qt::PlainText);
    d->label->setIconSize(d->iconSize);
    d->label->setIcon(mainAction->icon());
    setProperty("menuItemIconFlag", !mainAction->icon().isNull());
    d->label->setText(d->title);
    d->label->setSpacing(d->spacing);
    d->label->applyThemeClass(themeClass);
    row->addWidget(d->label);
    row->addSpacerItem(new QSpacerItem(scaled(2), 0, QSizePolicy::Expanding, QSizePolicy::Preferred));

    auto* const arrow = new MenuArrow(d->arrowItem);
    arrow->setIconSize(d->iconSize);
    arrow->setIcon(themeClass.isEmpty() ? arrow->style()->standardIcon(QStyle::SP_MediaPlay)
                                        : KDrawHelper::loadIcon("menu_stroke_right_arrow", this));
    row->addWidget(arrow);
    d->row->addWidget(d->arrowItem, 0, Qt::AlignVCenter);
}

void NuvoSubMenuAction::buildSubMenu()
{
    d->subMenu = new NuvoSubMenu(parentWidget());
    for (QAction* const entry : d->entries) {
        if (entry)
            d->subMenu->addAction(entry);
    }
    d->subMenu->installEventFilter(this);
}

void NuvoSubMenuAction::buildEntryButton(const QString& themeClass)
{
    d->entryButton = new NuvoSplitActionBtnWidget(d->widget);
    d->entryButton->setProperty("qtspyName", NuvoMenuActionBase::autoSpyName(this, "_subMenu_subActionBtn"));
    d->entryButton->setThemeClass(themeClass);
    d->entryButton->setAttribute(Qt::WA_TranslucentBackground);
    d->entryButton->buildContent(d->entries.first(), d->margins, d->iconSize, d->spacing);
    d->entryButton->setHighlightEnabled(false);
    d->entryButton->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::MinimumExpanding);
    connect(d->entryButton, &NuvoSplitActionBtnWidget::sigMouseHover, d->widget,
            &NuvoSubMenuActionWidget::sigMouseHover);
    connect(d->entryButton, &NuvoSplitActionBtnWidget::clicked, this, &NuvoSubMenuAction::onActionBtnClicked);
    d->row->addWidget(d->entryButton);
}

// Entries.

QList<QPointer<QAction>> NuvoSubMenuAction::getSubMenuActionList() const
{
    return d->entries;
}

QAction* NuvoSubMenuAction::visibleEntry() const
{
    for (QAction* const entry : d->entries) {
        if (entry && entry->isVisible())
            return entry;
    }
    return nullptr;
}

int NuvoSubMenuAction::visibleEntryCount() const
{
    return int(std::count_if(d->entries.begin(), d->entries.end(),
                             [](const QAction* entry) { return entry && entry->isVisible(); }));
}

bool NuvoSubMenuAction::isSingleSubActionVisible() const
{
    return d->isSingle;
}

bool NuvoSubMenuAction::allowDisplaySingleSubItem() const
{
    return d->allowsSingleEntry;
}

bool NuvoSubMenuAction::isSingleForm() const
{
    return !d->arrowItem || (d->isSingle && !d->allowsSingleEntry);
}

void NuvoSubMenuAction::onActionChanged()
{
    followEntries();
}

void NuvoSubMenuAction::followEntries()
{
    const int count = visibleEntryCount();
    d->isSingle = count == 1;
    if (isVisible() != (count > 0)) {
        setVisible(count > 0);
        d->widget->setVisible(count > 0);
    }
    QAction* const entry = visibleEntry();
    if (!entry)
        return;
    const bool isSingleForm = this->isSingleForm();
    // The button represents the entry that is still visible.
    d->entryButton->setAction(entry);
    d->entryButton->setVisible(isSingleForm);
    if (isSingleForm)
        setProperty("menuItemIconFlag", !entry->icon().isNull());
    else
        setProperty("menuItemIconFlag", !d->label->icon().isNull());
    setEnabled(!isSingleForm || entry->isEnabled());
    if (d->arrowItem)
        d->arrowItem->setVisible(!isSingleForm);
    if (d->subMenu)
        setMenu(isSingleForm ? nullptr : d->subMenu.data());
    d->row->setContentsMargins(isSingleForm ? QMargins() : d->margins);
    setText(isSingleForm ? NuvoMenuActionBase::plainText(entry) : d->title);
    d->widget->adjustSize();
}

void NuvoSubMenuAction::onActionBtnClicked()
{
    NuvoMenuActionBase::triggerAndClose(d->entryButton->action(), parentWidget(), true);
}

void NuvoSubMenuAction::trigger()
{
    if (d->isSingle)
        kuiutil::triggerEnabled(visibleEntry());
}

bool NuvoSubMenuAction::respondToTriggerOperation()
{
    if (!d->isSingle || !d->entryButton || !d->entryButton->isVisible())
        return false;
    d->entryButton->press();
    return true;
}

// Highlight.

void NuvoSubMenuAction::resetHoverStatus(bool hovered)
{
    if (d->widget)
        d->widget->setActive(hovered);
}

bool NuvoSubMenuAction::underActivation() const
{
    return d->widget && d->widget->isEnabled() && d->widget->isActive();
}

void NuvoSubMenuAction::onMenuAboutToShow(bool iconSpace)
{
    if (d->label)
        d->label->setIconVisible(iconSpace);
    if (d->entryButton)
        d->entryButton->setIconSpace(iconSpace);
}

void NuvoSubMenuAction::onMenuActionHovered(QAction* action)
{
    // The menu also reports the entries.
    if (action)
        resetHoverStatus(action == this || d->entries.contains(action));
}

void NuvoSubMenuAction::onMenuHoverStateChanged(QAction* from, QAction* to)
{
    const bool concernsThis = to == this || (from == this && !to);
    if (!concernsThis || !d->widget || !from || !from->menu() || !from->menu()->isVisible())
        return;
    if (d->widget->rect().contains(d->widget->mapFromGlobal(QCursor::pos())))
        d->widget->setAttribute(Qt::WA_UnderMouse);
    from->menu()->hide();
}

void NuvoSubMenuAction::respondToSubMenuHidden()
{
    if (!d->widget)
        return;
    const bool isActive = NuvoMenuActionBase::staysHighlighted(d->widget, this);
    if (d->widget->setActive(isActive) && !isActive)
        Q_EMIT sigMouseLeave();
}

bool NuvoSubMenuAction::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->widget) {
        if (event->type() == QEvent::Show && !visibleEntry()) {
            event->ignore();
            setVisible(false);
            d->widget->hide();
            return true;
        }
    } else if (watched == d->subMenu) {
        if (event->type() == QEvent::Show) {
            Q_EMIT sigSubMenuVisibilityChanged(true);
        } else if (event->type() == QEvent::Hide) {
            Q_EMIT sigSubMenuVisibilityChanged(false);
            QMetaObject::invokeMethod(this, &NuvoSubMenuAction::respondToSubMenuHidden, Qt::QueuedConnection);
        } else if (event->type() == QEvent::KeyPress && underActivation()) {
            const int onwards = d->subMenu->isRightToLeft() ? Qt::Key_Left : Qt::Key_Right;
            if (static_cast<QKeyEvent*>(event)->key() == onwards &&
                NuvoMenuActionBase::selectFirstEntry(d->subMenu))
                return true;
        }
    }
    return QWidgetAction::eventFilter(watched, event);
}

#include "moc_NuvoSubMenuAction.cpp"
