#include "filedialog/FileDialogWindow.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/HostTest.h"
#include "support/Input.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/KSaveLocationComboBox.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSearchComboBox.h"
#include "ui/editors/NuvoTagSelector.h"
#include "ui/editors/NuvoTagWidget.h"

#include <QAbstractItemView>
#include <QDataWidgetMapper>
#include <QDir>
#include <QScrollArea>
#include <QScrollBar>
#include <QStandardItemModel>
#include <QStringListModel>
#include <QTemporaryDir>
#include <QTimer>
#include <QVBoxLayout>

namespace {

using support::press;
using support::sendMouse;
using support::type;

class ChoosingTest : public support::GuiTest
{
protected:
    ChoosingTest() { QApplication::setStyle(new NuvoStyle); }

    // Returns the rows of the list, which a search filters.
    static QStringList rowsOf(const NuvoComboBox& box)
    {
        const QAbstractItemModel* const model = box.view()->model();
        QStringList rows;
        for (int row = 0; row < model->rowCount(); ++row)
            rows << model->index(row, 0).data().toString();
        return rows;
    }
    static bool isOpen(const NuvoComboBox& box) { return box.popup() && box.popup()->isVisible(); }
};

class SearchTest : public ChoosingTest
{
protected:
    SearchTest()
    {
        box.addItems({"Oberau", "Nordau", "Unterau", "Nordsee"});
        box.setCurrentIndex(-1);
        window.resize(400, 100);
        window.show();
        QApplication::setActiveWindow(&window);
        box.setFocus();
    }

    QWidget window;
    NuvoSearchComboBox box{&window};
};

TEST_F(SearchTest, TypingLeavesWhatMatchesAndTheCursorWhereItIs)
{
    EXPECT_EQ(box.currentText(), "");
    type(&box, "oR");
    EXPECT_EQ(rowsOf(box), QStringList({"Nordau", "Nordsee"}));
    EXPECT_TRUE(isOpen(box));
    EXPECT_EQ(box.currentText(), "oR");
    EXPECT_EQ(QApplication::focusWidget(), &box);

    box.lineEditor()->setCursorPosition(0);
    type(&box, "N");
    type(&box, "x");
    EXPECT_EQ(box.currentText(), "NxoR");
    EXPECT_EQ(box.lineEditor()->cursorPosition(), 2);
    EXPECT_FALSE(isOpen(box));
    press(&box, Qt::Key_Backspace);
    EXPECT_EQ(rowsOf(box), QStringList({"Nordau", "Nordsee"}));
    EXPECT_TRUE(isOpen(box));
}

TEST_F(SearchTest, ArrowKeysMoveInTheListAndReturnChooses)
{
    QStringList chosen;
    QObject::connect(&box, qOverload<const QString&>(&NuvoComboBox::activated),
                     [&](const QString& text) { chosen << text; });
    type(&box, "au");
    QApplication::processEvents();
    ASSERT_TRUE(isOpen(box));
    const int first = box.currentIndex();
    press(&box, Qt::Key_Down);
    EXPECT_EQ(rowsOf(box).size(), 3);
    EXPECT_EQ(box.currentIndex(), first + 1);
    EXPECT_EQ(box.view()->currentIndex().row(), first + 1);
    press(&box, Qt::Key_Return);
    EXPECT_FALSE(isOpen(box));
    EXPECT_EQ(box.currentText(), "Oberau");
    EXPECT_EQ(box.count(), 4);
    EXPECT_EQ(chosen.last(), box.currentText());
    box.setAutoSelectAll(true);
    press(&box, Qt::Key_Up);
    EXPECT_EQ(box.lineEditor()->selectedText(), "Oberau") << "the next letter replaces it";

    // Without an open list, the dialog gets these keys.
    for (const int key : {Qt::Key_Escape, Qt::Key_Return}) {
        QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier);
        QApplication::sendEvent(&box, &event);
        EXPECT_FALSE(isOpen(box));
        EXPECT_TRUE(key == Qt::Key_Return || !event.isAccepted());
    }
    box.setPopupPolicy(NuvoSearchComboBox::PP_AlwaysOff);
    box.lineEditor()->selectAll();
    type(&box, "see");
    press(&box, Qt::Key_Return);
    EXPECT_EQ(box.currentIndex(), 3) << "the dialog's default button uses the row among all items";
}

