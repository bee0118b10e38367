/*
 * Implements a tree item: a header row with a branch mark, an icon, texts and an optional suffix
 * button, and below it a nested navigation that is created on demand. Selection and expansion are
 * kept in Private and not in the button's checked state. Mouse, keyboard and API calls all reach
 * setExpanded(), which updates the widgets first and then tells accessibility tools and the
 * navigation. Because the item also covers its open branch, hit tests, hover and painting are
 * limited to the header.
 */
#include "ui/composite/navigation/NuvoTreeNavigationItem.h"

#include "ui/composite/navigation/NavigationRow.h"
#include "ui/composite/navigation/NuvoTreeNavigation.h"
#include "ui/controls/AccessibleButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QHoverEvent>
#include <QKeyEvent>
#include <QPainter>
#include <QPointer>
#include <QVBoxLayout>

using namespace KDrawHelper;

namespace {

constexpr int RowHeight = 32;
constexpr int Indentation = 16;
constexpr int InnerMargin = 4;

} // namespace

class NuvoTreeNavigationItem::Private
{
public:
    // Members are initialized in the order of their declaration: the header must exist before its
    // layout, and the content layout before the row that uses it.
    Private(NuvoTreeNavigationItem* item, int level)
        : level(level)
        , layout(new QVBoxLayout(item))
        , header(new QWidget(item))
        , headerLayout(new QHBoxLayout(header))
        , branchIcon(new NuvoIconWidget(header))
        , content(new QHBoxLayout)
        , row(item, content)
    {
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(scaled(4));
        layout->addWidget(header);
        // The fixed height keeps the row from growing when the branch below it makes the item
        // higher.
        header->setFixedHeight(scaledForText(RowHeight));
        headerLayout->setSpacing(0);
        headerLayout->setAlignment(Qt::AlignVCenter);
        headerLayout->addWidget(branchIcon);
        headerLayout->addLayout(content);
        content->setContentsMargins(0, 0, 0, 0);
        content->setSpacing(scaled(8));
        content->setAlignment(Qt::AlignLeft | Qt::AlignVCenter);

        // Texts must be aligned, whether there is a branch or not.
        QSizePolicy policy = branchIcon->sizePolicy();
        policy.setRetainSizeWhenHidden(true);
        branchIcon->setSizePolicy(policy);
        // Presses on the mark go to the item, which finds them with hitBranch().
        branchIcon->setAttribute(Qt::WA_TransparentForMouseEvents);
        branchIcon->setIconSize(QSize(scaled(16), scaled(16)));
        branchIcon->setFixedSize(scaled(20), scaled(20));
        // Hidden until the sub-navigation creates its first item.
        branchIcon->hide();
    }

    const int level;
    QVBoxLayout* const layout;
    QWidget* const header;
    QHBoxLayout* const headerLayout;
    NuvoIconWidget* const branchIcon;
    QHBoxLayout* const content;
    NavigationRow row;
    // Null until the first suffix icon that isn't null is set.
    NuvoButton* suffix = nullptr;
    // Null until subNavigation() is called. It is set whenever isExpanded is true, because only an
    // expandable item can be opened.
    NuvoTreeNavigation* branch = nullptr;
    bool isExpanded = false;
    // Changed by onClicked(). The item isn't checkable, so isChecked() says nothing about it.
    bool isSelected = false;
    // True while the mouse is on the header but not on the suffix button. It stays false over the
    // branch.
    bool isHovered = false;
    bool isBranchHovered = false;
    // True from a left press on the mark until the button is released, even if the mouse has moved
    // away.
    bool isBranchPressed = false;
};

class AccessibleTreeNavigationItem : public AccessibleButton
{
public:
    using AccessibleButton::AccessibleButton;

    QAccessible::State state() const override
    {
        // The cast relies on the factory, which is installed for NuvoTreeNavigationItem.
        const auto* const item = static_cast<const NuvoTreeNavigationItem*>(button());
        QAccessible::State state = AccessibleButton::state();
        state.selectable = true;
        state.selected = item->d->isSelected;
        state.expandable = item->expandable();
        // An item without sub-items reports neither expanded nor collapsed.
        state.expanded = item->expandable() && item->expanded();
        state.collapsed = item->expandable() && !item->expanded();
        return state;
    }
};

