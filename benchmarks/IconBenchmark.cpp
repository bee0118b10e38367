/*
 * Compares the painting of icons from the suite's loaders with that of QIcon, on a small image in
 * memory instead of a window. Two benchmarks paint one icon repeatedly, from the skin or from a
 * PNG file made of the same icon. The other two load and paint 300 differently named SVG files and
 * keep earlier runs from helping later ones, either by a new skin name or by emptying Qt's pixmap
 * cache.
 */
#include "Beside.h"
#include "support/ShippedSkin.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KIconLoader.h"

#include <benchmark/benchmark.h>

#include <QIcon>
#include <QPixmapCache>
#include <QTemporaryDir>

// Paints an icon of the skin that has been painted before, compared with a QIcon of a PNG file, and 300 SVG
// icons for the first time, compared with Qt's SVG icons.

namespace {

constexpr int iconCount = 300;
constexpr QSize iconSize(16, 16);

class Canvas
{
public:
    void paint(const QIcon& icon) { icon.paint(&m_painter, QRect(QPoint(), iconSize)); }

private:
    // The painter starts on the image when it is constructed and must end before the image is
    // destroyed, so the image has to be declared first.
    QImage m_image{iconSize, QImage::Format_ARGB32_Premultiplied};
    QPainter m_painter{&m_image};
};

// Copies of the shipped icons with different names.
class IconFiles
{
public:
    IconFiles()
    {
        const QFileInfoList shipped = QDir(":/shared/corvane").entryInfoList();
        for (int i = 0; i < iconCount; ++i) {
            // If there are fewer than 300 shipped icons, the modulo starts again with the first
            // one. A failed copy ends the program, because a missing file would distort the
            // comparison.
            if (!QFile::copy(shipped[i % shipped.size()].filePath(), path(i)))
                qFatal("can't write %s", qPrintable(path(i)));
        }
    }

    QString folder() const { return m_folder.path(); }
    static QString name(int index) { return "icon" + QString::number(index); }
    QString path(int index) const { return m_folder.filePath(name(index) + ".svg"); }

private:
    // Deletes the copies together with this object, so it must outlive the loops that load them.
    QTemporaryDir m_folder;
};

void PaintedIcon(benchmark::State& state)
{
    const support::ShippedSkin skin;
    const QIcon icon = KDrawHelper::loadIcon("format_fill_vek");
    Canvas canvas;
    for (auto _ : state)
        canvas.paint(icon);
}

void PaintedIconOfPng(benchmark::State& state)
{
    const QTemporaryDir folder;
    const support::ShippedSkin skin;
    const QString path = folder.filePath("icon.png");
    // Saved at the size in which it is painted, so painting the PNG needs no scaling.
    KDrawHelper::loadIcon("format_fill_vek").pixmap(iconSize).save(path);
    const QIcon icon(path);
    Canvas canvas;
    for (auto _ : state)
        canvas.paint(icon);
}

void FirstPaintOf300Icons(benchmark::State& state)
{
    const IconFiles files;
    Canvas canvas;
    // Static because the library can call this function several times with different iteration
    // counts. A local counter would start again and repeat names of skins that are already cached.
    static int skins = 0;
    for (auto _ : state) {
        // Icons are cached for each skin, so each run uses another skin.
        KIconLoader loader;
        loader.setSkinColors({{"IconBaseColor", Qt::darkGray}, {"IconThemeColor", Qt::blue}});
        loader.setup({{files.folder(), "svg"}}, {}, false);
        loader.updateCache({"skin" + QString::number(++skins)}, "skin");
        for (int i = 0; i < iconCount; ++i)
            canvas.paint(loader.getIcon(IconFiles::name(i), {}, DimensionNone));
    }
}

void FirstPaintOf300QtSvgIcons(benchmark::State& state)
{
    const IconFiles files;
    Canvas canvas;
    for (auto _ : state) {
        // The cache is shared by the whole program and could still hold pixmaps from the run
        // before.
        QPixmapCache::clear();
        for (int i = 0; i < iconCount; ++i)
            canvas.paint(QIcon(files.path(i)));
    }
}

} // namespace

BENCHMARK(PaintedIcon);
BENCHMARK(PaintedIconOfPng);
BENCHMARK(FirstPaintOf300Icons)->Unit(benchmark::kMillisecond);
BENCHMARK(FirstPaintOf300QtSvgIcons)->Unit(benchmark::kMillisecond);

static const Beside besides[] = {
    {"Paint an icon again", "PaintedIcon", "QIcon of a PNG", "PaintedIconOfPng"},
    {"First paint of 300 icons", "FirstPaintOf300Icons", "QIcon of SVG files", "FirstPaintOf300QtSvgIcons"},
};
