/*
 * Loads a theme file into a pugixml document, through the application's file cache if there is an
 * application, and directly from the disk otherwise. load_buffer() copies the bytes, so the
 * document doesn't need them after parsing.
 */
#include "ui/theme/KThemeDocument.h"

#include "core/KCoreApplication.h"
#include "platform/krt/PerfSpan.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/cachefile/KCacheFileManager.h"

#include <QFile>

#include <pugixml.hpp>

namespace {

pugi::xml_parse_result parse(pugi::xml_document& document, const char* data, int size)
{
    return document.load_buffer(data, size_t(size), pugi::parse_default, pugi::encoding_utf8);
}

pugi::xml_parse_result readAndParse(pugi::xml_document& document, const QString& path)
{
    if (const auto* const application = corvane::application()) {
        const CacheFileData content = application->getCacheFileManager()->getFileCache(path);
        return parse(document, content.data, content.size);
    }
    QFile file(path);
    // A file that can't be opened gives no bytes. pugixml reports this as a parse error, so no
    // separate check is needed.
    const QByteArray content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    return parse(document, content.constData(), content.size());
}

} // namespace

bool loadThemeDocument(const QString& file, pugi::xml_document& document)
{
    const krt::PerfMethodSpan span("setContent");
    const pugi::xml_parse_result result = readAndParse(document, file);
    if (!result) {
        // The number after the file type is a byte offset, not a line.
        KxLoggerLite::writeWarning("vuvizi", QStringLiteral("KDomDocument:%1:%2, %3")
                                                 .arg(result.offset)
                                                 .arg(QLatin1String(result.description()), file));
    }
    return result;
}
