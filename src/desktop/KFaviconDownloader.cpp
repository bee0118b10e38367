#include "desktop/KFaviconDownloader.h"

#include "core/ProgramStart.h"
#include "platform/PerApplication.h"
#include "platform/download/HttpRequest.h"
#include "ui/draw/ReadPicture.h"

#include <QBuffer>
#include <QImageReader>
#include <QPointer>

#include <private/qdataurl_p.h>

namespace {

constexpr qint64 LargestIcon = 4 << 20;
// The largest number of sizes. A malicious file can refer to one image as thousands of sizes.
constexpr int MostSizes = 32;
constexpr qint64 MostPixels = 4 << 20; // of all sizes together

// Returns an icon with all sizes in an ICO file. Until the program has started, reads only one.
QIcon iconOfAllSizes(QByteArray& body)
{
    QIcon icon;
    if (!corvane::hasProgramStarted())
        return icon;
    prepareBitmap(body);
    QBuffer buffer(&body);
    QImageReader reader(&buffer, "ico");
    qint64 pixels = 0;
    for (int i = 0; i < qMin(reader.imageCount(), MostSizes) && pixels < MostPixels; ++i) {
        reader.jumpToImage(i);
        const QImage image = reader.read();
        pixels += qint64(image.width()) * image.height();
        if (!image.isNull())
            icon.addPixmap(QPixmap::fromImage(image));
    }
    return icon;
}

QList<QIcon> iconsOf(QByteArray body)
{
    const QImage picture = readPicture(body);
    if (picture.isNull())
        return {};
    const QIcon icon = iconOfAllSizes(body);
    return {icon.isNull() ? QPixmap::fromImage(picture) : icon};
}

} // namespace

KFaviconDownloader* KFaviconDownloader::instance()
{
    return perApplication<KFaviconDownloader>();
}

KFaviconDownloader::KFaviconDownloader(QObject* parent)
    : QObject(parent)
{}

void KFaviconDownloader::download(const QStringList& addresses, QObject* receiver, Callback callback)
{
    if (!receiver || addresses.isEmpty())
        return;
    const auto finish = [guard = QPointer<QObject>(receiver), callback](const QByteArray& body) {
        const QList<QIcon> icons = guard ? iconsOf(body) : QList<QIcon>();
        if (!icons.isEmpty())
            QMetaObject::invokeMethod(guard, [=] { callback(icons); });
    };
    if (const QUrl address(addresses[0]); address.scheme() == "data") {
        QString type;
        QByteArray body;
        qDecodeDataUrl(address, type, body);
        finish(body);
        return;
    }
    auto* const transfer = new platform::HttpRequest({addresses[0], {}, http::Request::NotLessSafe}, this);
    transfer->setLargestAnswer(LargestIcon);
    connect(transfer, &platform::HttpRequest::finished, this, [=](const platform::HttpAnswer& answer) {
        transfer->deleteLater();
        finish(answer.body);
    });
    transfer->get();
}

#include "moc_KFaviconDownloader.cpp"
