/*
 * Keeps a sorted list of people and calculates where each of them appears. visiblePlaces() chooses
 * the arrangement for the mode and mirrors it if needed, showTip() finds the person under the
 * mouse with it, and sizeHint() uses the same measures, so sizes and positions agree. A Place
 * refers to a person by index and is therefore calculated anew for each use, because the list may
 * have changed. Setters that affect the size call relayoutPeople(), and those that affect only the
 * painting call update(). Set the mode before the display count, whose limit depends on it.
 */
#include "ui/composite/cards/NuvoAvatarWidget.h"

#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QAccessibleWidget>
#include <QHelpEvent>
#include <QToolTip>

// Describes avatars to screen readers as an image with the people's names.
class AccessibleAvatars : public QAccessibleWidget
{
public:
    explicit AccessibleAvatars(NuvoAvatarWidget* avatars)
        : QAccessibleWidget(avatars, QAccessible::Graphic)
    {}

    QString text(QAccessible::Text kind) const override
    {
        // A name that the host has set takes precedence over the people's names.
        if (kind != QAccessible::Name || !widget()->accessibleName().isEmpty())
            return QAccessibleWidget::text(kind);
        QStringList names;
        for (const auto& person : static_cast<const NuvoAvatarWidget*>(widget())->items())
            names << person.name;
        // People with only an image or a colour have no name and would leave stray commas.
        names.removeAll(QString());
        return names.join(QStringLiteral(", "));
    }
};

class NuvoAvatarWidget::Private
{
public:
    // People with an order come first, ascending, then those with -1. doAddItem() relies on this
    // and maintains it.
    QVector<RealtiveInfo> items;
    DisplayMode mode = DM_Gear;
    // -1 means that no count has been set. displayCount() then derives one from the number of
    // people.
    int displayCount = -1;
    // In logical pixels, without the ring around a circle.
    int itemLength = scaled(32);
    int tailDigits = 0;
    int gap = scaled(1);
    bool hasAutoRadius = true;
    bool prefersFullGrid = true;
    bool hasIndividualTips = false;
    bool hasExternalTips = false;
    QIcon defaultIcon;
};

NuvoAvatarWidget::NuvoAvatarWidget(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    installAccessibleFactory<NuvoAvatarWidget, AccessibleAvatars>();
}

NuvoAvatarWidget::~NuvoAvatarWidget() = default;

// People.

bool NuvoAvatarWidget::addItem(const QString& name, const QColor& color, int order, const QString& identifier)
{
    // A person needs at least a name or a valid colour to be added.
    return (!name.isEmpty() || color.isValid()) && doAddItem(name, QPixmap(), color, order, identifier);
}

bool NuvoAvatarWidget::addItem(const QString& name, const QPixmap& pixmap, int order,
                               const QString& identifier, bool scaled)
{
    if (name.isEmpty() && pixmap.isNull())
        return false;
    // In device pixels: a length of 32 on a screen with a ratio of 2 needs an image of 64 x 64.
    const QSize size = QSize(d->itemLength, d->itemLength) * devicePixelRatioF();
    // `scaled` is the parameter here and hides the function of that name. A length below 1 would
    // give an empty image.
    const bool isResized = scaled && d->itemLength >= 1 && !pixmap.isNull() && pixmap.size() != size;
    // The result covers the square and may exceed it: an image of 100 x 50 becomes 128 x 64 for a
    // square of 64. Nothing is cut off here.
    return doAddItem(name,
                     isResized ? pixmap.scaled(size, Qt::KeepAspectRatioByExpanding, Qt::SmoothTransformation)
                               : pixmap,
                     QColor(), order, identifier);
}

bool NuvoAvatarWidget::doAddItem(const QString& name, const QPixmap& pixmap, const QColor& color, int order,
                                 const QString& identifier)
{
    // People without an identifier never count as duplicates.
    if (hasItemWithIdentifier(identifier))
        return false;
    int index = d->items.size();
    if (order >= 0) {
        // Goes back past the people without an order and those with a higher one, so equal orders
        // stay in the order of adding. With the orders 1, 3 and -1, a new 2 goes from index 3 to
        // 1, between 1 and 3.
        while (index > 0 && (d->items[index - 1].order < 0 || d->items[index - 1].order > order))
            --index;
    }
    // Stores each negative order as -1.
    d->items.insert(index, {name, identifier, pixmap, color, qMax(order, -1)});
    return true;
}

