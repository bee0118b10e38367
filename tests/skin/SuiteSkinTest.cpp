/*
 * Checks how the suite's skin shares QApplication's style and palette with the desktop and with
 * the program. Most tests start the skin, set a style or palette as a desktop or a program would,
 * let the event loop run and compare what the application has then. The skin answers such changes
 * through events, so a check needs processEvents() or waitFor() before it. Later tests cover a
 * choice that reaches other KSkin objects and is kept, and the messages in the log.
 */
#include "ui/skin/SuiteSkin.h"

#include "runtime/database/KDB.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/LoggedLines.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/KThemeLoader.h"

#include <QCommonStyle>
#include <QLibraryInfo>
#include <QLineEdit>
#include <QProxyStyle>
#include <QTemporaryDir>

using SuiteSkinTest = support::HostTest;

namespace {

// Base classes are constructed in the order of their declaration, so PlasmaTest names this one
// first: the variables are then set before HostTest is constructed. Qt reads QT_QPA_PLATFORMTHEME
// while the application object is created, and a later change would have no effect.
struct PlasmaSession
{
    PlasmaSession()
    {
        qputenv("XDG_CURRENT_DESKTOP", "KDE");
        qputenv("QT_QPA_PLATFORMTHEME", "kde");
    }
};

// A program under Plasma, which loads its own libraries, icons and style into Qt programs.
class PlasmaTest : private PlasmaSession, public support::HostTest
{
protected:
    void SetUp() override
    {
        const QString plugins = QLibraryInfo::location(QLibraryInfo::PluginsPath);
        // Both plugins have to be in the plugin folder of the Qt that runs the test. If either is
        // absent the test is skipped, because it would then say nothing about Plasma.
        if (!QFile::exists(plugins + "/platformthemes/KDEPlasmaPlatformTheme.so") ||
            !QFile::exists(plugins + "/styles/breeze.so"))
            GTEST_SKIP() << "needs plasma-integration and kde-style-breeze";
    }
};

} // namespace

TEST_F(PlasmaTest, TheDesktopsIconsAreDrawnByTheDesktop)
{
    EXPECT_EQ(QIcon::fromTheme("document-open").pixmap(16).size(), QSize(16, 16));
}

TEST_F(PlasmaTest, TheSkinReplacesTheDesktopsStyleAndColoursButNotTheProgramsOwn)
{
    // The skin's style is a proxy around a stock style, so the name of interest is that of the
    // base style. An application style that is no QProxyStyle gives an empty string, which fails
    // the comparisons instead of crashing them.
    const auto styleUnderneath = [] {
        const auto* const style = qobject_cast<QProxyStyle*>(QApplication::style());
        return style ? style->baseStyle()->objectName() : QString();
    };
    // Copied before the skin starts, as it is set again below to play the desktop's part.
    const QPalette desktops = QApplication::palette();
    corvane::startSkin();
    EXPECT_EQ(styleUnderneath(), "fusion");
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    const QPalette dark = QApplication::palette();

    // The desktop does this when the user chooses another look for it.
    QApplication::setStyle("breeze");
    QApplication::setPalette(desktops);
    // Style and palette must both be back at the same moment. The skin may need several rounds of
    // the event loop for it, hence the wait instead of a single check.
    EXPECT_TRUE(waitFor([&] { return styleUnderneath() == "fusion" && QApplication::palette() == dark; }));

    // Now the program chooses a style and a palette that are neither the desktop's nor the skin's.
    // One round of events gives the skin the chance to replace them, which it must not take.
    QApplication::setStyle("windows");
    QApplication::setPalette(Qt::red);
    QCoreApplication::processEvents();
    EXPECT_EQ(QApplication::style()->objectName(), "windows");
    EXPECT_NE(QApplication::palette(), dark);
}

TEST_F(SuiteSkinTest, AProgramWithoutLooksOfItsOwnTakesTheSuites)
{
    const KSkin* skin = corvane::startSkin();
    EXPECT_EQ(KDrawHelper::currentSkin(), skin);
    EXPECT_EQ(skin->getSkinInfo().name, "2018white");
    EXPECT_TRUE(KDrawHelper::hasThemeClass("NuvoButton"));
    EXPECT_GT(QApplication::font().pointSizeF(), 5) << "printed texts would be tiny";
}

