/*
 * Checks the controllers that the security manager attaches to windows, against pictures of the
 * screen and for watermarks over documents. The tests sign users in, write the company's rules to
 * a file or announce a change, and wait until a controller's flags or its mark follow. A mark is
 * recognized by pixels: a DocumentWindow is plain white, so another colour in it means a mark.
 * Further fixtures do this on a desktop with overlapping windows and in a network with a document
 * centre.
 */
#include "SecurityTest.h"

#include "../../programs/CompanyRulesFile.h"
#include "platform/WholeFile.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/security/IKSecurityControlMgr.h"
#include "support/Compositor.h"
#include "support/VirtualDisplay.h"

#include <QCloseEvent>
#include <QJsonDocument>
#include <QJsonObject>
#include <QScreen>

namespace {

// A document whose window asks before it closes.
class DocumentWindow : public QWidget
{
public:
    DocumentWindow()
    {
        // An accepted close deletes the window, so only one that was made with new may be closed
        // while isSaved is true.
        setAttribute(Qt::WA_DeleteOnClose);
        resize(600, 300);
        QPalette white;
        white.setColor(QPalette::Window, Qt::white);
        setPalette(white);
        show();
    }

    bool isSaved = false;

protected:
    void closeEvent(QCloseEvent* event) override { event->setAccepted(isSaved); }
};

class SecurityControlTest : public support::SecurityTest
{
protected:
    using SecurityTest::SecurityTest;

    static void setRules(const QJsonObject& rules)
    {
        ASSERT_TRUE(platform::writeWholeFile(companyRulesFile(), QJsonDocument(rules).toJson()));
    }
    void tellChange(const char* group, const char* key)
    {
        NotifyCompanyConfigChangedArg change;
        change.group = group;
        change.key = key;
        // Emits the signal by its name, as if the cloud itself had reported the change.
        QMetaObject::invokeMethod(cloud.zarnEventObject(), "signal_notifyCompanyConfigChanged",
                                  Q_ARG(NotifyCompanyConfigChangedArg, change));
    }
    static bool isMarked(QWidget& window)
    {
        const QImage picture = window.grab().toImage();
        for (int y = 0; y < picture.height(); ++y) {
            for (int x = 0; x < picture.width(); ++x) {
                if (picture.pixelColor(x, y) != Qt::white)
                    return true;
            }
        }
        return false;
    }
    static quint64 flagsOf(const QSharedPointer<IKSecurityController>& controller)
    {
        // All bits set stand for a missing controller, so it can't be mistaken for one whose flags
        // are 0.
        return controller ? controller->flags() : ~0ULL;
    }

