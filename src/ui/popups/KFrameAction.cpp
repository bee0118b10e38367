/*
 * Holds the look and state of an action and paints it into whatever rectangle the caller gives.
 * Most setters only store a value; setSize() and setState() also report changes by signal, and
 * none of them requests a repaint. paint() collects the values with initStyleOption(), lets the
 * theme override colours, font and corners, and then draws background, icon and text in this
 * order.
 */
#include "ui/popups/KFrameAction.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/KStyleOptionFrameAction.h"

#include <QApplication>
#include <QPainter>

using namespace KDrawHelper;

struct KFrameAction::Private
{
    QStyle::State state = QStyle::State_Enabled;
    // Invalid until set, like the icon's size. The getters then fall back to another size.
    QSize size;
    QSize iconSize;
    QRect rect;
    QMargins contentMargins;
    int spacing = 0;
    int borderRadius = 4;
    int borderWidth = 1;
    int roundFlag = AllCorners;
    QColor borderColor;
    bool drawsBackground = true;
    QCursor cursor;
    // For the normal, hovered and pressed state, in the order that parseColor() expects. The last
    // two are black with an opacity of about 5 and 10 percent.
    QList<QColor> backgroundColors = {Qt::white, QColor(0, 0, 0, 12), QColor(0, 0, 0, 25)};
    // A single colour serves all states, because parseColor() uses the last one for those that are
    // absent.
    QList<QColor> foregroundColors = {QColor(0x66, 0x66, 0x66)};
    // Only stored for the users of the action, like the cursor, the tool tip's flag and the hover
    // time. Painting doesn't depend on them.
    int type = -1;
    bool hasToolTip = true;
    int alignment = Qt::AlignLeft | Qt::AlignVCenter;
    int hoverTime = -1;
};

KFrameAction::KFrameAction(QObject* parent)
    : KFrameAction(parent, QIcon(), QString())
{}

KFrameAction::KFrameAction(QObject* parent, const QIcon& icon, const QString& text)
    : KAction(icon, text, parent)
    , d(std::make_unique<Private>())
{
    // Copies the application's font at this moment, so later changes to that font don't reach the
    // action.
    QFont font = QApplication::font();
    font.setPixelSize(scaledForText(12));
    setFont(font);
}

// Defined here because the unique_ptr can delete Private only where that type is complete.
KFrameAction::~KFrameAction() = default;

QRect KFrameAction::rect() const
{
    return d->rect;
}

void KFrameAction::setRect(const QRect& rect)
{
    d->rect = rect;
}

QSize KFrameAction::size() const
{
    return d->size.isValid() ? d->size : d->rect.size();
}

void KFrameAction::setSize(const QSize& size)
{
    // A size of 0 x 0 is ignored. A default QSize isn't null but invalid, so it passes and makes
    // size() return the rectangle's size again.
    if (size == d->size || size.isNull())
        return;
    // Stores the new size before the signal, so that slots already get it from size(). The first
    // size replaces an invalid one and is therefore not reported.
    const QSize old = std::exchange(d->size, size);
    if (old.isValid())
        Q_EMIT sizeChanged(old, size);
}

QSize KFrameAction::iconSize() const
{
    // Without a size of its own, the icon fills the action's size, which in turn can come from the
    // rectangle.
    return d->iconSize.isValid() ? d->iconSize : size();
}

void KFrameAction::setIconSize(const QSize& size)
{
    d->iconSize = size;
}

QMargins KFrameAction::contentMargins() const
{
    return d->contentMargins;
}

void KFrameAction::setContentMargis(const QMargins& margins)
{
    d->contentMargins = margins;
}

int KFrameAction::spacing() const
{
    return d->spacing;
}

void KFrameAction::setSpacing(int spacing)
{
    d->spacing = spacing;
}

int KFrameAction::borderRadius() const
{
    return d->borderRadius;
}

void KFrameAction::setBorderRadius(int radius)
{
    d->borderRadius = radius;
}

int KFrameAction::borderWidth() const
{
    return d->borderWidth;
}

void KFrameAction::setBorderWidth(int width)
{
    d->borderWidth = width;
}

QColor KFrameAction::borderColor() const
{
    return d->borderColor;
}

void KFrameAction::setBorderColor(const QColor& color)
{
    d->borderColor = color;
}

int KFrameAction::roundFlag() const
{
    return d->roundFlag;
}

void KFrameAction::setRoundFlag(int flags)
{
    d->roundFlag = flags;
}

bool KFrameAction::drawBackground() const
{
    return d->drawsBackground;
}

void KFrameAction::setDrawBackgroud(bool draw)
{
    d->drawsBackground = draw;
}

int KFrameAction::alignment() const
{
    return d->alignment;
}

// Besides the alignment, the value can contain Qt::TextWordWrap, which makes paint() wrap a long
// text instead of shortening it.
void KFrameAction::setAlignment(int alignment)
{
    d->alignment = alignment;
}

QList<QColor> KFrameAction::bgColors() const
{
    return d->backgroundColors;
}

void KFrameAction::setBgColors(const QList<QColor>& colors)
{
    d->backgroundColors = colors;
}

QList<QColor> KFrameAction::foreColors() const
{
    return d->foregroundColors;
}

void KFrameAction::setForeColors(const QList<QColor>& colors)
{
    d->foregroundColors = colors;
}

QCursor KFrameAction::cursor() const
{
    return d->cursor;
}

void KFrameAction::setCursor(const QCursor& cursor)
{
    d->cursor = cursor;
}

