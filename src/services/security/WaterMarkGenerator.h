#pragma once

#include "platform/Export.h"
#include "services/security/WaterMarkAddOn.h"

#include <QLibrary>
#include <QPixmap>
#include <QSharedPointer>

// Draws watermarks with an add-on, which the first call loads.
class CORVANE_EXPORT WaterMarkGenerator
{
public:
    // Draws `text`, which identifies the user, and the time into an image of the given size. The greater
    // dispersionLevel is, the greater the distances between the marks. On failure, returns a null pixmap and
    // writes the reason to the log.
    QPixmap generate(const QString& text, const QSize& size, int dispersionLevel);

private:
    bool load();

    QSharedPointer<QLibrary> m_library;
    decltype(&wmTemplateGenerateApi) m_generate = nullptr;
    decltype(&deleteBuff) m_release = nullptr;
};
