#include "ui/windows/KAppShadowBorder.h"

#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/ShadowWindow.h"

#include <QPainter>

KAppShadowBorder::KAppShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness)
    : NuvoShadowBorder(host, parent, needResize, thickness)
    , m_thickness(thickness)
{}

KAppShadowBorder::~KAppShadowBorder() = default;

void KAppShadowBorder::initStyleOption(NuvoStyleOptionShadowBorder& option) const
{
    NuvoShadowBorder::initStyleOption(option);
    option.shadowWidth = m_thickness;
    option.radius = radius();
    option.drawShadow = true;
}

void KAppShadowBorder::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (isPlainFrame()) {
        drawPlainFrame(&painter, rect());
        return;
    }
    NuvoStyleOptionShadowBorder option;
    initStyleOption(option);
    const NuvoStyle style;
    style.drawPrimitive(NuvoStyle::PE_KShadowBorder, &option, &painter, this);
}

#include "moc_KAppShadowBorder.cpp"
