/*
 * Lays out items in a row or a column and keeps at most one of them current. Items enter through
 * initButton() or addButton(), which create the layout on demand, and their clicks lead to
 * setCurrentIndex(), which moves the checked state and emits currentIndexChanged(). The list holds
 * QPointers, so an item deleted elsewhere leaves a null entry that still counts, and indices don't
 * shift until removeInvalidButtons() clears it. Settings of the group are passed on to the items
 * that are still alive.
 */
#include "ui/composite/navigation/NuvoButtonGroup.h"

#include "ui/composite/Relayout.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

#include <QBoxLayout>
#include <QPointer>

using Item = NuvoButtonGroupItem;

class NuvoButtonGroup::Private
{
public:
    QBoxLayout::Direction direction() const
    {
        return orientation == Qt::Horizontal ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom;
    }
    NuvoButton::IconPosition iconPosition() const
    {
        return orientation == Qt::Horizontal ? NuvoButton::OnTextLeft : NuvoButton::OnTextTop;
    }

    QBoxLayout* layout = nullptr;
    Qt::Orientation orientation = Qt::Horizontal;
    // -1 means that no item is current.
    int currentIndex = -1;
    bool isTextVisible = true;
    bool isIconVisible = true;
    NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Small;
    QList<QPointer<Item>> items;
};

NuvoButtonGroup::NuvoButtonGroup(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    connect(themeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoButtonGroup::onThemePropertiesRefreshed);
    applyThemeClass(QStringLiteral("NuvoButtonGroup"));
    if (getThemeClassName().isEmpty())
        setBorderRadius(scaled(6));
}

NuvoButtonGroup::~NuvoButtonGroup() = default;

void NuvoButtonGroup::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (option && painter)
        NuvoWidget::draw(option, painter);
}

// Items.

void NuvoButtonGroup::ensureMainLayout()
{
    if (d->layout)
        return;
    d->layout = new QBoxLayout(d->direction(), this);
    d->layout->setContentsMargins(0, 0, 0, 0);
    d->layout->setSpacing(spacing());
    // The group is held at its size hint until setFullWidth() lifts this.
    d->layout->setSizeConstraint(QLayout::SetFixedSize);
}

Item* NuvoButtonGroup::createButton()
{
    return new Item(this);
}

Item* NuvoButtonGroup::initButton()
{
    ensureMainLayout();
    Item* const item = createButton();
    addButton(item);
    return item;
}

void NuvoButtonGroup::addButton(Item* item)
{
    if (!item)
        return;
    ensureMainLayout();
    item->setSizeType(d->sizeType);
    if (!d->items.contains(item)) {
        d->items.append(item);
        d->layout->addWidget(item);
    }
    // An item that is added twice must not be connected twice, or each click would run the slot
    // two times.
    connect(item, &Item::clicked, this, &NuvoButtonGroup::onButtonItemClicked, Qt::UniqueConnection);
}

Item* NuvoButtonGroup::addButton(const QString& text)
{
    return addButton(QIcon(), text);
}

Item* NuvoButtonGroup::addButton(const QIcon& icon, const QString& text)
{
    Item* const item = initButton();
    if (!item)
        return nullptr;
    item->setText(text);
    item->setIcon(icon);
    // An empty text or a null icon stays hidden even if the group shows that part.
    item->setTextVisible(d->isTextVisible && !text.isEmpty());
    item->setIconVisible(d->isIconVisible && !icon.isNull());
    item->setIconPosition(d->iconPosition());
    relayout(item);
    return item;
}

void NuvoButtonGroup::removeButton(Item* item)
{
    removeInvalidButtons();
    const int index = indexOf(item);
    if (index < 0)
        return;
    // The item isn't deleted; it stays a child widget and the caller decides what happens to it.
    d->layout->removeWidget(item);
    d->items.removeAt(index);
    // Removing item 0 while 2 is current gives 1. Removing the current item leaves none current,
    // and no signal is emitted.
    if (d->currentIndex == index)
        d->currentIndex = -1;
    else if (d->currentIndex > index)
        --d->currentIndex;
}

