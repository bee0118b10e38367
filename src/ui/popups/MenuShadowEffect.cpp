#include "ui/popups/MenuShadowEffect.h"

#include "ui/draw/KDrawHelperShadow.h"

#include <QBackingStore>
#include <QPainter>
#include <QWidget>

MenuShadowEffect::MenuShadowEffect(QWidget* popup, const QString& themeClass)
    : QGraphicsDropShadowEffect(popup)
    , m_themeClass(themeClass)
{}

MenuShadowEffect::~MenuShadowEffect() = default;

void MenuShadowEffect::draw(QPainter* painter)
{
    KDrawHelper::KDrawShadowArgs shadow(m_themeClass);
    shadow.rect = sourceBoundingRect().toRect(); // the window's rectangle, which contains panel and shadow
    // The shadow begins to fade below the panel. It is as soft as that of popups.
    const int blur = int(blurRadius());
    const int drop = qRound(qAbs(offset().y()));
    shadow.blurRadius = shadow.radius + blur + drop;
    // The skin may have changed since the menu was created.
    shadow.color = KDrawHelper::getColorFromTheme(m_themeClass, "shadow", color());
    // The shadow isn't painted below the panel.
    const QRect hidden = shadow.rect - (QMargins() + blur + shadow.radius + drop);
    painter->save();
    painter->setClipRegion(QRegion(shadow.rect) - hidden);
    // The window has cleared only the rows that have changed, but the effect paints the whole rectangle
    // around them.
    const auto* const popup = static_cast<const QWidget*>(parent());
    QBackingStore* const store = popup->isWindow() ? popup->backingStore() : nullptr;
    if (store && painter->device() == store->paintDevice()) {
        painter->setCompositionMode(QPainter::CompositionMode_Clear);
        painter->fillRect(shadow.rect, Qt::transparent);
        painter->setCompositionMode(QPainter::CompositionMode_SourceOver);
    }
    KDrawHelper::drawShadowBorder(painter, shadow);
    painter->restore();
    drawSource(painter);
}

#include "moc_MenuShadowEffect.cpp"
