#pragma once

#include "platform/Export.h"

#include <QImage>

// An image that Qt and the window system's drawing functions share. If the window system has no such
// functions, getDC() returns null, and the image is an ordinary one.
class CORVANE_EXPORT KDCPainterAdapter
{
public:
    // `format` must have 32 bits per pixel.
    KDCPainterAdapter(const QSize& size, QImage::Format format);
    virtual ~KDCPainterAdapter();
    Q_DISABLE_COPY(KDCPainterAdapter)

    void* getDC();
    QImage& getImage();

private:
    QImage m_image;
};
