#include <QBuffer>
#include <QDateTime>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>

#include <algorithm>
#include <cstring>

namespace {

constexpr int TextHeight = 14; // pixels
constexpr int LeastDistance = 24;
constexpr int DistancePerLevel = 12;
constexpr int MostLevels = 10;
constexpr double Slant = -15; // degrees; nothing else in a document lies so

// Lines of text one below the other, every second one shifted, slanted over the whole picture.
QImage draw(const QString& text, const QSize& size, int dispersionLevel)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::TextAntialiasing);
    QFont font = painter.font();
    font.setPixelSize(TextHeight);
    painter.setFont(font);
    // Visible on light and on dark grounds.
    painter.setPen(Qt::gray);
    const int distance = LeastDistance + std::clamp(dispersionLevel, 0, MostLevels) * DistancePerLevel;
    const int step = painter.fontMetrics().horizontalAdvance(text) + distance;
    const int reach = size.width() + size.height();
    painter.rotate(Slant);
    bool isShifted = false;
    for (int y = 0; y < reach; y += TextHeight + distance) {
        for (int x = (isShifted ? -step / 2 : 0) - size.height(); x < reach; x += step)
            painter.drawText(x, y, text);
        isShifted = !isShifted;
    }
    return image;
}

} // namespace

extern "C" {

// 0 is success; then the buffer is a PNG file in Base64, for deleteBuff.
Q_DECL_EXPORT int wmTemplateGenerateApi(const char* text, qint64 seconds, int height, int width,
                                        int dispersionLevel, char** buffer, int* length)
{
    enum Code { Success, WrongArguments, NotDrawn };
    if (!text || !*text || width <= 0 || height <= 0 || !buffer || !length || !qGuiApp)
        return WrongArguments;
    const QString time = QDateTime::fromSecsSinceEpoch(seconds).toString("yyyy-MM-dd hh:mm");
    QBuffer file;
    file.open(QBuffer::WriteOnly);
    if (!draw(QString::fromUtf8(text) + ' ' + time, {width, height}, dispersionLevel).save(&file, "PNG"))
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
