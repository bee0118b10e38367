#pragma once

#include "support/Files.h"
#include "support/GuiTest.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/KThemeLoader.h"

#include <QImage>
#include <QPainter>
#include <QTemporaryDir>

#include <functional>

namespace support {

// A test that defines the theme of its skin.
class ThemedTest : public GuiTest
{
protected:
    // Replaces the theme by these "style" elements. Images are loaded from the theme's folder.
    void setTheme(const QByteArray& styles)
    {
        const QString file =
            support::writeFile(folder.filePath("theme.kuip"), "<root><theme>" + styles + "</theme></root>");
        auto* theme = dynamic_cast<KThemeLoader*>(skin.getTheme());
        theme->resetXml(false);
        ASSERT_TRUE(theme->setupXml(file, {folder.path()}, false, false));
    }

    // Returns what the function paints. The size is in screen pixels.
    static QImage painted(const QSize& size, double devicePixelRatio,
                          const std::function<void(QPainter*)>& paint,
                          const QColor& background = Qt::transparent)
    {
        QImage image(size * devicePixelRatio, QImage::Format_ARGB32_Premultiplied);
        image.setDevicePixelRatio(devicePixelRatio);
        image.fill(background);
        QPainter painter(&image);
        paint(&painter);
        return image;
    }

    QTemporaryDir folder;
    KSkin skin;
};

} // namespace support
