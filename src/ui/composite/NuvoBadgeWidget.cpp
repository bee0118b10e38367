/*
 * Shows a count or a short text on a two-coloured pill, or a plain dot if there is neither. Both
 * setters go through showInfo(), which stores the values, keeps the accessible name in step and
 * requests a new layout and a repaint. composedText() alone decides what is displayed, and the
 * size, the painting and the accessible name all rely on it.
 */
#include "ui/composite/NuvoBadgeWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QPainter>

class NuvoBadgeWidget::Private
{
public:
    QString text;
    int number = -1;
    QColor outer;
    QColor inner{240, 102, 33};
    QColor textColor;
};

NuvoBadgeWidget::NuvoBadgeWidget(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    setContentsMargins(Scaling::dpiScaledMargins(4, 3, 4, 3));
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    connect(themeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this, &NuvoBadgeWidget::updateFont);
    updateFont();
}

NuvoBadgeWidget::~NuvoBadgeWidget() = default;

void NuvoBadgeWidget::updateFont()
{
    // A font that was set explicitly isn't replaced when the theme changes.
    if (!themeSupports()->usingExplicitTextFont())
        setFont(themeSupports()->textFont(font()));
}

// Sets text and number. The accessible name is what is shown, unless the owner has set another one.
void NuvoBadgeWidget::showInfo(const QString& text, int number)
{
    // This must be compared before the new values are stored. If the name is "3" for the number 3,
    // it becomes "4" with the number 4, but a name such as "3 new messages" stays.
    const bool hasOwnName = accessibleName() != composedText(d->text, d->number);
    d->text = text;
    d->number = number;
    if (!hasOwnName)
        setAccessibleName(composedText(text, number));
    updateGeometry();
    update();
}

int NuvoBadgeWidget::numberInfo() const
{
    return d->number;
}

void NuvoBadgeWidget::setNumberInfo(int number)
{
    showInfo(d->text, number);
}

QString NuvoBadgeWidget::textInfo() const
{
    return d->text;
}

void NuvoBadgeWidget::setTextInfo(const QString& text)
{
    showInfo(text, d->number);
}

QString NuvoBadgeWidget::composedText(const QString& text, int number) const
{
    // Text wins over the number, and a negative number without text gives an empty string. 0 gives
    // "0", 99 gives "99" and 100 gives "99+".
    if (!text.isEmpty() || number < 0)
        return text;
    return number > 99 ? QStringLiteral("99+") : QString::number(number);
}

QColor NuvoBadgeWidget::getTextColor() const
{
    return d->textColor;
}

void NuvoBadgeWidget::setTextColor(const QColor& color)
{
    // An invalid colour is ignored and the previous one stays. The other two colour setters follow
    // the same rule.
    if (color.isValid())
        d->textColor = color;
    update();
}

QColor NuvoBadgeWidget::getOutCircleBgColor() const
{
    return d->outer;
}

void NuvoBadgeWidget::setOutCircleBgColor(const QColor& color)
{
    if (color.isValid())
        d->outer = color;
    update();
}

QColor NuvoBadgeWidget::getInnerCircleBgColor() const
{
    return d->inner;
}

void NuvoBadgeWidget::setInnerCircleBgColor(const QColor& color)
{
    if (color.isValid())
        d->inner = color;
    update();
}

QSize NuvoBadgeWidget::sizeHint() const
{
    if (composedText(d->text, d->number).isEmpty())
        return Scaling::dpiScaledSize(10, 10);
    // Numbers have fixed sizes, so the badge doesn't change its width between 1 and 99.
    if (d->text.isEmpty())
        return Scaling::dpiScaledSize(d->number > 99 ? 31 : 20, 20);
    const QMargins margins = contentsMargins();
    // Unscaled, a text 30 wide gives 30 + 2 * 5 + 4 + 4 = 48, and the height is 20 + 3 + 3 = 26.
    return QSize(fontMetrics().horizontalAdvance(d->text) + 2 * scaled(5) + margins.left() + margins.right(),
                 scaled(20) + margins.top() + margins.bottom());
}

void NuvoBadgeWidget::paintEvent(QPaintEvent* /*event*/)
{
    const QString themeClass = KDrawHelper::getObjectThemeClassName(this);
    const auto color = [&](const QColor& own, const char* property) {
        return own.isValid() ? own : KDrawHelper::getColorFromTheme(themeClass, property, Qt::white);
    };
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    const auto drawPill = [&painter](const QRect& rect, const QColor& color) {
        // Half the shorter side: 20 x 20 becomes a circle, and 31 x 20 gets round ends with a
        // radius of 10.
        const double radius = qMin(rect.width(), rect.height()) / 2.0;
        painter.setBrush(color);
        painter.drawRoundedRect(rect, radius, radius);
    };
    const int ring = scaled(2);
    drawPill(rect(), color(d->outer, "border"));
    // The second pill covers all but a ring of the first one. Its colour has a default, so the
    // theme isn't asked for it.
    drawPill(rect().adjusted(ring, ring, -ring, -ring), d->inner);
    painter.setPen(color(d->textColor, "text"));
    painter.drawText(rect(), Qt::AlignCenter, composedText(d->text, d->number));
}

#include "moc_NuvoBadgeWidget.cpp"
