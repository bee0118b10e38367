/*
 * Checks how a skin counts the controls in a program's windows and what it reports about them. A
 * test switches counting on, registers a window or dialog as a surface of a service, adds controls
 * and has them shown or polished. KDrawHelper::informForcedCleanUp() then makes the skin write its
 * CSV reports and post a usage event, which the tests read back. Surfaces must be registered after
 * startCounting(), since registration is refused while the settings are off.
 */
#include "skin/SkinManagerTest.h"

#include "core/UsageEvents.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "ui/controls/NuvoButton.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/skin/KDrawHelperStatistics.h"
#include "ui/skin/KSkinDownloadMgr.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/VuviziSkinUtil.h"
#include "ui/windows/NuvoDialog.h"

#include <QLabel>
#include <QPushButton>
#include <QToolButton>

namespace {

// Receives usage events as long as it lives and keeps the values of the latest one about controls.
// There is one receiver for the whole process, and the destructor sets it to null, so two of these
// must not overlap.
class LastEvent : public corvane::IUsageEventReceiver
{
public:
    LastEvent() { corvane::setUsageEventReceiver(this); }
    ~LastEvent() override { corvane::setUsageEventReceiver(nullptr); }
    void receiveUsageEvent(const QString& name, const corvane::UsageValues& posted, int) override
    {
        if (name == "lite_uicontrols_statistics")
            values = posted;
    }
    corvane::UsageValues values;
};

class UIStatisticsTest : public SkinManagerTest
{
protected:
    void startCounting()
    {
        // The settings are written before the skin is created, so it finds counting switched on
        // from its start.
        for (const char* name : {"ui_statistics", "ui_statistics_coll", "ui_statistics_save"})
            krt::KCommonSettings().setValue(name, true);
        skin = std::make_unique<KSkin>();
        describeSuiteTo(*skin);
        skin->setupXml("tests");
    }

    // Returns the lines of a report, with the header at index 0. A file that ends with a line
    // break gives an empty last element, hence the "" in the expected lists. Without a file the
    // list is empty, and value(1) then gives an empty string instead of failing.
    static QStringList report(const QString& kind)
    {
        QFile file(reportPath(kind));
        return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()).split('\n') : QStringList();
    }
    static QString reportPath(const QString& kind)
    {
        return VuviziSkinUtil::getInstance().getSkinConfigPath() + "/ui_statistics_" + kind + "_report_" +
               QCoreApplication::applicationName().toLower() + ".csv";
    }

    // Created by the tests and not with the fixture, because the settings have to be decided
    // first.
    std::unique_ptr<KSkin> skin;
};

void show(QWidget& widget)
{
    widget.show();
    QCoreApplication::processEvents();
}

} // namespace

TEST_F(UIStatisticsTest, NothingIsCountedUnlessTheSettingsSaySo)
{
    skin = std::make_unique<KSkin>();
    QWidget window;
    window.setWindowTitle("Window");
    EXPECT_FALSE(KDrawHelper::isUIStatisticsEnabled());
    // A refused registration must not leave a mark on the window either, which the property check
    // below covers.
    EXPECT_FALSE(KDrawHelper::regUISurface(&window, "editor"));
    EXPECT_TRUE(window.dynamicPropertyNames().isEmpty());
}

TEST_F(UIStatisticsTest, CountsThemedAndOtherControlsOnce)
{
    startCounting();
    const LastEvent event;
    QWidget window;
    // The surface gets its name from this property. The service is registered as "Editor" and
    // reported in lower case.
    window.setProperty("qtspyName", "options");
    ASSERT_TRUE(KDrawHelper::regUISurface(&window, "Editor"));
    auto* const box = new QWidget(&window);
    // The box holds six controls. Two count as themed and four in total, so the coverage is 2 / 4
    // = 0.5, which the usage event gives as 50.
    new NuvoButton("Themed", box);
    new NuvoLineEditor(box); // contains a QLineEdit
    new QPushButton("Plain", box);
    new QLabel("Text", box);
    new QToolButton(box);
    auto* const picture = new QLabel(box);
    picture->setPixmap(QPixmap(4, 4));
    show(window);
    // Showing the same window a second time must count neither the window nor its controls again,
    // so instanceCount stays 1.
    window.hide();
    show(window);

    KDrawHelper::informForcedCleanUp();
    const QString application = QCoreApplication::applicationName().toLower();
    EXPECT_EQ(report("detail"),
              QStringList({"service,app,surface,instanceCount,targetCount,totalCount,coverage,extra",
                           "editor," + application + ",options,1,2,4,0.5,null", ""}));
    // Only the first six fields of the row after the header are compared.
    EXPECT_EQ(report("unity").value(1).section(',', 0, 5), "editor," + application + ",1,2,2,4");
    EXPECT_EQ(event.values["info"], "editor:2:50:options_50");
    EXPECT_EQ(event.values["count"], "1");
}

