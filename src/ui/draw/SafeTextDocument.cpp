#include "ui/draw/SafeTextDocument.h"

#include <QBuffer>
#include <QFile>
#include <QFileInfo>
#include <QImageReader>
#include <QXmlStreamReader>

#include <private/qdataurl_p.h>

namespace {

constexpr qint64 LargestFile = 8 * 1024 * 1024;
// A small file can unfold to more than the machine's memory.
constexpr qint64 MostPixels = 64 * 1024 * 1024;

QByteArray contentsOf(const QUrl& address)
{
    if (address.scheme() == "data") {
        QString kind;
        QByteArray contents;
        return qDecodeDataUrl(address, kind, contents) ? contents : QByteArray();
    }
    const bool isLocal = address.isLocalFile() || address.scheme().isEmpty();
    const QString path = address.scheme() == "qrc" ? ':' + address.path()
                         : isLocal ? address.isLocalFile() ? address.toLocalFile() : address.path()
                                   : QString();
    const QFileInfo file(path);
    QFile source(path);
    // Devices and the system's own files have no size.
    if (path.isEmpty() || !file.isFile() || file.size() <= 0 || file.size() > LargestFile ||
        !source.open(QFile::ReadOnly))
        return QByteArray();
    return source.read(LargestFile);
}

// SVG pictures may name others, and style sheets, which would be read from wherever they are.
bool namesFiles(const QByteArray& format, const QByteArray& contents)
{
    if (!format.startsWith("svg"))
        return false;
    QXmlStreamReader svg(contents);
    while (!svg.atEnd()) {
        const QXmlStreamReader::TokenType token = svg.readNext();
        if (token == QXmlStreamReader::ProcessingInstruction ||
            (token == QXmlStreamReader::StartElement && svg.name() == QLatin1String("image")))
            return true;
    }
    return format == "svgz";
}

} // namespace

QVariant safeTextResource(int type, const QUrl& address)
{
    QByteArray contents = contentsOf(address);
    // Whatever isn't there counts as empty: for nothing at all the text would look itself.
    if (type != QTextDocument::ImageResource)
        return contents.isNull() ? QByteArray("") : contents;
    QBuffer buffer(&contents);
    QImageReader reader(&buffer);
    // Already the size of an SVG picture takes reading all of it.
    const bool isWhole = !namesFiles(reader.format(), contents);
    const QSize size = isWhole ? reader.size() : QSize();
    QImage picture;
    if (isWhole && qint64(size.width()) * size.height() <= MostPixels)
        picture = reader.read();
    if (picture.isNull()) {
        picture = QImage(1, 1, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
    }
    return picture;
}

QString plainTextOf(const QString& richText)
{
    SafeTextDocument document;
    document.setHtml(richText);
    return document.toPlainText();
}
