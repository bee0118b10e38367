/*
 * Paints a shadow in the style of the toolkit's dialogs over the widget's whole area, or just a
 * plain frame when isPlainFrame() asks for it.
 */
#include "ui/windows/KAppShadowBorder.h"

#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/windows/ShadowWindow.h"

#include <QPainter>

KAppShadowBorder::KAppShadowBorder(QWidget* host, QWidget* parent, bool needResize, int thickness)
    : NuvoShadowBorder(host, parent, needResize, thickness)
{}

KAppShadowBorder::~KAppShadowBorder() = default;

void KAppShadowBorder::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (isPlainFrame()) {
        drawPlainFrame(&painter, rect());
        return;
    }
    KDrawHelper::KDrawShadowArgs shadow(QStringLiteral("NuvoDialog"));
    shadow.rect = rect();
    shadow.radius = radius();
    // The blur takes the border's thickness, so a thicker border gets a wider fade.
    shadow.blurRadius = borderThickness();
    KDrawHelper::drawShadowBorder(&painter, shadow);
}

#include "moc_KAppShadowBorder.cpp"
