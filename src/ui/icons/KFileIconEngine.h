#pragma once

#include "platform/Export.h"

#include <QIconEngine>
#include <QImage>
#include <QMap>

#include <memory>

class QImageReader;

// An icon from one image file, such as an .ico, with a picture for each size. A picture is read when it is
// first painted; every mode and state looks the same. Owned by its QIcon.
class CORVANE_EXPORT KFileIconEngine : public QIconEngine
{
public:
    explicit KFileIconEngine(const QString& path);
    ~KFileIconEngine() override;

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override;
    // The widest picture that isn't wider than the size. None, where even the smallest is wider or all are
    // smaller.
    QSize actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    // In the picture's own size.
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    QString key() const override;
    QIconEngine* clone() const override;
    void virtual_hook(int id, void* data) override;

private:
    struct ImageEntry
    {
        int index; // in the file
        QImage image = {};
        bool isDecoded = false;
    };

    void ensureLoaded();
    QSize actualSizeFor(const QSize& size) const;
    QImage getImage(const QSize& pixels);

    const QString m_path;
    std::unique_ptr<QImageReader> m_reader;
    QMap<int, ImageEntry> m_images; // by width
    QList<QSize> m_sizes;           // of all pictures, in the file's order
};
