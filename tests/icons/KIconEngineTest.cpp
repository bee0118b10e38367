/*
 * Tests how an icon engine finds files for a name, picks one by mode, state and size, colours it
 * and paints it. Most tests write files of a single colour, build an icon through the fixture and
 * check the colour that comes out. The engine searches for its files only when they are needed, so
 * folders and colours can still be set on it until the first painting. Other tests compare whole
 * drawings with those of Qt's SVG reader, or check which files are refused and logged.
 */
#include "ui/icons/KIconEngine.h"

#include "IconTest.h"
#include "support/LoggedLines.h"
#include "ui/icons/KIconLoader.h"

#include <QDirIterator>
#include <QImageReader>
#include <QPainter>

namespace {

// Returns the largest difference between two bytes of the images, from 0 to 255. Images of another
// size or format count as 255 at once, which also keeps the loop from reading past the end of the
// second image.
int largestDifference(const QImage& image, const QImage& other)
{
    int largest = image.size() == other.size() && image.format() == other.format() ? 0 : 255;
    for (int i = 0; largest < 255 && i < image.sizeInBytes(); ++i)
        largest = qMax(largest, std::abs(image.constBits()[i] - other.constBits()[i]));
    return largest;
}

class KIconEngineTest : public IconTest
{
protected:
    using Dirs = QVector<KIconEngine::IconDir>;

    // Returns an icon that is searched for in these folders. The icon owns its engine.
    QIcon icon(const QString& name, const Dirs& dirs, const KIconEngine::StyleColorMap& colors = {},
               DimensionType dimension = DimensionNone)
    {
        engine = new KIconEngine(name);
        engine->setSearchDirs(dirs);
        engine->setStyleColorMap(colors, QString());
        engine->setDimensionType(dimension);
        return QIcon(engine);
    }

    QIcon icon(const QString& name, const KIconEngine::StyleColorMap& colors = {})
    {
        return icon(name, Dirs{{folder.path(), "svg"}}, colors);
    }

