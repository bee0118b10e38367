/*
 * Checks a combo box that narrows its list to the items containing the typed text. While the user
 * types, a current item follows the search silently; Return, a click, leaving the field or a call
 * from the program settles it and reports what was chosen. Search puts such a box into a dialog
 * and logs its signals, and a table of actions compares text, item, list and log after each one.
 * The other tests cover slots that change the items, sort the model, open a dialog or delete the
 * box while it is reporting.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSearchComboBox.h"

#include <QAbstractItemView>
#include <QDialog>
#include <QPushButton>
#include <QShortcut>
#include <QSortFilterProxyModel>
#include <QStandardItemModel>
#include <QTimer>
#include <QVBoxLayout>

#include <functional>

namespace {

using support::press;
using support::type;

// The rows matter: "see" is found in rows 1, 2 and 4 and "au" in rows 0 and 3, without regard to
// case or position.
const QStringList Items = {"Oberau", "Seeheim", "Nordsee", "Unterau", "Altsee"};

// A search box in a dialog, with a log of what it reports. The first item is the current one.
class Search
{
public:
    // The items go in before the signals are connected, so the first item becoming current is not
    // logged. The dialog is shown and active before the box gets the focus, and the text is
    // selected so that the first typed letter replaces "Oberau".
    explicit Search(const QStringList& items = Items)
    {
        box.addItems(items);
        auto* const column = new QVBoxLayout(&dialog);
        for (QWidget* const widget : std::initializer_list<QWidget*>{&box, &next, &button})
            column->addWidget(widget);
        button.setDefault(true);
        dialog.show();
        activate();
        box.setFocus();
        box.lineEditor()->selectAll();
        QObject::connect(&box, qOverload<int>(&NuvoComboBox::currentIndexChanged),
                         [this](int row) { log << "changed " + box.itemText(row); });
        QObject::connect(&box, qOverload<int>(&NuvoComboBox::activated),
                         [this](int row) { log << "activated " + box.itemText(row); });
    }
    // The log is declared last and therefore destroyed first. Taking the widgets out of the dialog
    // hides them while every member still exists, so whatever the box reports on being hidden
    // finds a living log.
    ~Search()
    {
        for (QWidget* const widget : std::initializer_list<QWidget*>{&box, &next, &button})
            widget->setParent(nullptr);
    }

    // Makes the dialog active again, after a popup was.
    void activate() { QApplication::setActiveWindow(&dialog); }
    // An open popup may be the active window, so the dialog has to be activated before the focus
    // can move on.
    void leave()
    {
        activate();
        next.setFocus();
    }
    // Closes the list so that the next key meets a closed box, which treats Return differently
    // from an open list.
    void typeAndClose(const QString& text)
    {
        type(&box, text);
        box.hidePopup();
    }
    // The current item can differ from the text in the field: after "see" the text is "see" and
    // the item is "Seeheim".
    QString item() const { return box.itemText(box.currentIndex()); }
    // Reads the model of the view, which holds the filtered rows, not the model of the box, which
    // keeps all items.
    QStringList list() const
    {
        const QAbstractItemModel* const rows = box.view()->model();
        QStringList texts;
        for (int row = 0; row < rows->rowCount(); ++row)
            texts << rows->index(row, 0).data().toString();
        return texts;
    }

    QDialog dialog;
    NuvoSearchComboBox box;
    QLineEdit next;
    QPushButton button;
    QStringList log;
};

class SearchBoxTest : public support::GuiTest
{
protected:
    SearchBoxTest() { QApplication::setStyle(new NuvoStyle); }
};

TEST_F(SearchBoxTest, EachActionHasItsTextItemListAndSignals)
{
    const QStringList matches = {"Seeheim", "Nordsee", "Altsee"};
    const QString changed = "changed ";
    const QString activated = "activated ";
    const struct
    {
        const char* name;
        std::function<void(Search&)> act;
        // The text stays as typed until the item is confirmed, so "ALTSEE" is not respelled while
        // typing.
        QString text;
        // Typing makes the first match current, or no item at all if nothing matches.
        QString item;
        QStringList list;
        // Signals in the order they arrive. Typing and Down within a search move the item without
        // an entry here.
        QStringList log;
    } cases[] = {
        {"typing", [](Search& s) { type(&s.box, "see"); }, "see", "Seeheim", matches, {}},
        {"typing a whole name",
         [](Search& s) { type(&s.box, "ALTSEE"); },
         "ALTSEE",
         "Altsee",
         {"Altsee"},
         {}},
        {"typing what no item has", [](Search& s) { type(&s.box, "sex"); }, "sex", "", {}, {}},
        {"deleting all",
         [](Search& s) {
             type(&s.box, "se");
             // Once the text is empty again, the search is over and the item chosen before it
             // comes back.
             press(&s.box, Qt::Key_Backspace);
             press(&s.box, Qt::Key_Backspace);
         },
         "",
         "Oberau",
         Items,
         {}},
        {"Down",
         [](Search& s) {
             type(&s.box, "see");
             // Moves within the matches, from "Seeheim" to "Nordsee". The list still shows the
             // matches for "see", although the field now reads "Nordsee".
             press(&s.box, Qt::Key_Down);
         },
         "Nordsee",
         "Nordsee",
         matches,
         {}},
        {"the wheel with a closed list",
         [](Search& s) {
             s.typeAndClose("see");
             // An angle of -240 is two steps of 120, so the item moves from "Seeheim" past
             // "Nordsee" to "Altsee", within the matches even when the list is closed.
             QWheelEvent event(QPointF(5, 5), s.box.mapToGlobal(QPoint(5, 5)), {}, {0, -240}, {}, {},
                               Qt::NoScrollPhase, false);
             QApplication::sendEvent(&s.box, &event);
         },
         "Altsee",
         "Altsee",
         matches,
         {}},
        {"Return in the open list",
         [](Search& s) {
             type(&s.box, "see");
             press(&s.box, Qt::Key_Down);
             // Confirming ends the search: the list is complete again, and "changed" comes before
             // "activated".
             press(&s.box, Qt::Key_Return);
         },
         "Nordsee",
         "Nordsee",
         Items,
         {changed + "Nordsee", activated + "Nordsee"}},
        {"Return in the open list for the item that was chosen before",
         [](Search& s) {
             type(&s.box, "ober");
             // The match is the item chosen before the search, so nothing has changed, but the
             // choice is still reported as activated.
             press(&s.box, Qt::Key_Return);
         },
         "Oberau",
         "Oberau",
         Items,
         {activated + "Oberau"}},
        {"a click in the open list",
         [](Search& s) {
             type(&s.box, "see");
             // Lets the popup finish its layout, as visualRect() is needed for the position of the
             // click.
             QApplication::processEvents();
             QWidget* const rows = s.box.view()->viewport();
             // Row 2 counts among the three matches; in the box the same item has row 4.
             const QPoint last = s.box.view()->visualRect(s.box.view()->model()->index(2, 0)).center();
             support::sendMouse(rows, QEvent::MouseMove, last);
             support::click(rows, last);
         },
         "Altsee",
         "Altsee",
         Items,
         {changed + "Altsee", activated + "Altsee"}},
        {"Return after a whole name",
         [](Search& s) {
             // A whole name counts in any case of its letters, and the field then takes the
             // spelling of the item.
             s.typeAndClose("nordsee");
             press(&s.box, Qt::Key_Return);
         },
         "Nordsee",
         "Nordsee",
         Items,
         {changed + "Nordsee", activated + "Nordsee"}},
        {"Return after the name of the item that was chosen before",
         [](Search& s) {
             // Text and item are exactly as before the search, so there is nothing to report.
             s.typeAndClose("Oberau");
             press(&s.box, Qt::Key_Return);
         },
         "Oberau",
         "Oberau",
         Items,
         {}},
        {"Return after another spelling of it",
         [](Search& s) {
             // The item is the same, but the field had to be respelled, which is enough for
             // "activated".
             s.typeAndClose("OBERAU");
             press(&s.box, Qt::Key_Return);
         },
         "Oberau",
         "Oberau",
         Items,
         {activated + "Oberau"}},
        {"Return after a part",
         [](Search& s) {
             s.typeAndClose("see");
             // With the list closed, a part stays in the field and its first match is reported as
             // changed but not as activated. The second Return finds nothing new to report.
             press(&s.box, Qt::Key_Return);
             press(&s.box, Qt::Key_Return);
         },
         "see",
         "Seeheim",
         matches,
         {changed + "Seeheim"}},
        {"Return in a field that remembers searches",
         [](Search& s) {
             // The slot adds the typed text as an item during Return. The log shows the match
             // "Seeheim" first and then the new item "see", which now fits as a whole name. "lake"
             // has no match of its own, so only the new item is reported.
             QObject::connect(s.box.lineEdit(), &QLineEdit::returnPressed,
                              [&] { s.box.insertItem(0, s.box.currentText()); });
             s.typeAndClose("see");
             press(&s.box, Qt::Key_Return);
             s.box.lineEditor()->selectAll();
             s.typeAndClose("lake");
             press(&s.box, Qt::Key_Return);
         },
         "lake",
         "lake",
         QStringList{"lake", "see"} + Items,
         {changed + "Seeheim", changed + "see", activated + "see", changed + "lake", activated + "lake"}},
        {"Escape and F4",
         [](Search& s) {
             type(&s.box, "see");
             // Escape closes the list but keeps the text and its matches, and F4 opens the same
             // list again.
             press(&s.box, Qt::Key_Escape);
             EXPECT_FALSE(s.box.popup()->isVisible());
             press(&s.box, Qt::Key_F4);
             EXPECT_TRUE(s.box.popup()->isVisible());
         },
         "see",
         "Seeheim",
         matches,
         {}},
        {"leaving after a part",
         [](Search& s) {
             type(&s.box, "see");
             // Like Return after a part, but the list is complete again afterwards.
             s.leave();
         },
         "see",
         "Seeheim",
         Items,
         {changed + "Seeheim"}},
        {"leaving after a whole name",
         [](Search& s) {
             type(&s.box, "altsee");
             // A whole name is chosen on leaving just as it would be by Return.
             s.leave();
         },
         "Altsee",
         "Altsee",
         Items,
         {changed + "Altsee", activated + "Altsee"}},
        {"leaving after Down",
         [](Search& s) {
             type(&s.box, "see");
             press(&s.box, Qt::Key_Down);
             // An item picked with Down is kept on leaving, without a Return.
             s.leave();
         },
         "Nordsee",
         "Nordsee",
         Items,
         {changed + "Nordsee", activated + "Nordsee"}},
        {"hiding",
         [](Search& s) {
             type(&s.box, "altsee");
             // Hiding the box settles the search in the same way as losing the focus.
             s.box.hide();
         },
         "Altsee",
         "Altsee",
         Items,
         {changed + "Altsee", activated + "Altsee"}},
        {"closing the window",
         [](Search& s) {
             type(&s.box, "altsee");
             // The item is in the field as soon as close() returns, but nothing is reported. The
             // events are processed so that a late signal would still show up in the log.
             s.dialog.close();
             EXPECT_EQ(s.box.currentText(), "Altsee");
             QApplication::processEvents();
         },
         "Altsee",
         "Altsee",
         Items,
         {}},
        {"a shortcut of the window",
         [](Search& s) {
             type(&s.box, "see");
             QShortcut shortcut(&s.dialog);
             // The event is delivered by hand and the focus stays in the box, yet the search is
             // settled as on leaving, so whatever a shortcut starts finds the item already
             // reported.
             QShortcutEvent event(QKeySequence::Save, shortcut.id());
             QApplication::sendEvent(&shortcut, &event);
         },
         "see",
         "Seeheim",
         Items,
         {changed + "Seeheim"}},
        {"Return in a window that remembers the search and closes",
         [](Search& s) {
             // Here the window closes in the middle of handling Return, and the new item is still
             // reported, unlike after a plain close().
             QObject::connect(s.box.lineEdit(), &QLineEdit::returnPressed, [&] {
                 s.box.insertItem(0, s.box.currentText());
                 s.dialog.accept();
             });
             s.typeAndClose("lake");
             press(&s.box, Qt::Key_Return);
         },
         "lake",
         "lake",
         QStringList("lake") + Items,
         {changed + "lake", activated + "lake"}},
        {"setCurrentIndex()",
         [](Search& s) {
             type(&s.box, "see");
             // Typing has already made row 1 current without a signal, so the call must report the
             // change although the index stays the same.
             s.box.setCurrentIndex(1);
         },
         "Seeheim",
         "Seeheim",
         Items,
         {changed + "Seeheim"}},
        {"setEditText() with an item's text",
         [](Search& s) {
             type(&s.box, "see");
             // A text from the program that names an item chooses it, but "activated" is left to
             // actions of the user.
             s.box.setEditText("Unterau");
         },
         "Unterau",
         "Unterau",
         Items,
         {changed + "Unterau"}},
        {"setEditText() with another text",
         [](Search& s) {
             type(&s.box, "au");
             // A part set by the program starts a new search for "see", and unlike typing it
             // reports the first match at once.
             s.box.setEditText("see");
         },
         "see",
         "Seeheim",
         matches,
         {changed + "Seeheim"}},
        {"setEditText() with what no item has, then an empty text",
         [](Search& s) {
             s.box.setEditText("Lake");
             // An empty text from the program leaves the box without a current item, whereas a
             // user who deletes the text gets the former item back.
             s.box.setEditText(QString());
         },
         "",
         "",
         Items,
         {}},
        {"correcting what is typed",
         [](Search& s) {
             // A correction made while the user types belongs to the typing, so nothing is
             // reported. The nested call ends because "SEE" is already in upper case.
             QObject::connect(&s.box, &NuvoComboBox::editTextChanged,
                              [&](const QString& text) { s.box.setEditText(text.toUpper()); });
             type(&s.box, "see");
         },
         "SEE",
         "Seeheim",
         matches,
         {}},
        {"correcting it before the box has the text",
         [](Search& s) {
             // QLineEdit sends textEdited before textChanged, so the correction arrives before the
             // box has handled the original text.
             QObject::connect(s.box.lineEdit(), &QLineEdit::textEdited,
                              [&](const QString& text) { s.box.setEditText(text.toUpper()); });
             type(&s.box, "altsee");
         },
         "ALTSEE",
         "Altsee",
         {"Altsee"},
         {}},
        {"showing another text for the reported item",
         [](Search& s) {
             // The text set by the slot wins over the one typed, but the item just reported stays
             // current, even though no item is called "Below".
             QObject::connect(&s.box, qOverload<int>(&NuvoComboBox::currentIndexChanged),
                              [&] { s.box.setEditText("Below"); });
             s.typeAndClose("see");
             press(&s.box, Qt::Key_Return);
         },
         "Below",
         "Seeheim",
         Items,
         {changed + "Seeheim"}},
        {"showing another text after an arrow key",
         [](Search& s) {
             QObject::connect(&s.box, qOverload<int>(&NuvoComboBox::activated),
                              [&] { s.box.setEditText("Below"); });
             // Without a search under way, Down chooses the next item at once and reports it in
             // full, unlike Down after typing.
             press(&s.box, Qt::Key_Down);
         },
         "Below",
         "Seeheim",
         Items,
         {changed + "Seeheim", activated + "Seeheim"}},
        {"removing the match",
         [](Search& s) {
             type(&s.box, "see");
             // When the current match goes, the next one takes its place. "Seeau" then joins the
             // list because it matches, but does not become current although it is now first; "Au"
             // does not match.
             s.box.removeItem(1);
             EXPECT_EQ(s.item(), "Nordsee");
             s.box.insertItem(0, "Seeau");
             s.box.insertItem(0, "Au");
         },
         "see",
         "Nordsee",
         {"Seeau", "Nordsee", "Altsee"},
         {}},
    };
    for (const auto& entry : cases) {
        // A new box for each row, so no search or choice carries over to the next.
        Search search;
        entry.act(search);
        EXPECT_EQ(search.box.currentText(), entry.text) << entry.name;
        EXPECT_EQ(search.item(), entry.item) << entry.name;
        EXPECT_EQ(search.list(), entry.list) << entry.name;
        EXPECT_EQ(search.log, entry.log) << entry.name;
        // The filter may shorten the list but must not take items out of the box itself. The row
        // that removes one item adds two.
        EXPECT_GE(search.box.count(), 5) << entry.name;
    }
}

TEST_F(SearchBoxTest, WithoutAnItemBeforeOnlyAWholeNameOrAKeyChooses)
{
    Search search;
    search.box.setCurrentIndex(-1);
    type(&search.box, "see");
    // With no item before, a part alone chooses nothing, so Return leaves the list open. Down then
    // starts at the first match, "Seeheim", and the next Return confirms it.
    press(&search.box, Qt::Key_Return);
    EXPECT_TRUE(search.box.popup()->isVisible());
    EXPECT_EQ(search.box.currentIndex(), -1);
    press(&search.box, Qt::Key_Down);
    press(&search.box, Qt::Key_Return);
    EXPECT_EQ(search.log, QStringList({"changed Seeheim", "activated Seeheim"}));
}

TEST_F(SearchBoxTest, TheCursorIsBehindTheTextThatTheProgramHasSet)
{
    // One text is set by index, one names an item and one matches none. Backspace must remove just
    // the last letter, which fails if the cursor is at the front or if taking the focus selects
    // the text.
    for (const QString text : {"Seeheim", "Oberau", "Holiday"}) {
        NuvoSearchComboBox box;
        box.addItems(Items);
        if (text == "Seeheim") {
            box.setCurrentIndex(1);
        } else {
            box.setEditable(true);
            box.setEditText(text);
        }
        box.show();
        box.setFocus();
        press(&box, Qt::Key_Backspace);
        EXPECT_EQ(box.currentText(), text.chopped(1));
    }
}

TEST_F(SearchBoxTest, ADefaultButtonAndAQueuedSlotUseTheChosenItem)
{
    Search search;
    QStringList used;
    const auto use = [&](const char* by) { used << by + search.item(); };
    QObject::connect(&search.button, &QPushButton::clicked, [&] { use("button "); });
    QObject::connect(
        &search.box, qOverload<int>(&NuvoComboBox::activated), &search.box,
        [&](int row) { used << "queued " + search.box.itemText(row); }, Qt::QueuedConnection);
    // A question takes the focus from the field.
    QObject::connect(&search.box, qOverload<int>(&NuvoComboBox::activated), [&] {
        // The question runs its own event loop in the middle of the signal, and the timer closes
        // it as soon as that loop starts.
        QDialog question(&search.dialog);
        QTimer::singleShot(0, &question, &QDialog::accept);
        question.exec();
        search.activate();
        use("after a question ");
    });
    search.typeAndClose("see");
    press(&search.box, Qt::Key_Return);
    // Return goes on to the default button after the item is settled, so the button sees
    // "Seeheim". A part does not send "activated", so the other slots stay quiet.
    EXPECT_EQ(used, QStringList({"button Seeheim"}));
    used.clear();
    search.box.lineEditor()->selectAll();
    type(&search.box, "see");
    press(&search.box, Qt::Key_Down);
    press(&search.box, Qt::Key_Return);
    QApplication::processEvents();
    // The loop of the question may deliver the queued slot before the question returns, so the
    // order is not fixed. Each entry must appear once, though, and the button must not be clicked.
    used.sort();
    EXPECT_EQ(used, QStringList({"after a question Nordsee", "queued Nordsee"}));
}

TEST_F(SearchBoxTest, ItemsOfTheSameNameAreDifferentItems)
{
    Search search({"Au", "See", "Au"});
    search.box.setCurrentIndex(2);
    search.box.lineEditor()->selectAll();
    search.log.clear();
    type(&search.box, "au");
    // Both "Au" items match; the one chosen before stays current instead of the first match in row
    // 0.
    EXPECT_EQ(search.box.currentIndex(), 2);
    // Skips "See" in row 1, which is filtered out.
    press(&search.box, Qt::Key_Up);
    EXPECT_EQ(search.box.currentIndex(), 0);
    search.leave();
    EXPECT_EQ(search.box.currentIndex(), 0);
    // The text is the same, but the row went from 2 to 0, so it counts as a change.
    EXPECT_EQ(search.log, QStringList({"changed Au", "activated Au"}));
}

TEST_F(SearchBoxTest, AChoiceFollowsItsItemInASortedModel)
{
    Search search;
    auto* const model = new QStandardItemModel;
    for (const QString& text : Items)
        model->appendRow(new QStandardItem(text));
    search.box.setModel(model);
    search.box.lineEditor()->selectAll();
    search.log.clear();
    type(&search.box, "see");
    press(&search.box, Qt::Key_Down);
    // Sorting moves "Nordsee" from row 2 to row 1 and puts "Oberau" in row 2. A remembered row
    // number would now choose the wrong item.
    model->sort(0);
    EXPECT_EQ(search.list(), QStringList({"Altsee", "Nordsee", "Seeheim"}));
    press(&search.box, Qt::Key_Return);
    EXPECT_EQ(search.box.currentIndex(), 1);
    EXPECT_EQ(search.log, QStringList({"changed Nordsee", "activated Nordsee"}));
}

TEST_F(SearchBoxTest, AProgramCanFetchNewItemsForEachLetter)
{
    for (const bool isLater : {false, true}) {
        NuvoSearchComboBox box;
        const auto fetch = [&](const QString& text) {
            // Once an item is chosen, its text arrives here too. Fetching again at that point
            // would remove the item that was just chosen.
            if (text == box.itemText(box.currentIndex()))
                return;
            box.clear();
            box.addItems({"Seeheim", "Seeau"});
        };
        // Runs the slot either inside the handling of the letter or afterwards in processEvents().
        // In both cases the typed text must survive clear().
        QObject::connect(&box, &NuvoComboBox::editTextChanged, &box, fetch,
                         isLater ? Qt::QueuedConnection : Qt::DirectConnection);
        box.addItem("Start");
        box.show();
        QApplication::setActiveWindow(&box);
        box.setFocus();
        box.lineEditor()->selectAll();
        for (const QString letter : {"s", "e", "e", "a"}) {
            type(&box, letter);
            QApplication::processEvents();
        }
        EXPECT_EQ(box.currentText(), "seea") << isLater;
        // Of the two fetched items, only "Seeau" contains "seea".
        EXPECT_EQ(box.view()->model()->rowCount(), 1);
        press(&box, Qt::Key_Return);
        EXPECT_EQ(box.currentText(), "Seeau");
    }
}

TEST_F(SearchBoxTest, AProgramsFilterIsTheOneThatSearches)
{
    Search search;
    QStandardItemModel model;
    for (const QString& text : Items)
        model.appendRow(new QStandardItem(text));
    QSortFilterProxyModel filter;
    filter.setSourceModel(&model);
    filter.setFilterCaseSensitivity(Qt::CaseInsensitive);
    search.box.setModel(&filter);
    // The box takes the program's proxy as its own filter and works on the source model, so
    // indexes of the box are source rows: "Nordsee" is 2 there, though it is second among the
    // matches.
    EXPECT_EQ(search.box.model(), &model);
    search.box.lineEditor()->selectAll();
    search.log.clear();
    type(&search.box, "see");
    EXPECT_EQ(filter.rowCount(), 3);
    EXPECT_EQ(search.box.currentText(), "see");
    press(&search.box, Qt::Key_Down);
    press(&search.box, Qt::Key_Return);
    EXPECT_EQ(search.box.currentIndex(), 2);
    EXPECT_EQ(search.log, QStringList({"changed Nordsee", "activated Nordsee"}));
    search.box.lineEditor()->selectAll();
    search.typeAndClose("alt");
    press(&search.box, Qt::Key_Return);
    EXPECT_EQ(search.box.currentIndex(), 4);
    EXPECT_EQ(search.box.currentText(), "alt");
    // The new row moves "Altsee" from 4 to 5 and fits the text as a whole name, so it is chosen
    // instead.
    QObject::connect(search.box.lineEdit(), &QLineEdit::returnPressed,
                     [&] { model.insertRow(0, new QStandardItem("alt")); });
    press(&search.box, Qt::Key_Return);
    EXPECT_EQ(search.box.currentIndex(), 0);
    // The model and the filter are destroyed before the box, so the box gets another model while
    // both still exist.
    search.box.setModel(new QStandardItemModel);
}

TEST_F(SearchBoxTest, ASlotMayDeleteTheBox)
{
    const auto choose = [](NuvoSearchComboBox* box) { press(box, Qt::Key_Return); };
    const auto leave = [](NuvoSearchComboBox* box) { box->window()->findChild<QPushButton*>()->setFocus(); };
    // Runs through both ways to settle a search, both signals and both states of the list.
    // "nordsee" is a whole name, so both signals are due, and deleting the box in the first must
    // not break the sending of the second.
    for (const auto& act : std::initializer_list<std::function<void(NuvoSearchComboBox*)>>{choose, leave}) {
        for (const auto signal :
             {qOverload<int>(&NuvoComboBox::currentIndexChanged), qOverload<int>(&NuvoComboBox::activated)}) {
            for (const bool isOpen : {true, false}) {
                QWidget window;
                const QPushButton next(&window);
                // The pointer clears itself when the box is deleted, which proves both that the
                // slot ran and that control came back from a box that no longer exists.
                const QPointer<NuvoSearchComboBox> box = new NuvoSearchComboBox(&window);
                box->addItems(Items);
                window.show();
                QApplication::setActiveWindow(&window);
                box->setFocus();
                box->lineEditor()->selectAll();
                type(box, "nordsee");
                if (!isOpen)
                    box->hidePopup();
                QObject::connect(box, signal, [&] { delete box; });
                act(box);
                EXPECT_FALSE(box);
            }
        }
    }
}

} // namespace