TEST_F(SearchTest, TheProgramsChoiceIsNoSearch)
{
    box.setCurrentIndex(3);
    EXPECT_EQ(box.currentIndex(), 3);
    EXPECT_EQ(box.currentText(), "Nordsee");
    EXPECT_EQ(box.count(), 4);
    EXPECT_FALSE(isOpen(box));

    // If the search excludes the current item, the first result becomes current.
    box.lineEditor()->selectAll();
    type(&box, "au");
    EXPECT_EQ(box.currentIndex(), 0);
    EXPECT_EQ(box.currentText(), "au");

    for (const char* const text : {"Nordsee", "Nordau"}) {
        box.setCurrentText(text);
        EXPECT_EQ(box.itemText(box.currentIndex()), text);
        EXPECT_EQ(box.count(), 4);
    }
}

TEST_F(SearchTest, AfterAChoiceAndWithoutTheFocusItHasAllItems)
{
    QLineEdit next(&window);
    next.show();
    box.addItems({"\u0130stanbul", "Au"});
    QStringList chosen;
    QObject::connect(&box, qOverload<const QString&>(&NuvoComboBox::activated),
                     [&](const QString& text) { chosen << text; });
    const struct
    {
        const char* typed;
        bool isChosen;
        int index;
        const char* text;
    } cases[] = {{"see", true, 3, "Nordsee"},
                 {"au", false, 5, "Au"},
                 {"ISTANBUL", false, 4, "\u0130stanbul"},
                 {"sch", false, -1, "sch"}};
    for (const auto& entry : cases) {
        box.setCurrentIndex(-1);
        box.setFocus();
        chosen.clear();
        type(&box, entry.typed);
        if (entry.isChosen) {
            press(&box, Qt::Key_Down);
            press(&box, Qt::Key_Return);
            QApplication::processEvents();
        } else {
            QApplication::setActiveWindow(&window); // a popup was active
            next.setFocus();
        }
        EXPECT_EQ(box.count(), 6) << entry.typed;
        EXPECT_EQ(box.currentIndex(), entry.index);
        EXPECT_EQ(box.currentText(), entry.text);
        EXPECT_EQ(chosen.value(0), entry.index < 0 ? QString() : QString(entry.text));
    }
    for (QWidget* const page : {static_cast<QWidget*>(&box), &window}) {
        box.setCurrentIndex(-1);
        box.setFocus();
        chosen.clear();
        type(&box, "au");
        page->hide();
        EXPECT_EQ(box.count(), 6);
        EXPECT_EQ(box.currentText(), "Au");
        EXPECT_EQ(chosen.size(), page == &box ? 1 : 0) << "a window may be being deleted";
        page->show();
        QApplication::setActiveWindow(&window);
    }
}

TEST_F(SearchTest, AChoiceIsReportedOnceWithItsRowAmongAllItems)
{
    QLineEdit next(&window);
    next.show();
    box.clear();
    for (int number = 10; number < 60; ++number)
        box.addItems({QStringLiteral("Budget %1").arg(number), QStringLiteral("Letter %1").arg(number)});
    QStringList used;
    QStringList reported;
    QString shown;
    // Programs also use the row later, for example after a question.
    QObject::connect(
        &box, qOverload<int>(&NuvoComboBox::activated), &box, [&](int row) { used << box.itemText(row); },
        Qt::QueuedConnection);
    QObject::connect(&box, qOverload<int>(&NuvoComboBox::currentIndexChanged), [&](int row) {
        reported << box.itemText(row);
        shown = box.currentText();
    });
    const struct
    {
        const char* typed;
        int steps;
        bool isLeft;
        const char* text;
    } cases[] = {{"letter", 0, false, "Letter 10"},
                 {"letter", 3, false, "Letter 13"},
                 {"letter 40", 0, true, "Letter 40"}};
    for (const auto& entry : cases) {
        box.setCurrentIndex(0);
        box.setFocus();
        box.lineEditor()->selectAll();
        type(&box, entry.typed);
        for (int step = 0; step < entry.steps; ++step)
            press(&box, Qt::Key_Down);
        QApplication::processEvents();
        used.clear();
        reported.clear();
        QApplication::setActiveWindow(&window); // a popup was active
        if (entry.isLeft)
            next.setFocus();
        else
            press(&box, Qt::Key_Return);
        QApplication::processEvents();
        EXPECT_EQ(used, QStringList(entry.text));
        EXPECT_EQ(reported, used);
        EXPECT_TRUE(shown == entry.text || entry.isLeft);
        EXPECT_EQ(box.currentText(), entry.text);
    }
}

