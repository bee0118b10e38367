/*
 * Checks the widgets that tell the user something: empty views, banners, masks, loading covers'
 * neighbours such as file cards and path bars, and the dialogs for missing files and customer
 * service. Most tests show a widget, click or press keys, and read back the visible texts, the
 * calls made or the dialog's result. Some fixtures write a product file that changes which
 * controls a dialog offers, and they must do so before GuiTest is constructed. Where a widget is
 * deleted or laid out later, the tests wait instead of checking at once.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ProductFile.h"
#include "support/ShippedSkin.h"
#include "ui/composite/KAfterSalesArrowWidget.h"
#include "ui/composite/KNotFoundFileDlgBase.h"
#include "ui/composite/NuvoCustomerServiceDlg.h"
#include "ui/composite/NuvoEmptyStateWidget.h"
#include "ui/composite/NuvoMaskWidget.h"
#include "ui/composite/NuvoMessageBanner.h"
#include "ui/composite/cards/NuvoFileCard.h"
#include "ui/composite/loading/KLoadingTipsLiteUI.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/composite/navigation/NuvoLocationNavigator.h"
#include "ui/composite/navigation/NuvoSimpleNavigation.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/Scaling.h"

#include <QAccessible>
#include <QLabel>
#include <QVBoxLayout>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

using support::press;

class NoticesTest : public support::GuiTest
{
protected:
    // Buttons without a text, such as those with only an icon, are left out. The order is that of
    // the child widgets, which is what the expected lists rely on.
    static QStringList visibleButtons(const QWidget& parent)
    {
        QStringList texts;
        for (const NuvoButton* const button : parent.findChildren<NuvoButton*>()) {
            if (button->isVisible() && !button->text().isEmpty())
                texts << button->text();
        }
        return texts;
    }

    // This isn't const like in other fixtures, because tests change its font scale and switch to
    // another skin.
    support::ShippedSkin skin;
};

TEST_F(NoticesTest, TextsStayWholeWhenTheUserChoosesLargerText)
{
    QWidget window;
    NuvoEmptyStateWidget empty(&window);
    // Four repetitions make the text long enough to wrap, so its label is the one whose needed
    // height depends on its width.
    empty.setDetailedTitleText(QString("Documents that others share with you. ").repeated(4));
    const NuvoLabel* description = nullptr;
    for (const auto* const label : empty.findChildren<NuvoLabel*>()) {
        if (label->text() == empty.getDetailedTitleText())
            description = label;
    }
    NuvoFileCard card("Spring", &window);
    card.resize(160, 200);
    NuvoLocationNavigator path(&window);
    path.setCurrentPath("/home/person/Documents/Quarterly reports");
    path.resize(400, 32);
    NuvoGlobalNavigation rows(&window);
    rows.addButton("Recent files");
    rows.resize(300, 60);
    window.show();
    // Measured before the scale changes. A label taller than this shows that it has really taken
    // the larger font, and not merely that it had room to spare.
    const int smallText = rows.findChild<NuvoLabel*>()->fontMetrics().height();
    Scaling::setUIFontScaleFactor(1.5);
    skin.setFontScalingFactor(1.5);
    for (const QWidget* const widget : std::initializer_list<const QWidget*>{&empty, &card, &rows}) {
        // Fonts and layouts are updated later, so each widget gets time to settle. The wrapped
        // description needs the height for its present width, other labels need one line, and
        // empty labels don't count.
        EXPECT_TRUE(waitFor([&] {
            const auto labels = widget->findChildren<NuvoLabel*>();
            return std::all_of(labels.begin(), labels.end(), [&](const NuvoLabel* label) {
                const int line = label->fontMetrics().height();
                const int needed = label == description ? label->heightForWidth(label->width()) : line;
                return label->text().isEmpty() || (line > smallText && label->height() >= needed);
            });
        })) << widget->metaObject()->className();
    }
    // The last button is the deepest folder. Its text must be the whole name again, without being
    // shortened, and the button must be wide enough for it.
    const auto* const folder = path.findChildren<NuvoButtonGroupItem*>().last();
    EXPECT_TRUE(waitFor([&] { return folder->text() == "Quarterly reports"; }));
    EXPECT_TRUE(waitFor([&] { return folder->width() >= folder->sizeHint().width(); }));
}

TEST_F(NoticesTest, AnEmptyViewHasButtonsOrALink)
{
    NuvoEmptyStateWidget empty;
    empty.setAssistBtnText("Help");
    empty.setMajorBtnText("Again");
    empty.setBrieflyBtnText("Link");
    EXPECT_TRUE(empty.getAssistBtnVisible());
    // The link and the buttons exclude each other. While the link is shown, a request to show a
    // button is ignored, and hiding the link doesn't bring the buttons back.
    empty.setBrieflyVisible(true);
    EXPECT_TRUE(empty.getBrieflyVisible());
    empty.setAssistBtnVisible(true);
    EXPECT_FALSE(empty.getAssistBtnVisible());
    empty.setBrieflyVisible(false);
    EXPECT_FALSE(empty.getMajorBtnVisible());
    // Only "Again" appears, since the request made for "Help" while the link was shown wasn't
    // remembered.
    empty.setMajorBtnVisible(true);
    empty.show();
    EXPECT_EQ(visibleButtons(empty), QStringList("Again"));

    QWidget own;
    // The caller's content takes the place of the buttons, so none of them remains visible.
    empty.setCustomContentWidget(&own);
    EXPECT_TRUE(own.isVisible());
    EXPECT_EQ(visibleButtons(empty), QStringList());
    own.setParent(nullptr);
}

TEST_F(NoticesTest, ABannerOwnsWhatStandsAtItsEnd)
{
    NuvoMessageBanner banner;
    banner.setTitle("Title");
    banner.setCloseButtonVisible(true);
    banner.resize(400, 60);
    banner.show();
    banner.setSuffixWidget(NuvoMessageBanner::EmbededElementType_PushButton);
    const QPointer<QWidget> button = banner.suffixWidget();
    // Asking again for the kind that is already there keeps the same button instead of making a
    // new one.
    banner.setSuffixWidget(NuvoMessageBanner::EmbededElementType_PushButton);
    EXPECT_EQ(banner.suffixWidget(), button);
    // The button's own click may replace the button.
    QObject::connect(static_cast<NuvoButton*>(button.data()), &NuvoButton::clicked,
                     [&] { banner.setSuffixWidget(new QWidget); });
    // The handler replaces the button while its click is still being sent, so the banner may only
    // delete it later. That is why the test waits for the pointer to turn null.
    static_cast<NuvoButton*>(button.data())->click();
    EXPECT_TRUE(waitFor([&] { return !button; }));
    // The banner owns the widget it was given, so setting null deletes it and doesn't hand it
    // back.
    const QPointer<QWidget> own = banner.suffixWidget();
    banner.setSuffixWidget(nullptr);
    EXPECT_TRUE(waitFor([&] { return !own; }));
    auto* const close = banner.findChild<NuvoCloseButton*>();
    EXPECT_EQ(close->focusPolicy(), Qt::TabFocus) << "a click leaves the focus in the user's field";
    close->click();
    EXPECT_FALSE(banner.isVisible());
}

TEST_F(NoticesTest, AMaskCoversItsTargetAsItIsNow)
{
    QWidget window;
    window.setGeometry(50, 60, 300, 200);
    // The mask is made while the window is 300 by 200, but it must follow the size at the time it
    // is shown: 400 - 1 - 3 = 396 wide and 300 - 2 - 4 = 294 high. Resizing the window to 500 then
    // gives 496.
    auto* const mask = new NuvoMaskWidget(&window, 128);
    mask->setMargin(QMargins(1, 2, 3, 4));
    window.resize(400, 300);
    window.show();
    // Showing the window doesn't show the mask. Only showMask() does.
    EXPECT_FALSE(mask->isVisible());
    mask->showMask();
    EXPECT_EQ(mask->geometry(), QRect(1, 2, 396, 294));
    window.resize(500, 300);
    EXPECT_EQ(mask->width(), 496);
    // The handler deletes the mask while it is handling the press, so the mask can't be a local
    // variable. Pressing alone is enough for its click.
    QObject::connect(mask, &NuvoMaskWidget::clicked, [mask] { delete mask; });
    support::sendMouse(mask, QEvent::MouseButtonPress, {9, 9});
    EXPECT_TRUE(window.findChildren<NuvoMaskWidget*>().isEmpty());
}

// A file's name may be one word that is wider than the window.
TEST_F(NoticesTest, LongNamesDontWidenTheWindow)
{
    // A word without spaces offers no place to break. If a label asked for its full width, the
    // layout would push the window beyond 500.
    const QString name(200, 'x');
    QWidget window;
    auto* const column = new QVBoxLayout(&window);
    auto* const banner = new NuvoMessageBanner;
    banner->setContent(name);
    auto* const empty = new NuvoEmptyStateWidget;
    empty->setPrimaryTitleText(name);
    column->addWidget(banner);
    column->addWidget(empty);
    window.resize(500, 500);
    window.show();
    QApplication::processEvents();
    EXPECT_EQ(window.width(), 500);
    EXPECT_GT(banner->height(), 60) << "The name needs several lines";

    const QAccessibleInterface* const reader = QAccessible::queryAccessibleInterface(banner);
    EXPECT_EQ(reader->role(), QAccessible::Notification);
    EXPECT_EQ(reader->text(QAccessible::Name), name);
    // Screen readers only read out messages that appear.
    static int appearances = 0;
    // Qt passes on accessibility events only while accessibility is active, so it is switched on
    // for this part and off again afterwards.
    QPlatformAccessibility* const platform = QGuiApplicationPrivate::platformIntegration()->accessibility();
    platform->setActive(true);
    // The handler is a plain function pointer, so the lambda can't capture anything and the
    // counter has to be static. The former handler is put back after the two messages.
    const auto before = QAccessible::installUpdateHandler([](QAccessibleEvent* event) {
        appearances +=
            event->type() == QAccessible::ObjectShow && event->object()->inherits("NuvoMessageBanner");
    });
    banner->setContent("Another message");
    banner->setContent("Another message"); // isn't read out again
    QAccessible::installUpdateHandler(before);
    platform->setActive(false);
    EXPECT_EQ(appearances, 1);
}

// Screen readers remember what had an ID before.
TEST_F(NoticesTest, MessagesDontGetTheIdsOfDeletedWidgets)
{
    const auto idOf = [](QWidget* widget) {
        return QAccessible::uniqueId(QAccessible::queryAccessibleInterface(widget));
    };
    QSet<QAccessible::Id> used;
    for (int round = 0; round < 3; ++round) {
        // The label is gone by the end of this statement, so the banner made next may get the same
        // memory. Its ID must still be new, and three rounds make such reuse more likely.
        used << idOf(std::make_unique<QLabel>().get());
        const auto banner = std::make_unique<NuvoMessageBanner>();
        EXPECT_FALSE(used.contains(idOf(banner.get())));
        used << idOf(banner.get());
    }
}

// Stands in for a real dialog by writing one letter for each function called, so that a string
// shows both which ones ran and in what order.
class NotFound : public KNotFoundFileDlgBase
{
public:
    NotFound()
        : KNotFoundFileDlgBase("Title", "Message", "", 0)
    {}
    QString calls;

protected:
    void doClose() override { calls += 'c'; }
    void openFilePath() override { calls += 'o'; }
    void viewBackup() override { calls += 'b'; }
    void recoverFile() override { calls += 'r'; }
};

// Clicks each button and returns the functions that were called.
static QString callsOf(NotFound& dialog)
{
    dialog.setModal(false);
    dialog.setBackupEnable(true);
    dialog.show();
    // Buttons come first and links after them. Hidden buttons and those without a text are clicked
    // too, so there can be more calls than visibleButtons() lists.
    for (NuvoButton* const button : dialog.findChildren<NuvoButton*>())
        button->click();
    for (NuvoClickableLabel* const link : dialog.findChildren<NuvoClickableLabel*>())
        Q_EMIT link->labelClicked();
    return dialog.calls;
}

TEST_F(NoticesTest, AMissingFileCanHaveABackup)
{
    NotFound dialog;
    EXPECT_EQ(callsOf(dialog), "bcc");
    EXPECT_EQ(visibleButtons(dialog), QStringList({"View backup", "OK"}));
}

// As the first base of the fixture below, this writes the file before GuiTest and the skin are set
// up.
struct Product
{
    Product()
    {
        support::writeProductFile("[Support]\nFindDocBtn=true\nSalvora=true\nCommonOpenFileLocation=true\n");
    }
};

class NoticesWithToolsTest : Product, public NoticesTest
{};

TEST_F(NoticesWithToolsTest, AMissingFileCanBeLookedFor)
{
    // With these settings the dialog offers to recover the file instead of showing "OK", and
    // opening the file's place is among the calls.
    NotFound dialog;
    EXPECT_EQ(callsOf(dialog), "brco");
    EXPECT_EQ(visibleButtons(dialog), QStringList({"View backup", "Recover file"}));
}

TEST_F(NoticesTest, ReturnPressesTheDefaultButton)
{
    for (const bool okIsDefault : {true, false}) {
        NuvoCustomerServiceDlg dialog(nullptr, okIsDefault);
        dialog.setModal(false);
        dialog.setTitle("Title");
        dialog.setOnlyOkButton(true);
        dialog.show();
        EXPECT_EQ(visibleButtons(dialog), QStringList("OK"));
        // Without a text the button drops out of the list, yet Return still ends the dialog: with
        // 1 if OK is the default and with 0 if not.
        dialog.setOkButtonText("");
        EXPECT_EQ(visibleButtons(dialog), QStringList());
        press(&dialog, Qt::Key_Return);
        EXPECT_EQ(dialog.result(), okIsDefault ? 1 : 0);
        EXPECT_FALSE(dialog.isVisible());
    }
    NuvoCustomerServiceDlg dialog;
    dialog.setModal(false);
    dialog.show();
    // Return on the close button closes the dialog with 0.
    press(dialog.findChild<NuvoCloseButton*>(), Qt::Key_Return);
    EXPECT_EQ(dialog.result(), 0);
    EXPECT_FALSE(dialog.isVisible());
}

TEST_F(NoticesTest, TheLinkToTheServiceFollowsTheSkin)
{
    NuvoCustomerServiceDlg dialog;
    dialog.setContentDetails("Ask ", "customer service", ".");
    // The link is found by the "href" in its label's text. The lambda runs at once, so that the
    // pointer can be const.
    const auto* const text = [&dialog] {
        const auto labels = dialog.findChildren<NuvoLabel*>();
        return *std::find_if(labels.begin(), labels.end(),
                             [](const NuvoLabel* label) { return label->text().contains("href"); });
    }();
    const QString inLight = text->text();
    // The label stays the same object but gets a new text, so the pointer found above can be used
    // for the comparison.
    skin.switchSkin("2018white_dark", false);
    EXPECT_NE(text->text(), inLight);
}

// Has to be the first base of its fixture, so that the telephone number is in the file before the
// rest is constructed.
struct Hotline
{
    Hotline() { support::writeProductFile("[CustomerService]\nTelephone=123\n"); }
};

class NoticesWithHotlineTest : Hotline, public NoticesTest
{};

TEST_F(NoticesWithHotlineTest, TheKeyboardReachesTheTelephoneNumber)
{
    NuvoCustomerServiceDlg dialog;
    dialog.setModal(false);
    dialog.setContentDetails("Ask ", "customer service", ".");
    dialog.show();
    QApplication::setActiveWindow(&dialog);
    // The tip doesn't exist until the focus reaches its control. Tab is pressed at most four
    // times, so a missing tip ends in a failed assertion and not in an endless loop.
    const auto* const tip = [&] {
        for (int presses = 0; presses < 4 && !dialog.findChild<KAfterSalesArrowWidget*>(); ++presses)
            press(QApplication::focusWidget(), Qt::Key_Tab);
        return dialog.findChild<KAfterSalesArrowWidget*>();
    }();
    ASSERT_TRUE(tip);
    EXPECT_TRUE(tip->isVisible());
    // Moving the focus on hides the tip but doesn't delete it, so it can still be asked here.
    press(QApplication::focusWidget(), Qt::Key_Tab);
    EXPECT_FALSE(tip->isVisible());
}

} // namespace
