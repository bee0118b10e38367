#pragma once

#include "platform/Export.h"

#include <QLibrary>
#include <QPixmap>
#include <QSharedPointer>

// Draws watermarks with an add-on, which the first call loads.
class CORVANE_EXPORT WaterMarkGenerator
{
public:
    // Draws text, which identifies the user, and the time into an image of the given size. The greater
    // dispersionLevel is, the greater the distances between the marks. On failure, returns a null pixmap and
    // writes the reason to the log.
    QPixmap generate(const QString& text, const QSize& size, int dispersionLevel);

private:
    // The add-on's function that draws a watermark. It returns a PNG image in Base64 without a terminating
    // zero, which must be passed to Release.
    using Generate = int (*)(const char* text, qint64 seconds, int height, int width, int dispersionLevel,
                             char** buffer, int* length);
    using Release = void (*)(char* buffer);

    bool load();

    QSharedPointer<QLibrary> m_library;
    Generate m_generate = nullptr;
    Release m_release = nullptr;
};
