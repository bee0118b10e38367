#include "web/containers/webdialogs/KxCommonWebDlgCloseButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

namespace corvane {

KxCommonWebDlgCloseButton::KxCommonWebDlgCloseButton(QWidget* parent)
    : NuvoButton(parent)
{
    setSizeType(NuvoThemeSupports::ST_Custom);
    applyThemeClass("NuvoCloseButton");
    setIconSize(Scaling::dpiScaledSize(16, 16));
    setIcon(KDrawHelper::loadIcon("dialogbox_close_m_16;dialogbox_close_m_16_hover;"
                                  "dialogbox_close_m_16_click;dialogbox_close_m_16_disable"));
    setFocusPolicy(Qt::NoFocus);
    setAccessibleName(tr("Close"));
    setFixedSize(sizeHint());
}

QSize KxCommonWebDlgCloseButton::sizeHint() const
{
    return Scaling::dpiScaledSize(36, 35);
}

void KxCommonWebDlgCloseButton::paintEvent(QPaintEvent* event)
{
    const QColor ground = KDrawHelper::getColorFromTheme("CommonThemePalette", "surface", Qt::white);
    QPainter(this).fillRect(rect(), ground);
    NuvoButton::paintEvent(event);
}

} // namespace corvane

#include "moc_KxCommonWebDlgCloseButton.cpp"
