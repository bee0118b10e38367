#include "web/jsapi/KSkinImageSchemeHandler.h"

#include "support/HostTest.h"
#include "support/ShippedSkin.h"

namespace {

class KSkinImageSchemeHandlerTest : public support::HostTest
{
protected:
    QSize sizeOf(const QString& url)
    {
        char* data = nullptr;
        qint64 size = -1;
        handler.getDataFromPath(url, &data, &size);
        const QImage image = QImage::fromData(reinterpret_cast<const uchar*>(data), int(size), "PNG");
        EXPECT_EQ(data == nullptr, size == 0);
        ::operator delete(data);
        return image.size();
    }

    support::ShippedSkin skin;
    KSkinImageSchemeHandler handler;
};

} // namespace

TEST_F(KSkinImageSchemeHandlerTest, OnlyWholeAddressesGiveAnIcon)
{
    const QString icon = "branch_expand_s_24";
    EXPECT_EQ(sizeOf("skinimg://SKIN//Icon/none/32/32/" + icon + "/more"), QSize(32, 32));
    for (const char* address : {"skinimg://skin/icon/none/24/0/", "skinimg://skin/icon/none/x/24/",
                                "skinimg://skin/prop/none/24/24/", "skinimg://other/icon/none/24/24/",
                                "skinimg://skin:8/icon/none/24/24/", "skinimg://skin/icon/24/24/"})
        EXPECT_EQ(sizeOf(address + icon), QSize(0, 0)) << address;
}