TEST_F(SearchTest, TheProgramCanShowAnotherTextForTheChosenItem)
{
    type(&box, "nord");
    press(&box, Qt::Key_Down);
    press(&box, Qt::Key_Down);
    QString used;
    const auto showing = QObject::connect(&box, qOverload<int>(&NuvoComboBox::activated), [&](int row) {
        box.setEditText("Nord");
        used = box.itemText(row);
    });
    press(&box, Qt::Key_Return);
    EXPECT_EQ(used, "Nordsee");
    EXPECT_EQ(box.currentText(), "Nord");
    EXPECT_EQ(box.count(), 4);

    // The only match is the current item before it is chosen.
    QObject::disconnect(showing);
    box.lineEditor()->selectAll();
    type(&box, "unter");
    const auto show = [&] { box.setEditText("Below"); };
    QObject::connect(&box, qOverload<int>(&NuvoComboBox::currentIndexChanged), show);
    press(&box, Qt::Key_Return);
    EXPECT_EQ(box.currentText(), "Below");
    EXPECT_EQ(box.currentIndex(), 2);
}

TEST_F(SearchTest, TheProgramCanMoveTheChosenItemToTheTop)
{
    type(&box, "see");
    press(&box, Qt::Key_Down);
    QString used;
    QObject::connect(&box, qOverload<int>(&NuvoComboBox::currentIndexChanged), [&](int row) {
        const QSignalBlocker moving(&box);
        const QString text = box.itemText(row);
        box.removeItem(row);
        box.insertItem(0, text);
        box.setCurrentIndex(0);
    });
    QObject::connect(&box, qOverload<int>(&NuvoComboBox::activated),
                     [&](int row) { used = box.itemText(row); });
    press(&box, Qt::Key_Return);
    EXPECT_EQ(used, "Nordsee");
    EXPECT_EQ(box.currentText(), "Nordsee");
    EXPECT_EQ(box.currentIndex(), 0);
}

TEST_F(SearchTest, ADataMapperStoresAndSetsTheRowAmongAllItems)
{
    QStandardItemModel records(1, 1);
    const QModelIndex record = records.index(0, 0);
    records.setData(record, 1);
    QDataWidgetMapper mapper;
    mapper.setModel(&records);
    mapper.addMapping(&box, 0, "currentIndex");
    mapper.toFirst();
    EXPECT_EQ(box.currentText(), "Nordau");
    box.lineEditor()->selectAll();
    type(&box, "see");
    mapper.submit();
    EXPECT_EQ(record.data(Qt::EditRole), 3);
    EXPECT_EQ(box.currentText(), "see") << "the user may still be typing";
    records.setData(record, 2);
    EXPECT_EQ(box.currentText(), "Unterau");
    EXPECT_EQ(box.count(), 4);
}

TEST_F(SearchTest, ItemsCanBeAddedWhileASearchHidesThem)
{
    type(&box, "see");
    box.addItem("Altsee");
    box.addItem("Altau");
    EXPECT_EQ(rowsOf(box), QStringList({"Nordsee", "Altsee"}));
    box.clearEditText();
    EXPECT_EQ(box.count(), 6);
    type(&box, "see");
    box.clear();
    EXPECT_EQ(box.model()->rowCount(), 0);
}