bool KFrameAction::enableToolTip() const
{
    return d->hasToolTip;
}

void KFrameAction::setEnableToolTip(bool enable)
{
    d->hasToolTip = enable;
}

int KFrameAction::hoverTime() const
{
    return d->hoverTime;
}

void KFrameAction::setHoverTime(int milliseconds)
{
    d->hoverTime = milliseconds;
}

int KFrameAction::type() const
{
    return d->type;
}

void KFrameAction::setType(int type)
{
    d->type = type;
}

QStyle::State KFrameAction::state() const
{
    return d->state;
}

void KFrameAction::setState(QStyle::State state)
{
    // Setting the same state again emits nothing, which also holds for appendState() and
    // removeState(), as both go through here.
    if (state == d->state)
        return;
    // The member changes first, so slots that call state() see the new value.
    const QStyle::State old = std::exchange(d->state, state);
    Q_EMIT stateChanged(old, state);
}

void KFrameAction::appendState(QStyle::StateFlag flag)
{
    setState(d->state | flag);
}

void KFrameAction::removeState(QStyle::StateFlag flag)
{
    setState(d->state & ~QStyle::State(flag));
}

// Expects the colours for normal, hovered and pressed, in this order.
QColor KFrameAction::parseColor(const QList<QColor>& colors, QStyle::State state, const QColor& fallback)
{
    if (colors.isEmpty())
        return fallback;
    int index = 0;
    // Tested first, because a pressed action is usually under the mouse as well.
    if (state & QStyle::State_Sunken)
        index = 2;
    else if (state & QStyle::State_MouseOver)
        index = 1;
    // A short list repeats its last colour: with two colours, a pressed action has index 2 and
    // gets the one at index 1.
    return colors.at(qMin(index, colors.size() - 1));
}

void KFrameAction::initStyleOption(KStyleOptionFrameAction* option) const
{
    if (!option)
        return;
    // Removes the flag only from the copy, so the stored state is the same when the action is
    // enabled again.
    option->state = isEnabled() ? d->state : d->state & ~QStyle::State(QStyle::State_Enabled);
    // The lists have no entry for disabled actions, which therefore use the colour of their stored
    // state.
    option->foregroundColor = parseColor(d->foregroundColors, d->state, QColor(0x66, 0x66, 0x66));
    option->backgroundColor = parseColor(d->backgroundColors, d->state, QColor());
    option->drawBackground = d->drawsBackground;
    option->icon = icon();
    option->iconSize = iconSize();
    option->text = text();
    option->borderRadius = d->borderRadius;
    option->roundFlags = d->roundFlag;
    option->borderWidth = d->borderWidth;
    option->borderColor = d->borderColor;
    option->font = font();
    option->alignment = d->alignment;
}

void KFrameAction::paint(QPainter* painter, const KStyleOptionAction* place) const
{
    if (!painter || !place)
        return;
    KStyleOptionFrameAction option;
    initStyleOption(&option);
    // The caller's rectangle counts here, not the one from setRect().
    option.rect = place->rect;
    const QString themeClass = getObjectThemeClassName(this);

    if (option.drawBackground) {
        // The theme's colour for the current state takes precedence over the list from
        // setBgColors(). If neither gives a valid one, nothing is filled.
        const QColor background =
            getColorFromTheme(themeClass, attachPropState("background", &option), option.backgroundColor);
        if (background.isValid())
            drawBackGroundPlus(painter, option.rect, background, QColor(),
                               scaledHint(themeClass, "borderRadius", option.borderRadius),
                               getHintFromTheme(themeClass, "roundFlags", option.roundFlags));
    }

    // The margins move the icon and the text. The background above covers the full rectangle.
    const QRect content = option.rect.marginsRemoved(d->contentMargins);
    QRect textRect = content;
    if (!option.icon.isNull()) {
        // An icon alone is shifted by half the spare width, so one of 16 pixels in a width of 32
        // moves by 8. Beside a text, it starts at the left of the content.
        const int x = option.text.isEmpty() ? (option.rect.width() - option.iconSize.width()) / 2 : 0;
        const int y = (content.height() - option.iconSize.height()) / 2;
        drawIcon(painter, QRect(content.topLeft() + QPoint(x, y), option.iconSize), option.icon, &option,
                 true);
        // Moves only the left edge, so the text's area becomes narrower. With an icon of 16 and a
        // spacing of 4, the text starts 20 pixels further right.
        textRect.setLeft(textRect.left() + d->spacing + option.iconSize.width());
    }
    if (option.text.isEmpty())
        return;

    const QString property = attachPropState("text", &option);
    // Looks for the colour in three steps: the theme's for this state, the theme's for any state,
    // and the one from setForeColors(). The invalid fallback shows that the first step found
    // nothing.
    QColor color = getColorFromTheme(themeClass, property, QColor());
    if (!color.isValid())
        color = getColorFromTheme(themeClass, "text", option.foregroundColor);
    // The painter belongs to the caller, who must get back the previous font and pen.
    painter->save();
    painter->setFont(getFontFromTheme(themeClass, property, option.font));
    painter->setPen(color);
    // Shortening produces a single line, so a text that may wrap is passed on whole. The font must
    // be set before this, because the painter's metrics decide where the text is cut.
    const bool isWrapped = option.alignment & Qt::TextWordWrap;
    painter->drawText(textRect, option.alignment,
                      isWrapped
                          ? option.text
                          : painter->fontMetrics().elidedText(option.text, Qt::ElideRight, textRect.width()));
    painter->restore();
}

#include "moc_KFrameAction.cpp"
