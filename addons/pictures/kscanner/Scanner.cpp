/*
 * Fetches one page from a SANE scanner, stores it as a PNG file and hands the file's path to the
 * caller. The exported functions at the end go through isReady(), because SANE must be started
 * before any other call to it. scan() then keeps to a fixed order: open, choose the resolution,
 * start, ask for the parameters, read the data, cancel, write. Failures along the way become an
 * empty array or a null image, which scan() turns into Failed at the end.
 */
#include "desktop/ScannerAddOn.h"
#include "platform/WholeFile.h"

#include <QDateTime>
#include <QImage>
#include <QStandardPaths>

#include <memory>

#include <sane/sane.h>
#include <sane/saneopts.h>

namespace {

enum Result : long { Fine = 0, Failed = 1 };

bool isReady()
{
    // Runs sane_init() once, at the first call. A failure is remembered too, so later calls return
    // false without another attempt.
    static const bool isStarted = sane_init(nullptr, nullptr) == SANE_STATUS_GOOD;
    return isStarted;
}

QStringList scanners()
{
    QStringList names;
    const SANE_Device** devices = nullptr;
    // With SANE_FALSE, scanners that are reached over the network are listed too.
    if (!isReady() || sane_get_devices(&devices, SANE_FALSE) != SANE_STATUS_GOOD)
        return names;
    // The list ends with a null pointer. It belongs to SANE, so the names are copied and nothing
    // is freed.
    for (; *devices; ++devices)
        names << QString::fromLocal8Bit((*devices)->name);
    return names;
}

// Returns all data from the scanner, in rows of the given length. If the scanner stops before the end,
// returns an empty array.
QByteArray readAll(SANE_Handle scanner)
{
    QByteArray data;
    SANE_Byte part[32768];
    SANE_Int size = 0;
    SANE_Status status = SANE_STATUS_GOOD;
    // A read may fill only a part of the buffer, so just `size` bytes are valid. The end of the
    // page is reported by SANE_STATUS_EOF, not by an empty read.
    while ((status = sane_read(scanner, part, sizeof part, &size)) == SANE_STATUS_GOOD)
        data.append(reinterpret_cast<const char*>(part), size);
    return status == SANE_STATUS_EOF ? data : QByteArray();
}

// Converts the data of one page. Pages that are sent once for each colour aren't supported, because current
// scanners don't do this.
QImage imageOf(const SANE_Parameters& parameters, const QByteArray& data)
{
    const int width = parameters.pixels_per_line;
    const int bytes = parameters.bytes_per_line;
    // Counts the rows that really arrived, because a scanner may not know the number beforehand.
    // 8415000 bytes in rows of 2550 give 3300 rows; an incomplete last row is dropped.
    const int height = bytes > 0 ? data.size() / bytes : 0;
    if (width <= 0 || height <= 0)
        return {};
    const auto* const bits = reinterpret_cast<const uchar*>(data.constData());
    const bool isColor = parameters.format == SANE_FRAME_RGB;
    if (parameters.depth == 1 && !isColor) {
        QImage lines(bits, width, height, bytes, QImage::Format_Mono);
        // In SANE's black and white data a set bit is black, so index 0 must be white.
        lines.setColorTable({qRgb(255, 255, 255), qRgb(0, 0, 0)});
        // The image only refers to `bits`, which scan() frees after this call. Without copy() it
        // would point to freed memory. The same holds for the formats below.
        return lines.copy();
    }
    if (parameters.depth == 8 && (isColor || parameters.format == SANE_FRAME_GRAY))
        return QImage(bits, width, height, bytes, isColor ? QImage::Format_RGB888 : QImage::Format_Grayscale8)
            .copy();
    if (parameters.depth == 16 && parameters.format == SANE_FRAME_GRAY)
        return QImage(bits, width, height, bytes, QImage::Format_Grayscale16).copy();
    return {};
}

// Sets the scanner to at least 300 dpi. Many start with 50 or 75, at which texts can't be read. Returns the
// resolution, or 0 if the scanner doesn't report it.
double chooseResolution(SANE_Handle scanner)
{
    constexpr int usualResolution = 300;
    // Option 0 holds the number of options. The search ends at the null descriptor behind the last
    // one.
    SANE_Int index = 1;
    const SANE_Option_Descriptor* option = nullptr;
    while ((option = sane_get_option_descriptor(scanner, index)) &&
           qstrcmp(option->name, SANE_NAME_SCAN_RESOLUTION) != 0)
        ++index;
    // An option of another size would be written beyond `value`, which has room for one word.
    if (!option || option->size != sizeof(SANE_Word))
        return 0;
    const bool isFixed = option->type == SANE_TYPE_FIXED;
    SANE_Word value = 0;
    const auto read = [&] {
        if (sane_control_option(scanner, index, SANE_ACTION_GET_VALUE, &value, nullptr) != SANE_STATUS_GOOD)
            return 0.0;
        return isFixed ? SANE_UNFIX(value) : value;
    };
    const double present = read();
    if (present <= 0 || present >= usualResolution)
        return present;
    // Fixed-point values have 16 bits for the fraction: 300 becomes 300 * 65536 = 19660800.
    value = isFixed ? SANE_FIX(usualResolution) : usualResolution;
    sane_control_option(scanner, index, SANE_ACTION_SET_VALUE, &value, nullptr);
    // Asks again, because the scanner may have refused the value or taken a similar one. The image
    // must carry the resolution that is in effect.
    return read();
}

QString fileForScan()
{
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + "/scans";
    return folder + '/' + QDateTime::currentDateTime().toString("yyyyMMdd-HHmmss-zzz") + ".png";
}

long scan(const QString& name, QStringList& files)
{
    SANE_Handle opened = nullptr;
    if (!isReady() || sane_open(name.toLocal8Bit().constData(), &opened) != SANE_STATUS_GOOD)
        return Failed;
    // Closes the scanner on every return below.
    const std::unique_ptr<void, decltype(&sane_close)> scanner(opened, sane_close);
    // Must come before sane_start(), since options are meant to be set before a scan begins.
    const double resolution = chooseResolution(opened);
    SANE_Parameters parameters;
    if (sane_start(opened) != SANE_STATUS_GOOD)
        return Failed;
    QImage image;
    // Only after sane_start() are the parameters sure to be those of this page.
    if (sane_get_parameters(opened, &parameters) == SANE_STATUS_GOOD)
        image = imageOf(parameters, readAll(opened));
    // SANE needs this even after a complete page, to end the scan.
    sane_cancel(opened);
    if (resolution > 0) {
        // An inch has 0.0254 metres: 300 dpi are 11811 dots per metre.
        const int dotsPerMeter = qRound(resolution / 0.0254);
        image.setDotsPerMeterX(dotsPerMeter);
        image.setDotsPerMeterY(dotsPerMeter);
    }
    const QString file = fileForScan();
    const auto write = [&image](QIODevice& device) { return image.save(&device, "PNG"); };
    // A null image stands for missing parameters, a scan that broke off or a format that imageOf()
    // doesn't convert.
    if (image.isNull() || !platform::writeWholeFile(file, write))
        return Failed;
    files << file;
    return Fine;
}

} // namespace

extern "C" {

Q_DECL_EXPORT long getScannarList(void*, QStringList* names)
{
    *names = scanners();
    // An empty list still gives Fine if SANE has started.
    return isReady() ? Fine : Failed;
}

Q_DECL_EXPORT long getImageFromScanner(void*, QStringList* files)
{
    const QStringList names = scanners();
    return names.isEmpty() ? long(Failed) : scan(names.first(), *files);
}

Q_DECL_EXPORT qint32 getImageFromSelectedScanner(void*, QString name, QStringList* files)
{
    return qint32(scan(name, *files));
}
}