TEST_F(SuiteSkinTest, AProgramThatGoesBackToTheStandardColoursGetsTheSkins)
{
    const QPalette atStart = QApplication::palette();
    corvane::startSkin();
    const QPalette light = QApplication::palette();
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    const QPalette dark = QApplication::palette();
    QPalette otherHighlight = dark;
    otherHighlight.setColor(QPalette::Highlight, Qt::darkGreen);
    QPalette own = dark;
    own.setColor(QPalette::Window, Qt::black);
    // Each case sets a palette and names the one that must be there afterwards. Palettes that
    // differ from the dark skin's in a single role, Window or Highlight, count as the program's
    // own and stay. The palette from before the skin, that of the light skin and the style's
    // standard one all lead back to the dark skin's.
    const struct
    {
        QPalette set, shown;
    } cases[] = {{own, own},
                 {atStart, dark},
                 {light, dark},
                 {QApplication::style()->standardPalette(), dark},
                 {otherHighlight, otherHighlight}};
    for (const auto& entry : cases) {
        QApplication::setPalette(entry.set);
        QCoreApplication::processEvents();
        // The difference of the addresses is the index of the case, 0 to 4, and tells which one
        // failed.
        EXPECT_EQ(QApplication::palette(), entry.shown) << &entry - cases;
    }
}

// A style with colours of the program's own.
template<typename Base>
struct OwnStyle : public Base
{
    // Qt derives the whole palette from this one colour and uses it unchanged for Window, the role
    // that the tests compare.
    QPalette standardPalette() const override { return QPalette(Qt::darkBlue); }
};

TEST_F(SuiteSkinTest, AProgramWithAStyleOfItsOwnKeepsItsColours)
{
    corvane::startSkin();
    // A style can stand alone or be a proxy around another one, and both kinds must keep their
    // colours. QApplication takes ownership of a style that it is given, so nothing is deleted
    // here.
    for (QStyle* const style :
         std::initializer_list<QStyle*>{new OwnStyle<QCommonStyle>, new OwnStyle<QProxyStyle>}) {
        QApplication::setStyle(style);
        QApplication::setPalette(QApplication::style()->standardPalette());
        QCoreApplication::processEvents();
        EXPECT_EQ(QApplication::palette().color(QPalette::Window), QColor(Qt::darkBlue));
    }
}

TEST_F(SuiteSkinTest, AProgramThatGoesBackToTheColoursOfADesktopsStyleGetsTheSkins)
{
    corvane::startSkin();
    const QColor skins = QApplication::palette().color(QPalette::Window);
    // The same class as in the test above, where its colours were kept. Only the object name
    // differs, and it makes the skin treat the style as one of the desktop's.
    auto* const desktops = new OwnStyle<QCommonStyle>;
    desktops->setObjectName("fusion"); // as QStyleFactory does
    QApplication::setStyle(desktops);
    QApplication::setPalette(desktops->standardPalette());
    QCoreApplication::processEvents();
    EXPECT_EQ(QApplication::palette().color(QPalette::Window), skins);
}

// Sets the program's colours again when they change.
struct FirmColours : public QObject
{
    // Installed on the application object, the filter sees the events of all objects in the GUI
    // thread. Setting the palette causes a further change event, and the comparison with own ends
    // that recursion. Returning false lets the event go on to its receiver.
    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() == QEvent::ApplicationPaletteChange && QApplication::palette() != own) {
            ++changes;
            QApplication::setPalette(own);
        }
        return false;
    }
    // Taken when the object is created. The test does that after startSkin(), so these are the
    // light skin's colours.
    const QPalette own = QApplication::palette();
    int changes = 0;
};

