/*
 * Checks that a name resolves to a path within one folder or to nothing, on a real folder tree
 * with links, since the result depends on where these lead.
 */
#include "platform/PathInside.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

TEST(PathInside, LeadsNowhereElse)
{
    const QTemporaryDir temporary;
    const QString root = QDir(temporary.path()).canonicalPath() + "/root";
    ASSERT_TRUE(QDir().mkpath(root + "/sub"));
    // This path begins with the text of the root's, so comparing beginnings without a slash would
    // take it for a part of the root.
    ASSERT_TRUE(QDir().mkpath(root + "-secret"));
    ASSERT_TRUE(QFile::link(root + "/sub", root + "/within"));
    ASSERT_TRUE(QFile::link(root + "-secret", root + "/sub/out"));
    ASSERT_TRUE(QFile::link(root + "/missing", root + "/dangling"));
    ASSERT_TRUE(QFile::link(root, root + "-link"));

    const struct
    {
        QString name;
        QString path; // relative to the root
    } cases[] = {
        {"a", "/a"},
        {"new/er/file", "/new/er/file"},
        {"./sub//x/../y", "/sub/y"},
        {"..a/b", "/..a/b"},
        {"within/x", "/within/x"},
        {"", ""},
        {".", ""},
        {"a/..", ""},
        {"..", ""},
        {"../root-secret/x", ""},
        {"a/../../x", ""},
        {"/etc/passwd", ""},
        {root + "/a", ""},
        {"sub/out", ""},
        {"sub/out/x", ""},
        {"within/out/x", ""},
        {"dangling", ""},
        {QString("a") + QChar(0) + "b", ""},
    };
    for (const auto& [name, path] : cases) {
        // An empty path in the table means that the name is refused, so the root isn't put in
        // front.
        const QString expected = path.isEmpty() ? QString() : root + path;
        EXPECT_EQ(platform::pathInside(root, name), expected) << qPrintable(name);
        // Reached through a link and with a slash at its end, the root must still give paths below
        // the real folder.
        EXPECT_EQ(platform::pathInside(root + "-link/", name), expected) << qPrintable(name);
    }
    EXPECT_EQ(platform::pathInside(root + "/missing", "a"), "");
    // Adding a slash to this root without a check would give "//tmp".
    EXPECT_EQ(platform::pathInside("/", "tmp"), "/tmp");
}

TEST(PathInside, PlainFileNamesMeanOneFileInOneFolder)
{
    for (const char* name : {"chart", "..chart", "chart.so", "a b"})
        EXPECT_TRUE(platform::isPlainFileName(name)) << name;
    for (const QString& name : {QString(), QString("."), QString(".."), QString("a/b"), QString("a/"),
                                QString("a\\b"), QString("/a"), QString("a") + QChar(0)})
        EXPECT_FALSE(platform::isPlainFileName(name)) << qPrintable(name);
}
