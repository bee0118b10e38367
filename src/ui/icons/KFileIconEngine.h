#pragma once

#include "platform/Export.h"

#include <QIconEngine>
#include <QImage>
#include <QMap>

#include <memory>

class QImageReader;

// An icon from one image file, such as an ICO file, with an image for each size. An image is read when it is
// first painted, and used for all modes and states. Owned by its QIcon.
class CORVANE_EXPORT KFileIconEngine : public QIconEngine
{
public:
    explicit KFileIconEngine(const QString& path);
    ~KFileIconEngine() override;

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override;
    // Returns the size of the widest image that isn't wider than `size`. Returns an invalid size if all
    // images are wider, or all are narrower.
    QSize actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    // Returns the image in its own size.
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    QString key() const override;
    QIconEngine* clone() const override;
    bool write(QDataStream& out) const override;
    void virtual_hook(int id, void* data) override;

private:
    struct ImageEntry
    {
        int index; // the position of the image in the file
        QImage image = {};
        bool isDecoded = false;
    };

    void ensureLoaded();
    QSize actualSizeFor(const QSize& size) const;
    QImage getImage(const QSize& pixels);

    const QString m_path;
    std::unique_ptr<QImageReader> m_reader;
    QMap<int, ImageEntry> m_images; // keyed by width
    QList<QSize> m_sizes;           // the sizes of all images, in the order of the file
};
