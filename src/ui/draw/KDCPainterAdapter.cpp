/*
 * Owns an image that starts out cleared, and has no native drawing context.
 */
#include "ui/draw/KDCPainterAdapter.h"

KDCPainterAdapter::KDCPainterAdapter(const QSize& size, QImage::Format format)
    : m_image(size, format)
{
    // QImage leaves new pixels uninitialised.
    m_image.fill(0);
}

KDCPainterAdapter::~KDCPainterAdapter() = default;

void* KDCPainterAdapter::getDC()
{
    return nullptr;
}

QImage& KDCPainterAdapter::getImage()
{
    return m_image;
}
