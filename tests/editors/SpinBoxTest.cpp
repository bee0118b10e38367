/*
 * Checks the integer and double spin boxes: what they accept as text, when they report a value,
 * how they correct and format it, and how their buttons and accessibility interface behave. Most
 * tests set up a box of their own, act on it by keys, clicks or setters, and then compare its
 * value with its text, since the two must stay in step. The fixture fixes the style and the locale
 * first, because accepted separators and button places depend on them.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoDoubleSpinBox.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAccessible>
#include <QStyleOption>

namespace {

using support::press;
using support::type;

class SpinBoxTest : public support::GuiTest
{
protected:
    SpinBoxTest()
    {
        QApplication::setStyle(new NuvoStyle);
        // In this locale the comma groups thousands and the point starts the decimals, which the
        // judged texts rely on.
        QLocale::setDefault(QLocale(QLocale::English, QLocale::UnitedStates));
    }

    // Records each string that the box reports, and each number after a "=".
    template<typename Box>
    static QStringList& record(Box& box, QStringList& reports)
    {
        // The text overload is recorded as it is and the number overload with "=", so one list
        // shows both the count and the order of the signals. The list is captured by reference and
        // must outlive the last report.
        QObject::connect(&box, qOverload<const QString&>(&NuvoSpinEditor::valueChanged),
                         [&reports](const QString& text) { reports << text; });
        using Number = decltype(box.value());
        QObject::connect(&box, qOverload<Number>(&Box::valueChanged),
                         [&reports](Number value) { reports << '=' + QString::number(value); });
        return reports;
    }
    // The text is taken by value because validate() wants a string and a cursor that it may
    // change.
    template<typename Box>
    static QValidator::State judge(const Box& box, QString text)
    {
        int cursor = 0;
        return box.validate(text, cursor);
    }
};

TEST_F(SpinBoxTest, ReportsEachChangeOnce)
{
    NuvoIntegerSpinBox box;
    QStringList reports;
    record(box, reports);
    EXPECT_EQ(box.cleanText(), "0");
    box.selectAll();
    // Each key is a change of its own: "4" gives the value 4, then "42" gives 42, and either is
    // reported once as text and once as number.
    type(&box, "42");
    EXPECT_EQ(reports, QStringList({"4", "=4", "42", "=42"}));
    reports.clear();
    press(&box, Qt::Key_Up);
    EXPECT_EQ(reports, QStringList({"43", "=43"}));
    reports.clear();
    // 500 is cut to the maximum of 99, and the reports carry the cut value. Setting 99 again
    // changes nothing and must stay silent.
    box.setValue(500);
    EXPECT_EQ(reports, QStringList({"99", "=99"}));
    reports.clear();
    box.setValue(99);
    EXPECT_TRUE(reports.isEmpty());

    // Typed text is applied later, and then corrected.
    box.setKeyboardTracking(false);
    box.selectAll();
    type(&box, "007");
    EXPECT_EQ(box.value(), 99);
    EXPECT_TRUE(reports.isEmpty());
    // Return applies the pending text: "007" becomes 7, and the reports show the corrected form,
    // without the zeros.
    press(&box, Qt::Key_Return);
    EXPECT_EQ(reports, QStringList({"7", "=7"}));
}

TEST_F(SpinBoxTest, JudgesWhatIsTyped)
{
    constexpr auto Good = QValidator::Acceptable;
    constexpr auto Half = QValidator::Intermediate;
    constexpr auto Bad = QValidator::Invalid;
    NuvoIntegerSpinBox whole;
    // Half marks a text that further typing can still complete. With 10 to 99, "5" may become 50;
    // with 0 to 99, "100" can only grow further out of range. A lone "-" is a start only if the
    // minimum is negative.
    const struct
    {
        int minimum, maximum;
        const char* text;
        QValidator::State state;
    } numbers[] = {
        {0, 99, "12", Good},      {0, 99, "100", Bad},    {0, 99, "", Half},  {10, 99, "5", Half},
        {-10, 10, "-", Half},     {-10, 10, "+", Half},   {0, 10, "-", Bad},  {0, 10, "-1", Bad},
        {0, 5000, "1,234", Good}, {0, 5000, "1,,2", Bad}, {0, 99, "1x", Bad},
    };
    for (const auto& test : numbers) {
        whole.setRange(test.minimum, test.maximum);
        EXPECT_EQ(judge(whole, test.text), test.state) << test.text << " up to " << test.maximum;
    }
    NuvoDoubleSpinBox decimal;
    decimal.setRange(-5, 50);
    const std::pair<const char*, QValidator::State> texts[] = {{"1.23", Good}, {"1.234", Bad}, {".", Half},
                                                               {"-.", Half},   {"1..2", Good}, {"1,2", Bad},
                                                               {"", Half},     {"nan", Bad}};
    for (const auto& [text, state] : texts)
        EXPECT_EQ(judge(decimal, text), state) << text;
    decimal.setValue(1.5);
    // Not a number can't be put into a range, so the box keeps its old value.
    decimal.setValue(qQNaN());
    EXPECT_EQ(decimal.value(), 1.5);
}

TEST_F(SpinBoxTest, TextThatIsNoNumberGivesWayToOne)
{
    NuvoIntegerSpinBox box;
    box.setRange(10, 99);
    box.setValue(50);
    // "5" is below the minimum of 10 and can't stand. The previous value gives 50, the nearest
    // gives 10. The first mode must come first, as it leaves 50 in place for the second round.
    for (const auto mode :
         {QAbstractSpinBox::CorrectToPreviousValue, QAbstractSpinBox::CorrectToNearestValue}) {
        box.setCorrectionMode(mode);
        box.selectAll();
        type(&box, "5");
        box.interpretText();
        EXPECT_EQ(box.value(), mode == QAbstractSpinBox::CorrectToNearestValue ? 10 : 50);
        EXPECT_EQ(box.cleanText(), QString::number(box.value()));
    }
    box.setAllowEmpty(true);
    box.clear();
    box.interpretText();
    EXPECT_EQ(box.cleanText(), "");
    // The empty text hides the value but doesn't reset it: it is still 10 from the last round, so
    // one step up gives 11.
    press(&box, Qt::Key_Up);
    EXPECT_EQ(box.cleanText(), "11");
}

TEST_F(SpinBoxTest, AnotherBaseShowsTheSameNumber)
{
    NuvoIntegerSpinBox box;
    box.setRange(-255, 255);
    box.setValue(12);
    box.setDisplayIntegerBase(16);
    EXPECT_EQ(box.cleanText(), "c");
    // Reads the shown text back. If "c" weren't parsed in base 16 too, the value 12 would be lost
    // here.
    box.interpretText();
    EXPECT_EQ(box.value(), 12);
    box.setValue(-255);
    EXPECT_EQ(box.cleanText(), "-ff");
    // Number conversion in Qt knows the bases 2 to 36, so 40 falls back to 10.
    box.setDisplayIntegerBase(40);
    EXPECT_EQ(box.displayIntegerBase(), 10);
}

TEST_F(SpinBoxTest, KeepsAsManyDecimalsAsItShows)
{
    NuvoDoubleSpinBox box;
    EXPECT_EQ(box.cleanText(), "0.00");
    box.setValue(3.14159);
    EXPECT_EQ(box.value(), 3.14);
    // The value was rounded to 3.14 when it was set, so more decimals add zeros and don't bring
    // back 3.14159.
    box.setDecimals(4);
    EXPECT_EQ(box.cleanText(), "3.1400");
    box.setRange(0, 99.999);
    // The maximum is rounded to the decimals: 99.999 gives 100.0 with two. With three it is 99.999
    // again, so the box must keep the bound as it was given and not the rounded one.
    for (const auto& [decimals, maximum] : {std::pair(2, 100.0), std::pair(3, 99.999)}) {
        box.setDecimals(decimals);
        EXPECT_EQ(box.maximum(), maximum);
    }
}

TEST_F(SpinBoxTest, SpecialTextPrefixAndUndo)
{
    NuvoIntegerSpinBox box;
    box.setPrefix("No. ");
    box.setSuffix("pages");
    box.setSpecialValueText("All");
    // The value is at its minimum of 0, where the special text replaces number and prefix. The
    // suffix is never expected in the line edit's text, only from suffix().
    EXPECT_EQ(box.lineEdit()->text(), "All");
    press(&box, Qt::Key_Up);
    EXPECT_EQ(box.lineEdit()->text(), "No. 1");
    box.setValue(25);
    EXPECT_EQ(box.lineEdit()->text(), "No. 25");
    // Setting a value is a step in the line edit's undo history, and undoing the text must take
    // the value back with it, from 25 to 1.
    box.lineEdit()->undo();
    EXPECT_EQ(box.value(), 1);
    box.setValue(0);
    EXPECT_EQ(box.lineEdit()->text(), "All");
    EXPECT_EQ(box.suffix(), "pages");
}

TEST_F(SpinBoxTest, ButtonsStepInEveryLayoutAndDirection)
{
    for (const auto position :
         {NuvoSpinEditor::Pos_Right, NuvoSpinEditor::Pos_UpDown, NuvoSpinEditor::Pos_LeftRight})
        for (const auto direction : {Qt::LeftToRight, Qt::RightToLeft})
            for (const bool isReversed : {false, true}) {
                // Names the combination in a failure message, as twelve of them run through the
                // same expectations.
                SCOPED_TRACE(testing::Message() << position << direction << isReversed);
                NuvoIntegerSpinBox box;
                box.setSymbolButtonPos(position);
                box.setLayoutDirection(direction);
                box.setReverseSymbolButtonPos(isReversed);
                box.setDisableOnBound(true);
                box.resize(160, 32);
                box.show();
                QStringList presses;
                QObject::connect(&box, &NuvoSpinEditor::mousePressed,
                                 [&presses](bool up) { presses << (up ? "up" : "down"); });
                const auto click = [&box](QStyle::SubControl button) {
                    support::click(&box, box.styledAdjustedRect(QRect(), button).center());
                };
                const QRect up = box.styledAdjustedRect(QRect(), QStyle::SC_SpinBoxUp);
                const QRect down = box.styledAdjustedRect(QRect(), QStyle::SC_SpinBoxDown);
                const QRect text = box.styledAdjustedRect(QRect(), QStyle::SC_SpinBoxEditField);
                EXPECT_TRUE(box.rect().contains(up | down | text));
                EXPECT_FALSE(up.intersects(down) || up.intersects(text) || down.intersects(text));
                if (position != NuvoSpinEditor::Pos_UpDown) {
                    // Reversing and right-to-left each swap the buttons, and both together cancel
                    // out. Neither or both leaves up on the left; exactly one puts it on the
                    // right. Stacked buttons are left out, since their x says nothing.
                    EXPECT_EQ(up.x() < down.x(), isReversed == (direction == Qt::RightToLeft));
                }
                // The box stands at its minimum and disables buttons at a bound, so this click
                // must not even be reported. The next three lead from 0 over 1 and 2 back to 1.
                click(QStyle::SC_SpinBoxDown);
                EXPECT_TRUE(presses.isEmpty());
                click(QStyle::SC_SpinBoxUp);
                click(QStyle::SC_SpinBoxUp);
                click(QStyle::SC_SpinBoxDown);
                EXPECT_EQ(box.value(), 1);
                EXPECT_EQ(presses, QStringList({"up", "up", "down"}));
            }
}

TEST_F(SpinBoxTest, ButtonsOfQtsStyleArePressedUpToTheirEdges)
{
    NuvoIntegerSpinBox box;
    box.getThemeSupports()->setUseQtStyle(true);
    box.setReverseSymbolButtonPos(true); // the style doesn't know it
    box.resize(160, 32);
    box.show();
    QStringList presses;
    QObject::connect(&box, &NuvoSpinEditor::mousePressed,
                     [&presses](bool up) { presses << (up ? "up" : "down"); });
    QStyleOptionSpinBox option;
    option.initFrom(&box);
    // initFrom() fills in what all widgets share, such as rectangle and direction, but not the
    // frame, which shifts the button rectangles.
    option.frame = box.hasFrame();
    for (const auto button : {QStyle::SC_SpinBoxUp, QStyle::SC_SpinBoxDown}) {
        const QRect place = box.style()->subControlRect(QStyle::CC_SpinBox, &option, button, &box);
        // Both corners belong to a QRect, so these are the outermost pixels of the button. The box
        // must go by the style's places, although its own reversed order says otherwise.
        support::click(&box, place.topLeft());
        support::click(&box, place.bottomRight());
    }
    EXPECT_EQ(presses, QStringList({"up", "up", "down", "down"}));
    EXPECT_EQ(box.value(), 0);
}

TEST_F(SpinBoxTest, AScreenReaderHearsTheValue)
{
    NuvoIntegerSpinBox box;
    box.setValue(5);
    auto* const heard = QAccessible::queryAccessibleInterface(&box);
    EXPECT_EQ(heard->role(), QAccessible::SpinBox);
    // An assertion ends the test here, because the next lines use the pointer.
    ASSERT_TRUE(heard->valueInterface());
    EXPECT_EQ(heard->valueInterface()->currentValue().toInt(), 5);
    EXPECT_EQ(heard->valueInterface()->maximumValue().toInt(), 99);
    box.setSuffix("cm");
    EXPECT_EQ(heard->text(QAccessible::Description), "cm");
}

} // namespace
