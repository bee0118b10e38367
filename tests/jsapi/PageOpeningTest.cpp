// Tests for what pages start through the suite's launcher. Each string of a page must stay one argument.

#include "PageTest.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "support/LocalServers.h"
#include "support/PageUser.h"
#include "support/ProductFile.h"

#include <QBuffer>
#include <QDir>
#include <QImage>
#include <QStandardPaths>

namespace {

// Installs a launcher that records its arguments. Must be constructed before the program, which reads the
// product file.
struct Launcher
{
    Launcher()
    {
        const QString folder = qEnvironmentVariable("XDG_DATA_HOME");
        notes = folder + "/started";
        const QString script = folder + "/launcher";
        EXPECT_TRUE(platform::writeWholeFile(script, ("#!/bin/sh\nprintf '%s\\n' \"$@\" > " + notes +
                                                      ".new\nmv " + notes + ".new " + notes + '\n')
                                                         .toUtf8()));
        QFile::setPermissions(script, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        const QByteArray path = QDir(krt::dirs::app()).relativeFilePath(script).toUtf8();
        support::writeProductFile(local.productText() + "[Product]\nLauncher=\"" + path +
                                  "\"\nCompactLauncher=\"" + path + "\"\n");
    }
    support::LocalServers local;
    QString notes;
};

class PageOpeningTest : public Launcher, public support::PageTest
{
protected:
    // Returns the launcher's arguments, or the error that the page got.
    QStringList started(const char* method, const QJsonObject& parameters)
    {
        QFile::remove(notes);
        const QJsonObject answer = own.ask(QString("common.") + method, parameters);
        if (answer.contains("errormsg") || answer["callstatus"] == "error")
            return {answer["errormsg"].toString()};
        EXPECT_TRUE(waitFor([&] { return QFile::exists(notes); })) << method;
        return QString::fromUtf8(support::contentOf(notes)).split('\n', Qt::SkipEmptyParts);
    }
};

} // namespace

TEST_F(PageOpeningTest, NoTextOfAPageBecomesAnotherArgument)
{
    EXPECT_EQ(started("util.openLumioPageByCmd",
                      {{"action", "a /b"}, {"params", QJsonObject{{"x", "\" /c"}, {"n", 5}, {"a", "1\\"}}}}),
              (QStringList{"/quillane", "plugin://pageLumio?action=a /b;a=1\\;x=\" /c"}));
    EXPECT_EQ(started("vekcloud.openCloudFile", {{"fileId", "7 x"}, {"fileName", "a.DOCX"}, {"from", "f"}}),
              (QStringList{"/vek", "mavvek://type=open&fileid=7 x&displayname=YS5ET0NY&from=f"}));
    const auto opened = [&](const char* name) {
        return started("vekcloud.openCloudFile",
                       {{"fileId", "7"}, {"fileName", name}, {"groupId", "{filename}"}});
    };
    EXPECT_EQ(opened("a.rez"),
              (QStringList{"/quillane", "plugin://pageVuveruzuv_Mind?7&{filename}", "/:showtofront"}));
    const QByteArray configured = "https://docs.halvane.example/flow/7?group={filename}&name=a%26b=c.vuv";
    EXPECT_EQ(opened("a&b=c.vuv").value(1), "plugin://pageBrowser?fullUrl=" + configured.toHex());
    EXPECT_EQ(opened("a.zip"), QStringList(""));
    for (const char* const member : {"fileId", "from", "groupId", "historyId"}) {
        QJsonObject file{{"fileId", "7"}, {"fileName", "a.docx"}};
        file[member] = "1&type=mavlaunch&cmd=x";
        EXPECT_EQ(started("vekcloud.openCloudFile", file), QStringList("")) << member;
    }
    for (const char* const method : {"openLumioPageByCmd", "openNewdocsEntry", "runProcess", "runMavLaunch",
                                     "runAppEx", "readRegValue", "writeRegValue"})
        EXPECT_EQ(foreign.ask(QString("common.util.") + method)["errormsg"], "permission denied.") << method;
}

TEST_F(PageOpeningTest, LaunchersOnTheDesktopOpenThePageAgain)
{
    QBuffer picture;
    QImage(1, 1, QImage::Format_Mono).save(&picture, "PNG");
    // Each answer is a function of its own, because the server calls it on another thread.
    const auto serveIcon = [this](
                               const servers::Answer& icon, const std::function<void()>& meanwhile = [] {}) {
        local.on("GET", "/icon.png", "", [icon, meanwhile](const servers::Request&) {
            meanwhile();
            return icon;
        });
    };
    serveIcon({200, picture.data()});
    const QString desktop = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
    const auto create = [&](support::StandInPage& page, QJsonObject parameters) {
        page.calls.clear();
        parameters.insert("icon", local.url("/icon.png"));
        page.send("common.util.createDesktopShortCut", parameters);
        EXPECT_TRUE(waitFor([&] { return !page.calls.isEmpty(); }));
        return page.answer();
    };
    const support::AnsweringUser user(QMessageBox::YesRole);
    const QString its = QByteArray(R"({"url": "https://site.example/start"})").toBase64();
    const QJsonObject mine{{"shortCutName", "Mine"}, {"argument", its}};
    EXPECT_EQ(create(foreign, mine)["success"], true);
    EXPECT_TRUE(QFile::exists(desktop + "/Mine.desktop"));
    const QJsonObject found = foreign.ask("common.util.resolveDesktopShortCut", mine);
    EXPECT_EQ(found["linkTargetArgument"], "/quillane plugin://pageBrowser?" + its + " /:showtofront");
    EXPECT_EQ(found["linkTargetArgument"], found["currentTargetArgument"]);
    // Another site can't change that shortcut or make the launcher do anything else.
    support::StandInPage other("https://other.example/");
    const QString others = QByteArray("https://other.example/").toBase64();
    EXPECT_EQ(create(other, {{"shortCutName", "Mine"}, {"argument", others}})["success"], false);
    for (const char* const method : {"resolveDesktopShortCut", "deleteDesktopShortCut"})
        EXPECT_EQ(other.ask(QString("common.util.") + method, mine)["success"], false) << method;
    for (const QString& argument : {its, others + " /c", QString("/c")})
        EXPECT_EQ(create(other, {{"shortCutName", "a"}, {"argument", argument}})["success"], false);
    EXPECT_EQ(
        create(other, {{"shortCutName", "a"}, {"argument", others}, {"bUseOriginArgument", true}})["success"],
        false);
    EXPECT_EQ(own.ask("common.util.deleteDesktopShortCut", {{"shortCutName", "Mine"}})["success"], true);
    EXPECT_EQ(own.ask("common.util.deleteDesktopShortCut", {{"shortCutName", "Mine"}})["errMsg"],
              "error, remove failed");

    // Another program creates a launcher while the icon is fetched.
    const QString late = desktop + "/Late.desktop";
    const QByteArray stranger = "[Desktop Entry]\nType=Application\nName=Late\nExec=true\n";
    serveIcon({200, picture.data()}, [late, stranger] { platform::writeWholeFile(late, stranger); });
    EXPECT_EQ(create(foreign, {{"shortCutName", "Late"}, {"argument", its}})["success"], false);
    EXPECT_EQ(support::contentOf(late), stranger);

    serveIcon({200, "a letter"});
    const QString kept = krt::dirs::addons("data") + "/quillbrowser/downloadIconPath";
    const QStringList icons = QDir(kept).entryList(QDir::Files | QDir::Hidden);
    const QJsonObject letter{{"shortCutName", "a"}, {"argument", its}, {"saveIconName", "a.odt"}};
    EXPECT_EQ(create(own, letter)["errMsg"], "the icon is no picture");
    EXPECT_EQ(create(foreign, letter)["errMsg"], "the icon can't be fetched");
    serveIcon({403, "a letter"});
    EXPECT_TRUE(create(own, letter)["errMsg"].toString().contains("httpStatusCode=403"));
    EXPECT_EQ(create(foreign, letter)["errMsg"], "the icon can't be fetched")
        << "the server may be one that the page can't ask itself";
    EXPECT_EQ(QDir(kept).entryList(QDir::Files | QDir::Hidden), icons);
    EXPECT_EQ(create(own, {{"argument", "abc"}})["errMsg"], "error, no key=shortCutName");
    EXPECT_EQ(create(own, {{"shortCutName", "../x"}, {"argument", "abc"}})["success"], false);
}

TEST_F(PageOpeningTest, PagesWriteTheSuitesOwnSettingsOnly)
{
    const QString suite = "hkey_current_user/software\\Halvane/Divive/6.0/pages";
    const auto ask = [this](const char* method, const QString& path) {
        return own.ask(QString("common.util.") + method,
                       {{"regPath", path}, {"regKey", "a"}, {"regValue", 5}});
    };
    EXPECT_EQ(ask("writeRegValue", suite), QJsonObject());
    EXPECT_EQ(ask("readRegValue", suite)["regValue"], "5");
    EXPECT_EQ(ask("writeRegValue", "HKEY_CURRENT_USER\\Software\\Others")["errormsg"], "illegal regedit");
}