TEST_F(SearchTest, TheModelIsTheOneThatWasGiven)
{
    const QPointer<QStringListModel> model = new QStringListModel({"One", "Two"});
    for (int time = 0; time < 2; ++time) {
        box.setModel(model);
        ASSERT_TRUE(model);
        EXPECT_EQ(box.model(), model);
        EXPECT_EQ(box.count(), 2);
    }
    const QPointer<QStringListModel> shared = new QStringListModel({"Three"}, &window);
    box.setModel(shared);
    EXPECT_FALSE(model);
    box.setModel(new QStringListModel({"Four"}));
    EXPECT_TRUE(shared) << "it belongs to the window";
}

TEST_F(SearchTest, ThePolicyDecidesWhatOpensTheList)
{
    using Policy = NuvoSearchComboBox::PopupPolicy;
    const auto click = [&](Qt::MouseButton button) {
        QMouseEvent event(QEvent::MouseButtonPress, QPointF(5, 5), button, button, Qt::NoModifier);
        QApplication::sendEvent(box.lineEdit(), &event);
    };
    for (const Policy policy :
         {NuvoSearchComboBox::PP_AlwaysOff, NuvoSearchComboBox::PP_WhenFocusIn,
          NuvoSearchComboBox::PP_WhenMouseClicked, NuvoSearchComboBox::PP_WhenInputted}) {
        box.setPopupPolicy(policy);
        box.clearEditText();
        box.hidePopup();
        box.clearFocus();
        box.setFocus(Qt::TabFocusReason);
        QCoreApplication::processEvents();
        EXPECT_EQ(isOpen(box), policy == NuvoSearchComboBox::PP_WhenFocusIn) << policy;
        box.hidePopup();
        click(Qt::RightButton);
        EXPECT_FALSE(isOpen(box));
        click(Qt::LeftButton);
        EXPECT_EQ(isOpen(box), policy == NuvoSearchComboBox::PP_WhenMouseClicked) << policy;
        box.hidePopup();
        type(&box, "a");
        EXPECT_EQ(isOpen(box), policy == NuvoSearchComboBox::PP_WhenInputted) << policy;
        box.hidePopup();
    }
}

TEST_F(ChoosingTest, NoOtherItemIsReportedIfTheItemsAreReplacedWhenTheListCloses)
{
    class Box : public NuvoComboBox
    {
    public:
        void hidePopup() override
        {
            NuvoComboBox::hidePopup();
            clear();
            addItems({"Hall", "Office"});
        }
    } box;
    box.addItems({"Hall", "Office"});
    box.show();
    QStringList chosen;
    QObject::connect(&box, qOverload<const QString&>(&NuvoComboBox::activated),
                     [&](const QString& text) { chosen << text; });
    box.showPopup();
    box.view()->setCurrentIndex(box.model()->index(1, 0));
    QKeyEvent choose(QEvent::ShortcutOverride, Qt::Key_Return, Qt::NoModifier);
    QApplication::sendEvent(box.view(), &choose);
    EXPECT_EQ(chosen, QStringList());
}

TEST_F(ChoosingTest, AnOpenListClosesOnScrollingAndOutsideClicks)
{
    QScrollArea area;
    auto* const page = new QWidget;
    page->resize(300, 2000);
    auto* const box = new NuvoSearchComboBox(page);
    box->addItems({"One", "Two"});
    area.setWidget(page);
    area.resize(320, 300);
    area.show();
    QApplication::setActiveWindow(&area);
    for (const bool scrolls : {true, false}) {
        box->showPopup();
        ASSERT_TRUE(isOpen(*box));
        sendMouse(box, QEvent::MouseButtonPress, box->rect().center());
        EXPECT_TRUE(isOpen(*box));
        if (scrolls)
            area.verticalScrollBar()->setValue(50);
        else
            sendMouse(page, QEvent::MouseButtonPress, QPoint(10, 1000));
        EXPECT_FALSE(isOpen(*box));
    }

    // The page scrolls to a box that gets the focus by Tab. Its list opens after that.
    auto* const below = new NuvoSearchComboBox(page);
    below->addItems({"One", "Two"});
    below->setPopupPolicy(NuvoSearchComboBox::PP_WhenFocusIn);
    below->move(0, 1000);
    below->show();
    box->setFocus();
    press(box, Qt::Key_Tab);
    QCoreApplication::processEvents();
    EXPECT_GT(area.verticalScrollBar()->value(), 700);
    EXPECT_TRUE(isOpen(*below));
}

