/*
 * Reads the text of a page that is given as pixels of four bytes each, and passes it to the
 * callback unless checkAbort() returns true.
 */
#include "TextRecognition.h"

#include "desktop/IPageOCRCallback.h"

#include <QImage>

extern "C" Q_DECL_EXPORT void runPageOcr(const uchar* pixels, int width, int height, int bytesPerPixel,
                                         IPageOCRCallback* callback)
{
    bool isAborted = false;
    if (bytesPerPixel != 4 || callback->checkAbort(isAborted))
        return;
    const QString text = textIn(QImage(pixels, width, height, width * bytesPerPixel, QImage::Format_ARGB32));
    // The size counts UTF-16 units. The characters belong to `text`, which is gone when this
    // function returns.
    callback->onPageText(text.size(), text.utf16());
}
