/*
 * Tests a message box that shows a link beneath its text and that closes by Escape or the window's
 * close button if one of its buttons is a clear answer. A handler registered for https records the
 * addresses, so no browser starts. The modal cases go through run(), which presses the key or
 * closes the box once exec() is running.
 */
#include "ui/windows/KLinkMessageBox.h"

#include "DialogTest.h"
#include "ui/windows/KMessageBoxLinkLabel.h"

#include <QDesktopServices>
#include <QLabel>
#include <QPushButton>

namespace {

// Has to be a QObject with a slot, because QDesktopServices calls the handler by its name.
class Opener : public QObject
{
    Q_OBJECT

public Q_SLOTS:
    void open(const QUrl& url) { opened.append(url.toString()); }

public:
    QStringList opened;
};

class KLinkMessageBoxTest : public DialogTest
{
protected:
    KLinkMessageBoxTest() { QDesktopServices::setUrlHandler("https", &opener, "open"); }
    // The handler is registered for the whole process, so it is removed before the opener is
    // destroyed.
    ~KLinkMessageBoxTest() override { QDesktopServices::unsetUrlHandler("https"); }

    Opener opener;
};

TEST_F(KLinkMessageBoxTest, OpensItsAddressAndStays)
{
    KLinkMessageBox box(QMessageBox::Information, "Title", "Text", "https://example.org/", 0, nullptr,
                        QMessageBox::Ok | QMessageBox::Cancel);
    // The text is taken literally: its special characters must be escaped in the label, which
    // shows rich text.
    box.setLinkText("R&D <b>");
    box.show();
    auto* link = box.findChild<KMessageBoxLinkLabel*>();
    ASSERT_TRUE(link);
    EXPECT_TRUE(link->label()->text().contains("R&amp;D &lt;b&gt;"));
    EXPECT_EQ(box.defaultButton(), box.button(QMessageBox::Ok));
    EXPECT_EQ(box.escapeButton(), box.button(QMessageBox::Cancel));

    support::press(link->label(), Qt::Key_Space);
    support::click(link);
    EXPECT_TRUE(box.isVisible());
    EXPECT_TRUE(opener.opened.isEmpty());

    // A widget gets the keyboard focus only in an active window.
    ASSERT_TRUE(waitFor([&] { return box.isActiveWindow(); }));
    // The link can be used by the keyboard.
    link->label()->setFocus(Qt::TabFocusReason);
    support::press(link->label(), Qt::Key_Return);
    EXPECT_EQ(opener.opened, QStringList("https://example.org/"));
    EXPECT_TRUE(box.isVisible());
    support::press(&box, Qt::Key_Escape);
    EXPECT_FALSE(box.isVisible());
}

TEST_F(KLinkMessageBoxTest, EscapeMeansCancelOrNoIfThatIsClear)
{
    const struct
    {
        QMessageBox::StandardButtons buttons;
        // What Escape returns: Cancel or a lone No. If No competes with NoToAll, or there is
        // neither Cancel nor No, the box ends with 0.
        int result;
    } cases[] = {{QMessageBox::Ok | QMessageBox::Cancel, QMessageBox::Cancel},
                 {QMessageBox::Yes | QMessageBox::No, QMessageBox::No},
                 {QMessageBox::Yes | QMessageBox::No | QMessageBox::NoToAll, 0},
                 {QMessageBox::Yes | QMessageBox::Ok, 0}};
    for (const auto& c : cases) {
        KLinkMessageBox box(QMessageBox::Question, "Title", "Text", c.buttons);
        EXPECT_EQ(run(box, [&] { support::press(&box, Qt::Key_Escape); }), c.result);
    }
}

TEST_F(KLinkMessageBoxTest, ItsWindowCanBeClosedIfTheAnswerIsClear)
{
    KLinkMessageBox box(QMessageBox::Information, "Title", "Text", QMessageBox::Ok);
    EXPECT_EQ(run(box, [&] { box.close(); }), QMessageBox::Ok);
    EXPECT_FALSE(box.isVisible());
    // Closing meant Ok while that was the sole button. With Yes beside it, the meaning is open and
    // close() is refused.
    box.addButton(QMessageBox::Yes);
    box.show();
    EXPECT_FALSE(box.close());
}

} // namespace

#include "KLinkMessageBoxTest.moc"
