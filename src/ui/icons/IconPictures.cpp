#include "ui/icons/IconPictures.h"

#include "ui/icons/KIconEngine.h"
#include "ui/icons/SvgIconEngine.h"

#include <QBuffer>
#include <QCache>
#include <QDataStream>

bool hasPicture(const QIcon& icon)
{
    // Qt's own SVG icons don't list sizes.
    return !icon.availableSizes().isEmpty() || !icon.actualSize(QSize(16, 16)).isEmpty();
}

QPixmap iconPixels(const QIcon& icon, const QSize& pixels, QIcon::Mode mode)
{
    QIconEngine* engine = SvgIconEngine::behind(icon);
    if (auto* const themed = dynamic_cast<KIconEngine*>(engine))
        engine = themed->load() ? SvgIconEngine::behind(themed->icon()) : nullptr;
    // Painted by a copy, because an icon stores its pixmaps, and pages can request any number of sizes.
    const std::unique_ptr<QIconEngine> copy(dynamic_cast<SvgIconEngine*>(engine) ? engine->clone() : nullptr);
    if (copy)
        engine = copy.get();
    return engine ? engine->pixmap(pixels, mode, QIcon::Off) : QPixmap();
}

QByteArray toPng(const QImage& picture)
{
    QByteArray png;
    QBuffer buffer(&png);
    if (!picture.isNull())
        picture.save(&buffer, "PNG");
    return png;
}

bool writeAsPixmaps(QDataStream& out, const QIconEngine& engine)
{
    const std::unique_ptr<QIconEngine> painted(engine.clone());
    QIcon icon;
    QVector<qint64> look{out.version(), out.byteOrder()}; // everything that the written data depends on
    for (const int side : {16, 24, 32, 48}) {
        for (const QIcon::Mode mode : {QIcon::Normal, QIcon::Disabled}) {
            const QPixmap pixmap = painted->pixmap(QSize(side, side), mode, QIcon::Off);
            icon.addPixmap(pixmap, mode);
            look << pixmap.cacheKey();
        }
    }
    // The key of Qt's icons replaces the engine's. A program that doesn't know a key reads everything after
    // it wrongly if more than the key was written.
    const qint64 keySize = qint64(sizeof(quint32) + sizeof(QChar) * size_t(engine.key().size()));
    QIODevice* const device = out.device();
    if (icon.isNull() || !device || device->isSequential() || device->openMode() & QIODevice::Append ||
        !device->seek(device->pos() - keySize))
        return false;
    // Rows that are dragged together often have the same icons, and compressing one takes milliseconds.
    static QCache<QVector<qint64>, QByteArray> written(32);
    const QByteArray* data = written.object(look);
    if (!data) {
        auto* const added = new QByteArray;
        QDataStream stream(added, QIODevice::WriteOnly);
        stream.setVersion(out.version());
        stream.setByteOrder(out.byteOrder());
        stream << icon;
        written.insert(look, added);
        data = added;
    }
    out.writeRawData(data->constData(), data->size());
    return true;
}
