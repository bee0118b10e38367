/*
 * Joins an icon and a clickable label into one stop for the Tab key. This widget holds the focus
 * for the label, hands it the keys and draws the focus ring; the label itself decides what is a
 * click and emits the signals.
 */
#include "ui/controls/NuvoClickableContentLabel.h"

#include "ui/controls/AccessibleLabels.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/skin/KSkinUIControlMgr.h"

#include <QFocusEvent>
#include <QPainter>

NuvoClickableContentLabel::NuvoClickableContentLabel(QWidget* parent)
    : NuvoContentLabel(parent)
{
    assignTextLabel(new NuvoClickableLabel(this));
    setSpacing(styleMetric(this, NuvoStyle::PM_ContentLabelSpacing));
    // Focus given to the label lands here, so the ring encloses the icon too.
    textLabel()->setFocusProxy(this);
    setFocusPolicy(Qt::TabFocus);
    // Leaves space for the focus ring around icon and text.
    const int margin = scaled(4);
    setContentsMargins(margin, margin, margin, margin);
    setTextMargins(QMargins());
    AccessibleLabels::install();
}

NuvoClickableContentLabel::~NuvoClickableContentLabel() = default;

void NuvoClickableContentLabel::focusInEvent(QFocusEvent* event)
{
    // The reason for the focus decides whether the ring appears; the flag is kept for paintEvent()
    // until the focus is lost.
    m_isFocusShown = isFocusShownAfter(event->reason());
    NuvoContentLabel::focusInEvent(event);
    update();
}

void NuvoClickableContentLabel::focusOutEvent(QFocusEvent* event)
{
    m_isFocusShown = false;
    NuvoContentLabel::focusOutEvent(event);
    update();
}

void NuvoClickableContentLabel::keyPressEvent(QKeyEvent* event)
{
    passToTextLabel(event);
}

void NuvoClickableContentLabel::keyReleaseEvent(QKeyEvent* event)
{
    passToTextLabel(event);
}

// Calls the label's event() directly. If the event were sent, the label would pass it back to its parent.
void NuvoClickableContentLabel::passToTextLabel(QEvent* event)
{
    // Without a label the key is ignored, so Qt offers it to the parent widget.
    if (QObject* const label = textLabel())
        label->event(event);
    else
        event->ignore();
}

void NuvoClickableContentLabel::paintEvent(QPaintEvent*)
{
    // Only the ring is painted here, as the child widgets paint themselves.
    if (!m_isFocusShown)
        return;
    KStyleOptionLiteWidget option;
    option.initFrom(this);
    option.themeClass = getThemeClassName();
    // Without a theme class the radius comes from the option, otherwise from the theme with 4 as
    // the default.
    const int radius =
        option.themeClass.isEmpty() ? option.borderRadius : scaledHint(option.themeClass, "borderRadius", 4);
    QPainter painter(this);
    KDrawHelper::drawFocusBorder(&painter, rect(), option.themeClass, &option, 15, radius);
}

#include "moc_NuvoClickableContentLabel.cpp"