TEST_F(SearchTest, AnOpenListFollowsABoxThatItsLayoutMoves)
{
    QWidget group(&window);
    group.resize(window.size());
    box.setParent(&group);
    box.show();
    group.show();
    box.showPopup();
    ASSERT_TRUE(isOpen(box));
    const QPoint distance = box.popup()->pos() - box.mapToGlobal(QPoint());
    for (QWidget* const moved : std::initializer_list<QWidget*>{&box, &group}) {
        moved->move(0, 20);
        ASSERT_TRUE(isOpen(box));
        EXPECT_TRUE(waitFor([&] { return box.popup()->pos() - box.mapToGlobal(QPoint()) == distance; }));
    }
    box.setParent(nullptr);
}

TEST_F(ChoosingTest, SearchBoxesAppearAsTheyWereSetUp)
{
    NuvoSearchComboBox box;
    box.setArrowVisible(true);
    box.setAutoSelectAll(true);
    box.addItems({"One", "Two"});
    box.setCurrentIndex(1);
    QObject::connect(&box, qOverload<int>(&NuvoComboBox::currentIndexChanged),
                     [](int row) { ADD_FAILURE() << row; });
    box.show();
    EXPECT_EQ(box.currentIndex(), 1);
    EXPECT_EQ(box.currentText(), "Two");
    EXPECT_TRUE(box.isArrowVisible());
    EXPECT_FALSE(box.lineEditor()->isClearButtonEnabled());
    EXPECT_TRUE(box.lineEditor()->isAutoSelectAll());

    NuvoSearchComboBox filled;
    filled.setEditable(true);
    filled.lineEditor()->setPlaceholderText("Number");
    filled.addItems({"One", "Two"});
    filled.setCurrentText("Two");
    filled.show();
    EXPECT_EQ(filled.lineEditor()->placeholderText(), "Number");
    EXPECT_EQ(filled.currentText(), "Two");
    EXPECT_EQ(filled.currentIndex(), 1);
    EXPECT_EQ(filled.count(), 2);
}

TEST_F(ChoosingTest, AChoiceByKeyMayDeleteTheSearchBox)
{
    const QPointer<NuvoSearchComboBox> box = new NuvoSearchComboBox;
    box->addItems({"One", "Two"});
    box->setAutoSelectAll(true);
    box->show();
    QObject::connect(box, qOverload<int>(&NuvoComboBox::activated), [&] { delete box; });
    QKeyEvent event(QEvent::KeyPress, Qt::Key_Down, Qt::NoModifier);
    QApplication::sendEvent(box, &event);
    EXPECT_FALSE(box);
}

class TagSelectorTest : public ChoosingTest
{
protected:
    TagSelectorTest()
    {
        for (int number = 0; number < 10; ++number)
            box.addItem(QStringLiteral("<b>Kind</b> %1").arg(number));
        box.resize(400, 32);
        box.show();
        choose(0);
    }

    void choose(int row)
    {
        box.showPopup();
        box.view()->setCurrentIndex(box.model()->index(row, 0));
        QKeyEvent event(QEvent::ShortcutOverride, Qt::Key_Return, Qt::NoModifier);
        QApplication::sendEvent(box.view(), &event);
    }
    QList<NuvoTagWidget*> tags() const { return box.findChildren<NuvoTagWidget*>(); }

    NuvoTagSelector box;
};