void NuvoButtonGroup::removeInvalidButtons()
{
    // The item is remembered and not its index, which changes with the list: from null, A, B with
    // B current at 2, B ends up at 1. If the current item was deleted, the result is -1.
    const QPointer<Item> current = currentButton();
    d->items.removeAll({});
    d->currentIndex = indexOf(current);
}

int NuvoButtonGroup::count() const
{
    return d->items.size();
}

int NuvoButtonGroup::indexOf(const Item* item) const
{
    // Without the check, a null argument would match the entry of a deleted item.
    return item ? d->items.indexOf(const_cast<Item*>(item)) : -1;
}

Item* NuvoButtonGroup::itemAt(int index) const
{
    // value() gives null for an index out of range, which includes the -1 of no current item.
    return d->items.value(index);
}

QList<Item*> NuvoButtonGroup::liveItems() const
{
    QList<Item*> items;
    for (Item* const item : d->items) {
        if (item)
            items.append(item);
    }
    return items;
}

// Current item.

int NuvoButtonGroup::currentIndex() const
{
    return d->currentIndex;
}

Item* NuvoButtonGroup::currentButton() const
{
    return itemAt(d->currentIndex);
}

bool NuvoButtonGroup::setCurrentIndex(int index)
{
    // A negative index is refused, so the current item can't be cleared through this method.
    if (!isEnabled() || index < 0 || index >= count() || index == d->currentIndex)
        return false;
    // Slots may delete an item or the group.
    const QPointer<Item> next = itemAt(index);
    const QPointer<NuvoButtonGroup> alive(this);
    if (next && !next->isCheckable())
        return false;
    Item* const previous = currentButton();
    // Stored before the items change, so that a slot run by setChecked() already sees the new
    // index.
    d->currentIndex = index;
    if (previous)
        previous->setChecked(false);
    if (next)
        next->setChecked(true);
    if (alive)
        Q_EMIT currentIndexChanged(index);
    return true;
}

void NuvoButtonGroup::onButtonItemClicked()
{
    auto* const item = qobject_cast<Item*>(sender());
    const int index = indexOf(item);
    // An item taken out by removeButton() is still connected. Its index is -1 here, so its click
    // is ignored.
    if (index < 0 || !isEnabled())
        return;
    if (index != d->currentIndex)
        setCurrentIndex(index);
    else if (item->isCheckable())
        item->setChecked(true); // the click has unchecked it
}

// Settings of the group.

void NuvoButtonGroup::relayoutIfVisible()
{
    // Setters call this after they have updated the items, so that a visible group is laid out
    // once and not for each item.
    if (isVisible())
        relayout(this);
}

int NuvoButtonGroup::spacing() const
{
    // The scaled 4 applies only if no theme class is set and the theme support asks for the
    // default spacing.
    return themeSupports()->needUsingDefaultSpacing() && getThemeClassName().isEmpty()
               ? scaled(4)
               : themeSupports()->spacing();
}

void NuvoButtonGroup::setSpacing(int spacing)
{
    // A negative spacing such as -1 becomes 0, because QBoxLayout would take it as a request for
    // the style's spacing.
    themeSupports()->setSpacing(qMax(spacing, 0));
    updateMainLayout();
}

void NuvoButtonGroup::onThemePropertiesRefreshed()
{
    updateMainLayout();
}

void NuvoButtonGroup::updateMainLayout()
{
    if (!d->layout)
        return;
    d->layout->setSpacing(spacing());
    d->layout->setDirection(d->direction());
    relayoutIfVisible();
}

void NuvoButtonGroup::setFullWidth()
{
    ensureMainLayout();
    d->layout->setAlignment(Qt::AlignTop | Qt::AlignHCenter);
    // The default constraint also shows that this was done before, so a second call doesn't lay
    // out again.
    if (d->layout->sizeConstraint() == QLayout::SetDefaultConstraint)
        return;
    d->layout->setSizeConstraint(QLayout::SetDefaultConstraint);
    relayout(this);
}

