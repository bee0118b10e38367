/*
 * Builds, updates and paints the row of a composite menu item. build() creates nearly all parts
 * once and hides the optional ones; later calls only show, hide or change them, and the tag is
 * added on first use. The parts lie in a top line and a bottom line, and a spacer keeps the bottom
 * text under the top text. Clicks on the row leave as clicked(), while check changes and the
 * switch have signals of their own. The row doesn't trigger the action itself: whoever listens to
 * these signals does that.
 */
#include "ui/popups/NuvoCompositeActionWidgetPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/MenuArrow.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuActionBase.h"

#include <QAccessible>
#include <QHBoxLayout>
#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr int BottomHintHeight = 16;
constexpr int TagSize = 20;

// Makes the part transparent for the mouse, so that the whole row gets the events.
template<typename Part>
Part* transparent(Part* part)
{
    part->setAttribute(Qt::WA_TransparentForMouseEvents);
    return part;
}

} // namespace

NuvoCompositeActionWidget::NuvoCompositeActionWidget(QWidget* parent)
    : MenuRow(parent)
    , d(std::make_unique<Private>())
{
    // Without tracking, Qt sends move events only while a mouse button is held.
    setMouseTracking(true);
    setAttribute(Qt::WA_TranslucentBackground);
    setFallbackBackgroundEnabled(true);
    setFocusPolicy(Qt::TabFocus);
    setSizePolicy(QSizePolicy::MinimumExpanding, QSizePolicy::MinimumExpanding);
    NuvoGestureSupport::grabGesture(this, KxGesture::Tap);
}

NuvoCompositeActionWidget::~NuvoCompositeActionWidget() = default;

int NuvoCompositeActionWidget::horizontalSpacing() const
{
    return scaled(8);
}

int NuvoCompositeActionWidget::verticalSpacing() const
{
    // A row without a related menu gets the usual spacing of 4. Only a menu with the small-size
    // flag reduces it to 2.
    const NuvoMenu* const menu = NuvoMenu::relatedMenu(this);
    return scaled(menu && menu->getSmallSizeFlag() ? 2 : 4);
}

