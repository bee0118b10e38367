#include "ui/popups/MenuShadowEffect.h"

#include "ui/draw/KDrawHelperShadow.h"

#include <QWidget>

MenuShadowEffect::MenuShadowEffect(QWidget* popup, const QString& themeClass)
    : QGraphicsDropShadowEffect(popup)
    , m_themeClass(themeClass)
{}

MenuShadowEffect::~MenuShadowEffect() = default;

void MenuShadowEffect::draw(QPainter* painter)
{
    KDrawHelper::KDrawShadowArgs shadow(m_themeClass);
    shadow.rect = sourceBoundingRect().toRect(); // the window, which is the panel with its shadow
    shadow.blurRadius = int(blurRadius());
    shadow.color = color();
    // Not where the panel lies over it.
    const QMargins room(shadow.blurRadius, shadow.blurRadius, shadow.blurRadius, shadow.blurRadius);
    const QRect hidden = shadow.rect - room - (QMargins() + shadow.radius + qRound(qAbs(offset().y())));
    painter->save();
    painter->setClipRegion(QRegion(shadow.rect) - hidden);
    KDrawHelper::drawShadowBorder(painter, shadow);
    painter->restore();
    drawSource(painter);
}

#include "moc_MenuShadowEffect.cpp"