bool NuvoAvatarWidget::removeItem(const QString& identifier)
{
    const auto item = std::find_if(d->items.begin(), d->items.end(),
                                   [&](const RealtiveInfo& item) { return item.identifier == identifier; });
    // An empty identifier removes nobody, although the search may have found a person without one.
    return !identifier.isEmpty() && item != d->items.end() && removeItem(int(item - d->items.begin()));
}

bool NuvoAvatarWidget::removeItem(int index)
{
    if (index < 0 || index >= d->items.size())
        return false;
    d->items.removeAt(index);
    return true;
}

bool NuvoAvatarWidget::clearItems()
{
    d->items.clear();
    return true;
}

bool NuvoAvatarWidget::hasItemWithName(const QString& name) const
{
    // Unlike the search for identifiers, an empty name matches a person without a name.
    return std::any_of(d->items.begin(), d->items.end(),
                       [&](const RealtiveInfo& item) { return item.name == name; });
}

bool NuvoAvatarWidget::hasItemWithIdentifier(const QString& identifier) const
{
    return !identifier.isEmpty() &&
           std::any_of(d->items.begin(), d->items.end(),
                       [&](const RealtiveInfo& item) { return item.identifier == identifier; });
}

int NuvoAvatarWidget::itemCount() const
{
    return d->items.size();
}

const QVector<NuvoAvatarWidget::RealtiveInfo>& NuvoAvatarWidget::items() const
{
    return d->items;
}

// Settings.

void NuvoAvatarWidget::relayoutPeople()
{
    // Makes the parent's layout ask for the size hint again. update() alone would only repaint in
    // the old size.
    updateGeometry();
    update();
}

NuvoAvatarWidget::DisplayMode NuvoAvatarWidget::displayMode() const
{
    return d->mode;
}

void NuvoAvatarWidget::setDisplayMode(DisplayMode mode)
{
    d->mode = mode;
    relayoutPeople();
}

int NuvoAvatarWidget::curMaxDisplayableCount() const
{
    // The grid has at most 3 x 3 tiles.
    return d->mode == DM_Gear ? 18 : (d->mode == DM_Grid ? 9 : 1);
}

int NuvoAvatarWidget::displayCount() const
{
    const int side = currentGridSideCount();
    // Without a set count, the number of cells in the square is the limit, in a row as well. If
    // full grids are preferred, five people give a side of 2, so four are shown.
    return qMin(d->displayCount >= 1 ? d->displayCount : side * side, itemCount());
}

bool NuvoAvatarWidget::setDisplayCount(int count)
{
    // The range is that of the present mode: 12 is accepted for DM_Gear but not for DM_Grid. As
    // values below 1 are refused, a set count can't be unset.
    if (count < 1 || count > curMaxDisplayableCount())
        return false;
    d->displayCount = count;
    relayoutPeople();
    return true;
}

int NuvoAvatarWidget::itemLength() const
{
    return d->itemLength;
}

void NuvoAvatarWidget::setItemLength(int length)
{
    // Images that addItem() has already resized keep their size.
    d->itemLength = length;
    relayoutPeople();
}

int NuvoAvatarWidget::itemSpacing() const
{
    return themeSupports()->spacing();
}

void NuvoAvatarWidget::setItemSpacing(int spacing)
{
    // 0 selects the automatic spacing of currentItemSpacing(). Negative values are treated as 0.
    themeSupports()->setSpacing(qMax(spacing, 0), false);
    relayoutPeople();
}

int NuvoAvatarWidget::gearTailingPrecision() const
{
    return d->tailDigits;
}

void NuvoAvatarWidget::setGearTailingPrecision(int digits)
{
    d->tailDigits = digits;
    update();
}

int NuvoAvatarWidget::gearInnerGapping() const
{
    return d->gap;
}

void NuvoAvatarWidget::setGearInnerGapping(int gap)
{
    d->gap = gap;
    relayoutPeople();
}

int NuvoAvatarWidget::gridBorderRadius() const
{
    return themeSupports()->borderRadius();
}

void NuvoAvatarWidget::setGridBorerRadius(int radius)
{
    themeSupports()->setBorderRadius(qMax(radius, 0), false);
    update();
}

bool NuvoAvatarWidget::gridAutoBorderRadius() const
{
    return d->hasAutoRadius;
}

void NuvoAvatarWidget::setGridAutoBorderRadius(bool automatic)
{
    d->hasAutoRadius = automatic;
    update();
}

bool NuvoAvatarWidget::gridPreferFullStrentch() const
{
    return d->prefersFullGrid;
}

void NuvoAvatarWidget::setGridPreferFullStrentch(bool prefer)
{
    d->prefersFullGrid = prefer;
    relayoutPeople();
}