// Call this before any method that uses the parts, because their pointers are null until then. The
// row's theme class must already be set, since the choice of icons below depends on it.
void NuvoCompositeActionWidget::build(QAction* action)
{
    d->action = action;
    const auto nameIt = [this](QWidget* part, const char* suffix) {
        part->setProperty("qtspyName", NuvoMenuActionBase::autoSpyName(this, suffix));
    };
    QMargins margins;
    QSize iconSize;
    int spacing = 0;
    NuvoMenuActionBase::actionWidgetSizeHint(parentWidget(), &margins, &iconSize, &spacing, false);
    const QSize usualIcon = Scaling::dpiScaledSize(16, 16);
    const QString themeClass = NuvoMenu::actionItemThemeClass(QString(), parentWidget());
    const bool hasTheme = KDrawHelper::hasThemeClass(themeClass);
    // A row without a theme class takes its icons from the style, so that the check mark and the
    // arrow exist without a skin as well.
    const auto icon = [&](const char* name, QStyle::StandardPixmap otherwise) {
        return getThemeClassName().isEmpty() ? style()->standardIcon(otherwise)
                                             : KDrawHelper::loadIcon(name, this);
    };

    d->check = transparent(new NuvoMenuActionIconWidget(this));
    nameIt(d->check, "_checkedIconWidget");
    d->check->setIconSize(usualIcon);
    d->check->setIcon(icon("checked", QStyle::SP_DialogApplyButton));
    d->check->hide();

    d->content = transparent(new NuvoContentLabel(this));
    nameIt(d->content, "_actionIconLabel");
    // Plain text shows markup in an action's text literally: "<b>" appears as three characters.
    d->content->textLabel()->setTextFormat(Qt::PlainText);
    d->content->setIconSize(iconSize);
    d->content->setIcon(action->icon());
    d->content->setText(NuvoMenuActionBase::plainText(action));
    d->content->setSpacing(spacing);
    if (hasTheme)
        d->content->textLabel()->applyThemeClass(themeClass);

    const auto hintLabel = [&](const char* suffix) {
        auto* const label = transparent(new NuvoLabel(this));
        nameIt(label, suffix);
        label->setTextFormat(Qt::PlainText);
        label->setCustomTextPropName("tip-text");
        if (hasTheme)
            label->applyThemeClass(themeClass);
        label->hide();
        return label;
    };
    d->hint = hintLabel("_hintLabel");
    d->bottomHint = hintLabel("_bottomHintLabel");

    // Unlike the parts above, this button isn't transparent for the mouse, so it can get clicks of
    // its own. The same goes for the switch.
    d->hintButton = new NuvoButton(this, NuvoThemeSupports::ST_Small);
    nameIt(d->hintButton, "_hintIconWidget");
    d->hintButton->applyThemeClass("NuvoButton_Status");
    d->hintButton->setIconSize(usualIcon);
    // A click on the button must not take the keyboard focus away from the menu.
    d->hintButton->setFocusPolicy(Qt::NoFocus);
    const NuvoMenu* const menu = NuvoMenu::relatedMenu(parentWidget());
    if (menu && menu->getSmallSizeFlag())
        d->hintButton->setContentsMargins(Scaling::dpiScaledMargins(2, 2, 2, 2));
    d->hintButton->hide();

    d->switchButton = new NuvoSwitch(this, Qt::Horizontal, NuvoThemeSupports::ST_Small);
    nameIt(d->switchButton, "_actionSwitchBtn");
    d->switchButton->setFocusPolicy(Qt::NoFocus);
    connect(d->switchButton, &NuvoSwitch::toggled, this, &NuvoCompositeActionWidget::onSwitchToggled);
    d->switchButton->hide();

    d->arrow = transparent(new MenuArrow(this));
    nameIt(d->arrow, "_arrowLabel");
    d->arrow->setIcon(icon("menu_stroke_right_arrow", QStyle::SP_MediaPlay));
    d->arrow->hide();

    d->topRow = new QHBoxLayout;
    d->topRow->setSpacing(horizontalSpacing());
    d->topRow->addWidget(d->check);
    d->topRow->addWidget(d->content);
    // The stretch takes the free width, which pushes the hint, button, switch and arrow to the far
    // end of the row.
    d->topRow->addStretch();
    for (QWidget* const part :
         std::initializer_list<QWidget*>{d->hint, d->hintButton, d->switchButton, d->arrow})
        d->topRow->addWidget(part);

    auto* const bottomRow = new QHBoxLayout;
    bottomRow->setSpacing(0);
    // The layout owns the spacer. The pointer is kept so that updateIconSpacer() can change the
    // width later.
    d->iconSpacer = new QSpacerItem(0, 0, QSizePolicy::Fixed, QSizePolicy::Fixed);
    bottomRow->addSpacerItem(d->iconSpacer);
    bottomRow->addWidget(d->bottomHint);
    bottomRow->addStretch();

    auto* const rows = new QVBoxLayout(this);
    rows->setContentsMargins(margins);
    rows->setSpacing(verticalSpacing());
    // This stretch and the one at the end share the spare height, so both lines stay vertically
    // centred.
    rows->addStretch();
    rows->addLayout(d->topRow);
    rows->addLayout(bottomRow);
    rows->addStretch();

    setCheckable(action->isCheckable());
    setChecked(action->isChecked());
    // setCheckable() returns early if the action isn't checkable, so the spacer needs this call to
    // allow for the icon.
    updateIconSpacer();
}

void NuvoCompositeActionWidget::ensureTagIcon()
{
    // The tag is created only once, however many setters ask for it.
    if (d->tag)
        return;
    d->tag = transparent(new NuvoMenuActionIconWidget(this));
    d->tag->setProperty("qtspyName", NuvoMenuActionBase::autoSpyName(this, "_tagIconWidget"));
    d->tag->setIconSize(Scaling::dpiScaledSize(16, 16));
    d->tag->setFixedSize(Scaling::dpiScaledSize(TagSize, TagSize));
    d->tag->hide();
    // With the check mark at index 0 and the content at 1, the tag goes to index 2, before the
    // stretch, and so stays next to the text.
    d->topRow->insertWidget(d->topRow->indexOf(d->content) + 1, d->tag);
}

// Aligns the second line with the text of the first one.
void NuvoCompositeActionWidget::updateIconSpacer()
{
    // For example, a check mark 16 wide with a spacing of 8, then an icon 16 wide with a spacing
    // of 8, indent the second line by 48.
    int width = 0;
    if (d->isCheckable)
        width += d->check->sizeHint().width() + horizontalSpacing();
    // isHidden() is used because isVisible() is false for every part while the menu is closed,
    // which would make the width 0.
    if (d->content->isIconVisible() && !d->content->iconWidget()->isHidden())
        width += d->content->iconWidget()->sizeHint().width() + d->content->spacing();
    d->iconSpacer->changeSize(width, 0, QSizePolicy::Fixed, QSizePolicy::Fixed);
    // Changing a spacer that is already in a layout has no effect until the layout is invalidated.
    layout()->invalidate();
    update();
}