NuvoTreeNavigationItem::NuvoTreeNavigationItem(QWidget* parent, int level)
    : NuvoButtonGroupItem(parent)
    , d(std::make_unique<Private>(this, level))
{
    installAccessibleFactory<NuvoTreeNavigationItem, AccessibleTreeNavigationItem>();
    setFocusPolicy(Qt::TabFocus);
    // Keeps QAbstractButton from toggling a state of its own next to isSelected.
    setCheckable(false);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    setShrinkable(true);
    NuvoTreeNavigationItem::updateContentsMargins();
    connect(this, &NuvoTreeNavigationItem::clicked, this, &NuvoTreeNavigationItem::onClicked);
    connect(getThemeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoTreeNavigationItem::showState);
    showState();
}

NuvoTreeNavigationItem::~NuvoTreeNavigationItem() = default;

int NuvoTreeNavigationItem::level() const
{
    return d->level;
}

// Row.

QString NuvoTreeNavigationItem::text() const
{
    return d->row.text();
}

void NuvoTreeNavigationItem::setText(const QString& text)
{
    d->row.setText(text);
    showState();
}

QString NuvoTreeNavigationItem::tipText() const
{
    return d->row.tipText();
}

void NuvoTreeNavigationItem::setTipText(const QString& text)
{
    d->row.setTipText(text);
}

QIcon NuvoTreeNavigationItem::prefixIcon() const
{
    return d->row.icon();
}

void NuvoTreeNavigationItem::setPrefixIcon(const QIcon& icon)
{
    d->row.setIcon(icon);
    showState();
}

QIcon NuvoTreeNavigationItem::suffixIcon() const
{
    return d->suffix ? d->suffix->icon() : QIcon();
}

void NuvoTreeNavigationItem::setSuffixIcon(const QIcon& icon)
{
    if (!d->suffix && icon.isNull())
        return;
    if (!d->suffix) {
        // Unlike the other icons, this is a button that takes its own clicks, so hitButton()
        // leaves out its area.
        d->suffix = new NuvoButton(d->header, NuvoThemeSupports::ST_Small);
        d->suffix->applyThemeClass(QStringLiteral("NuvoButton_Status"));
        d->suffix->setIconSize(QSize(scaled(16), scaled(16)));
        d->suffix->setAccessibleName(tr("More"));
        d->content->addWidget(d->suffix);
    }
    d->suffix->setIcon(icon);
    d->suffix->setVisible(!icon.isNull());
}

bool NuvoTreeNavigationItem::isBranchIconVisible() const
{
    // isVisible() would be false whenever a parent is hidden, for instance in a collapsed branch.
    // isHidden() tells only whether the mark itself was hidden.
    return !d->branchIcon->isHidden();
}

void NuvoTreeNavigationItem::setBranchIconVisible(bool visible)
{
    d->branchIcon->setVisible(visible);
}

void NuvoTreeNavigationItem::showState()
{
    KStyleOptionLiteButton option;
    initStyleOption(option);
    const QIcon::Mode mode =
        !isEnabled() ? QIcon::Disabled : (d->isSelected ? QIcon::Selected : QIcon::Normal);
    d->row.showState(option, mode);

    const bool hasTheme = !getThemeClassName().isEmpty();
    // The mark of a closed branch depends on the layout direction, so showState() must also run
    // when the direction changes.
    const char* const closed = isRightToLeft() ? "dialogbox_stroke_previous" : "branch_collapse";
    if (hasTheme)
        d->branchIcon->setIcon(loadIcon(d->isExpanded ? "branch_expand" : closed, this, IconDimensionSmall));
    else
        d->branchIcon->setIcon(
            style()->standardIcon(d->isExpanded ? QStyle::SP_TitleBarUnshadeButton : QStyle::SP_MediaPlay));
    d->branchIcon->update();
    update();
}

void NuvoTreeNavigationItem::onClicked()
{
    // Must change before the event below is sent, since a screen reader may then ask for the new
    // state.
    d->isSelected = !d->isSelected;
    showState();
    QAccessible::State changed;
    // The flags name the states that have changed and not their new values, so this is true after
    // deselecting as well.
    changed.selected = true;
    QAccessibleStateChangeEvent event(this, changed);
    QAccessible::updateAccessibility(&event);
}

// Branch.

