#include "platform/desktop/DesktopEntry.h"
#include "desktop/KDesktopShortcut.h"
#include "desktop/KFastLinkHelper.h"
#include "support/Files.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QThread>

using platform::DesktopEntry;
using ::testing::ElementsAre;

namespace {

} // namespace

TEST(DesktopEntry, AnyTextComesBackAndStartsNothingElse)
{
    QTemporaryDir folder;
    const QString path = folder.filePath("tricky.desktop");
    const QStringList command = {"/bin/echo", "a b", "\"q\" `x` $HOME \\ end\\", "100% %f", "line\nExec=evil",
                                 "",          ";|&"};
    DesktopEntry entry;
    entry.setValue("Type", "Application");
    entry.setValue("Name", " two\nlines\\n ");
    entry.setCommand(command);
    entry.setList("Keywords", {"a;b", "c"});
    ASSERT_TRUE(entry.write(path));
    const auto read = DesktopEntry::read(path);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->command(), command);
    EXPECT_EQ(read->value("Name"), " two\nlines\\n ");
    EXPECT_EQ(read->list("Keywords"), QStringList({"a;b", "c"}));
    EXPECT_TRUE(QFileInfo(path).isExecutable());
}

TEST(DesktopEntry, WhatNobodyAsksAboutStays)
{
    QTemporaryDir folder;
    const QString path = folder.filePath("editor.desktop");
    support::writeFile(
        path, "# written by hand\n[Desktop Entry]\nName=Editor\nName[de]=Bearbeiter\nExec=editor --new %U\n"
              "[Desktop Action old]\nName=Old\n");
    auto entry = DesktopEntry::read(path);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->command(), QStringList({"editor", "--new"}));
    entry->removePart("Desktop Action old");
    entry->setList("Actions", {"new"});
    ASSERT_TRUE(entry->write(path));
    EXPECT_EQ(support::contentOf(path),
              "[Desktop Entry]\nName=Editor\nName[de]=Bearbeiter\nExec=editor --new %U\nActions=new;\n");
}

TEST(DesktopEntry, TheUsersChoiceOpensAKindOfContent)
{
    const QString applications = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
    for (const char* name : {"one", "two", "three"})
        support::writeFile(applications + '/' + name + ".desktop",
                           "[Desktop Entry]\nType=Application\nExec=true\n");
    support::writeFile(applications + "/mimeinfo.cache",
                       "[MIME Cache]\ntext/x-new=one.desktop;two.desktop;gone.desktop;\n");
    support::writeFile(QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
                           "/mimeapps.list",
                       "[Default Applications]\ntext/x-new=gone.desktop;three.desktop\n"
                       "[Removed Associations]\ntext/x-new=one.desktop;\n");
    // The desktop's own list has priority. Files that are also plain text open with the same program.
    qputenv("XDG_CURRENT_DESKTOP", "GNOME");
    support::writeFile(QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
                           "/gnome-mimeapps.list",
                       "[Default Applications]\ntext/plain=two.desktop\n");
    EXPECT_EQ(platform::defaultProgramFor("text/plain"), "two.desktop");
    EXPECT_EQ(platform::defaultProgramFor("text/markdown"), "two.desktop");
    EXPECT_EQ(platform::defaultProgramFor("text/x-new"), "three.desktop");
    EXPECT_EQ(platform::programsFor("text/x-new"), QStringList({"three.desktop", "two.desktop"}));
}

TEST(Shortcuts, StartTheirProgramWithTheirArguments)
{
    const QString desktop = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
    QDir().mkpath(desktop);
    QTemporaryDir folder;
    const QString program = folder.filePath("writes what it gets");
    support::writeFile(program, "#!/bin/sh\nprintf '%s|' \"$@\" > got.new; mv got.new got\n");
    QFile::setPermissions(program, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    QString error;
    ASSERT_TRUE(KDesktopShortcut::createDesktopShortCut(program, "\"a b\" 50% \"$HOME; `x`\"", folder.path(),
                                                        "", "", "Tricky", 0, error));
    for (const QStringList& judge : {QStringList("desktop-file-validate"), {"gio", "launch"}}) {
        QProcess process;
        process.start(judge.first(), judge.mid(1) + QStringList(desktop + "/Tricky.desktop"));
        ASSERT_TRUE(process.waitForFinished());
        EXPECT_EQ(process.exitCode(), 0);
        EXPECT_EQ(process.readAll(), "");
    }
    QFile got(folder.filePath("got"));
    for (int i = 0; i < 500 && !got.exists(); ++i)
        QThread::msleep(10);
    ASSERT_TRUE(got.open(QFile::ReadOnly));
    EXPECT_EQ(got.readAll(), "a b|50%|$HOME; `x`|");
}

TEST(Shortcuts, AreReadAndDeletedUnlikeOtherFiles)
{
    const QString desktop = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
    QDir().mkpath(desktop);
    QString error;
    EXPECT_FALSE(
        KDesktopShortcut::createDesktopShortCut("", "", "", "", "", desktop + "/Mail.lnk", 0, error));
    EXPECT_EQ(error, "SetPath,HRESULT=-2147467259");
    const QString arguments = "-open \"My 100%.docx\"";
    ASSERT_TRUE(KDesktopShortcut::createDesktopShortCut("/bin/true", arguments, "/tmp", "/icons/a.ico",
                                                        "Reads mail", desktop + "/Mail.lnk", 55, error));
    QString target, readArguments, icon;
    int index = 0;
    ASSERT_TRUE(KDesktopShortcut::resolveDesktopShortcut("Mail", target, readArguments, icon, index, error));
    EXPECT_EQ(target, "/bin/true");
    EXPECT_EQ(readArguments, arguments);
    EXPECT_EQ(icon, "/icons/a.ico");
    EXPECT_EQ(index, 55);
    EXPECT_EQ(DesktopEntry::read(desktop + "/Mail.desktop")->command(),
              QStringList({"/bin/true", "-open", "My 100%.docx"}));
    QString folder;
    EXPECT_EQ(corvane::KFastLinkHelper::getCurrentAppIcon(desktop + "/Mail.desktop", folder), "blackGold");

    // A file with that name in the current folder isn't a shortcut.
    QTemporaryDir elsewhere;
    QDir::setCurrent(elsewhere.path());
    support::writeFile(elsewhere.filePath("Mail"), "letters");
    EXPECT_TRUE(KDesktopShortcut::deleteDesktopShortcut("Mail"));
    EXPECT_TRUE(QFile::exists(elsewhere.filePath("Mail")));
    EXPECT_FALSE(KDesktopShortcut::deleteDesktopShortcut(elsewhere.filePath("Mail")));
    EXPECT_FALSE(KDesktopShortcut::resolveDesktopShortcut("Mail", target, readArguments, icon, index, error));
    EXPECT_EQ(error, "not find file");
}
