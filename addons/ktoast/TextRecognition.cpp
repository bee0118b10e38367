#include "TextRecognition.h"

#include <QImage>

#include <memory>

#include <tesseract/baseapi.h>

QString textIn(const QImage& image)
{
    tesseract::TessBaseAPI reader;
    if (image.isNull() || reader.Init(nullptr, "eng") != 0)
        return {};
    const QImage grey = image.convertToFormat(QImage::Format_Grayscale8);
    reader.SetImage(grey.constBits(), grey.width(), grey.height(), 1, grey.bytesPerLine());
    // Screens have fewer dots than paper, and most pictures don't say how many.
    constexpr int usualResolution = 96;
    reader.SetSourceResolution(qMax(usualResolution, qRound(image.dotsPerMeterX() * 0.0254)));
    const std::unique_ptr<char[]> text(reader.GetUTF8Text());
    return QString::fromUtf8(text.get()).trimmed();
}