NuvoTreeNavigation* NuvoTreeNavigationItem::subNavigation()
{
    if (!d->branch) {
        d->branch = new NuvoTreeNavigation(this, d->level + 1);
        d->branch->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
        // A new branch starts hidden, as an item without a branch can't be expanded. Without this
        // call it could appear at once.
        d->branch->setVisible(d->isExpanded);
        d->layout->addWidget(d->branch);
    }
    return d->branch;
}

bool NuvoTreeNavigationItem::expandable() const
{
    // An existing but empty branch doesn't count, so calling subNavigation() alone doesn't make
    // the item expandable.
    return d->branch && d->branch->count() > 0;
}

bool NuvoTreeNavigationItem::expanded() const
{
    return d->isExpanded;
}

void NuvoTreeNavigationItem::expand()
{
    if (expandable() && !d->isExpanded)
        setExpanded(true);
}

void NuvoTreeNavigationItem::collapse()
{
    // Doesn't ask expandable(), so a branch that lost its items while open can still be closed.
    if (d->isExpanded)
        setExpanded(false);
}

void NuvoTreeNavigationItem::setExpanded(bool expanded)
{
    // Needs an existing branch. The state is stored first because showState() chooses the mark by
    // it, and the signals come last so that their receivers see the finished change.
    d->isExpanded = expanded;
    d->branch->setVisible(expanded);
    showState();
    QAccessible::State changed;
    // Expanded and collapsed are opposites, so both change each time.
    changed.expanded = changed.collapsed = true;
    QAccessibleStateChangeEvent event(this, changed);
    QAccessible::updateAccessibility(&event);
    auto* const navigation = qobject_cast<NuvoTreeNavigation*>(parentWidget());
    if (!navigation)
        return;
    if (expanded)
        Q_EMIT navigation->expanded(d->level, navigation->indexOf(this));
    else
        Q_EMIT navigation->collapsed(d->level, navigation->indexOf(this));
}

QSize NuvoTreeNavigationItem::sizeHint() const
{
    // The layout skips a hidden branch: a closed item is as high as its header, and an open one
    // adds the spacing and the branch.
    return d->layout->totalSizeHint();
}

// Mouse and keyboard.

bool NuvoTreeNavigationItem::hitBranch(const QPoint& position) const
{
    // The position is relative to the item but the mark's geometry to the header, so the header's
    // position is subtracted. With a header at (0, 10), the point (8, 15) becomes (8, 5).
    return isBranchIconVisible() && d->branchIcon->geometry().contains(position - d->header->pos());
}

bool NuvoTreeNavigationItem::hitButton(const QPoint& position) const
{
    // QAbstractButton asks this method whether a position belongs to the button. A point on the
    // suffix button or on the open branch doesn't, so a click there doesn't select the item.
    const bool isOnSuffix =
        d->suffix && d->suffix->isVisible() && d->suffix->geometry().contains(position - d->header->pos());
    return d->header->geometry().contains(position) && !isOnSuffix;
}

void NuvoTreeNavigationItem::setHovered(bool isRowHovered, bool isBranchHovered)
{
    // Hover events come with every mouse movement. Only a real change causes a repaint.
    if (d->isHovered == isRowHovered && d->isBranchHovered == isBranchHovered)
        return;
    d->isHovered = isRowHovered;
    d->isBranchHovered = isBranchHovered;
    update();
}

bool NuvoTreeNavigationItem::event(QEvent* event)
{
    if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverEnter) {
        const QPoint position = static_cast<QHoverEvent*>(event)->pos();
        // Both can be true, because the mark lies within the header.
        setHovered(hitButton(position), hitBranch(position));
    } else if (event->type() == QEvent::Leave) { // after a menu, there is no HoverLeave
        setHovered(false, false);
    }
    return NuvoButtonGroupItem::event(event);
}

// Expands or collapses the branch if the mark is clicked.
void NuvoTreeNavigationItem::mousePressEvent(QMouseEvent* event)
{
    // A press on the mark isn't passed to the base class, so it causes no clicked() and leaves the
    // selection as it is. If there are no sub-items, the mark acts as a part of the row.
    d->isBranchPressed = event->button() == Qt::LeftButton && expandable() && hitBranch(event->pos());
    if (d->isBranchPressed)
        update();
    else
        NuvoButtonGroupItem::mousePressEvent(event);
}

