/*
 * Checks the calls with which pages read and write whole files and edit settings files, and the
 * rules for where they may do so. Contents travel as Base64 inside JSON, and a refusal is
 * recognised by its error message. After a refusal the tests look at the disk as well, since an
 * error that still changed the file would be as bad as none. Settings are compared byte for byte,
 * because an edit has to leave the lines it doesn't concern as they were.
 */
#include "PageTest.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "support/Files.h"
#include "web/jsapi/HandlerUtilities.h"

#include <QDir>
#include <QStandardPaths>
#include <QTemporaryDir>

#include <sys/stat.h>

namespace {

class PageFilesTest : public support::PageTest
{
protected:
    // Returns the error message, or the written size as text when there is none, so "3" means that
    // three bytes were written.
    QString write(const QString& path, const QByteArray& content)
    {
        const QJsonObject answer =
            own.ask("common.file.write", {{"path", path}, {"content", QString(content.toBase64())}});
        return answer["errormsg"].toString(answer["size"].toString());
    }
    // Uses the test's own file unless a path is given. An empty result means success, as the error
    // message is then missing.
    QString ini(const char* method, QJsonObject parameters)
    {
        if (!parameters.contains("path"))
            parameters["path"] = file;
        const QJsonObject answer = own.ask(QString("common.ini.") + method, parameters);
        return answer["errormsg"].toString();
    }

    // The folder must stay above the file name, since members are initialised in this order and
    // the name is made from the folder.
    const QTemporaryDir folder;
    const QString file = folder.filePath("file.ini");
};

} // namespace

TEST_F(PageFilesTest, FilesAreReadAndWrittenWhole)
{
    // The length is given because the content has a zero byte in its middle. The bytes 61 00 FF
    // become "YQD/" in Base64, which is what reading the file returns.
    const QByteArray content("a\0\xff", 3);
    EXPECT_EQ(write(QString(file).replace('/', '\\'), content), "3");
    EXPECT_EQ(own.ask("common.file.open", {{"path", file}}),
              (QJsonObject{{"callstatus", "ok"}, {"data", "YQD/"}, {"path", file}, {"size", "3"}}));
    EXPECT_EQ(own.ask("common.file.exist", {{"filePath", file}})["exist"], true);
    // This call takes its path under "filePath" only, unlike open and write.
    EXPECT_EQ(own.ask("common.file.exist", {{"path", file}})["errormsg"], "input json invalid");

    // Opening a pipe for reading normally blocks until somebody writes to it, so the call has to
    // refuse it without waiting.
    const QString pipe = folder.filePath("pipe");
    ASSERT_EQ(::mkfifo(QFile::encodeName(pipe), 0600), 0);
    QFile huge(folder.filePath("huge"));
    // Resizing gives the file its length, one byte more than 256 MiB, without writing that much
    // data.
    ASSERT_TRUE(huge.open(QFile::WriteOnly) && huge.resize((256 << 20) + 1));
    const std::pair<QString, const char*> refused[] = {{"", "empty file path"},
                                                       {folder.filePath("none"), "file path not exists"},
                                                       {folder.path(), "file path open failed"},
                                                       {pipe, "file path open failed"},
                                                       {"/proc/self/mem", "file path open failed"},
                                                       {huge.fileName(), "file path open failed"}};
    for (const auto& [path, problem] : refused)
        EXPECT_EQ(own.ask("common.file.open", {{"path", path}})["errormsg"], problem) << qPrintable(path);
    for (const char* method : {"file.open", "file.write", "ini.getValues", "ini.setValues"})
        EXPECT_EQ(foreign.ask(QString("common.") + method, {{"path", file}})["errormsg"],
                  "permission denied.");
    // The refused writes of the foreign page left the content alone.
    EXPECT_EQ(support::contentOf(file), content);
}

