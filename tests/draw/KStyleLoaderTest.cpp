/*
 * Checks that switching the application's style by name replaces the skin's style and keeps the
 * platform's style beneath it, and that the factory makes styles from the items registered at the
 * time. The styles are proxies: the loader has to find the platform's style under the installed
 * one and pass it on to the next.
 */
#include "ui/draw/style/KStyleLoader.h"

#include "support/GuiTest.h"
#include "ui/draw/style/KStyleFactory.h"
#include "ui/draw/style/NuvoDefaultStyle.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QPointer>
#include <QStyleFactory>

namespace {

class KStyleLoaderTest : public support::GuiTest
{
protected:
    // Gives the style directly beneath the installed one, or null if the installed one is no
    // proxy.
    static QStyle* platformStyle()
    {
        const auto* proxy = qobject_cast<QProxyStyle*>(QApplication::style());
        return proxy ? proxy->baseStyle() : nullptr;
    }

    KStyleLoader loader;
};

TEST_F(KStyleLoaderTest, KeepsThePlatformsStyleUnderEveryNewOne)
{
    // QApplication owns its style and deletes a replaced one. The QPointer turns null if that
    // happens to the platform's style, which the last check would show.
    const QPointer<QStyle> platform = QStyleFactory::create("Fusion");
    QApplication::setStyle(platform);

    EXPECT_TRUE(loader.switchStyle("NuvoStyle"));
    EXPECT_TRUE(qobject_cast<NuvoStyle*>(QApplication::style()));
    EXPECT_EQ(platformStyle(), platform);

    EXPECT_TRUE(loader.switchStyle("NuvoDefaultStyle"));
    EXPECT_TRUE(qobject_cast<NuvoDefaultStyle*>(QApplication::style()));
    EXPECT_EQ(platformStyle(), platform);

    // Adds one more proxy on top, so the loader must go down through two layers to reach the
    // platform's style.
    QApplication::setStyle(new QProxyStyle(QApplication::style()));
    EXPECT_TRUE(loader.switchStyle("NuvoStyle"));
    EXPECT_EQ(platformStyle(), platform) << "without the styles of earlier skins";
    EXPECT_TRUE(platform);
}

TEST_F(KStyleLoaderTest, UnknownStyleKeepsTheInstalledOne)
{
    loader.switchStyle("NuvoStyle");
    const QStyle* installed = QApplication::style();
    // The result is true for an unknown name too, so it does not tell whether the style changed.
    EXPECT_TRUE(loader.switchStyle("NoSuchStyle"));
    EXPECT_TRUE(loader.switchStyle(""));
    EXPECT_EQ(QApplication::style(), installed);
}

TEST_F(KStyleLoaderTest, TheLatestItemOfANameMakesItsStyles)
{
    const auto className = [] {
        const std::unique_ptr<QStyle> style(KStyleFactory::createStyle("Mine"));
        return style ? QString(style->metaObject()->className()) : QString();
    };
    // An item registers itself while it lives. It is on the heap so that it can go before the
    // second one, out of order.
    auto first = std::make_unique<KStyleFactoryItem<NuvoStyle>>("Mine");
    EXPECT_EQ(className(), "NuvoStyle");
    {
        const KStyleFactoryItem<NuvoDefaultStyle> second("Mine");
        EXPECT_EQ(className(), "NuvoDefaultStyle");
        first.reset();
        EXPECT_EQ(className(), "NuvoDefaultStyle");
    }
    EXPECT_EQ(className(), "");
}

} // namespace
