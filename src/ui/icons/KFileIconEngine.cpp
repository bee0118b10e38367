/*
 * Draws an icon from the images in one file. The file is opened and its image sizes are noted on
 * first need. After that, actualSizeFor() picks a width for a request, and getImage() decodes the
 * picked image once and keeps it for paint() and pixmap(). actualSize() answers from the widths
 * alone.
 */
#include "ui/icons/KFileIconEngine.h"

#include "runtime/KxLoggerLite.h"
#include "ui/icons/IconPictures.h"

#include <QFileInfo>
#include <QImageReader>
#include <QPainter>

KFileIconEngine::KFileIconEngine(const QString& path)
    : m_path(path)
{}

KFileIconEngine::~KFileIconEngine() = default;

void KFileIconEngine::ensureLoaded()
{
    // The reader also marks this step as done, so a file that can't be read isn't tried again.
    if (m_reader)
        return;
    m_reader = std::make_unique<QImageReader>(m_path);
    for (int index = 0; index < m_reader->imageCount(); ++index) {
        m_reader->jumpToImage(index);
        const QSize size = m_reader->size();
        // Of two images with the same width, the later one in the file wins, while m_sizes lists
        // both.
        m_images[size.width()] = {index};
        m_sizes.append(size);
    }
}

QSize KFileIconEngine::actualSizeFor(const QSize& size) const
{
    // With widths 16, 32 and 48, a request for 40 finds 48 here and steps back to 32, which gives
    // 32x32. Requests for 8 or 64 give an invalid size.
    const auto next = m_images.lowerBound(size.width());
    if (next == m_images.end())
        return QSize();
    if (next.key() == size.width())
        return size;
    if (next == m_images.begin())
        return QSize();
    const int width = std::prev(next).key();
    return QSize(width, width);
}

QImage KFileIconEngine::getImage(const QSize& pixels)
{
    ensureLoaded();
    const QSize size = actualSizeFor(pixels);
    if (!size.isValid()) {
        const QString message = QString("KFileIconEngine::getImage path:%1 size invalid").arg(m_path);
        KxLoggerLite::writeInfo("vuvizi", message);
        return QImage();
    }
    ImageEntry& entry = m_images[size.width()];
    // Marked before reading, so an image that fails to decode stays null and isn't read again.
    if (!std::exchange(entry.isDecoded, true)) {
        m_reader->jumpToImage(entry.index);
        entry.image = m_reader->read();
    }
    return entry.image;
}

void KFileIconEngine::paint(QPainter* painter, const QRect& rect, QIcon::Mode, QIcon::State)
{
    if (!painter)
        return;
    const double ratio = painter->device()->devicePixelRatioF();
    // The rectangle is in logical pixels: 24x24 at a ratio of 2 asks for an image 48 pixels wide.
    const QImage image = getImage((QSizeF(rect.size()) * ratio).toSize());
    if (image.isNull())
        return;
    // The file may not have the size.
    const bool wasSmooth = painter->testRenderHint(QPainter::SmoothPixmapTransform);
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->drawImage(rect, image);
    painter->setRenderHint(QPainter::SmoothPixmapTransform, wasSmooth);
}

QSize KFileIconEngine::actualSize(const QSize& size, QIcon::Mode, QIcon::State)
{
    ensureLoaded();
    return actualSizeFor(size);
}

// The size is in screen pixels, because QIcon has already scaled it.
QPixmap KFileIconEngine::pixmap(const QSize& size, QIcon::Mode, QIcon::State)
{
    return QPixmap::fromImage(getImage(size));
}

QString KFileIconEngine::key() const
{
    return "KFileIconEngine";
}

QIconEngine* KFileIconEngine::clone() const
{
    // The copy takes over only the path, and reads the file again when it is used.
    return new KFileIconEngine(m_path);
}

bool KFileIconEngine::write(QDataStream& out) const
{
    return writeAsPixmaps(out, *this);
}

void KFileIconEngine::virtual_hook(int id, void* data)
{
    if (id == AvailableSizesHook) {
        ensureLoaded();
        static_cast<AvailableSizesArgument*>(data)->sizes = m_sizes;
    } else if (id == IconNameHook) {
        *static_cast<QString*>(data) = QFileInfo(m_path).baseName();
    } else {
        QIconEngine::virtual_hook(id, data);
    }
}
