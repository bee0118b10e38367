#include "ui/draw/SafeTextDocument.h"

#include <QBuffer>
#include <QFile>
#include <QFileInfo>
#include <QImageReader>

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

} // namespace

QVariant safeTextResource(int type, const QUrl& address)
{
    QByteArray contents = contentsOf(address);
    if (type != QTextDocument::ImageResource)
        return contents;
    QBuffer buffer(&contents);
    QImageReader reader(&buffer);
    const QSize size = reader.size();
    QImage picture;
    if (qint64(size.width()) * size.height() <= MostPixels)
        picture = reader.read();
    if (picture.isNull()) {
        // Without one the text would read the file itself.
        picture = QImage(1, 1, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
    }
    return picture;
}
