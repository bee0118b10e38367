/*
 * Draws a part of a menu item and reports clicks on it. buildContent() creates a label, and
 * setAction() copies the action's text and icon into it. The label ignores the mouse, so this
 * widget gets the input, keeps the pressed state and paints the highlight behind the label.
 * Whether it is the current row and what keys do is decided in MenuRow.
 */
#include "ui/popups/NuvoSplitActionBtnWidget.h"

#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuActionBase.h"

#include <QHBoxLayout>
#include <QMouseEvent>
#include <QPainter>

class NuvoSplitActionBtnWidget::Private
{
public:
    NuvoContentLabel* label = nullptr;
    // The action may be deleted before the widget, and action() then returns null.
    QPointer<QAction> action;
    QString themeClass;
    int radius = scaled(2);
    int keyInProgress = -1;
    bool hasIconSpace = false;
    bool isHighlightEnabled = true;
    bool isPressed = false;
    bool isFocusBorderEnabled = true;
    bool isMarginEnabled = true;
};

NuvoSplitActionBtnWidget::NuvoSplitActionBtnWidget(QWidget* parent)
    : MenuRow(parent)
    , d(std::make_unique<Private>())
{
    // Repaints the widget when the mouse enters or leaves, which paintEvent() needs because it
    // checks underMouse().
    setAttribute(Qt::WA_Hover);
    setMouseTracking(true);
}

NuvoSplitActionBtnWidget::~NuvoSplitActionBtnWidget() = default;

void NuvoSplitActionBtnWidget::buildContent(QAction* action, const QMargins& margins, const QSize& iconSize,
                                            int spacing)
{
    // Does nothing without an action or on a second call, so the first label and layout stay.
    if (!action || d->label)
        return;
    auto* const row = new QHBoxLayout(this);
    row->setContentsMargins(margins);
    row->setSpacing(0);
    d->label = new NuvoContentLabel(this);
    d->label->setProperty("qtspyName", NuvoMenuActionBase::autoSpyName(this, "_contentLabel"));
    d->label->setAttribute(Qt::WA_TransparentForMouseEvents);
    // Keeps Qt from reading a text such as "<b>" as markup.
    d->label->textLabel()->setTextFormat(Qt::PlainText);
    d->label->setIconSize(iconSize);
    d->label->setSpacing(spacing);
    d->label->applyThemeClass(NuvoMenu::actionItemThemeClass(d->themeClass, parentWidget()));
    row->addWidget(d->label, 0, Qt::AlignVCenter);
    row->addStretch();
    // Comes last because setAction() fills the label only if it exists.
    setAction(action);
}

NuvoContentLabel* NuvoSplitActionBtnWidget::contentLabel() const
{
    return d->label;
}

QAction* NuvoSplitActionBtnWidget::action() const
{
    return d->action;
}

void NuvoSplitActionBtnWidget::setAction(QAction* action)
{
    // Text and icon are copied once, so call this again after the action has changed. A null
    // action leaves the old text and icon in the label.
    d->action = action;
    if (!action || !d->label)
        return;
    d->label->setText(NuvoMenuActionBase::plainText(action));
    d->label->setIcon(action->icon());
    d->label->setIconVisible(d->hasIconSpace || !action->icon().isNull());
}

void NuvoSplitActionBtnWidget::setIconSpace(bool space)
{
    d->hasIconSpace = space;
    // Sets the same action again to update the icon's visibility at once.
    setAction(d->action);
}

void NuvoSplitActionBtnWidget::setThemeClass(const QString& themeClass)
{
    // The label takes its theme class in buildContent(), so set the class before that. A later
    // change affects only the highlight.
    d->themeClass = themeClass;
}

void NuvoSplitActionBtnWidget::setRadius(int radius)
{
    d->radius = radius;
}

void NuvoSplitActionBtnWidget::setHighlightEnabled(bool enabled)
{
    d->isHighlightEnabled = enabled;
}

void NuvoSplitActionBtnWidget::setFocusBorderEnabled(bool enabled)
{
    d->isFocusBorderEnabled = enabled;
}

void NuvoSplitActionBtnWidget::setMarginEnabled(bool enabled)
{
    d->isMarginEnabled = enabled;
}

int NuvoSplitActionBtnWidget::keyInProgress() const
{
    return d->keyInProgress;
}

QSize NuvoSplitActionBtnWidget::sizeHint() const
{
    const QSize size = sizeOf(this);
    const int margins = 2 * styleMetric(this, NuvoStyle::PM_MenuItemVMargin);
    // Takes off the margin above and below: a height of 30 with a margin of 4 becomes 22.
    return QSize(size.width(), qMax(0, size.height() - margins));
}

void NuvoSplitActionBtnWidget::paintEvent(QPaintEvent*)
{
    if (!isEnabled() || !d->isHighlightEnabled || !isCurrent(parentWidget()))
        return;
    const int margin = d->isMarginEnabled ? styleMetric(this, NuvoStyle::PM_MenuItemHPadding) : 0;
    const QRect area = rect().adjusted(margin, 0, -margin, 0);
    const QString themeClass = NuvoMenu::actionItemThemeClass(d->themeClass, parentWidget());
    QPainter painter(this);
    // The focus border replaces the background, so pressing and hovering don't show while it is
    // drawn.
    if (d->isFocusBorderEnabled && isFocusShown()) {
        drawFocus(&painter, this, area, d->radius, themeClass);
        return;
    }
    const QColor mask = NuvoMenuActionBase::defaultHoverMaskColor();
    // Pressed takes precedence over hovered. If the theme has no colour, these two states use the
    // default mask, while a row that is only current stays transparent.
    QColor color = KDrawHelper::getColorFromTheme(themeClass, "background", Qt::transparent);
    if (d->isPressed)
        color = KDrawHelper::getColorFromTheme(themeClass, "background-down", mask);
    else if (underMouse())
        color = KDrawHelper::getColorFromTheme(themeClass, "background-hover", mask);
    fill(&painter, area, d->radius, color);
}

void NuvoSplitActionBtnWidget::mousePressEvent(QMouseEvent* event)
{
    // A press of another button clears the state.
    d->isPressed = event->button() == Qt::LeftButton && rect().contains(event->pos());
    update();
}

void NuvoSplitActionBtnWidget::mouseReleaseEvent(QMouseEvent* event)
{
    // Reset the state before emitting clicked(), since a slot may close the menu and delete this
    // widget. Nothing may use members after the signal.
    d->isPressed = false;
    update();
    if (isClick(this, event))
        Q_EMIT clicked();
}

void NuvoSplitActionBtnWidget::keyPressEvent(QKeyEvent* event)
{
    // Handling the key may delete the widget, so the key is reset only if it still exists. During
    // the call, keyInProgress() tells handlers which key led to them.
    const QPointer<NuvoSplitActionBtnWidget> alive(this);
    d->keyInProgress = event->key();
    MenuRow::keyPressEvent(event);
    if (alive)
        d->keyInProgress = -1;
}

void NuvoSplitActionBtnWidget::keyReleaseEvent(QKeyEvent* event)
{
    d->isPressed = false;
    update();
    MenuRow::keyReleaseEvent(event);
}

#include "moc_NuvoSplitActionBtnWidget.cpp"