TEST_F(UIStatisticsTest, CountsControlsThatAreAddedLater)
{
    startCounting();
    QWidget window;
    window.setProperty("qtspyName", "options");
    KDrawHelper::regUISurface(&window, "editor");
    NuvoDialog dialog(&window);
    dialog.setProperty("qtspyName", "colours");
    KDrawHelper::regUISurface(&dialog, "editor");
    // The dialog is polished while it is still without the button, so the button arrives at a
    // surface that has been looked at already. The dialog is a surface of its own inside the
    // window's.
    dialog.ensurePolished();
    // Declared after its parent, the button is destroyed first and takes itself out of the dialog,
    // which therefore doesn't delete it.
    QPushButton late("Plain", &dialog);
    late.ensurePolished();
    KDrawHelper::informForcedCleanUp();
    EXPECT_EQ(report("detail").value(1).section(',', 2, 5), "colours,1,1,2");
}

TEST_F(UIStatisticsTest, ASurfaceWithoutANameIsNamedAfterItsService)
{
    startCounting();
    QStringList found;
    QObject::connect(skin.get(), &KSkin::uiStatisticsSurfaceDetected,
                     [&found](const QWidget*, const QString& service) { found << service; });
    QWidget window;
    // Without a name the call returns false, yet the surface is counted under the service's name.
    // The signal comes once, with the name in lower case, and the buttons that follow don't repeat
    // it.
    EXPECT_FALSE(KDrawHelper::regUISurface(&window, "Editor"));
    new QPushButton("Plain", &window);
    new QPushButton("Plain", &window);
    EXPECT_EQ(found, QStringList("editor"));
    show(window);
    KDrawHelper::informForcedCleanUp();
    EXPECT_EQ(report("detail").value(1).section(',', 2, 5), "editor,1,0,2");
}

TEST_F(UIStatisticsTest, AWindowThatIsGoneHidesNoOther)
{
    startCounting();
    // Each window is destroyed at the end of its round, and the next one may get the same address.
    // Counting by address alone could take it for the old one and give less than 20 windows with
    // 20 buttons.
    for (int i = 0; i < 20; ++i) {
        QWidget window;
        window.setProperty("qtspyName", "options");
        KDrawHelper::regUISurface(&window, "editor");
        new NuvoButton("Themed", &window);
        show(window);
    }
    KDrawHelper::informForcedCleanUp();
    EXPECT_EQ(report("detail").value(1).section(',', 2, 5), "options,20,20,20");
}

TEST_F(UIStatisticsTest, ReportsKeepOtherRowsAndTheSkinListStaysTrusted)
{
    startCounting();
    // An entry in the skin list, which lies in the folder of the reports. The end of the test
    // reads it again to see that writing reports has not spoiled it.
    KCompendSkinInfo info;
    info.name = "2030";
    skin->writePluginSkinInfoData(&info);
    // A report from before, with Windows line ends, a row of another service with "x" in place of
    // a number, and a row with too few fields. The first row is kept with 0 for the "x", the short
    // one is dropped, and the line ends become plain.
    const QByteArray old = "header\r\nold,else,options,1,x,2,0.5,null\r\nshort,row\r\n";
    VuviziSkinUtil::getInstance().changeSkinConfig(
        [&](const QString&) { support::writeFile(reportPath("detail"), old); });
    const LastEvent event;
    QWidget window;
    // The comma and the line break would split the row of a CSV file. Each becomes a space, so two
    // spaces follow "Ann" in the report.
    window.setWindowTitle("Letter to Ann,\nabout the house");
    KDrawHelper::regUISurface(&window, "editor");
    new NuvoButton("Themed", &window);
    show(window);
    // The second run has nothing new to count and must replace the row of this surface, neither
    // repeating it nor adding its numbers up.
    for (int i = 0; i < 2; ++i)
        KDrawHelper::informForcedCleanUp();

    const QString application = QCoreApplication::applicationName().toLower();
    EXPECT_EQ(report("detail").mid(1),
              QStringList({"editor," + application + ",Letter to Ann  about the house,1,1,1,1,null",
                           "old,else,options,1,0,2,0.5,null", ""}));
    EXPECT_EQ(event.values["info"], "editor:1:100:0") << "documents' names don't leave the machine";
    bool ok = false;
    EXPECT_EQ(skin->getSkinDownloadMgr()->getPluginSkinCompendInfoList(ok).size(), 1);
    EXPECT_TRUE(ok);
}