void NuvoTreeNavigationItem::mouseReleaseEvent(QMouseEvent* event)
{
    if (!d->isBranchPressed || event->button() != Qt::LeftButton) {
        NuvoButtonGroupItem::mouseReleaseEvent(event);
        return;
    }
    // Reset before the hit test, so that releasing the mouse elsewhere cancels the action and
    // still ends the pressed look.
    d->isBranchPressed = false;
    update();
    if (hitBranch(event->pos()))
        setExpanded(!d->isExpanded);
}

// Right expands the branch and then moves to its first item. Left collapses it and then moves to the parent
// item. In layouts from right to left, the keys are swapped.
void NuvoTreeNavigationItem::keyPressEvent(QKeyEvent* event)
{
    const int inwards = isRightToLeft() ? Qt::Key_Left : Qt::Key_Right;
    const int outwards = isRightToLeft() ? Qt::Key_Right : Qt::Key_Left;
    QWidget* next = nullptr;
    if (event->key() == inwards) {
        // expandable() makes sure that there is an item at position 0.
        if (d->isExpanded && expandable())
            next = d->branch->itemAt(0);
        else
            expand();
    } else if (event->key() == outwards) {
        if (d->isExpanded)
            collapse();
        else if (QWidget* const navigation = parentWidget())
            next = qobject_cast<NuvoTreeNavigationItem*>(navigation->parentWidget());
    } else {
        NuvoButtonGroupItem::keyPressEvent(event);
    }
    if (next)
        next->setFocus(Qt::TabFocusReason);
}

void NuvoTreeNavigationItem::changeEvent(QEvent* event)
{
    // The direction changes the mark of a closed branch and also the side of the indentation.
    if (event->type() == QEvent::EnabledChange || event->type() == QEvent::LayoutDirectionChange ||
        event->type() == QEvent::FontChange)
        showState();
    if (event->type() == QEvent::LayoutDirectionChange)
        updateContentsMargins();
    NuvoButtonGroupItem::changeEvent(event);
}

// Painting. Texts and icons are widgets.

void NuvoTreeNavigationItem::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButtonGroupItem::initStyleOption(option);
    // Limits the background and focus border to the header. The item's own rectangle would include
    // the open branch.
    option.rect = d->header->geometry();
    // Overwrites the base's value in both directions, since the mouse can be over the item but on
    // its branch or suffix button.
    option.state.setFlag(QStyle::State_MouseOver, d->isHovered);
    if (d->isSelected)
        option.state |= QStyle::State_Selected;
}

void NuvoTreeNavigationItem::draw(const KStyleOptionLiteButton* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    drawBackground(painter, option, option->rect);
    drawFocusBorder(painter, option);
}

void NuvoTreeNavigationItem::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                            const QRect& rect) const
{
    if (!painter || !option)
        return;
    // Comes first, so that the highlight of the mark lies on top of the row's background.
    NuvoButtonGroupItem::drawBackground(painter, option, rect);
    if (!isBranchIconVisible() || !(d->isBranchHovered || d->isBranchPressed))
        return;
    const QString property = QStringLiteral("branch-background");
    // Without a theme class, the highlight has alpha 26 when pressed and 13 when hovered, about
    // 10% and 5%. With one, a missing theme color leaves it transparent.
    const QColor usual = option->themeClass.isEmpty() ? QColor(13, 13, 13, d->isBranchPressed ? 26 : 13)
                                                      : QColor(Qt::transparent);
    const int radius = scaledHint(option->themeClass, property, 4);
    const QColor color = getColorFromTheme(
        option->themeClass, attachPropState(property, d->isBranchPressed ? StateDown : StateHover), usual);
    fillRoundedRect(painter, d->branchIcon->geometry().translated(d->header->pos()), radius, color);
}

void NuvoTreeNavigationItem::updateContentsMargins()
{
    QWidget::setContentsMargins(0, 0, 0, 0);
    // Level 0 starts at 4, level 2 at 2 * 16 + 4 = 36 scaled pixels. The margin is set on the
    // header and not on the item, because the branch would otherwise be indented by it as well as
    // by its own level.
    const int start = scaled(d->level * Indentation + InnerMargin);
    const int end = scaled(8);
    d->headerLayout->setContentsMargins(isRightToLeft() ? end : start, 0, isRightToLeft() ? start : end, 0);
}

QRect NuvoTreeNavigationItem::styledAdjustedFocusRect(const QRect& /*rect*/)
{
    // The focus border surrounds the row alone, whatever rectangle is passed in.
    return d->header->geometry();
}

#include "moc_NuvoTreeNavigationItem.cpp"