    IKSecurityControlMgr& security = *cloud.getSecurityControlMgr();
    const QJsonObject strongMark{{"watermark", QJsonObject{{"text", "Orrin Works"}, {"opacity", 0.5}}}};
};

TEST_F(SecurityControlTest, ControllersBelongToTheirWindows)
{
    DocumentWindow first;
    QWidget child(&first);
    // Asking for no kind at all succeeds but installs nothing. A widget inside a window is
    // refused, and so is the value 8.
    EXPECT_TRUE(security.installController(0, &first, 0));
    EXPECT_FALSE(security.getController(SecurityAntiScreenShot, &first));
    EXPECT_FALSE(security.installController(SecurityAntiScreenShot, &child, 0));
    EXPECT_FALSE(security.installController(8, &first, 0));

    EXPECT_TRUE(security.installController(SecurityAntiScreenShot | SecurityBlindWaterMark, &first, 0x100));
    // Installing the same kind again adds to the flags of the controller that is already there:
    // 0x100 and 0x200 make 0x300.
    EXPECT_TRUE(security.installController(SecurityAntiScreenShot, &first, 0x200));
    const auto controller = security.getController(SecurityAntiScreenShot, &first);
    EXPECT_EQ(flagsOf(controller), 0x300);
    EXPECT_FALSE(controller->isActive()) << "no window system here can do it, and nobody says so";

    // A new window isn't mistaken for a deleted one at the same address.
    alignas(DocumentWindow) char place[sizeof(DocumentWindow)];
    // Placement new puts the second window exactly where the first one was. In the second round
    // the first window's signals are cut before it goes, so its end must be noticed without them.
    // If the old controller were found again, the flags would hold 1 << 10 instead of 0.
    for (const bool isDisconnected : {false, true}) {
        auto* const before = new (place) DocumentWindow;
        ASSERT_TRUE(security.installController(SecurityAntiScreenShot, before, 1 << 10));
        EXPECT_NE(security.getController(SecurityAntiScreenShot, before)->key(), controller->key());
        if (isDisconnected)
            before->disconnect();
        before->~DocumentWindow();
        auto* const after = new (place) DocumentWindow;
        ASSERT_TRUE(security.installController(SecurityAntiScreenShot, after, 0));
        EXPECT_EQ(flagsOf(security.getController(SecurityAntiScreenShot, after)), 0);
        after->~DocumentWindow();
        EXPECT_FALSE(security.getController(SecurityAntiScreenShot, after));
    }

    // The two kinds were installed together but are removed one by one, so the watermark's
    // controller stays.
    security.uninstallController(SecurityAntiScreenShot, &first);
    EXPECT_FALSE(security.getController(SecurityAntiScreenShot, &first));
    EXPECT_TRUE(security.getController(SecurityBlindWaterMark, &first));
}

TEST_F(SecurityControlTest, ACompanyForbidsPicturesOfTheScreen)
{
    DocumentWindow window;
    ASSERT_TRUE(security.installController(SecurityAntiScreenShot, &window, 0x100));
    const auto controller = security.getController(SecurityAntiScreenShot, &window);
    signInAs("Ann");
    EXPECT_EQ(controller->flags(), 0x100);
    // The rule adds 1 to the flags from the installation, so 0x100 becomes 0x101. It falls back to
    // 0x100 when Ann's account leaves the company below.
    setRules({{"forbidScreenshots", true}});
    EXPECT_TRUE(waitFor([&] { return controller->flags() == 0x101; }));
    window.close();
    EXPECT_EQ(flagsOf(security.getController(SecurityAntiScreenShot, &window)), 0x101)
        << "it has asked, and stays open";
    security.notifyControllers(SecurityAntiScreenShot, QVariantMap{{"SeccontrolDoc", true}});
    EXPECT_EQ(controller->flags(), 0x101) << "documents have no say in this product";
    change({{"kind", 1}, {"companyId", "0"}});
    EXPECT_TRUE(waitFor([&] { return controller->flags() == 0x100; }));
}

TEST_F(SecurityControlTest, AWatermarkLiesOverDocumentsOfTheCompanyAlone)
{
    auto* const window = new DocumentWindow;
    ASSERT_TRUE(security.installController(SecurityBlindWaterMark, window, 0));
    const auto controller = security.getController(SecurityBlindWaterMark, window);
    const QString place = "vekoffice/digitalassets/securitycontrol/blindwatermark/";
    // Turns the stored mark on with data that is no image. userId() is asked on each call, so this
    // hits whoever is signed in at that moment.
    const auto spoilPicture = [&] {
        krt::kcc::setValue(place + "switch", true, {0, userId()});
        krt::kcc::setValue(place + "imgdata", "no picture", {0, userId()});
    };
    signInAs("Bea");
    // Prepares the settings for Bea's return near the end of this test, when her window must stay
    // without a mark.
    spoilPicture();
    signInAs("Ann");
    EXPECT_FALSE(isMarked(*window));
    setRules(strongMark);
    ASSERT_TRUE(waitFor([&] { return controller->isActive(); }));
    EXPECT_TRUE(isMarked(*window));
    const QList<QWidget*> children = window->findChildren<QWidget*>();
    // The mark is the window's only child widget, so the test can follow its size and its place in
    // the stack through this list.
    ASSERT_EQ(children.size(), 1);
    EXPECT_EQ(children.first()->geometry(), window->rect());
    window->resize(700, 400);
    EXPECT_EQ(children.first()->geometry(), window->rect());
    EXPECT_FALSE(window->childAt(10, 10)) << "the mouse reaches the document";
    // A change that is announced while the window is minimized must still show once the window is
    // back.
    window->showMinimized();
    tellChange("SecurityControl", "BlindWaterMark");
    window->showNormal();
    EXPECT_TRUE(waitFor([&] { return isMarked(*window); }));
    {
        QWidget pane(window);
        pane.show();
        // Qt keeps child widgets in stacking order, with the topmost one last.
        const auto isOnTop = [&] { return window->children().last() == children.first(); };
        EXPECT_TRUE(waitFor(isOnTop));
        // Unlike after show(), nothing waits here: the mark must be back on top by the time
        // raise() returns.
        pane.raise();
        EXPECT_TRUE(isOnTop()) << "the document stays marked";
    }

    // If the image can't be read, Ann's documents keep their mark, but Bea's don't get it.
    QFile::remove(companyRulesFile());
    spoilPicture();
    tellChange("SecurityControl", "BlindWaterMark");
    EXPECT_TRUE(isMarked(*window));
    signInAs("Bea", {{"kind", 2}, {"companyId", "34"}}, false);
    // The group and the key are in lower case this time, and must be understood like the mixed
    // case above.
    tellChange("securitycontrol", "blindwatermark");
    EXPECT_FALSE(isMarked(*window));

    setRules(strongMark);
    ASSERT_TRUE(waitFor([&] { return controller->isActive(); }));
    corvane::accountSdk()->logout({});
    ASSERT_TRUE(waitFor([&] { return !controller->isActive(); }));
    EXPECT_FALSE(isMarked(*window));

    // Now the window accepts the close and is deleted, perhaps a little later, hence the wait.
    // From here on the pointer is only an address to ask about.
    window->isSaved = true;
    window->close();
    EXPECT_TRUE(waitFor([&] { return !security.getController(SecurityBlindWaterMark, window); }));
}

// The display is the first base, so it exists before anything in SecurityControlTest is
// constructed, and goes after it.
class WatermarkOnDesktop : private support::ManagedDisplay, public SecurityControlTest
{
protected:
    // Returns whether the middle of the window is visible in this colour.
    static bool isSeen(const QWidget& window, const QColor& color)
    {
        // Takes one pixel from the screen and not from the widget, so whatever lies in front of
        // the window counts.
        const QPoint middle = window.geometry().center();
        return QGuiApplication::primaryScreen()
                   ->grabWindow(0, middle.x(), middle.y(), 1, 1)
                   .toImage()
                   .pixelColor(0, 0) == color;
    }
};

TEST_F(WatermarkOnDesktop, StaysBelowAWindowInFront)
{
    const support::Compositor compositor;
    DocumentWindow document;
    ASSERT_TRUE(security.installController(SecurityBlindWaterMark, &document, 0));
    const auto marks = security.getController(SecurityBlindWaterMark, &document);
    signInAs("Ann");
    setRules(strongMark);
    ASSERT_TRUE(waitFor([&] { return marks->isActive(); }));

    QWidget front;
    front.setPalette(QPalette(Qt::red));
    front.setGeometry(document.geometry());
    front.show();
    front.activateWindow();
    ASSERT_TRUE(waitFor([&] { return front.isActiveWindow() && isSeen(front, Qt::red); }));
    // Prompts the mark to update while another window covers the document, which must not bring
    // the mark to the front.
    tellChange("SecurityControl", "BlindWaterMark");
    // When the window manager has shown the next window, it has handled what was requested before.
    QWidget next;
    next.setPalette(QPalette(Qt::green));
    next.setGeometry(900, 800, 100, 100);
    next.show();
    ASSERT_TRUE(waitFor([&] { return isSeen(next, Qt::green); }));
    EXPECT_TRUE(isSeen(front, Qt::red));
}

// Tests in a network with a document centre, where each document decides whether screenshots are allowed.
class DocumentCentreControlTest : public SecurityControlTest
{
protected:
    DocumentCentreControlTest()
        : SecurityControlTest("[Value/DomainCfgs]\nCfgV7Url=\"https://office.example\"\n"
                              "[Value/ScreenShotPolicy]\nvalue=2\n")
    {}
};

TEST_F(DocumentCentreControlTest, ProgramsDrawTheMarksThemselves)
{
    DocumentWindow window;
    ASSERT_TRUE(security.installController(SecurityAntiScreenShot | SecurityBlindWaterMark, &window, 0));
    const auto captures = security.getController(SecurityAntiScreenShot, &window);
    EXPECT_EQ(captures->flags(), 2) << "nobody has allowed it";
    signInAs("Ann");
    QJsonObject rules = strongMark;
    // Together with this rule the flags fall from 2 to 0, while the watermark from the same file
    // is drawn as usual.
    rules["documentsAllowScreenshots"] = true;
    setRules(rules);
    const auto marks = security.getController(SecurityBlindWaterMark, &window);
    ASSERT_TRUE(waitFor([&] { return marks->isActive() && captures->flags() == 0; }));
    EXPECT_TRUE(isMarked(window));
    // Here a document does have a say: the notification raises the flags from 0 to 2, although the
    // company's rule still allows screenshots.
    security.notifyControllers(SecurityAntiScreenShot, QVariantMap{{"SeccontrolDoc", true}});
    EXPECT_EQ(captures->flags(), 2);
    // Rules that name no watermark take away the one that is shown.
    setRules({});
    EXPECT_TRUE(waitFor([&] { return !marks->isActive(); }));
}

} // namespace