bool NuvoAvatarWidget::individualTooltipMode() const
{
    return d->hasIndividualTips;
}

void NuvoAvatarWidget::setIndividualTooltipMode(bool individual)
{
    d->hasIndividualTips = individual;
}

bool NuvoAvatarWidget::externalTooltipMode() const
{
    return d->hasExternalTips;
}

void NuvoAvatarWidget::setExternalTooltipMode(bool external)
{
    d->hasExternalTips = external;
}

QIcon NuvoAvatarWidget::defaultAvatarIcon() const
{
    return d->defaultIcon;
}

void NuvoAvatarWidget::setDefaultAvatarIcon(const QIcon& icon)
{
    d->defaultIcon = icon;
    update();
}

// Positions.

int NuvoAvatarWidget::currentGridSideCount() const
{
    const int wanted = d->displayCount >= 1 ? d->displayCount : itemCount();
    // At least 1, so that a grid without people still has the size of one tile.
    const int count = qMax(qMin(curMaxDisplayableCount(), wanted), 1);
    if (count == 1)
        return 1;
    // If full grids are preferred, 2 to 8 people get a side of 2, and only 9 fill a side of 3.
    // Otherwise, 5 are enough for a side of 3, and the remaining tiles are empty.
    return count >= (d->prefersFullGrid ? 9 : 5) ? 3 : 2;
}

int NuvoAvatarWidget::currentItemSpacing() const
{
    if (itemSpacing() > 0)
        return itemSpacing();
    if (d->mode == DM_Single)
        return 0;
    // Circles longer than 32 design pixels get a ring of double width. Those of exactly 32 don't.
    return scaled(1) * (d->mode == DM_Gear && d->itemLength > scaled(32) ? 2 : 1);
}

// Returns the diameter including the ring.
int NuvoAvatarWidget::circleLength() const
{
    // The ring is on both sides: with the defaults at a scale of 1, this is 32 + 2 * 1 = 34.
    return qMax(d->itemLength, 0) + 2 * currentItemSpacing();
}

QVector<NuvoAvatarWidget::Place> NuvoAvatarWidget::singlePlace(const QRect& rect) const
{
    // Only the first person is shown, in the whole rectangle.
    return itemCount() > 0 ? QVector<Place>{{rect, 0}} : QVector<Place>();
}

// Returns the circles of a row, each of which covers about a quarter of the previous one. If not all people
// fit, the last circle is for their number.
QVector<NuvoAvatarWidget::Place> NuvoAvatarWidget::gearPlaces(const QRect& rect) const
{
    const int length = circleLength();
    const int shown = displayCount();
    QRect place(rect.left(), rect.top() + (rect.height() - length) / 2, length, length);
    QVector<Place> places;
    // One more round than there are people shown if some are left over. It gets the item -1.
    for (int i = 0; i < shown + (shown < itemCount() ? 1 : 0); ++i) {
        places.append({place, i < shown ? i : -1});
        // With a length of 34 and a gap of 1, the step is 34 - 1 - 8 + 1 = 26. Three people and
        // the number then start at 0, 26, 52 and 78, and the row is 112 wide.
        place.translate(length - 1 - length / 4 + d->gap, 0);
    }
    return places;
}

// Returns the tiles of the square. Two people are side by side. Of three, the first one is above the others.
QVector<NuvoAvatarWidget::Place> NuvoAvatarWidget::gridPlaces(const QRect& rect) const
{
    const int side = currentGridSideCount();
    const int spacing = currentItemSpacing();
    const int shown = displayCount();
    const bool isPair = d->prefersFullGrid && shown == 2;
    const bool isTriangle = d->prefersFullGrid && shown == 3;
    // The last tiles get the rest of a division.
    const auto lengthOf = [=](int rest, int count) { return qMax(0, rest - (count - 1) * spacing) / count; };
    QVector<Place> places;
    int item = 0;
    int top = rect.top();
    for (int row = 0; row < side; ++row) {
        // Divides what is left among the remaining rows. With a height of 66, a side of 2 and a
        // spacing of 1, the rows get 65 / 2 = 32 and then 33. If there is too little space, the
        // height is 0 rather than negative.
        const int height = lengthOf(rect.bottom() + 1 - top, side - row);
        int left = rect.left();
        for (int column = 0; column < side; ++column) {
            const int width = lengthOf(rect.right() + 1 - left, side - column);
            QRect cell(left, top, width, height);
            // Must come before the cell is moved or skipped, because the next column starts from
            // the regular grid.
            left += width + spacing;
            // A pair fills only one row, which is centred in the height of the square.
            if (isPair)
                cell.moveTop(rect.top() + (rect.height() - height) / 2);
            if (isTriangle && row == 0) {
                // Skipping a cell doesn't advance `item`, so the second person starts the next
                // row.
                if (column > 0)
                    continue;
                cell.moveLeft(rect.left() + (rect.width() - width) / 2);
            }
            // No empty tiles if full grids are preferred. Otherwise, the loop goes on and adds
            // them with the item -1, for example four after five people.
            if (item >= shown && d->prefersFullGrid)
                return places;
            places.append({cell, item < shown ? item : -1});
            ++item;
        }
        top += height + spacing;
    }
    return places;
}