void NuvoCompositeActionWidget::setCheckable(bool checkable)
{
    // std::exchange() stores the new value and returns the old one, so an unchanged value ends
    // here without a new layout.
    if (checkable == std::exchange(d->isCheckable, checkable))
        return;
    d->check->setVisible(checkable);
    updateIconSpacer();
}

void NuvoCompositeActionWidget::setChecked(bool checked)
{
    const bool isNew = checked != std::exchange(d->isChecked, checked);
    // The mark is set even if the value is the same, but the signal below is sent only for a real
    // change. This ends the round trip when a listener writes the same state back.
    d->check->setOn(checked);
    if (!isNew)
        return;
    tellScreenReaders();
    Q_EMIT sigChecked(checked);
}

QAction* NuvoCompositeActionWidget::action() const
{
    return d->action;
}

bool NuvoCompositeActionWidget::isCheckable() const
{
    // While the switch is shown, it stands for the checked state, whether or not the action is
    // checkable. isChecked() follows the same rule.
    return d->isSwitchShown || d->isCheckable;
}

bool NuvoCompositeActionWidget::isChecked() const
{
    return d->isSwitchShown ? d->switchButton->isChecked() : d->isChecked;
}

QString NuvoCompositeActionWidget::description() const
{
    QStringList texts;
    for (const NuvoLabel* const label : {d->hint, d->bottomHint}) {
        // Hidden hints are left out. Visible hints "Ctrl+S" and "All files" give "Ctrl+S, All
        // files".
        if (label && !label->isHidden())
            texts.append(label->text());
    }
    return texts.join(", ");
}

void NuvoCompositeActionWidget::press()
{
    // With a switch, a press only toggles it and clicked() isn't sent. The change is then reported
    // through onSwitchToggled().
    if (d->isSwitchShown)
        d->switchButton->toggle();
    else
        Q_EMIT clicked();
}

// Reports a choice that leaves the menu open.
void NuvoCompositeActionWidget::tellScreenReaders()
{
    QAccessible::State changed;
    // The flag names the state that has changed, not its new value. It is therefore true when the
    // row is unchecked, too.
    changed.checked = true;
    QAccessibleStateChangeEvent event(this, changed);
    QAccessible::updateAccessibility(&event);
}

void NuvoCompositeActionWidget::onSwitchToggled(bool on)
{
    tellScreenReaders();
    Q_EMIT sigSwitched(on);
}

QSize NuvoCompositeActionWidget::sizeHint() const
{
    QSize size = sizeOf(this);
    // The label is null before build(). At a scale of 1, a text adds 16 for the line and 4 for the
    // spacing, or 16 and 2 in a small menu.
    if (d->bottomHint && !d->bottomHint->text().isEmpty())
        size.rheight() += int(Scaling::uiFontDpiScaled(BottomHintHeight)) + verticalSpacing();
    return size;
}

// Accept the event. Otherwise, the menu would handle it as a click on an ordinary item.
void NuvoCompositeActionWidget::mousePressEvent(QMouseEvent* event)
{
    event->accept();
}

void NuvoCompositeActionWidget::mouseReleaseEvent(QMouseEvent* event)
{
    if (isClick(this, event))
        Q_EMIT clicked();
}

void NuvoCompositeActionWidget::drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    // A row that isn't current paints nothing, so the menu's own background shows through.
    if (!option || !painter || !isCurrent(this))
        return;
    const int horizontal = styleMetric(this, NuvoStyle::PM_MenuItemHPadding);
    const int vertical = styleMetric(this, NuvoStyle::PM_MenuItemVMargin);
    // The option is const, so the changes are made to a copy. With a padding of 4 and a margin of
    // 2, a rectangle of 200 by 32 shrinks to 192 by 28.
    KStyleOptionLiteWidget row(*option);
    row.rect.adjust(horizontal, vertical, -horizontal, -vertical);
    row.state &= ~QStyle::State_HasFocus;
    // The hover look needs an enabled, active row and the mouse as the current input. With other
    // input, the flag is cleared even if the pointer rests on the row.
    row.state.setFlag(QStyle::State_MouseOver,
                      isEnabled() && isActive() &&
                          NuvoGestureSupport::currentInputMode(this) == KxGestureSink::Mouse);
    // The focus frame replaces the hover background, so the two are not painted together.
    if (isFocusShown()) {
        drawFocus(painter, this, row.rect, row.borderRadius, row.themeClass);
        return;
    }
    // Without a theme class, the radius and the hover colour have to be supplied here.
    if (row.themeClass.isEmpty()) {
        row.borderRadius = scaled(6);
        row.palette.setColor(QPalette::Window, NuvoMenuActionBase::defaultHoverMaskColor());
    }
    NuvoWidget::drawBackground(&row, painter);
}

#include "moc_NuvoCompositeActionWidget.cpp"