TEST_F(PageFilesTest, ProgramsAndWhatRunsByItselfAreNeverWritten)
{
    const QString home = QDir::homePath();
    const QString configuration = QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation);
    // The first places are refused for their name or folder, before anything is created. The path
    // with "/x/../" shows that it is resolved before it is compared. The last two pass those rules
    // and fail on disk: a missing folder isn't created, and a folder can't be written as a file.
    const std::pair<QString, const char*> places[] = {
        {folder.filePath("a.desktop"), "illegal file"},
        {folder.filePath("a.kdelnk"), "illegal file"},
        {folder.filePath("a:b"), "illegal file"},
        {folder.filePath("a/"), "illegal file"},
        {krt::dirs::frameworks("libnew.so"), "illegal path"},
        {krt::dirs::addons("pool") + "/chart/new", "illegal path"},
        {home + "/.ssh/authorized_keys", "illegal path"},
        {home + "/x/../.bashrc", "illegal path"},
        {configuration + "/autostart/new", "illegal path"},
        {configuration + "/corvane/product.ini", "illegal path"},
        {folder.filePath("none/new"), "create file failed"},
        {folder.path(), "create file failed"},
    };
    for (const auto& [path, problem] : places) {
        EXPECT_EQ(write(path, "text"), problem) << qPrintable(path);
        // The test is for a file and not for existence, because one of the places is a folder that
        // does exist.
        EXPECT_TRUE(!QFileInfo(path).isFile()) << qPrintable(path);
    }
    EXPECT_EQ(ini("setValues", {{"path", home + "/.profile"}, {"keys", QJsonObject{{"a", 1}}}}),
              "illegal path");

    // Each content is tried both ways: it can't be written, and a file that already holds it can't
    // be replaced by plain text. The literal of the ELF mark is split because the E would
    // otherwise be read as another hexadecimal digit.
    for (const QByteArray& program :
         {QByteArray("#!/bin/sh"), QByteArray("#\n[Desktop Entry]\nExec=a"), QByteArray("# KDE Config File"),
          QByteArray("\x7f"
                     "ELF"),
          QByteArray("MZ\0", 3)}) {
        EXPECT_EQ(write(file, program), "file content error");
        ASSERT_TRUE(platform::writeWholeFile(file, program));
        EXPECT_EQ(write(file, "text"), "illegal file");
        EXPECT_TRUE(QFile::remove(file));
    }
    // The letters MZ alone don't make a program; this is text of 13 bytes.
    EXPECT_EQ(write(file, "MZ,Mozambique"), "13");
    // Empty content is refused and doesn't truncate the file, as the next check shows.
    EXPECT_EQ(write(file, ""), "file content is empty");
    EXPECT_EQ(support::contentOf(file), "MZ,Mozambique");
}

TEST_F(PageFilesTest, SettingsFilesLoseOnlyWhatIsNamed)
{
    // The entry with the empty key is not stored. The number has seven digits, so formatting it
    // with the usual six would give 1.23457e+06 instead of 1234567.
    const QJsonObject values{{"text", "ä"}, {"number", 1234567}, {"", "nobody"}};
    EXPECT_EQ(ini("setValues", {{"group", "one"}, {"keys", values}}), "");
    EXPECT_EQ(ini("setValues", {{"group", "two"}, {"keys", values}}), "");
    // QSettings takes an empty key to mean everything in the current group, so a page that passes
    // one must not lose all its settings.
    for (const char* everything : {"", "/"}) {
        ini("removeValues", {{"group", "one"}, {"keys", QJsonArray{everything}}});
        ini("removeGroups", {{"groups", QJsonArray{everything}}});
    }
    ini("removeValues", {{"group", "one"}, {"keys", QJsonArray{"text"}}});
    EXPECT_EQ(own.ask("common.ini.listGroups", {{"path", file}})["data"], (QJsonArray{"one", "two"}));
    EXPECT_EQ(own.ask("common.ini.listKeys", {{"path", file}, {"group", "one"}})["keys"],
              QJsonArray{"number"});
    const QJsonObject wanted{
        {"path", file}, {"group", "two"}, {"keys", QJsonArray{"number", "text", "none"}}};
    // Values come back as text, and a key that doesn't exist yields an empty string rather than an
    // error.
    EXPECT_EQ(own.ask("common.ini.getValues", wanted)["data"],
              (QJsonObject{{"number", "1234567"}, {"text", "ä"}, {"none", ""}}));
    ini("removeGroups", {{"groups", QJsonArray{"two", "none"}}});
    EXPECT_EQ(own.ask("common.ini.listGroups", {{"path", file}})["data"], QJsonArray{"one"});

    ASSERT_TRUE(platform::writeWholeFile(file, QByteArray("A letter, and no settings.\n")));
    EXPECT_EQ(ini("setValues", {{"keys", QJsonObject{{"a", 1}}}}), "illegal file");
    EXPECT_EQ(support::contentOf(file), "A letter, and no settings.\n");
    // No files can be created under /proc, so this reaches the failure of the writing itself.
    const QString unwritable = "/proc/none/file.ini";
    EXPECT_EQ(ini("setValues", {{"path", unwritable}, {"keys", QJsonObject{{"a", 1}}}}), "write file failed");
}

