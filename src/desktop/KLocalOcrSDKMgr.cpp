#include "desktop/KLocalOcrSDKMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "desktop/IPageOCRCallback.h"

#include <QImage>

namespace {

constexpr int BytesPerPixel = 4;

class SDKCallBack final : public IPageOCRCallback
{
public:
    bool checkAbort(bool& isAborted) override { return isAborted = false; }
    void onPageText(int length, const ushort* text) override
    {
        this->text = QString::fromUtf16(text, length);
    }

    QString text;
};

} // namespace

KLocalOcrSDKMgr& KLocalOcrSDKMgr::instance()
{
    static auto* const manager = new KLocalOcrSDKMgr;
    return *manager;
}

QString KLocalOcrSDKMgr::ocr(QImage& image)
{
    if (image.isNull())
        return {};
    if (!m_library)
        m_library = KLibraries::holdAddOn("ktoast");
    const auto run = corvane::functionOf<decltype(&runPageOcr)>(m_library, "runPageOcr");
    if (!run)
        return {};
    const QImage picture = image.convertToFormat(QImage::Format_ARGB32);
    SDKCallBack callback;
    run(picture.constBits(), picture.width(), picture.height(), BytesPerPixel, &callback);
    return callback.text;
}