    // Makes the icons' resources available.
    KIconLoader loader;
    // Belongs to the icon that was made last and is valid only as long as that icon or a copy
    // sharing the engine lives. A test that uses it has to keep the icon in a variable.
    KIconEngine* engine = nullptr;
};

TEST_F(KIconEngineTest, NamesOfAListStandForModes)
{
    write("save.svg", svg("#ff0000"));
    write("save-hover.svg", svg("#00ff00"));
    write("save-down.svg", svg("#0000ff"));
    // The position in the list decides the mode: first normal, second Active, third Selected. The
    // On state has no file here and falls back to the normal one.
    const QIcon save = icon("save;save-hover;save-down");
    EXPECT_EQ(color(save), "#ffff0000");
    EXPECT_EQ(color(save, QIcon::Active), "#ff00ff00");
    EXPECT_EQ(color(save, QIcon::Selected), "#ff0000ff");
    EXPECT_EQ(color(save, QIcon::Normal, QIcon::On), "#ffff0000");
    // An empty name in the list still counts as one.
    EXPECT_EQ(color(icon("save;;save-down"), QIcon::Selected), "#ff0000ff");
    const QIcon missing = icon("missing");
    EXPECT_EQ(color(missing), "none");
    // The failed search is reported here as well, after the painting above has already tried it.
    EXPECT_FALSE(engine->load());
    EXPECT_TRUE(missing.availableSizes().isEmpty());
}

TEST_F(KIconEngineTest, AProgramsPixmapIsForTheModeThatItIsAddedFor)
{
    write("svg/save.svg", svg("#ff0000"));
    writePng("png/save.png", Qt::red);
    QPixmap badge(32, 32);
    // With a ratio of 2, the 32 pixels cover 16 units, the size of the icon itself.
    badge.setDevicePixelRatio(2);
    badge.fill(Qt::blue);
    // Drawings and bitmaps both have to keep their own file for Normal when a pixmap is added for
    // Disabled before anything is loaded.
    for (const char* const type : {"svg", "png"}) {
        QIcon save = icon("save", Dirs{{folder.filePath(type), type}});
        save.addPixmap(badge, QIcon::Disabled);
        EXPECT_EQ(color(save), "#ffff0000");
        EXPECT_EQ(color(save, QIcon::Disabled), "#ff0000ff");
    }
}

TEST_F(KIconEngineTest, TheFirstFileDecidesTheType)
{
    writePng("png/save.png", Qt::red);
    write("svg/save.svg", svg("#00ff00"));
    write("svg/save-hover.svg", svg("#0000ff"));
    // The PNG folder comes first and contains "save", so the icon is a PNG. The hover file exists
    // only as SVG and is left out, which is why Active shows red and not blue.
    const QIcon save =
        icon("save;save-hover", Dirs{{folder.filePath("png"), "png"}, {folder.filePath("svg"), "svg"}});
    EXPECT_EQ(color(save), "#ffff0000");
    EXPECT_EQ(color(save, QIcon::Active), "#ffff0000");
    EXPECT_EQ(engine->type(), IconTypePng);

    // A folder without the file doesn't affect the icon's type.
    writePng("bmp/open.bmp", Qt::red); // a PNG file, despite its name
    const QIcon open = icon("open", Dirs{{folder.filePath("bmp"), "bmp"}, {folder.filePath("svg"), "svg"}});
    EXPECT_EQ(color(open), "#ffff0000");
}

TEST_F(KIconEngineTest, AProgramCanAddABitmapToADrawing)
{
    write("save.svg", svg("#ff0000"));
    QIcon save = icon("save");
    // The bitmap is added before the first painting, so loading the drawing afterwards must not
    // discard it.
    save.addFile(writePng("hover.png", Qt::blue), {}, QIcon::Active);
    EXPECT_EQ(color(save), "#ffff0000");
    EXPECT_EQ(color(save, QIcon::Active), "#ff0000ff");
    // The icon isn't enlarged.
    EXPECT_EQ(save.actualSize({64, 64}, QIcon::Active), QSize(16, 16));
    EXPECT_EQ(save.pixmap({64, 64}, QIcon::Active).size(), QSize(16, 16));
}

TEST_F(KIconEngineTest, SharedFoldersTellSizesAndLooksByName)
{
    pack("/shared/test", {{"close_s_16.svg", svg("#110000")},
                          {"close_s_16_hover.svg", svg("#220000")},
                          {"close_l_32.svg", svg("#330000", "plain", 32)},
                          {"star_m_unselected.svg", svg("#000011")},
                          {"star_m_selected.svg", svg("#000022")},
                          {"star_m_selected_disable.svg", svg("#000033")},
                          {"pin_hover.svg", svg("#440000")}});
    // One name gathers several files here by their endings: "close" takes close_s_16 at 16 pixels,
    // close_s_16_hover for Active and close_l_32 at 32 pixels.
    const Dirs dirs = {{":/shared/test", "svg"}};
    const QIcon close = icon("close", dirs);
    EXPECT_EQ(color(close), "#ff110000");
    EXPECT_EQ(color(close, QIcon::Active), "#ff220000");
    EXPECT_EQ(color(close, QIcon::Normal, QIcon::Off, {32, 32}), "#ff330000");
    // A dimension restricts the search to files with its letter: Large leaves only close_l_32,
    // even at the default size, and Medium leaves nothing because "close" has no file with "_m".
    EXPECT_EQ(color(icon("close", dirs, {}, DimensionLarge)), "#ff330000");
    EXPECT_EQ(color(icon("close", dirs, {}, DimensionMedium)), "none");

    const QIcon star = icon("star", dirs, {}, DimensionMedium);
    // Off takes the "unselected" file and On the "selected" one. A mode without a file of its own
    // falls back within the same state, as Active and Selected do here, while Disabled with On has
    // one.
    EXPECT_EQ(color(star), "#ff000011");
    EXPECT_EQ(color(star, QIcon::Active), "#ff000011");
    EXPECT_EQ(color(star, QIcon::Normal, QIcon::On), "#ff000022");
    EXPECT_EQ(color(star, QIcon::Selected, QIcon::On), "#ff000022");
    EXPECT_EQ(color(star, QIcon::Disabled, QIcon::On), "#ff000033");
    // Only regular files are used as icons.
    EXPECT_EQ(color(icon("pin", dirs)), "none");

    // Icons of resources that are registered later are found, too.
    pack("/shared/test", {{"late.svg", svg("#550000")}});
    EXPECT_EQ(color(icon("late", dirs)), "#ff550000");
}

TEST_F(KIconEngineTest, SubPackagesComeFirst)
{
    write("save.svg", svg("#ff0000"));
    pack("/theme1/Icons", {{"save.svg", svg("#00ff00")}});
    const QIcon save = icon("save");
    // The folder is given without the package's name, yet the file lies in /theme1/Icons. Setting
    // it after the icon was made is early enough, as nothing has been loaded yet.
    engine->setSubPackageDirs({{"theme1", {":/Icons"}}});
    EXPECT_EQ(color(save), "#ff00ff00");
    EXPECT_EQ(engine->relatedSubPackage(), "theme1");
}

TEST_F(KIconEngineTest, StyleClassesTakeTheSkinsColors)
{
    write("base.svg", svg("#101010", "skinbase2"));
    write("other.svg", svg("#101010", "myskinbase"));
    write("arrow.svg", svg("#101010", "arrow"));
    write("outline.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 16 16'><path class='skintheme' "
          "d='M0 8h16' fill='none' stroke='#101010' stroke-width='16'/></svg>");
    write("sheet.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 16 16'><style>.skinbase{fill:#101010}"
          "</style><path class='skinbase' d='M0 0h16v16H0z' style='fill:#202020'/></svg>");
    // The case of the names doesn't matter: "iconbasecolor" works like "IconBaseColor". The base
    // colour's alpha of 128 is dropped and the shape is painted opaque, whereas the alpha of 51
    // for "arrow_hover" is kept and gives #3300ffff.
    const KIconEngine::StyleColorMap colors = {{"iconbasecolor", QColor(255, 0, 0, 128)},
                                               {"IconThemeColor", QColor(0, 255, 0)},
                                               {"arrow", QColor(0, 0, 255)},
                                               {"arrow_hover", QColor(0, 255, 255, 51)},
                                               {"arrow_disable", QColor()}};
    EXPECT_EQ(color(icon("base", colors)), "#ffff0000");
    EXPECT_EQ(color(icon("base", colors), QIcon::Selected), "#ffff0000");
    // The skin's colour wins over both the style sheet and the style attribute in the file.
    EXPECT_EQ(color(icon("sheet", colors)), "#ffff0000");
    // A class has to begin with "skinbase" to take the base colour: "skinbase2" does, "myskinbase"
    // keeps its own.
    EXPECT_EQ(color(icon("other", colors)), "#ff101010");
    // The shape has no fill, so the colour has to go to the stroke, which is 16 wide and covers
    // the whole drawing.
    EXPECT_EQ(color(icon("outline", colors)), "#ff00ff00");
    const QIcon arrow = icon("arrow", colors);
    EXPECT_EQ(color(arrow), "#ff0000ff");
    EXPECT_EQ(color(arrow, QIcon::Active), "#3300ffff");
    // There is no colour for the pressed arrow, so the plain "arrow" colour applies.
    EXPECT_EQ(color(arrow, QIcon::Selected), "#ff0000ff");
    // A hover colour alone has no effect; the class also needs its plain colour.
    EXPECT_EQ(color(icon("arrow", KIconEngine::StyleColorMap{{"arrow_hover", Qt::red}}), QIcon::Active),
              "#ff101010");
}

TEST_F(KIconEngineTest, OnlyBitmapsOfNoKnownTypeTakeTheBaseColor)
{
    writePng("grey.png", QColor(100, 100, 100));
    // The copy holds the same PNG data, so the two icons differ only in the type of their folder.
    QFile::copy(folder.filePath("grey.png"), folder.filePath("grey.bmp"));
    const KIconEngine::StyleColorMap colors = {{"IconBaseColor", Qt::red}};
    EXPECT_EQ(color(icon("grey", Dirs{{folder.path(), "png"}}, colors)), "#ff646464");
    // The grey value 100 becomes 200 in the red channel and 0 in the others, which is #ffc80000.
    EXPECT_EQ(color(icon("grey", Dirs{{folder.path(), "bmp"}}, colors)), "#ffc80000");

    QImage indexed(1, 1, QImage::Format_Indexed8);
    indexed.setColorTable({qRgba(100, 100, 100, 255), qRgba(0, 0, 0, 0)});
    indexed.fill(0);
    // An indexed image is coloured through its colour table: the grey entry becomes (200, 0, 0),
    // and the transparent entry stays as it is.
    EXPECT_EQ(KIconEngine::changePngBaseColor(Qt::red, indexed).colorTable(),
              (QVector<QRgb>{qRgba(200, 0, 0, 255), qRgba(0, 0, 0, 0)}));
}

TEST_F(KIconEngineTest, PaintsInPixelsOfTheDevice)
{
    // The red strip is half a unit wide. At 32 pixels for 16 units it fills exactly one column of
    // pixels.
    write("half.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 16 8'>"
                      "<path d='M0 0h.5v8H0z' fill='#ff0000'/></svg>");
    const QIcon half = icon("half");
    EXPECT_EQ(half.actualSize({32, 32}), QSize(32, 16));
    QImage image(32, 32, QImage::Format_ARGB32_Premultiplied);
    // The image is 16 units wide but has 32 pixels. The icon keeps its shape of 32 by 16 pixels
    // and is centred, so it covers rows 8 to 23. Drawing it at 16 pixels and enlarging it would
    // spread the strip over two columns with a mixed colour, and the checks at columns 0 and 1
    // would fail.
    image.setDevicePixelRatio(2);
    image.fill(Qt::white);
    {
        QPainter painter(&image);
        half.paint(&painter, QRect(0, 0, 16, 16));
    }
    EXPECT_EQ(image.pixelColor(0, 15), Qt::red);
    EXPECT_EQ(image.pixelColor(1, 15), Qt::white);
    EXPECT_EQ(image.pixelColor(0, 7), Qt::white);
}

TEST_F(KIconEngineTest, PlainShapesLookLikeThoseOfQt)
{
    QStringList paths;
    // Writes the shapes to a numbered file and remembers its path for the comparison below. The
    // view box starts at 2,1 instead of 0,0, so an ignored origin would shift the drawing and show
    // up as a difference.
    const auto draw = [&](const QByteArray& shapes) {
        paths.append(
            write(QString("shapes%1.svg").arg(paths.size()),
                  "<svg xmlns='http://www.w3.org/2000/svg' viewBox='2 1 16 16'>" + shapes + "</svg>"));
    };
    draw("<path d='M3,2 l4 0,0 4zm6 0h3v4M14 2H17V6z m0 6 2 2 0 2' fill='none' stroke='#123456'/>");
    draw("<path d='M3 9c1-8 5-8 6 0s5 8 6 0S16 2 17 9'/><path d='M3 16S5 10 9 16' stroke='red'/>");
    // Flags of an arc may stand without separators: "113 2" means flag 1, flag 1, then x 3 and y
    // 2.
    draw("<path d='M4 4a2 3 0 0 1 4 1M10 4a5 2 30 1 0 3 3A4 4-45 0 1 6 12a3 3 0 113 2a1 1 0 0 0 8 0'/>");
    // With the even-odd rule, the inner square is a hole in the outer one.
    draw("<path d='M4 4h9v9h-9zM6 6h4v4h-4z' fill-rule='evenodd' fill='#00f' fill-opacity='.4'/>");
    // Opacities of nested groups multiply: the rectangle ends up at 0.5 * 0.7 = 0.35, the circle
    // at 0.5.
    draw("<g opacity='.5' stroke='#080' stroke-width='2' stroke-linejoin='round'><g fill='none' opacity='.7'>"
         "<rect x='4' y='3' width='8' height='6' rx='2'/></g><circle cx='9' cy='12' r='3.5'/></g>");
    draw("<path d='M4 4l5 9 5-9' stroke='#fff' stroke-width='3' stroke-linecap='square' "
         "stroke-opacity='.6'/>");
    // Odd values such as an opacity of 3, a negative or enormous stroke width, an arc without a
    // radius or stray commas. What counts is that the result is the same as Qt's, whatever that
    // is.
    for (const char* const unusual :
         {"d='M4 4h9v9z' fill='#80ff0000'", "d='M4 4h9v9z' fill-opacity='3' opacity='.5'",
          "d='M4 4h9v9' stroke='red' stroke-width='-3'", "d='M4 4h9v9' stroke='red' stroke-width='1e30'",
          "d='M4 4a0 3 0 0 1 9 9' stroke='red'", "d='M,4,4,,h9v9z'"})
        draw(QByteArray("<path ") + unusual + "/>");
    draw("<path d='M4 4h9v3z'><animateColor attributeName='fill' from='red' to='red' dur='1s' "
         "begin='0s'/></path>");
    // A single path with 40,000 segments that run back and forth over each other.
    draw("<path d='M4 4" + QByteArray("h9h-9").repeated(20000) + "v9h9'/>");
    draw("<rect x='9' y='9' width='-5' height='5'/>");
    // The icons that come with the library are compared in the same way as the shapes above.
    for (QDirIterator shipped(":/shared/corvane"); shipped.hasNext();)
        paths.append(shipped.next());

    for (const QString& path : qAsConst(paths)) {
        const QFileInfo file(path);
        const QIcon own = icon(file.completeBaseName(), Dirs{{file.path(), "svg"}});
        // The format has to be that of the reader's image, since largestDifference() counts any
        // other as 255.
        const QImage image =
            own.pixmap(48, 48).toImage().convertToFormat(QImage::Format_ARGB32_Premultiplied);
        QImageReader reader(path, "svg");
        // The reader draws at the size the icon really got, which needn't be 48 by 48.
        reader.setScaledSize(image.size());
        // Qt rounds the radius of a rectangle's corners.
        EXPECT_LE(largestDifference(image, reader.read()), 25) << path.toStdString();
    }
}

TEST_F(KIconEngineTest, DisabledIconsLookDisabled)
{
    write("save.svg", svg("#ff0000", "save"));
    // Without a colour for the disabled look, it is only required to differ from the normal one.
    EXPECT_NE(color(icon("save"), QIcon::Disabled), color(icon("save")));
    const KIconEngine::StyleColorMap colors = {{"save", Qt::green}, {"save_disable", Qt::blue}};
    // A "_disable" colour is shown exactly as given, with no further change for the disabled look.
    EXPECT_EQ(color(icon("save", colors), QIcon::Disabled), "#ff0000ff");
}

TEST_F(KIconEngineTest, AFileCanTakeThePlaceOfADamagedOne)
{
    write("damaged.svg", "<svg");
    QIcon damaged = icon("damaged");
    EXPECT_EQ(color(damaged), "none");
    // The file is added after loading has already failed, and the icon still has to accept it.
    damaged.addFile(writePng("whole.png", Qt::red));
    EXPECT_EQ(color(damaged), "#ffff0000");
}

TEST_F(KIconEngineTest, FilesThatAreAddedToACopyStayThere)
{
    write("save.svg", svg("#ff0000"));
    const QString hover = write("hover.svg", svg("#00ff00"));
    const QIcon save = icon("save");
    // The second round starts with an icon that has been painted, and asks for 20 pixels so that
    // the original is painted at a size it hasn't had yet.
    for (const int side : {16, 20}) {
        // In the first round, the icon isn't loaded yet.
        QIcon copy = save;
        // QIcon shares one engine between copies until one of them is changed. The engine is
        // duplicated at this point, and a hover file that reached the original would turn its
        // Active look green.
        copy.addFile(hover, QSize(), QIcon::Active);
        EXPECT_EQ(color(copy), "#ffff0000");
        EXPECT_EQ(color(copy, QIcon::Active), "#ff00ff00");
        EXPECT_EQ(color(save, QIcon::Active, QIcon::Off, {side, side}), "#ffff0000");
    }
}

TEST_F(KIconEngineTest, RefusesWhatIsNoIconWithOneLogLine)
{
    // Nothing may show this green: it would mean that a drawing has pulled in another file.
    const QString secret = writePng("secret.png", Qt::green);
    const QByteArray head =
        "<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' "
        "viewBox='0 0 16 16'>";
    const auto image = [](const QByteArray& reference) {
        return "<image width='16' height='16' xlink:href='" + reference + "'/></svg>";
    };
    // The inner drawing refers to the green file and is itself embedded as data under the name of
    // a PNG.
    const QByteArray nested = (head + image(secret.toUtf8())).toBase64();
    const auto uses = [](const char* id) { return QByteArray("<use xlink:href='#") + id + "'/>"; };
    const QByteArray circle = "<circle r='9' stroke='red' ";
    // Some of these are cut off, empty or far too large, some refer to other files, and some grow
    // when their references are followed. "multiplied" draws 200 * 99 * 99 = 1,960,200 circles
    // from a short text, "lines" repeats line breaks in the same way, and "endless" has two groups
    // that use each other.
    const QHash<QString, QByteArray> files = {
        {"cut", svg("#ff0000").left(60)},
        {"noSvg", "<html/>"},
        {"empty", ""},
        {"huge", svg("#ff0000", "plain", 1000000)},
        {"outside", head + image(secret.toUtf8())},
        {"relative", head + image("secret.png")},
        {"disguised", head + image("data/../" + secret.toUtf8())},
        {"nested", head + image("data:image/png;base64," + nested)},
        {"sheet", "<?xml-stylesheet type='text/css' href='" + secret.toUtf8() + "'?>" + svg("#ff0000")},
        {"many", head + (circle + "/>").repeated(10'000) + "</svg>"},
        {"multiplied", head + "<g id='a'>" + (circle + "/>").repeated(200) + "</g><g id='b'>" +
                           uses("a").repeated(99) + "</g>" + uses("b").repeated(99) + "</svg>"},
        {"lines", head + "<g id='a'>" + QByteArray("\n<!---->").repeated(200) + "</g><g id='b'>" +
                      uses("a").repeated(99) + "</g>" + uses("b").repeated(99) + "</svg>"},
        {"endless", head + "<g id='a'>" + uses("b") + "</g><g id='b'>" + uses("a") + "</g></svg>"},
    };
    for (auto file = files.begin(); file != files.end(); ++file) {
        write(file.key() + ".svg", *file);
        // Every file is requested twice with a new engine, yet only one line may be logged, so the
        // refusal has to be remembered outside the engine.
        for (int i = 0; i < 2; ++i)
            EXPECT_EQ(color(icon(file.key())), "none") << file.key().toStdString();
    }
    const std::vector<std::string> lines = support::loggedLines();
    for (const QString& name : files.keys()) {
        // The slash in front keeps a name from matching the end of a longer one.
        const std::string line = '/' + name.toStdString() + ".svg is no icon";
        EXPECT_EQ(
            std::count_if(lines.begin(), lines.end(),
                          [&](const std::string& logged) { return logged.find(line) != std::string::npos; }),
            1)
            << line;
    }
    // References and dashed lines are fine in small numbers; the limits must not refuse ordinary
    // drawings like this one.
    write("harmless.svg", head + "<g id='a'><rect width='16' height='16' fill='red'/></g>" + uses("a") +
                              circle + "stroke-dasharray='1 2' fill='none'/></svg>");
    EXPECT_EQ(color(icon("harmless")), "#ffff0000");
    // A long file of 9,000 simple shapes, each on its own line, is still an icon.
    write("long.svg", head + "<g>" + QByteArray("\n    <path d='M0 0h16v16H0z' fill='red'/>").repeated(9000) +
                          "\n</g>\n</svg>");
    EXPECT_EQ(color(icon("long")), "#ffff0000");
    // An entity could hide the image from the check, and so could an encoding.
    const QByteArray hidden = image(secret.toUtf8()).replace("</svg>", "");
    write("entity.svg", "<!DOCTYPE svg [<!ENTITY e \"" + hidden + "\">]>" + head + "&e;</svg>");
    // Transparent differs from "none": the file is accepted as an icon, but the image inside it
    // isn't drawn.
    EXPECT_EQ(color(icon("entity")), "#00000000");
    // In UTF-7, "+ADw-" and "+AD4-" stand for the angle brackets, so the tag can't be found by
    // searching the raw bytes.
    write("encoded.svg", "<?xml version='1.0' encoding='UTF-7'?>" + head +
                             QByteArray(hidden).replace("<", "+ADw-").replace(">", "+AD4-") + "</svg>");
    EXPECT_EQ(color(icon("encoded")), "#00000000");
}

TEST_F(KIconEngineTest, SvgUnderAnotherNameReadsNoOtherFileEither)
{
    const QByteArray head = "<svg xmlns='http://www.w3.org/2000/svg' "
                            "xmlns:xlink='http://www.w3.org/1999/xlink' viewBox='0 0 16 16'>";
    const QByteArray outside = head + "<image width='16' height='16' xlink:href='" +
                               writePng("secret.png", Qt::green).toUtf8() + "'/></svg>";
    write("outside.png", outside);
    write("outside.SVG", outside);
    // Qt recognises this file as SVG only by its name.
    write("late.SVG", QByteArray(99, ' ') + outside);
    write("plain.SVG", svg("#ff0000"));
    // The file is looked up as a bitmap, but its content is SVG, so it has to pass the same check
    // as a drawing.
    EXPECT_EQ(color(icon("outside", Dirs{{folder.path(), "png"}})), "none");
    EXPECT_EQ(color(icon("outside", Dirs{{folder.path(), "SVG"}})), "none");
    EXPECT_EQ(color(icon("late", Dirs{{folder.path(), "SVG"}})), "none");
    // The check must not cost a normal drawing its icon: this one is still painted, at 40 pixels
    // too.
    EXPECT_EQ(color(icon("plain", Dirs{{folder.path(), "SVG"}}), QIcon::Normal, QIcon::Off, {40, 40}),
              "#ffff0000");
}

// Sets Qt's font resolution to 144 dpi, which is 1.5 times the usual 96, as soon as it is
// constructed.
struct LargeScreen
{
    LargeScreen() { qputenv("QT_FONT_DPI", "144"); }
};

// Base classes are constructed in the order of this list, so the variable is set before any part
// of the icon fixture exists.
class KIconEngineLargeScreenTest : LargeScreen, public KIconEngineTest
{};

TEST_F(KIconEngineLargeScreenTest, TheDrawingMadeForThatManyPixelsIsTaken)
{
    pack("/shared/test",
         {{"save_16.svg", svg("#110000", "plain", 16)}, {"save_24.svg", svg("#220000", "plain", 24)}});
    const QIcon save = icon("save", Dirs{{":/shared/test", "svg"}});
    // The size counts in real pixels. Dividing it by the scale would give 24 / 1.5 = 16 and choose
    // the drawing for 16.
    EXPECT_EQ(color(save, QIcon::Normal, QIcon::Off, {24, 24}), "#ff220000");
    EXPECT_EQ(color(save, QIcon::Normal, QIcon::Off, {16, 16}), "#ff110000");
}

} // namespace