TEST_F(PageFilesTest, SettingsFilesKeepTheLinesThatArentNamed)
{
    // Replaces the file with the given text, applies one call that must succeed, and returns the
    // resulting bytes.
    const auto after = [&](const char* method, const QByteArray& before, const QJsonObject& parameters) {
        EXPECT_TRUE(platform::writeWholeFile(file, before));
        EXPECT_EQ(ini(method, parameters), "") << before.constData();
        return support::contentOf(file);
    };
    const QJsonObject two{{"group", "two"}, {"keys", QJsonObject{{"x", "ä"}, {"new/y", 2}}}};
    // The value of x is replaced in its place, losing its indentation and trailing comment. The
    // new key joins the end of its group, before the blank line, with its slash written as a
    // backslash. The last line still has no line break.
    EXPECT_EQ(after("setValues",
                    "; mine\n[one]\nname=Müller\ntitle=Dear Sir, dear Madam\nlist=/a;/b;/c\n[two]\n x = 1 ; "
                    "old\n\n[three]\nx=3",
                    two),
              "; mine\n[one]\nname=Müller\ntitle=Dear Sir, dear "
              "Madam\nlist=/a;/b;/c\n[two]\nx=ä\nnew\\y=2\n\n[three]\nx=3");
    // QSettings would split the title at its comma into a list; here it must come back as one
    // text.
    EXPECT_EQ(own.ask("common.ini.getValues",
                      {{"path", file}, {"group", "one"}, {"keys", QJsonArray{"name", "title"}}})["data"],
              (QJsonObject{{"name", "Müller"}, {"title", "Dear Sir, dear Madam"}}));
    // This character lies beyond 16 bits and takes two QChars, which must survive both writing and
    // reading.
    const QJsonObject face{{"group", "one"}, {"keys", QJsonObject{{"name", "😀"}}}};
    EXPECT_EQ(ini("setValues", face), "");
    EXPECT_EQ(own.ask("common.ini.getValues",
                      {{"path", file}, {"group", "one"}, {"keys", QJsonArray{"name"}}})["data"],
              (QJsonObject{{"name", "😀"}}));
    // The missing group is appended with the file's own CRLF line ends, after the unfinished last
    // line is completed. In this purely ASCII file "ä" is escaped as \xe4, whereas the file above,
    // which already held UTF-8, got it as it is.
    EXPECT_EQ(after("setValues", "a=1\r\n[one]\r\nb=2", two),
              "a=1\r\n[one]\r\nb=2\r\n\r\n[two]\r\nnew\\y=2\r\nx=\\xe4\r\n");
    // Removing x also takes x\y, which lies below it, but not xy, which merely starts with the
    // same letter. The group is found although its space is written as %20.
    EXPECT_EQ(
        after("removeValues", "[a%20b]\nx=1\nx\\y=2\nxy=3\n", {{"group", "a b"}, {"keys", QJsonArray{"x"}}}),
        "[a%20b]\nxy=3\n");
    // The setting "one" outside any group stays, despite sharing its name with the removed group.
    EXPECT_EQ(after("removeGroups", "one=1\n\n[one]\nx=1\n\n[two]\nx=1\n", {{"groups", QJsonArray{"one"}}}),
              "one=1\n\n[two]\nx=1\n");

    // An unescaped slash in a group name and a line without an equals sign must both survive. The
    // text has a single "1", so replacing it gives the expected result.
    const QByteArray ofLinux = "# mine\n[Letters/Printing]\ncopies=1\nwithout a value\n";
    EXPECT_EQ(
        after("setValues", ofLinux, {{"group", "Letters/Printing"}, {"keys", QJsonObject{{"copies", 2}}}}),
        QByteArray(ofLinux).replace("1", "2"));
    EXPECT_EQ(
        own.ask("common.ini.getValues",
                {{"path", file}, {"group", "Letters/Printing"}, {"keys", QJsonArray{"copies"}}})["data"],
        (QJsonObject{{"copies", "2"}}));

    // The quoted value runs on into the second line, which would look like a setting b if read by
    // itself. Such a file is refused and left unchanged.
    const QByteArray overTwoLines = "a=\"1\nb=2\"\n";
    ASSERT_TRUE(platform::writeWholeFile(file, overTwoLines));
    EXPECT_EQ(ini("setValues", two), "illegal file");
    EXPECT_EQ(support::contentOf(file), overTwoLines);

    const QString pipe = folder.filePath("pipe");
    ASSERT_EQ(::mkfifo(QFile::encodeName(pipe), 0600), 0);
    // The pipe reads as a file without groups, and neither call may block on it.
    EXPECT_EQ(own.ask("common.ini.listGroups", {{"path", pipe}})["data"], QJsonArray());
    EXPECT_EQ(ini("setValues", {{"path", pipe}, {"keys", QJsonObject{{"a", 1}}}}), "write file failed");
}

