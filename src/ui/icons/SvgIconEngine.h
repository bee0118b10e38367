#pragma once

#include "ui/icons/SvgDrawing.h"

#include <QIconEngine>
#include <QPixmap>
#include <QVector>

#include <array>

// An icon of SVG drawings, whose colours can be set for each mode, and of bitmaps that a program has added.
// Stores all painted pixmaps. Used inside a KIconEngine.
class SvgIconEngine : public QIconEngine
{
public:
    // Styles, indexed by QIcon::Mode.
    using Styles = std::array<SvgStyle, 4>;

    // Returns an icon's engine, or null for a null icon. Other icons may share it. Unlike QIcon, it uses
    // sizes in screen pixels.
    static QIconEngine* behind(const QIcon& icon);

    // Returns the size of the drawing, or an empty size if the file can't be an icon.
    QSize fileSize(const QString& path);
    QStringList styleClasses() const;
    const Styles& styles() const { return m_styles; }
    void setStyles(const Styles& styles);

    // Returns the stored pixmap, or null if it hasn't been painted yet.
    QPixmap keptPixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) const;
    void keepPixmap(const QSize& size, QIcon::Mode mode, QIcon::State state, const QPixmap& pixmap);

    void addFile(const QString& path, const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    void addPixmap(const QPixmap& pixmap, QIcon::Mode mode, QIcon::State state) override;
    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    QSize actualSize(const QSize& size, QIcon::Mode mode, QIcon::State state) override;
    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override;
    QList<QSize> availableSizes(QIcon::Mode mode, QIcon::State state) const override;
    QString key() const override;
    QIconEngine* clone() const override;
    void virtual_hook(int id, void* data) override;

private:
    struct Entry
    {
        QSize drawnSize() const { return bitmap.isNull() ? drawing.size() : bitmap.size(); }
        // Returns the size of the icon in a space of that size. Bitmaps aren't enlarged.
        QSize fittedTo(const QSize& place) const;
        QImage painted(const QSize& place, const SvgStyle& style) const;

        SvgDrawing drawing;
        QImage bitmap; // null for a drawing
        QSize size;    // the size that it was added for
        QIcon::Mode mode;
        QIcon::State state;
    };
    struct PixmapKey
    {
        QSize size;
        QIcon::Mode mode;
        QIcon::State state;

        bool operator==(const PixmapKey& other) const
        {
            return size == other.size && mode == other.mode && state == other.state;
        }
    };
    friend uint qHash(const PixmapKey& key, uint seed)
    {
        return ::qHash(quint64(key.size.width()) << 32 | quint64(key.size.height()) << 8 |
                           quint64(key.mode) << 4 | quint64(key.state),
                       seed);
    }

    const Entry* findEntry(const QSize& size, QIcon::Mode mode, QIcon::State state) const;
    const Entry* findExact(const QSize& size, QIcon::Mode mode, QIcon::State state) const;
    const SvgDrawing& drawing(const QString& path);

    QHash<QString, SvgDrawing> m_drawings;
    QVector<Entry> m_entries;
    Styles m_styles;
    QHash<PixmapKey, QPixmap> m_pixmaps;
};
