/*
 * Gives icon tests a temporary folder in which to write SVG and PNG squares, and can compile them
 * into Qt resources and register these. A test gives each icon its own colour, loads one through
 * the code under test and reads the middle pixel back to learn which icon it got.
 */
#pragma once

#include "support/Files.h"
#include "support/GuiTest.h"

#include <QIcon>
#include <QProcess>
#include <QResource>
#include <QTemporaryDir>

// Tests that write their own icons, which are squares of different colours.
class IconTest : public support::GuiTest
{
protected:
    // Runs before the members are destroyed, so the resources are unregistered while their files
    // still exist.
    ~IconTest() override
    {
        for (const QString& pack : packs)
            QResource::unregisterResource(pack);
    }

    // The rectangle is sized in percent, so it covers the picture at any side length. The
    // arguments are inserted without escaping and must be valid inside an attribute.
    static QByteArray svg(const QByteArray& color, const QByteArray& styleClass = "plain", int side = 16)
    {
        const QByteArray number = QByteArray::number(side);
        return "<svg xmlns='http://www.w3.org/2000/svg' width='" + number + "' height='" + number +
               "'><rect class='" + styleClass + "' width='100%' height='100%' fill='" + color + "'/></svg>";
    }

    QString write(const QString& name, const QByteArray& text) const
    {
        return support::writeFile(folder.filePath(name), text);
    }

    QString writePng(const QString& name, const QColor& color) const
    {
        // Saving an image does not create folders, so those in the name are made first.
        QDir(folder.path()).mkpath(QFileInfo(name).path());
        QImage image(16, 16, QImage::Format_ARGB32);
        image.fill(color);
        EXPECT_TRUE(image.save(folder.filePath(name), "PNG"));
        return folder.filePath(name);
    }

    // Makes the icons visible as resources in that folder.
    void pack(const QString& resourceFolder, const QHash<QString, QByteArray>& icons)
    {
        // Numbered by the packs so far, "pack0/", "pack1/" and so on, so that packs in one test do
        // not overwrite each other.
        const QString name = QString("pack%1/").arg(packs.size());
        QByteArray list = "<RCC><qresource prefix='" + resourceFolder.toUtf8() + "'>";
        for (auto icon = icons.begin(); icon != icons.end(); ++icon) {
            // The resource compiler looks up files relative to the description, so the icons go
            // into the same folder as it.
            write(name + icon.key(), icon.value());
            list += "<file>" + icon.key().toUtf8() + "</file>";
        }
        const QString description = write(name + "icons.qrc", list + "</qresource></RCC>");
        packs.append(folder.filePath(name + "icons.rcc"));
        // Blocks until the compiler has ended. A failed assertion leaves only this method, and the
        // test itself goes on.
        ASSERT_EQ(QProcess::execute(RCC, {"--binary", description, "-o", packs.last()}), 0);
        ASSERT_TRUE(QResource::registerResource(packs.last()));
    }

    // Returns the colour in the icon's middle, or "none".
    static std::string color(const QIcon& icon, QIcon::Mode mode = QIcon::Normal,
                             QIcon::State state = QIcon::Off, const QSize& size = {16, 16})
    {
        // An icon without a fitting picture gives a null image and so "none". Otherwise the name
        // includes the opacity, as in "#ffff0000" for opaque red.
        const QImage image = icon.pixmap(size, mode, state).toImage();
        return image.isNull() ? "none"
                              : image.pixelColor(image.rect().center()).name(QColor::HexArgb).toStdString();
    }

    QTemporaryDir folder;
    QStringList packs;
};