// Returns the positions mirrored in layouts from right to left.
QVector<NuvoAvatarWidget::Place> NuvoAvatarWidget::visiblePlaces(const QRect& rect) const
{
    QVector<Place> places = d->mode == DM_Gear   ? gearPlaces(rect)
                            : d->mode == DM_Grid ? gridPlaces(rect)
                                                 : singlePlace(rect);
    // The arrangements are calculated from left to right. Mirroring keeps their sequence, on which
    // showTip() relies.
    for (Place& place : places)
        place.rect = QStyle::visualRect(layoutDirection(), rect, place.rect);
    return places;
}

QSize NuvoAvatarWidget::sizeHint() const
{
    if (d->mode == DM_Grid) {
        const int side = currentGridSideCount();
        // Two tiles of 32 with a spacing of 1 give 65, which gridPlaces() divides into two tiles
        // of 32 again.
        const int length = side * d->itemLength + currentItemSpacing() * (side - 1);
        return QSize(length, length);
    }
    const int length = circleLength();
    const QVector<Place> places =
        d->mode == DM_Gear ? gearPlaces(QRect(0, 0, length, length)) : QVector<Place>();
    // The row starts at 0, so the end of its last circle is the width. Without people, there is
    // still room for one circle.
    return QSize(places.isEmpty() ? length : places.last().rect.right() + 1, length);
}

// Returns the size hint, because a smaller widget would cut the circles.
QSize NuvoAvatarWidget::minimumSizeHint() const
{
    return sizeHint();
}

// Tool tips.

void NuvoAvatarWidget::showTip(const QPoint& position)
{
    const QVector<Place> places = visiblePlaces(rect());
    // Circles that are painted later cover the others.
    const auto place = std::find_if(places.rbegin(), places.rend(),
                                    [&](const Place& place) { return place.rect.contains(position); });
    // An item of -1 is the number at the end in a row, but an empty tile without a tip in a grid.
    const bool isFound = place != places.rend() && (place->item >= 0 || d->mode == DM_Gear);
    const RealtiveInfo person = isFound && place->item >= 0 ? d->items[place->item] : RealtiveInfo();
    const bool isTail = isFound && place->item < 0;
    // Beside the people, and on a person without a name, a tip that is still open must disappear.
    if (!isTail && person.name.isEmpty()) {
        if (d->hasExternalTips)
            Q_EMIT externalTooltipQuitInform();
        else
            QToolTip::hideText();
    } else if (d->hasExternalTips) {
        // For the end of the row, the name and the identifier are empty, and the rectangle is that
        // of the last circle.
        Q_EMIT externalTooltipRequested(person.name, person.identifier, place->rect);
    } else {
        const QPoint below(place->rect.center().x(), place->rect.bottom());
        // The tip at the end of the row shows the number of all people, not only of those left
        // out.
        QToolTip::showText(mapToGlobal(below),
                           isTail ? QString::number(itemCount()) : plainToolTip(person.name), this);
    }
}

bool NuvoAvatarWidget::event(QEvent* event)
{
    if (event->type() == QEvent::ToolTip) {
        const QPoint position = static_cast<QHelpEvent*>(event)->pos();
        if (d->hasIndividualTips) {
            showTip(position);
            // Returning here keeps the base class from handling the event as well.
            return true;
        }
        // A single person fills the widget, so the owner gets that person's details even without
        // individual tips. In the other modes, the request is for the whole widget.
        if (d->hasExternalTips && d->mode == DM_Single)
            showTip(position);
        else if (d->hasExternalTips)
            Q_EMIT externalTooltipRequested(QString(), QString(), rect());
    } else if (event->type() == QEvent::Leave && d->hasExternalTips) {
        // Emitted each time the mouse leaves, even if no tip was requested before, so the owner
        // must accept it without an open tip.
        Q_EMIT externalTooltipQuitInform();
    }
    return NuvoWidget::event(event);
}

#include "moc_NuvoAvatarWidget.cpp"
