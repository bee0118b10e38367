// Creates the .ico files of file types from the toolkit's drawings, while the library is built:
//     make-file-icons drawings-folder output-folder docx=vek pdf=pdf ...
// "docx=vek" creates docx.ico from format_fill_vek_16.svg and format_fill_vek_24.svg.

#include <QBuffer>
#include <QDataStream>
#include <QFile>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

#include <cstdio>

namespace {

constexpr int Sides[] = {16, 24, 32, 48, 64, 128, 256};

// Returns the drawing for a size in pixels. The small drawing has fewer details and is used for all sizes
// that double its pixels.
int drawingFor(int side)
{
    return side == 16 || side == 32 ? 16 : 24;
}

QByteArray frame(const QString& drawing, int side)
{
    QSvgRenderer renderer(QString("%1_%2.svg").arg(drawing).arg(drawingFor(side)));
    if (!renderer.isValid())
        return {};
    QImage image(side, side, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    return image.save(&buffer, "PNG") ? png : QByteArray();
}

// Writes a file that begins with a list of the images, followed by the images.
bool writeIcon(const QString& path, const QString& drawing)
{
    constexpr quint16 Icon = 1;
    constexpr quint32 ListEntry = 16;
    constexpr quint32 Head = 6;
    QByteArray list;
    QByteArray frames;
    QDataStream stream(&list, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    stream << quint16(0) << Icon << quint16(std::size(Sides));
    for (const int side : Sides) {
        const QByteArray png = frame(drawing, side);
        if (png.isEmpty())
            return false;
        const auto place = quint32(Head + std::size(Sides) * ListEntry + frames.size());
        // A size of 256 is written as 0. There is no palette, one plane, and 32 bits per pixel.
        stream << quint8(side) << quint8(side) << quint16(0) << quint16(1) << quint16(32)
               << quint32(png.size()) << place;
        frames += png;
    }
    QFile file(path);
    return file.open(QFile::WriteOnly) && file.write(list + frames) == list.size() + frames.size() &&
           file.flush();
}

} // namespace

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    for (const QString& icon : arguments.mid(3)) {
        const QString path = QString("%1/%2.ico").arg(arguments[2], icon.section('=', 0, 0));
        if (!writeIcon(path, arguments[1] + "/format_fill_" + icon.section('=', 1))) {
            std::fprintf(stderr, "make-file-icons: can't create %s\n", qPrintable(path));
            return 1;
        }
    }
    return 0;
}
