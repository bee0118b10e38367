#include "services/security/WaterMarkAddOn.h"

#include <QBuffer>
#include <QDateTime>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>

#include <algorithm>
#include <cstring>

namespace {

constexpr int TextHeight = 14; // in pixels
constexpr int LeastDistance = 24;
constexpr int DistancePerLevel = 12;
constexpr int MostLevels = 10;
constexpr double Slant = -15; // in degrees; differs from any other text in a document

// Returns an image with repeated text. The text continues across the edges, because copies of the image are
// shown side by side.
QImage draw(const QString& text, const QSize& size, int dispersionLevel)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::TextAntialiasing);
    QFont font = painter.font();
    font.setPixelSize(TextHeight);
    QSize mark = QFontMetrics(font).size(0, text);
    const int distance = LeastDistance + std::clamp(dispersionLevel, 0, MostLevels) * DistancePerLevel;
    if (mark.width() + LeastDistance > size.width()) {
        font.setPixelSize(std::max(1, TextHeight * (size.width() - LeastDistance) / mark.width()));
        mark = QFontMetrics(font).size(0, text);
    }
    painter.setFont(font);
    // Visible on light and dark backgrounds.
    painter.setPen(Qt::gray);
    const int columns = std::max(1, size.width() / (mark.width() + distance));
    const int rows = std::max(1, size.height() / (mark.height() + distance));
    for (int row = -rows; row < 2 * rows; ++row) {
        for (int column = -columns; column < 2 * columns; ++column) {
            painter.resetTransform();
            painter.translate(double(column) * size.width() / columns, double(row) * size.height() / rows);
            painter.rotate(Slant);
            painter.drawText(QRect(QPoint(), mark), Qt::AlignLeft, text);
        }
    }
    return image;
}

} // namespace

extern "C" {

Q_DECL_EXPORT int wmTemplateGenerateApi(const char* text, qint64 seconds, int height, int width,
                                        int dispersionLevel, char** buffer, int* length)
{
    enum Code { Success, WrongArguments, NotDrawn };
    if (!text || !*text || width <= 0 || height <= 0 || !buffer || !length || !qGuiApp)
        return WrongArguments;
    const QString time = QDateTime::fromSecsSinceEpoch(seconds).toString("yyyy-MM-dd hh:mm");
    QBuffer file;
    file.open(QBuffer::WriteOnly);
    if (!draw(QString::fromUtf8(text) + '\n' + time, {width, height}, dispersionLevel).save(&file, "PNG"))
        return NotDrawn;
    const QByteArray answer = file.data().toBase64();
    *length = answer.size();
    *buffer = new char[size_t(answer.size())];
    std::memcpy(*buffer, answer.constData(), size_t(answer.size()));
    return Success;
}

Q_DECL_EXPORT void deleteBuff(char* buffer)
{
    delete[] buffer;
}
}