TEST_F(TagSelectorTest, EachChoiceIsOneTagUntilItIsClosed)
{
    choose(0);
    ASSERT_EQ(tags().size(), 1);
    EXPECT_EQ(tags().first()->text(), "<b>Kind</b> 0");
    const QPointer<NuvoTagWidget> tag = tags().first();
    press(tag, Qt::Key_Delete);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(tag);
    choose(0);
    EXPECT_EQ(tags().size(), 1);
    for (const int key : {Qt::Key_Down, Qt::Key_PageDown}) {
        press(&box, key);
        EXPECT_TRUE(isOpen(box));
        EXPECT_EQ(box.currentIndex(), 0) << "the box doesn't show the current item";
        box.hidePopup();
    }

    box.setTagGenerator({});
    choose(1);
    EXPECT_EQ(tags().size(), 2);
    box.setTagGenerator([](QWidget*) -> NuvoTagWidget* { return nullptr; });
    choose(2);
    EXPECT_EQ(tags().size(), 2);
}

TEST_F(TagSelectorTest, AClickBesideTheTagsOpensTheList)
{
    QApplication::processEvents();
    support::click(tags().first(), QPoint(5, 5));
    EXPECT_TRUE(tags().first()->isSelected());
    EXPECT_FALSE(isOpen(box));
    const QPoint beside(box.lineEdit()->width() - 10, 10);
    support::sendMouse(box.lineEdit(), QEvent::MouseButtonPress, beside);
    support::sendMouse(box.lineEdit(), QEvent::MouseButtonRelease, beside + QPoint(0, 100));
    EXPECT_FALSE(isOpen(box)) << "released outside";
    support::click(box.lineEdit(), beside);
    EXPECT_TRUE(isOpen(box));
    box.hidePopup();
    support::click(&box, QPoint(beside.x(), 1));
    EXPECT_TRUE(isOpen(box)) << "clicked between the edge and the tags";
}

TEST_F(TagSelectorTest, KeepsTheFocusWhenItsLastTagIsRemoved)
{
    QWidget window;
    QVBoxLayout column(&window);
    column.addWidget(&box);
    QLineEdit next("text");
    column.addWidget(&next);
    window.show();
    QApplication::setActiveWindow(&window);
    choose(1);
    QApplication::setActiveWindow(&window); // a popup was active
    const QList<NuvoTagWidget*> both = tags();
    ASSERT_EQ(both.size(), 2);
    both.first()->setFocus();
    press(both.first(), Qt::Key_Delete);
    EXPECT_TRUE(both.last()->hasFocus());
    press(both.last(), Qt::Key_Delete);
    EXPECT_TRUE(box.hasFocus());
    box.setParent(nullptr);
}

TEST_F(TagSelectorTest, WithoutItsOwnEditorItIsAnOrdinaryBox)
{
    box.setEditable(false);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    box.hide();
    box.show();
    choose(1);
    EXPECT_TRUE(tags().isEmpty());
    EXPECT_EQ(box.spokenValue(), box.itemText(1));
}

TEST_F(TagSelectorTest, TheNewestTagIsInView)
{
    for (int row = 1; row < 10; ++row)
        choose(row);
    QApplication::processEvents();
    const auto* const area = box.findChild<QScrollArea*>();
    const NuvoTagWidget* const newest = tags().last();
    const QRect place(newest->mapTo(area, QPoint()), newest->size());
    EXPECT_TRUE(area->rect().contains(place)) << place.left() << ' ' << place.right();
    EXPECT_GE(newest->width(), newest->sizeHint().width());
}

TEST_F(ChoosingTest, TagsAreMarkedByMouseAndKeyboard)
{
    NuvoTagWidget tag;
    tag.setText("Word");
    tag.setClickable(true);
    tag.adjustSize();
    const QSize size = tag.size();
    int clicks = 0;
    QObject::connect(&tag, &NuvoTagWidget::tagWidgetClicked, [&] { ++clicks; });
    tag.show();
    EXPECT_EQ(tag.sizeHint(), size) << "includes the close button from the beginning";
    sendMouse(&tag, QEvent::MouseButtonPress, QPoint(3, 3));
    EXPECT_TRUE(tag.isSelected());
    sendMouse(&tag, QEvent::MouseButtonRelease, QPoint(3, 3));
    EXPECT_EQ(clicks, 1);
    support::hold(&tag, Qt::Key_Space);
    EXPECT_FALSE(tag.isSelected());
    tag.setSelected(true);
    EXPECT_TRUE(tag.isSelected());
    sendMouse(&tag, QEvent::MouseButtonPress, QPoint(3, 3));
    EXPECT_FALSE(tag.isSelected());

    int closings = 0;
    QObject::connect(&tag, &NuvoTagWidget::closeButtonClicked, [&] { ++closings; });
    for (const bool isClosable : {false, true}) {
        tag.setCloseButtonVisible(isClosable);
        press(&tag, Qt::Key_Delete);
        EXPECT_EQ(closings, int(isClosable));
    }
}

