#pragma once

#include "platform/Export.h"

#include <QImage>

// Pixels that Qt and the window system's own drawing functions share. Where the window system has no such
// functions, getDC() is null and the image is an ordinary one.
class CORVANE_EXPORT KDCPainterAdapter
{
public:
    // The format is one with 32 bits a pixel.
    KDCPainterAdapter(const QSize& size, QImage::Format format);
    virtual ~KDCPainterAdapter();
    Q_DISABLE_COPY(KDCPainterAdapter)

    void* getDC();
    QImage& getImage();

private:
    QImage m_image;
};
