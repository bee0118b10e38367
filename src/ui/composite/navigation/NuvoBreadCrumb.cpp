/*
 * Keeps an arrow widget in front of each item added after the first, and shows it only if neither
 * its item nor every earlier one is hidden. initButton() creates the arrow and watches the item,
 * so that showing, hiding, removing or deleting an item leads to updateArrows(). An arrow belongs
 * to the item after it and goes away together with that item.
 */
#include "ui/composite/navigation/NuvoBreadCrumb.h"

#include "ui/composite/navigation/NuvoBreadCrumbItem.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/Scaling.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QBoxLayout>
#include <QEvent>
#include <QMenu>

namespace {

// Returns whether the widget is hidden in the group. A new child of a visible group is shown a moment later
// and doesn't count as hidden.
bool isTakenAway(const QWidget* widget)
{
    return widget->isHidden() && widget->testAttribute(Qt::WA_WState_ExplicitShowHide);
}

} // namespace

class NuvoBreadCrumb::Private
{
public:
    // The arrows, keyed by the item after them.
    QHash<const QObject*, NuvoIconWidget*> arrows;
};

NuvoBreadCrumb::NuvoBreadCrumb(QWidget* parent)
    : NuvoButtonGroup(parent)
    , d(std::make_unique<Private>())
{
    setSpacing(0); // the items have margins
}

NuvoBreadCrumb::~NuvoBreadCrumb()
{
    // QWidget's destructor deletes the child items after d is gone. If they were still connected,
    // their destroyed() signals would make removeArrow() use the deleted d.
    for (int i = 0; i < count(); ++i) {
        if (itemAt(i))
            disconnect(itemAt(i), nullptr, this, nullptr);
    }
}

NuvoButtonGroupItem* NuvoBreadCrumb::createButton()
{
    return new NuvoBreadCrumbItem(this);
}

NuvoIconWidget* NuvoBreadCrumb::createArrow()
{
    auto* const arrow = new NuvoIconWidget(this);
    arrow->setIconSize(Scaling::dpiScaledSize(16, 16));
    arrow->setIcon(arrowIcon());
    return arrow;
}

// Returns the arrow that points in the layout direction.
QIcon NuvoBreadCrumb::arrowIcon() const
{
    return isRightToLeft()
               ? KDrawHelper::loadIcon("dialogbox_stroke_previous", this, KDrawHelper::IconDimensionSmall)
               : KDrawHelper::loadIcon("menu_stroke_right_arrow", this, KDrawHelper::IconDimensionMedium);
}

void NuvoBreadCrumb::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::LayoutDirectionChange) {
        for (NuvoIconWidget* const arrow : qAsConst(d->arrows))
            arrow->setIcon(arrowIcon());
    }
    NuvoButtonGroup::changeEvent(event);
}

NuvoButtonGroupItem* NuvoBreadCrumb::initButton()
{
    NuvoButtonGroupItem* const item = NuvoButtonGroup::initButton();
    if (!item)
        return nullptr;
    if (count() > 1) {
        auto* const row = static_cast<QBoxLayout*>(layout());
        d->arrows[item] = createArrow();
        // The arrow takes the item's index and moves the item on by one: with A at 0 and B at 1,
        // B's arrow goes to 1 and B to 2.
        row->insertWidget(row->indexOf(item), d->arrows[item]);
    }
    item->installEventFilter(this);
    connect(item, &QObject::destroyed, this, &NuvoBreadCrumb::removeArrow);
    return item;
}

void NuvoBreadCrumb::removeButton(NuvoButtonGroupItem* item)
{
    // The item leaves the list first, so that removeArrow() works out the other arrows without it.
    // When the first of A, B and C goes, B's arrow is hidden.
    NuvoButtonGroup::removeButton(item);
    if (item) {
        item->removeEventFilter(this);
        disconnect(item, &QObject::destroyed, this, nullptr);
        removeArrow(item);
    }
}

void NuvoBreadCrumb::removeArrow(QObject* item)
{
    // After destroyed() the pointer is only a key: the item's derived parts are gone, so it must
    // not be cast or used.
    if (NuvoIconWidget* const arrow = d->arrows.take(item)) {
        arrow->hide();
        arrow->deleteLater();
    }
    updateArrows();
}

// Shows an arrow between each two visible items.
void NuvoBreadCrumb::updateArrows()
{
    bool isFirst = true;
    for (int i = 0; i < count(); ++i) {
        const NuvoButtonGroupItem* const item = itemAt(i);
        if (!item)
            continue;
        if (NuvoIconWidget* const arrow = d->arrows.value(item))
            arrow->setVisible(!isFirst && !isTakenAway(item));
        // Stays true until the first item that isn't hidden has been passed. If A is hidden and B
        // and C aren't, B gets no arrow and C gets one.
        isFirst = isFirst && isTakenAway(item);
    }
}

bool NuvoBreadCrumb::eventFilter(QObject* watched, QEvent* event)
{
    // Unlike Show and Hide, these events also come while the group itself is hidden.
    if (event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent)
        updateArrows();
    return NuvoButtonGroup::eventFilter(watched, event);
}

NuvoButtonGroupItem* NuvoBreadCrumb::addEllipsisButton()
{
    NuvoButtonGroupItem* const item = initButton();
    if (!item)
        return nullptr;
    // An item that isn't checkable can't become the current one, since setCurrentIndex() refuses
    // it.
    item->setCheckable(false);
    item->setIconVisible(true);
    item->setTextVisible(false);
    item->setAccessibleName(tr("More"));
    item->setIconSize(Scaling::dpiScaledSize(16, 16));
    item->setContentsMargins(0, 0, 0, 0);
    item->setMinimumSize(Scaling::dpiScaledSize(24, 24));
    item->setIcon(getThemeClassName().isEmpty()
                      ? style()->standardIcon(QStyle::SP_TitleBarUnshadeButton)
                      : KDrawHelper::loadIcon("location_path_more", this, KDrawHelper::IconDimensionSmall));
    item->applyThemeClass(getThemeClassName() + "EllipsisItem");
    // The menu is empty at this point; the caller fills it.
    item->setMenu(new QMenu(item));
    return item;
}

#include "moc_NuvoBreadCrumb.cpp"
