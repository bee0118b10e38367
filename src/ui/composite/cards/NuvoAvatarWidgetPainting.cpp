#include "ui/composite/cards/NuvoAvatarWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/icons/IconPictures.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>
#include <QTextBoundaryFinder>

using namespace KDrawHelper;

QColor NuvoAvatarWidget::themeColor(const char* property, const QColor& usual) const
{
    return getColorFromTheme(getThemeClassName(), property, usual);
}

void NuvoAvatarWidget::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter || !option->rect.isValid() || itemCount() == 0)
        return;
    painter->save();
    painter->setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    switch (displayMode()) {
    case DM_Grid:
        drawWithGridStyle(option, painter);
        break;
    case DM_Gear:
        drawWithGearStyle(option, painter);
        break;
    default:
        drawWithSingleStyle(option, painter);
        break;
    }
    painter->restore();
}

void NuvoAvatarWidget::preDrawBackground(QPainter* painter, const QRect& rect, QRect& innerRect, int length,
                                         int spacing) const
{
    painter->setClipPath(getBoundPath(rect, length / 2, AllCorners));
    painter->fillRect(rect, themeColor("foreground", Qt::white));
    innerRect = rect.adjusted(spacing, spacing, -spacing, -spacing);
    if (!innerRect.isEmpty())
        painter->setClipPath(getBoundPath(innerRect, qMax(0, length / 2 - spacing), AllCorners));
}

void NuvoAvatarWidget::drawWithSingleStyle(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    const int length = qMin(circleLength(), qMin(option->rect.width(), option->rect.height()));
    QRect inner;
    preDrawBackground(painter, kuiopt::calcCenterRect(option->rect, QSize(length, length)), inner, length,
                      currentItemSpacing());
    drawAvatar(painter, items().first(), inner);
}

void NuvoAvatarWidget::drawWithGearStyle(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    const QVector<Place> places = visiblePlaces(option->rect);
    for (int i = 0; i < places.size(); ++i) {
        const Place& place = places[i];
        QRect inner;
        preDrawBackground(painter, place.rect, inner, circleLength(), currentItemSpacing());
        if (place.item >= 0) {
            const RealtiveInfo& person = items()[place.item];
            // Centre the name in the part that the next circle leaves visible.
            const bool showsName = person.pixmap.isNull() && person.color.isValid();
            const int covered = showsName && i + 1 < places.size() ? (inner & places[i + 1].rect).width() : 0;
            drawAvatar(painter, person,
                       isRightToLeft() ? inner.adjusted(0, 0, covered, 0)
                                       : inner.adjusted(-covered, 0, 0, 0));
            continue;
        }
        painter->fillRect(inner, themeColor("mask", Qt::lightGray));
        const QString text = gearTailingString();
        if (text.isEmpty()) {
            drawEllipsisIndicator(painter, inner);
            continue;
        }
        QFont font = painter->font();
        font.setPixelSize(qMax(1, int(inner.height() * 1.1) / qMax(text.size(), 2)));
        painter->setFont(font);
        painter->setPen(themeColor("indicator", Qt::darkGray));
        painter->drawText(inner, Qt::AlignCenter, text);
    }
}

void NuvoAvatarWidget::drawWithGridStyle(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    const int radius =
        gridAutoBorderRadius() ? (currentItemSpacing() + option->rect.width()) / 6 : gridBorderRadius();
    if (radius > 0)
        painter->setClipPath(getBoundPath(option->rect, radius, AllCorners));
    const QColor mask = themeColor("mask", Qt::lightGray);
    const QVector<Place> places = visiblePlaces(option->rect);
    if (places.size() == 2 || places.size() == 3)
        painter->fillRect(option->rect, mask);
    for (const Place& place : places) {
        if (place.item >= 0)
            drawAvatar(painter, items()[place.item], place.rect);
        else
            painter->fillRect(place.rect, mask);
    }
}

void NuvoAvatarWidget::drawAvatar(QPainter* painter, const RealtiveInfo& item, const QRect& rect) const
{
    if (!painter || !rect.isValid())
        return;
    if (!item.pixmap.isNull()) {
        // Use the middle part of the image.
        const QSize part = rect.size().scaled(item.pixmap.size(), Qt::KeepAspectRatio);
        painter->drawPixmap(rect, item.pixmap, kuiopt::calcCenterRect(item.pixmap.rect(), part));
    } else if (item.color.isValid()) {
        painter->fillRect(rect, item.color);
        QFont font = painter->font();
        font.setPixelSize(qMax(1, rect.height() / 3));
        painter->setFont(font);
        painter->setPen(themeColor("text", Qt::white));
        painter->drawText(rect, Qt::AlignCenter, shortenName(item.name));
    } else {
        const QIcon icon =
            defaultAvatarIcon().isNull() ? loadIcon("preset_avatar_default", this) : defaultAvatarIcon();
        if (hasPicture(icon))
            icon.paint(painter, rect);
    }
}

void NuvoAvatarWidget::drawEllipsisIndicator(QPainter* painter, const QRect& rect) const
{
    if (!painter || !rect.isValid())
        return;
    const double width = rect.width() / 2;
    const double dot = qMax(2.0, width * 1.1 / 6);
    const QPointF center = QRectF(rect).center();
    painter->setPen(Qt::NoPen);
    painter->setBrush(themeColor("indicator", Qt::darkGray));
    for (const double place : {-1.0, 0.0, 1.0})
        painter->drawEllipse(center + QPointF(place * (width - dot) / 2, 0), dot / 2, dot / 2);
}

// Returns the number of all people, limited to the number of digits.
QString NuvoAvatarWidget::gearTailingString() const
{
    const int digits = gearTailingPrecision();
    if (digits <= 0)
        return {};
    const QString count = QString::number(itemCount());
    return digits <= 3 && count.size() > digits ? QString(digits, '9') + '+' : count;
}

// Returns the first four letters, or two characters of a script with wide ones. Chinese, Japanese and Korean
// names are shortened to their end, which is more distinctive.
QString NuvoAvatarWidget::shortenName(const QString& name) const
{
    constexpr int room = 4;
    const QChar::Script script = name.isEmpty() ? QChar::Script_Unknown : name.at(0).script();
    const bool showsEnd = script == QChar::Script_Han || script == QChar::Script_Hangul ||
                          script == QChar::Script_Hiragana || script == QChar::Script_Katakana;
    QStringList characters;
    int all = 0;
    const auto widthOf = [](const QString& character) { return character.at(0).unicode() < 0x80 ? 1 : 2; };
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, name);
    for (int start = 0, end = finder.toNextBoundary(); end >= 0; start = end, end = finder.toNextBoundary()) {
        characters.append(name.mid(start, end - start));
        all += widthOf(characters.last());
    }
    if (all <= room)
        return name;
    QString result;
    for (int used = 0; !characters.isEmpty();) {
        const QString character = showsEnd ? characters.takeLast() : characters.takeFirst();
        used += widthOf(character);
        if (used > room)
            break;
        result = showsEnd ? character + result : result + character;
    }
    return result.trimmed();
}
