/*
 * Runs the gallery several times within one process and checks what the page "skins" changes:
 * accent, font size, skin, an added package and the usage reports. Each start() creates an
 * application and a window, and each end() destroys them, so the two have to alternate. The
 * helpers control() and choose() look into the current window and work only between these calls.
 * What a test expects after a second start() must have outlived the first program.
 */
#include "GalleryServers.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "servers/ProductFile.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/VuviziSkinUtil.h"

#include <QComboBox>
#include <QLabel>

#include <optional>

namespace {

// A gallery that uses the test servers and can be started several times in one process.
class SkinsPage : public support::EventLoopTest
{
protected:
    SkinsPage() { EXPECT_TRUE(startLocalServers() && servers::useInSuite(localServers(), true)); }

    void start()
    {
        m_program.emplace(m_argumentCount, m_arguments, "tests", "Divive", "6.0.0");
        setUpSkin(*m_program, false);
        m_window = std::make_unique<GalleryWindow>();
        m_window->showPage(pageIndex("skins"));
        m_window->show();
    }
    void end()
    {
        // Ends the program in the same way as exec().
        QMetaObject::invokeMethod(&*m_program, "quit", Qt::QueuedConnection);
        // The queued call is delivered inside exec(), so the loop starts, quits and still
        // announces the end of the program to whoever listens for it.
        m_program->exec();
        // Widgets need a living application object, so the window has to go first.
        m_window.reset();
        m_program.reset();
    }

    // Finds a control by the beginning of its text, without the '&' that marks a shortcut: "Save"
    // finds "&Save as". The result is null if nothing matches, which the tests also use to wait
    // for a label.
    template<typename Control>
    Control* control(const QString& text) const
    {
        for (auto* candidate : m_window->findChildren<Control*>()) {
            if (candidate->text().remove('&').startsWith(text))
                return candidate;
        }
        return nullptr;
    }
    // Selects the item in each combo box that has it. An unknown item changes nothing and reports
    // no failure.
    void choose(const QString& item) const
    {
        for (auto* box : m_window->findChildren<QComboBox*>()) {
            const int index = box->findText(item);
            if (index < 0)
                continue;
            box->setCurrentIndex(index);
            // Qt emits activated() only for a choice made by the user, not for setCurrentIndex(),
            // so it is emitted by hand.
            Q_EMIT box->activated(index);
        }
    }
    static QColor accent()
    {
        return KDrawHelper::getColorFromTheme("CommonThemePalette", "accent", QColor());
    }
    static void settle()
    {
        int turns = 0;
        // The condition is false for the first 20 calls and true at the 21st, which gives pending
        // work that many rounds to finish.
        waitFor([&] { return ++turns > 20; });
    }

    std::unique_ptr<GalleryWindow> m_window;

private:
    // Qt refers to the argument count and strings for as long as the application exists. They are
    // therefore members, declared before m_program so that they are destroyed after it.
    int m_argumentCount = 2;
    char m_name[6] = "tests";
    char m_option[9] = "/preview";
    char* m_arguments[3] = {m_name, m_option, nullptr};
    std::optional<KCoreApplication> m_program;
};

TEST_F(SkinsPage, KeepsTheUsersChangesForTheNextStart)
{
    start();
    const QColor before = accent();
    choose("Violet");
    choose("Large");
    ASSERT_TRUE(waitFor([&] { return accent() != before; }));
    const QColor violet = accent();
    const double large = QApplication::font().pointSizeF();
    choose("Dark");
    EXPECT_NE(accent(), violet) << "each skin has colours of its own";
    EXPECT_EQ(QApplication::font().pointSizeF(), large);
    // Returns to the skin in which the violet was measured, as the accent after the restart is
    // compared with it.
    choose("Light");
    end();

    start();
    EXPECT_EQ(accent(), violet);
    EXPECT_EQ(QApplication::font().pointSizeF(), large);
    // Choices outlast the program, so the defaults are restored for whatever runs next.
    choose("The skin's own");
    choose("Normal");
    EXPECT_TRUE(waitFor([&] { return accent() == before; }));
    EXPECT_LT(QApplication::font().pointSizeF(), large);
    end();
}

TEST_F(SkinsPage, ADownloadedSkinIsPutOnAndStays)
{
    start();
    // The plug-ins become available a little later.
    ASSERT_TRUE(waitFor([&] {
        // Clicks again at every attempt until a click takes effect, which shows in the button
        // being disabled.
        control<NuvoButton>("Download and apply")->click();
        return !control<NuvoButton>("Download and apply")->isEnabled();
    }));
    EXPECT_TRUE(waitFor([&] { return control<QLabel>("Applied"); }));
    EXPECT_EQ(currentSkinName(), "2026plum");
    end();
    start();
    EXPECT_EQ(currentSkinName(), "2026plum");
    end();
}

TEST_F(SkinsPage, APackageComesAndGoesWhileTheGalleryRuns)
{
    start();
    const auto isKnown = [] { return KDrawHelper::hasThemeClass(QString("GalleryNote")); };
    // Nothing waits after the clicks: the theme class and the icon have to be there, or be gone,
    // as soon as click() returns.
    control<NuvoCheckBox>("Add the package")->click();
    EXPECT_TRUE(isKnown());
    EXPECT_TRUE(QFile::exists(":/gallery_note/icons/gallery_note.svg"));
    control<NuvoCheckBox>("Add the package")->click();
    EXPECT_FALSE(isKnown());
    EXPECT_FALSE(QFile::exists(":/gallery_note/icons/gallery_note.svg"));
    end();
}

TEST_F(SkinsPage, TheReportsNameThePagesThatWereSeen)
{
    start();
    control<NuvoCheckBox>("Count the controls")->click();
    end();
    start();
    // start() has already shown the page "skins", so this run visits the two pages that the
    // reports are searched for.
    m_window->showPage(pageIndex("buttons"));
    settle();
    end();
    for (const char* kind : {"detail", "unity"}) {
        QFile report(QString("%1/ui_statistics_%2_report_tests.csv")
                         .arg(VuviziSkinUtil::getInstance().getSkinConfigPath(), kind));
        ASSERT_TRUE(report.open(QFile::ReadOnly));
        const QByteArray text = report.readAll();
        // The line break in front ties the page's name to the beginning of a row, so a match
        // further along a row doesn't count.
        EXPECT_TRUE(text.contains("\nbuttons,tests,")) << text.constData();
        EXPECT_TRUE(text.contains("\nskins,tests,")) << text.constData();
    }
}

} // namespace