TEST_F(PageFilesTest, PathsOfPagesStayInTheFolderThatTheyCountFrom)
{
    qputenv("PAGES_HAVE", "/somewhere");
    qunsetenv("PAGES_LACK");
    // Each ".." that would climb above the base is dropped, so "a/../../../b" ends at /base/b. A
    // variable counts only if it is set and followed by a slash; otherwise it stays as literal
    // text below the base, and %PAGES_LACK%/etc/passwd can't turn into /etc/passwd. Absolute paths
    // are returned unchanged.
    const std::pair<const char*, QString> paths[] = {
        {"/absolute/../x", "/absolute/../x"},
        {"a.ini", "/base/a.ini"},
        {"..\\..\\a.ini", "/base/a.ini"},
        {"a/../../../b", "/base/b"},
        {"..", "/base/"},
        {"%PAGES_HAVE%/a/../b", "/somewhere/b"},
        {"%PAGES_HAVE%", "/base/%PAGES_HAVE%"},
        {"%PAGES_LACK%/etc/passwd", "/base/%PAGES_LACK%/etc/passwd"},
        {"%%/etc/passwd", "/base/%%/etc/passwd"},
        {"%userprofile%/a", QDir::homePath() + "/a"},
    };
    for (const auto& [path, expanded] : paths)
        EXPECT_EQ(corvane::expandPathMacros(path, "/base/"), expanded) << path;

    // The same rule through a real call: the leading "../" is dropped, and the file lands in the
    // folder for relative settings paths.
    own.send("common.ini.setValues", {{"path", "../shared.ini"}, {"keys", QJsonObject{{"a", 1}}}});
    EXPECT_TRUE(QFile::exists(QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) +
                              "/kvekinidata/shared.ini"));
}
