#pragma once

#include "platform/Export.h"

#include <QLibrary>
#include <QPixmap>
#include <QSharedPointer>

// The add-on that draws watermarks, loaded by the first one.
class CORVANE_EXPORT WaterMarkGenerator
{
public:
    // Draws the text, which tells whose window it is, and the time into a picture of that size. Null, and the
    // log says why, when that fails. The greater the level, the further apart the marks are.
    QPixmap generate(const QString& text, const QSize& size, int dispersionLevel);

private:
    // What the add-on draws is a PNG file in Base64, not ended by a zero byte; whoever got it gives it back.
    using Generate = int (*)(const char* text, qint64 seconds, int height, int width, int dispersionLevel,
                             char** buffer, int* length);
    using Release = void (*)(char* buffer);

    bool load();

    QSharedPointer<QLibrary> m_library;
    Generate m_generate = nullptr;
    Release m_release = nullptr;
};
