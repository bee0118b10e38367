/*
 * Sets fonts, input hints, themes and menu policies on an outer editor and reads the effect from
 * the text widget inside it, or sends events to either and looks at what comes of them.
 * InnerWidgetTest places five editors in one active window for its tests, while TextWidgetTest
 * runs the same tests on a rich and on a plain text editor. Events are sent directly and can be
 * checked at once; fonts and layouts need processEvents() or waitFor() first. In both fixtures the
 * skin is declared before the widgets, so it is loaded before they are built and outlives them.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoSlider.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/editors/NuvoRichTextEditor.h"
#include "ui/editors/NuvoSliderGroup.h"

#include <QAbstractItemView>
#include <QAccessible>
#include <QCompleter>
#include <QScreen>
#include <QScrollBar>
#include <QVBoxLayout>

#include <new>

// Tests that an editor passes on to Qt's text widget inside it what a program or the user asks of the editor,
// so that it works like the text widget alone.

namespace {

// The order of the members matters. They are destroyed in reverse, so the editors leave the window
// before it is destroyed itself; otherwise it would delete its children, which aren't on the heap.
class InnerWidgetTest : public support::GuiTest
{
protected:
    InnerWidgetTest()
    {
        // The application takes ownership of the style, so each test hands over a new one.
        QApplication::setStyle(new NuvoStyle);
        combo.setEditable(true);
        for (QWidget* const editor : editors) {
            // The layout is column, which became the window's layout when it was constructed.
            // Adding an editor also makes it a child of the window.
            window.layout()->addWidget(editor);
            editor->setMinimumHeight(40);
        }
        window.resize(300, 600);
        window.show();
        // setFocus() changes QApplication::focusWidget() only in the active window, and receiver()
        // depends on that.
        QApplication::setActiveWindow(&window);
    }

    // The widget that really has the focus, be it the editor itself or one inside it.
    static QWidget* receiver() { return QApplication::focusWidget(); }

    support::ShippedSkin skin;
    QWidget window;
    QVBoxLayout column{&window};
    NuvoLineEditor line;
    NuvoRichTextEditor rich;
    NuvoPlainTextEditor plain;
    NuvoComboBox combo;
    NuvoIntegerSpinBox number;
    // AProgramsOwnContextMenuReplacesTheUsualOne pairs its own array with this one by index, so a
    // new editor or another order here needs the same change there.
    const QVector<QWidget*> editors = {&line, &rich, &plain, &combo, &number};
};

// Uses a field, and another one at the same address. Because the first was disconnected, Qt still has its
// accessible object.
template<typename Field, typename Use>
void useTwoAtOneAddress(const Use& use)
{
    // Every type for which the template is used has its own buffer, so both fields of a type get
    // the same address, which the heap can't promise.
    alignas(Field) static char place[sizeof(Field)]; // no other widget gets this address
    for (const bool isFirst : {true, false}) {
        auto* const field = new (place) Field;
        use(*field);
        // Confirms what the test relies on: at the second pass Qt finds the first field's
        // accessible object by the address, and that object is invalid because its field is gone.
        // The code under test has already met it in use().
        EXPECT_EQ(QAccessible::queryAccessibleInterface(field)->isValid(), isFirst);
        // Cuts the connection to destroyed() as well, by which Qt would learn that its accessible
        // object has to go.
        field->disconnect();
        // The memory is static, so the destructor is called by hand; delete would try to free the
        // buffer.
        field->~Field();
    }
}

TEST_F(InnerWidgetTest, FieldsTakeNoNameFromTheAccessibleObjectOfADeletedOne)
{
    useTwoAtOneAddress<NuvoLineEditor>([](NuvoLineEditor& field) { field.show(); });
    useTwoAtOneAddress<NuvoComboBox>([](NuvoComboBox& box) {
        box.addItem("One");
        box.show();
        box.showPopup();
    });
    useTwoAtOneAddress<NuvoSliderGroup>([](NuvoSliderGroup& group) {
        QFocusEvent event(QEvent::FocusIn);
        QApplication::sendEvent(group.getValueSlider(), &event);
    });
}

TEST_F(InnerWidgetTest, InputMethodsLearnTheEditorsHints)
{
    for (const bool usesQtStyle : {false, true}) {
        for (NuvoThemeSupports* const supports :
             {line.getThemeSupports(), rich.getThemeSupports(), plain.getThemeSupports(),
              combo.getThemeSupports(), number.getThemeSupports()})
            supports->setUseQtStyle(usesQtStyle);
        for (QWidget* const editor : editors) {
            editor->setInputMethodHints(Qt::ImhDigitsOnly);
            editor->setFocus();
            // Input methods ask the widget that has the focus, so the query goes to receiver() and
            // not to the editor on which the hints were set.
            QInputMethodQueryEvent query(Qt::ImHints | Qt::ImEnabled);
            QApplication::sendEvent(receiver(), &query);
            // Looks at one bit only, because the text widget may report further hints of its own.
            EXPECT_TRUE(query.value(Qt::ImHints).toInt() & Qt::ImhDigitsOnly)
                << editor->metaObject()->className();
            EXPECT_TRUE(query.value(Qt::ImEnabled).toBool());
        }
    }
}

// A size of 30 pixels that the program has set must still be 30 after the skin's factor of 1.5,
// and not 45.
TEST_F(InnerWidgetTest, AProgramsFontIsKept)
{
    QFont font = window.font();
    font.setPixelSize(30);
    line.setFont(font);
    rich.setFont(font);
    plain.setFont(font);
    combo.setFont(font);
    number.setFont(font);
    QApplication::processEvents();
    // The program object does this when the skin has been loaded.
    skin.setFontScalingFactor(1.5);
    QApplication::processEvents();
    for (const QWidget* const editor : editors) {
        EXPECT_EQ(editor->font().pixelSize(), 30) << editor->metaObject()->className();
    }
    for (const QWidget* const text : QVector<const QWidget*>{
             line.innerEdit(), rich.innerEdit(), plain.innerEdit(), combo.lineEdit(), number.lineEdit()})
        EXPECT_EQ(QFontInfo(text->font()).pixelSize(), 30) << text->parentWidget()->metaObject()->className();
    // The field inside the spin box has to grow with the font, or the digits would be cut.
    EXPECT_GE(number.lineEdit()->height(), number.lineEdit()->fontMetrics().height());
}

TEST_F(InnerWidgetTest, NumberFieldsAreAsHighAsOthersInEveryFont)
{
    for (const auto size : {NuvoThemeSupports::ST_Large, NuvoThemeSupports::ST_Small}) {
        NuvoComboBox box(nullptr, size);
        NuvoIntegerSpinBox field(nullptr, true, size);
        field.setRange(0, 9);
        for (const int pixels : {14, 18, 28}) {
            QFont font = window.font();
            font.setPixelSize(pixels);
            box.setFont(font);
            field.setFont(font);
            EXPECT_NEAR(field.sizeHint().height(), box.sizeHint().height(), 1) << size << ' ' << pixels;
        }
    }
}

TEST_F(InnerWidgetTest, TheUsersTextSizeAppliesToAllPartsAndStaysWithANewSkin)
{
    // Makes Qt wrap the application's style in its style sheet style, so the sizes must also
    // arrive under that one.
    qApp->setStyleSheet("QDial { color: red }");
    line.setPrefixText("To:");
    const auto* const prefix = line.findChild<NuvoLabel*>();
    NuvoSliderGroup slider;
    const NuvoLineEditor* const value = slider.addValueEditor();
    slider.show();
    const QVector<const QWidget*> texts = {line.innerEdit(), rich.innerEdit(), plain.innerEdit(),
                                           combo.lineEdit(), number.lineEdit()};
    // Reads the fonts anew at every call, so waitFor() can repeat it until the change has arrived.
    // With a factor of 2, a text of 12 pixels just reaches the 24.
    const auto areLarge = [&texts] {
        return std::all_of(texts.begin(), texts.end(),
                           [](const QWidget* text) { return QFontInfo(text->font()).pixelSize() >= 24; });
    };
    skin.setFontScalingFactor(2);
    EXPECT_TRUE(waitFor(areLarge));
    EXPECT_EQ(prefix->font().pixelSize(), line.font().pixelSize());
    EXPECT_GT(value->innerEdit()->width(), value->fontMetrics().horizontalAdvance("100%"));
    // Loading another skin must not set the factor back to 1.
    for (const char* const name : {"2018white_dark", "2018white"}) {
        EXPECT_TRUE(skin.switchSkin(name, false));
        QCoreApplication::processEvents();
        EXPECT_TRUE(areLarge()) << name;
    }
}

TEST_F(InnerWidgetTest, SuggestionsAreAtTheEdgeOfTheField)
{
    QCompleter names(QStringList{"Report", "Reply"});
    line.setCompleter(&names);
    for (const bool isAtBottom : {false, true}) {
        // Leaves about 60 pixels between the top of the window and the end of the screen, too few
        // for the list below the field, so it has to open above.
        if (isAtBottom)
            window.move(0, window.screen()->availableGeometry().bottom() - 60);
        line.clear();
        line.setFocus();
        support::type(line.innerEdit(), "R");
        ASSERT_TRUE(names.popup()->isVisible());
        const QRect list = names.popup()->geometry();
        // The list is a window of its own with a geometry in screen coordinates, so the field is
        // mapped to these too.
        const QRect field(line.mapToGlobal(QPoint()), line.size());
        EXPECT_EQ(list.left(), field.left());
        EXPECT_EQ(list.width(), field.width());
        // QRect::bottom() is the last row of pixels inside. If the field starts at 100, a list
        // that touches it from above ends at 99.
        if (isAtBottom)
            EXPECT_EQ(list.bottom() + 1, field.top());
        else
            EXPECT_EQ(list.top(), field.bottom() + 1);
        names.popup()->hide();
    }
}

TEST_F(InnerWidgetTest, TheSpaceAroundTheTextBelongsToIt)
{
    line.setText("some words");
    rich.setPlainText("some words");
    plain.setPlainText("some words");
    combo.setEditText("some words");
    number.setValue(42);
    // Presses in the upper left corner, outside the text, and releases near the lower edge. The
    // events go to the outer editor, which has to turn them into a selection from the first letter
    // to the last.
    const auto drag = [](QWidget& editor) {
        const QPoint end(editor.width() * 3 / 4, editor.height() - 2);
        support::sendMouse(&editor, QEvent::MouseButtonPress, QPoint(2, 2));
        support::sendMouse(&editor, QEvent::MouseMove, end);
        support::sendMouse(&editor, QEvent::MouseButtonRelease, end);
    };
    drag(line);
    EXPECT_EQ(line.selectedText(), "some words");
    drag(rich);
    EXPECT_EQ(rich.textCursor().selectedText(), "some words");
    drag(plain);
    EXPECT_EQ(plain.textCursor().selectedText(), "some words");
    drag(combo);
    EXPECT_EQ(combo.lineEdit()->selectedText(), "some words");
    drag(number);
    EXPECT_EQ(number.lineEdit()->selectedText(), QLocale().toString(42));
}

// Qt offers a press that a widget ignores to its parent. An editor that passed it on by itself as
// well would make the window count 2.
TEST_F(InnerWidgetTest, APressBesideTheTextReachesTheWindowOnce)
{
    struct Presses : public QObject
    {
        bool eventFilter(QObject*, QEvent* event) override
        {
            count += event->type() == QEvent::MouseButtonPress;
            return false;
        }
        int count = 0;
    } presses;
    window.installEventFilter(&presses);
    for (QWidget* const editor : std::initializer_list<QWidget*>{&rich, &plain}) { // others accept it
        presses.count = 0;
        support::click(editor, QPoint(2, 2), Qt::RightButton);
        EXPECT_EQ(presses.count, 1);
    }
}

TEST_F(InnerWidgetTest, AProgramsOwnContextMenuReplacesTheUsualOne)
{
    // Has the order of the editors. The long texts are represented by their viewports, which
    // receive such events, and the null pointer leaves out the combo box.
    QWidget* const fields[] = {line.innerEdit(), rich.innerEdit()->viewport(), plain.innerEdit()->viewport(),
                               nullptr, number.lineEdit()};
    for (int i = 0; i < editors.size(); ++i) {
        QWidget* const field = fields[i];
        if (!field)
            continue;
        QWidget& editor = *editors.at(i);
        const QPoint position = field->rect().center();
        QVector<QPoint> asked;
        QObject::connect(&editor, &QWidget::customContextMenuRequested,
                         [&asked](const QPoint& position) { asked << position; });
        const auto openMenu = [&](Qt::ContextMenuPolicy policy) {
            editor.setContextMenuPolicy(policy);
            QContextMenuEvent event(QContextMenuEvent::Mouse, position, field->mapToGlobal(position));
            QApplication::sendEvent(field, &event);
            return QApplication::activePopupWidget() != nullptr;
        };
        EXPECT_FALSE(openMenu(Qt::CustomContextMenu)) << editor.metaObject()->className();
        // In a long text, the position is one in the viewport, as cursorForPosition() expects it.
        const bool isLong = qobject_cast<const NuvoAbstractTextEditor*>(&editor);
        // Comparing the whole list also proves that the signal came exactly once.
        EXPECT_EQ(asked, QVector<QPoint>{isLong ? position : field->mapTo(&editor, position)});
        EXPECT_FALSE(openMenu(Qt::NoContextMenu));
        editor.setEnabled(false);
        EXPECT_FALSE(openMenu(Qt::DefaultContextMenu));
        editor.setEnabled(true);
        EXPECT_TRUE(openMenu(Qt::DefaultContextMenu));
        // The next round would otherwise find this menu still open and take it for a new one.
        QApplication::activePopupWidget()->close();
    }
}

template<typename Editor>
class TextWidgetTest : public support::GuiTest
{
protected:
    support::ShippedSkin skin;
    QWidget window;
};
using TextEditors = ::testing::Types<NuvoRichTextEditor, NuvoPlainTextEditor>;
// Runs each test below once for each of the two types. As the base class depends on the type, the
// tests must reach its members through this->.
TYPED_TEST_SUITE(TextWidgetTest, TextEditors);

TYPED_TEST(TextWidgetTest, TheFirstLetterMakesItModifiedAndUndoable)
{
    TypeParam editor;
    EXPECT_FALSE(editor.document()->isModified());
    EXPECT_FALSE(editor.document()->isUndoAvailable());
    QStringList reports;
    QObject::connect(&editor, &TypeParam::undoAvailable,
                     [&reports](bool available) { reports << QString("undo %1").arg(available); });
    QObject::connect(editor.document(), &QTextDocument::modificationChanged,
                     [&reports](bool modified) { reports << QString("modified %1").arg(modified); });
    support::type(editor.innerEdit(), "a");
    EXPECT_THAT(reports, ::testing::UnorderedElementsAre("undo 1", "modified 1"));
    // Another look changes the margin of the text.
    editor.themeSupports()->setUseQtStyle(true);
    EXPECT_TRUE(editor.document()->isModified());
}

// Children are deleted in the order in which they were added, so the document goes before the
// editor that still shows it and has the focus. The test passes if deleting the pane doesn't
// crash.
TYPED_TEST(TextWidgetTest, ItsDocumentMayBeDeletedFirst)
{
    auto* const pane = new QWidget(&this->window);
    auto* const document = new QTextDocument(pane);
    // A plain text editor accepts only a document with this layout.
    if (std::is_same_v<TypeParam, NuvoPlainTextEditor>)
        document->setDocumentLayout(new QPlainTextDocumentLayout(document));
    auto* const editor = new TypeParam(pane);
    editor->setDocument(document);
    this->window.show();
    QApplication::setActiveWindow(&this->window);
    editor->setFocus();
    EXPECT_TRUE(editor->hasFocus());
    delete pane;
}

TYPED_TEST(TextWidgetTest, ZoomsPointByPoint)
{
    TypeParam editor(&this->window);
    const double size = editor.innerEdit()->font().pointSizeF();
    // pointSizeF() is -1 for a font whose size was set in pixels, and adding points to that would
    // mean nothing.
    EXPECT_GT(size, 5);
    editor.zoomIn(2);
    EXPECT_EQ(editor.innerEdit()->font().pointSizeF(), size + 2);
}

// Lines are laid out only when they are needed, so the range grows while the text scrolls.
TEST_F(InnerWidgetTest, ALogScrollsToItsLastLine)
{
    const QString line = QString("a line that is wrapped ").repeated(10) + '\n';
    plain.textCursor().insertText(line.repeated(500));
    QScrollBar* const bar = plain.verticalScrollBar();
    bar->setValue(bar->maximum());
    // Reads the maximum again, since scrolling may have raised it; the value must have gone along.
    EXPECT_EQ(bar->value(), bar->maximum());
}

} // namespace
