#include "TextRecognition.h"

#include <QImage>

#include <memory>

#include <omp.h>
#include <tesseract/baseapi.h>

namespace {

// Limits recognition to one thread. With several, threads wait for each other in a busy loop: if other
// programs are busy, a text that takes a third of a second on one thread can take minutes.
class SingleThread
{
public:
    SingleThread() { omp_set_max_active_levels(0); }
    ~SingleThread() { omp_set_max_active_levels(m_levels); }

private:
    const int m_levels = omp_get_max_active_levels();
};

} // namespace

QString textIn(const QImage& image)
{
    const SingleThread alone;
    tesseract::TessBaseAPI reader;
    if (image.isNull() || reader.Init(nullptr, "eng") != 0)
        return {};
    const QImage grey = image.convertToFormat(QImage::Format_Grayscale8);
    reader.SetImage(grey.constBits(), grey.width(), grey.height(), 1, grey.bytesPerLine());
    // In dots per inch. Used for screenshots and images without a resolution.
    constexpr int usualResolution = 96;
    reader.SetSourceResolution(qMax(usualResolution, qRound(image.dotsPerMeterX() * 0.0254)));
    const std::unique_ptr<char[]> text(reader.GetUTF8Text());
    return QString::fromUtf8(text.get()).trimmed();
}