// The dialog has web pages, which only the suite's application object ends in time.
class SaveLocationTest : public support::HostTest
{
protected:
    SaveLocationTest() { QApplication::setStyle(new NuvoStyle); }

    // Chooses the entry, and the folder in the dialog that it opens. Cancels the dialog if the folder is
    // empty.
    void choose(int entry, const QString& chosenFolder)
    {
        QTimer timer;
        QObject::connect(&timer, &QTimer::timeout, [&] {
            auto* const dialog = qobject_cast<FileDialogWindow*>(QApplication::activeModalWidget());
            if (!dialog)
                return;
            timer.stop();
            // The dialog may show the cloud's page first.
            dialog->switchPage(DialogPage::Files);
            if (chosenFolder.isEmpty())
                dialog->cancel();
            else if (dialog->browseTo(DialogPlace(chosenFolder)))
                dialog->confirm();
        });
        timer.start(0);
        box.setCurrentIndex(entry);
    }

    const QTemporaryDir folder;
    KSaveLocationComboBox box;
};

TEST_F(SaveLocationTest, KeepsAndShowsTheChosenFolder)
{
    choose(1, QString());
    EXPECT_EQ(box.currentIndex(), 0);
    EXPECT_EQ(box.getSaveFileParameRef().savePathType, 0);

    choose(1, folder.path());
    EXPECT_EQ(box.currentIndex(), 3);
    EXPECT_EQ(box.toolTip(), folder.path());
    EXPECT_EQ(box.getSaveFileParameRef().savePathType, 1);
    EXPECT_EQ(box.getSaveFileParameRef().localMachineDirPath, folder.path());
    choose(2, QString());
    EXPECT_EQ(box.currentIndex(), 3);
    box.setCurrentIndex(0);
    EXPECT_EQ(box.getSaveFileParameRef().localMachineDirPath, "");

    krt::KVEKCloudSettings().setValue("usercenter/12/vekDrivePersonalRoot", folder.path());
    choose(2, folder.path());
    EXPECT_EQ(box.getSaveFileParameRef().savePathType, 2);
    EXPECT_EQ(box.getSaveFileParameRef().cloudDirPath, folder.path());

    KSaveFilePathParame gone;
    gone.savePathType = 1;
    gone.setLocalMachineDirPath(folder.filePath("gone"));
    box.setSavePathParame(gone);
    EXPECT_EQ(box.currentIndex(), 0);
    EXPECT_EQ(box.getSaveFileParameRef().localMachineDirPath, "");
}

TEST_F(SaveLocationTest, OnlyTheAccountsOwnDriveIsValid)
{
    const QString drive = '/' + krt::product::getVEKDriveDisplayName();
    ASSERT_GT(drive.size(), 1);
    const QString file = support::writeFile(folder.filePath("file"), "");
    const struct
    {
        QString path;
        bool isValid;
    } cases[] = {
        {"/sync/123_abc" + drive + "/Reports", true},
        {"/sync/123" + drive, true},
        {"/sync/124_abc" + drive, false},
        {"/sync/123_abc" + drive + "/../../124_abc" + drive, false},
        {drive, false},
        {"/sync/0" + drive, false},
        {folder.path(), true},
        {file, true},
        {folder.filePath("gone"), false},
    };
    for (const auto& c : cases)
        EXPECT_EQ(KSaveLocationComboBox::isValidExportPath(c.path, "123", true), c.isValid)
            << c.path.toStdString();
}

} // namespace
