#include "ui/draw/SafeTextDocument.h"

#include "ui/draw/ReadPicture.h"

#include <QFile>
#include <QFileInfo>
#include <QPixmap>

#include <private/qdataurl_p.h>

namespace {

constexpr qint64 LargestFile = 64 * 1024 * 1024;

// Returns the path of a file that a text names without "file:", whose name may contain "#" or "?".
QString plainPath(const QUrl& address)
{
    const QString path = address.path();
    return QFileInfo::exists(path) ? path : QUrl::fromPercentEncoding(address.toEncoded());
}

QByteArray contentsOf(const QUrl& address)
{
    if (address.scheme() == "data") {
        QString kind;
        QByteArray contents;
        return qDecodeDataUrl(address, kind, contents) ? contents : QByteArray();
    }
    const QString path = address.scheme() == "qrc"    ? ':' + address.path()
                         : address.scheme().isEmpty() ? plainPath(address)
                                                      : address.toLocalFile();
    const QFileInfo file(path);
    QFile source(path);
    // Devices and system files have no size.
    if (path.isEmpty() || !file.isFile() || file.size() <= 0 || file.size() > LargestFile ||
        !source.open(QFile::ReadOnly))
        return QByteArray();
    return source.read(file.size());
}

} // namespace

QVariant safeTextResource(int type, const QUrl& address)
{
    QByteArray contents = contentsOf(address);
    // Returns an empty resource instead of an invalid one, because QTextDocument would then load the file
    // itself.
    if (type != QTextDocument::ImageResource)
        return contents.isNull() ? QByteArray("") : contents;
    QImage picture = readPicture(contents);
    if (picture.isNull()) {
        picture = QImage(1, 1, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
    }
    // Qt would convert a QImage again each time that it draws the text.
    return QPixmap::fromImage(picture);
}

QString plainTextOf(const QString& richText)
{
    SafeTextDocument document;
    document.setHtml(richText);
    return document.toPlainText();
}
