#include "ui/theme/KDrawHelperColorStrings.h"

#include "ui/theme/CurrentSkin.h"

#include <QRegularExpression>
#include <QStringList>

namespace {

const QLatin1String PropertySeparator("::");

QString hexadecimal(int component)
{
    return QStringLiteral("%1").arg(component, 2, 16, QLatin1Char('0'));
}

} // namespace

QColor KDrawHelper::stringToColor(const QString& text)
{
    if (text.startsWith(QLatin1Char('#')))
        return colorFromNameAndAlpha(text);
    const QStringList parts = text.split(PropertySeparator);
    return parts.size() < 2 ? QColor() : getColorFromTheme(parts[0], parts[1], QColor());
}

QColor KDrawHelper::colorFromNameAndAlpha(const QString& text)
{
    QColor color;
    if (!text.isEmpty())
        color.setNamedColor(text.left(7));
    if (color.isValid())
        color.setAlpha(text.size() == 9 ? text.rightRef(2).toInt(nullptr, 16) : 255);
    return color;
}

int KDrawHelper::stringToHint(const QString& text, int fallback)
{
    const QStringList parts = text.split(PropertySeparator);
    return parts.size() < 2 ? text.toInt() : getHintFromTheme(parts[0], parts[1], fallback);
}

QString KDrawHelper::colorToString(const QColor& color, bool withAlpha)
{
    const QString text =
        QLatin1Char('#') + hexadecimal(color.red()) + hexadecimal(color.green()) + hexadecimal(color.blue());
    return withAlpha ? text + hexadecimal(color.alpha()) : text;
}

QString KDrawHelper::colorToCssRgba(const QColor& color)
{
    return QStringLiteral("rgba(%1, %2, %3, %4)")
        .arg(color.red())
        .arg(color.green())
        .arg(color.blue())
        .arg(color.alphaF());
}

QString KDrawHelper::colorToQssRgba(const QColor& color)
{
    return QStringLiteral("rgba(%1, %2, %3, %4)")
        .arg(color.red())
        .arg(color.green())
        .arg(color.blue())
        .arg(color.alpha());
}

QColor KDrawHelper::cssRgbaToColor(const QString& text)
{
    if (text.isEmpty())
        return Qt::transparent;
    static const QRegularExpression pattern(
        QStringLiteral(R"(rgba\(([0-9]+),\s*([0-9]+),\s*([0-9]+),\s*([0-9]*\.?[0-9]*)\s*\))"));
    const QRegularExpressionMatch match = pattern.match(text);
    if (!match.hasMatch())
        return QColor();
    QColor color(match.capturedRef(1).toInt(), match.capturedRef(2).toInt(), match.capturedRef(3).toInt());
    if (color.isValid())
        color.setAlphaF(match.capturedRef(4).toDouble());
    return color;
}