TEST_F(SuiteSkinTest, AProgramThatAlwaysSetsItsColoursAgainKeepsThemAndComesToRest)
{
    corvane::startSkin();
    const QLineEdit field;
    FirmColours firm;
    qApp->installEventFilter(&firm);
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    // If the skin and the filter went on replacing each other's palette, each round would add
    // changes. Fewer than 10 after 50 rounds shows that one of them has given way.
    for (int i = 0; i < 50; ++i)
        QCoreApplication::processEvents();
    EXPECT_EQ(QApplication::palette(), firm.own);
    EXPECT_EQ(field.palette().color(QPalette::Base), firm.own.color(QPalette::Base));
    EXPECT_LT(firm.changes, 10);
}

TEST_F(SuiteSkinTest, WidgetsWithAStyleSheetHaveTheNewSkinsColours)
{
    // The sheet is set before the skin starts and names no background, so the inside of the field
    // still has to come from the palette.
    application.setStyleSheet("QLineEdit { border: 1px solid blue }");
    corvane::startSkin();
    QLineEdit field;
    field.show();
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    // The field is empty and its centre lies away from the border, so the pixel there shows the
    // plain background.
    const QPoint inside = field.rect().center();
    EXPECT_EQ(field.grab().toImage().pixelColor(inside), QApplication::palette().color(QPalette::Base));
}

TEST_F(SuiteSkinTest, AppliesAChoiceInAllProgramsAndKeepsIt)
{
    const KSkin* skin = corvane::startSkin();
    // A second KSkin in the same process stands for another program. It isn't told directly, so
    // its change is awaited below.
    KSkin other;
    corvane::startSkin(other);

    // An unknown name is refused and leaves the current skin as it is.
    EXPECT_FALSE(corvane::chooseSkin("2025missing"));
    EXPECT_EQ(skin->getSkinInfo().name, "2018white");
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    // Choosing the current skin again counts as success too.
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    EXPECT_EQ(skin->getSkinInfo().name, "2018white_dark");
    EXPECT_TRUE(waitFor([&] { return other.getSkinInfo().name == "2018white_dark"; }));

    // Started after the choice was made, this one can only know of it from what was stored.
    KSkin next;
    corvane::startSkin(next);
    EXPECT_EQ(next.getSkinInfo().name, "2018white_dark");
}

// Each step makes one mistake that must be logged, and the loop at the end looks for all of them.
// The calls also have to fail in the normal way, by returning false.
TEST_F(SuiteSkinTest, TheLogSaysOnceWhatAProgramGotWrong)
{
    KSkin* skin = corvane::startSkin();
    KDrawHelper::loadIcon("buton").pixmap(16);
    corvane::KDB database;
    EXPECT_FALSE(database.open("/no/such/folder/notes.db", false));
    ASSERT_TRUE(database.open(":memory:", false));
    EXPECT_TRUE(database.createTable("notes", "text TEXT"));
    EXPECT_FALSE(database.createTable("notes", "text TEXT"));
    NuvoSkinInfo base = skin->defaultBaseSkinInfo();
    base.name = "2025mine";
    base.colorXml = "/no/such/looks.kuip";
    skin->setDefaultBaseSkinInfo(base);
    EXPECT_FALSE(skin->switchSkin(base.name, true));
    EXPECT_FALSE(corvane::chooseSkin("myskin"));
    QTemporaryDir folder;
    // The colour has five digits after the #, which is no form that QColor reads.
    const QString theme = support::writeFile(
        folder.filePath("theme.kuip"),
        "<kuip><theme><style class='Thing'><color name='text' value='#12345'/></style></theme></kuip>");
    dynamic_cast<KThemeLoader*>(skin->getTheme())->setupXml(theme, {folder.path()}, false, false);

    const std::vector<std::string> lines = support::loggedLines();
    for (const char* const wrong :
         {"buton", "/no/such/folder/notes.db", "table notes exists already", "/no/such/looks.kuip",
          "must begin with a year from 2023: myskin", "Thing::text: #12345"}) {
        // Lines are counted, so a message that is absent gives 0 and a repeated one 2 or more.
        // Both fail.
        EXPECT_EQ(
            std::count_if(lines.begin(), lines.end(),
                          [&](const std::string& line) { return line.find(wrong) != std::string::npos; }),
            1)
            << wrong;
    }
}
