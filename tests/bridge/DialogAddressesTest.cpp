/*
 * Checks which addresses a page may open in a dialog, with allows() asking on behalf of a named
 * browser group. Files are judged by the folder they really lead to, not by how the address is
 * spelled. Other addresses are judged by their scheme, unless a Host installed as the
 * application's event filter answers the question instead.
 */
#include "web/bridge/jscore/DialogAddresses.h"

#include "platform/krt/KCommonEvent.h"
#include "platform/krt/dirs.h"
#include "support/GuiTest.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"

#include <QUrl>

namespace {

class DialogAddresses : public support::GuiTest
{
protected:
    bool allows(const QString& url)
    {
        return corvane::isDialogUrlAllowed(corvane::getDefaultBrowsersGroup("group"), QUrl(url));
    }
};

// A program that decides about the addresses itself.
class Host : public QObject
{
public:
    bool eventFilter(QObject*, QEvent* event) override
    {
        using Question = KEventArg4<int, QString, QString, bool*>;
        // A filter on the application sees the events of its other objects too, so the type number
        // is compared first, and the cast then confirms the kind of arguments. Other events pass
        // on unchanged.
        const auto* question = event->type() == 0x806A ? dynamic_cast<Question*>(event) : nullptr;
        if (!question)
            return false;
        asked << QString::number(question->value<0>()) + ' ' + question->value<1>() + ' ' +
                     question->value<2>();
        *question->value<3>() = isAllowed;
        // The answer has already gone back through the bool pointer, so the event needs no further
        // delivery.
        return true;
    }
    bool isAllowed = false;
    QStringList asked;
};

} // namespace

TEST_F(DialogAddresses, OnlyTheSuitesOwnFilesAreOpenToPages)
{
    const QString home = krt::dirs::halvaneHome();
    QDir().mkpath(home + "/vek/webaddons");
    QDir().mkpath(home + "/vek/webaddons-x");
    QFile::link("/etc", home + "/vek/webaddons/link");
    // The home path starts with a slash, so the address gets three slashes and an empty host.
    const auto allowsFile = [&](const QString& path) { return allows("file://" + home + path); };
    EXPECT_TRUE(allowsFile("/vek/webaddons/page/index.html"));
    EXPECT_TRUE(allowsFile("/vek/jsaddons/page.html?a=b#c"));
    // This folder's name merely begins like the allowed one, so comparing the paths as plain text
    // without a separator would let it through.
    EXPECT_FALSE(allowsFile("/vek/webaddons-x/page.html"));
    // The dots leave the allowed folder whether they are written plainly or as %2E, and the link
    // created above leads to /etc/passwd.
    EXPECT_FALSE(allowsFile("/vek/webaddons/../other/page.html"));
    EXPECT_FALSE(allowsFile("/vek/webaddons/%2E%2E/other/page.html"));
    EXPECT_FALSE(allowsFile("/vek/webaddons/link/passwd"));
    EXPECT_FALSE(allows("file:///etc/passwd"));
    // The first folder would be read as a host, and the engine would load another file.
    EXPECT_FALSE(allows("file:/" + home + "/vek/webaddons/page/index.html"));
    // Without a group, the program itself opens the dialog, not a page.
    EXPECT_TRUE(corvane::isDialogUrlAllowed(nullptr, QUrl("file:///etc/passwd")));
}

TEST_F(DialogAddresses, TheHostDecidesAndWithoutItOnlyTheWebIsOpen)
{
    EXPECT_TRUE(allows("https://example.com/a"));
    EXPECT_TRUE(allows("HTTP://example.com"));
    // QUrl turns the scheme into lower case, so the spelling in capitals makes no difference.
    EXPECT_TRUE(allows("MAVVEK:open"));
    EXPECT_FALSE(allows("javascript:alert(1)"));
    EXPECT_FALSE(allows("ftp://example.com"));
    EXPECT_FALSE(allows("example.com"));

    Host host;
    application.installEventFilter(&host);
    EXPECT_FALSE(allows("https://example.com/a"));
    host.isAllowed = true;
    EXPECT_TRUE(allows("other:a"));
    EXPECT_TRUE(allows("mavvek:open"));
    // Three addresses were tried, but only two questions came, since mavvek:open passes without
    // one. The address other:a has no host, which leaves two spaces in its entry.
    EXPECT_EQ(host.asked, QStringList({"31 example.com group", "31  group"}));
}