Qt::Orientation NuvoButtonGroup::orientation() const
{
    return d->orientation;
}

void NuvoButtonGroup::setOrientation(Qt::Orientation orientation)
{
    if (d->orientation == orientation)
        return;
    d->orientation = orientation;
    // Icons move too: beside the text in a row, above it in a column. This comes before
    // updateMainLayout(), whose relayout then covers both changes.
    for (Item* const item : liveItems())
        item->setIconPosition(d->iconPosition());
    updateMainLayout();
}

NuvoThemeSupports::SizeType NuvoButtonGroup::sizeType() const
{
    return d->sizeType;
}

void NuvoButtonGroup::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    if (d->sizeType == sizeType)
        return;
    d->sizeType = sizeType;
    for (Item* const item : liveItems())
        item->setSizeType(sizeType);
    relayoutIfVisible();
}

int NuvoButtonGroup::itemBorderRadius() const
{
    const QList<Item*> items = liveItems();
    // The first live item stands for the whole group.
    return items.isEmpty() ? 0 : items.first()->borderRadius();
}

void NuvoButtonGroup::setItemBorderRadius(int radius)
{
    // The group doesn't store the radius, so an item added later doesn't get it.
    for (Item* const item : liveItems())
        item->setBorderRadius(radius);
}

void NuvoButtonGroup::setItemContentsMargins(const QMargins& margins)
{
    for (Item* const item : liveItems())
        item->setContentsMargins(margins);
    relayoutIfVisible();
}

bool NuvoButtonGroup::isItemsTextVisible() const
{
    return d->isTextVisible;
}

void NuvoButtonGroup::setItemsTextVisible(bool visible)
{
    d->isTextVisible = visible;
    // Unlike addButton(), this turns the text on even for items whose text is empty, and it
    // overrides what setItemTextVisible() has set.
    for (Item* const item : liveItems())
        item->setTextVisible(visible);
    relayoutIfVisible();
}

bool NuvoButtonGroup::isItemsIconVisible() const
{
    return d->isIconVisible;
}

void NuvoButtonGroup::setItemsIconVisible(bool visible)
{
    d->isIconVisible = visible;
    for (Item* const item : liveItems())
        item->setIconVisible(visible);
    relayoutIfVisible();
}

// Settings of one item.

bool NuvoButtonGroup::isItemTextVisible(int index) const
{
    const Item* const item = itemAt(index);
    return item && item->isTextVisible();
}

void NuvoButtonGroup::setItemTextVisible(int index, bool visible)
{
    // Changes this item alone; the group's setting for new items stays.
    if (Item* const item = itemAt(index))
        item->setTextVisible(visible);
}

bool NuvoButtonGroup::isItemIconVisible(int index) const
{
    const Item* const item = itemAt(index);
    return item && item->isIconVisible();
}

void NuvoButtonGroup::setItemIconVisible(int index, bool visible)
{
    if (Item* const item = itemAt(index))
        item->setIconVisible(visible);
}

bool NuvoButtonGroup::isItemVisible(int index) const
{
    const Item* const item = itemAt(index);
    // Also false while the group itself is hidden, because isVisible() depends on the parents.
    return item && item->isVisible();
}

void NuvoButtonGroup::setItemVisible(int index, bool visible)
{
    Item* const item = itemAt(index);
    if (!item)
        return;
    item->setVisible(visible);
    relayoutIfVisible();
}

bool NuvoButtonGroup::setItemText(int index, const QString& text)
{
    Item* const item = itemAt(index);
    if (item)
        item->setText(text);
    // The pointer converts to bool, so false means that there is no item at this index.
    return item;
}

bool NuvoButtonGroup::setItemIcon(int index, const QIcon& icon)
{
    Item* const item = itemAt(index);
    if (item)
        item->setIcon(icon);
    return item;
}

#include "moc_NuvoButtonGroup.cpp"
