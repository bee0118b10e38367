/*
 * Drives a slider group with synthetic focus, key and mouse events and checks that the slider and
 * the displays around it agree on one value. Each test starts from the fixture's group with a
 * maximum of 1000, adds the displays it needs, changes the value from one side and reads it on
 * another. The edits counter tells changes by the user from calls of setValue(), which must not
 * raise it.
 */
#include "ui/editors/NuvoSliderGroup.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoSlider.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/popups/NuvoPopupWidget.h"

#include <QIntValidator>

namespace {

class SliderGroupTest : public support::GuiTest
{
protected:
    SliderGroupTest()
    {
        QApplication::setStyle(new NuvoStyle);
        group.setMaximum(1000);
        QObject::connect(&group, &NuvoSliderGroup::valueEdited, [this] { ++edits; });
    }

    // The event goes straight to the inner edit and is handled before sendEvent() returns, so no
    // active window is needed and the event can live on the stack.
    static void send(NuvoLineEditor* editor, QEvent::Type type)
    {
        QFocusEvent event(type, Qt::TabFocusReason);
        QApplication::sendEvent(editor->innerEdit(), &event);
    }
    // Enters the editor by Tab, types the text and leaves the editor.
    static void enter(NuvoLineEditor* editor, const QString& text)
    {
        send(editor, QEvent::FocusIn);
        // With everything selected, the typed text replaces the old one. An empty string types
        // nothing and leaves the old text in place.
        editor->selectAll();
        support::type(editor->innerEdit(), text);
        send(editor, QEvent::FocusOut);
    }

    NuvoSliderGroup group;
    int edits = 0;
};

TEST_F(SliderGroupTest, OnlyATextThatTheUserChangedIsApplied)
{
    NuvoLineEditor* const editor = group.addValueEditor();
    group.setValue(333);
    EXPECT_EQ(editor->text(), "33%");
    // 333 of 1000 shows as 33%. Applying that text on leaving would turn the value into 330, so an
    // untouched text must be ignored.
    enter(editor, QString());
    EXPECT_EQ(group.value(), 333);
    EXPECT_EQ(edits, 0);
    int moves = 0;
    QObject::connect(group.findChild<NuvoSlider*>(), &QAbstractSlider::actionTriggered, [&] { ++moves; });
    enter(editor, "50");
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(group.value(), 500);
    EXPECT_EQ(editor->text(), "50%");
    enter(editor, "150");
    EXPECT_EQ(group.value(), 150);
    EXPECT_EQ(edits, 2);
    // Clearing is a change, unlike typing nothing, so the empty text is applied as 0.
    send(editor, QEvent::FocusIn);
    editor->clear();
    send(editor, QEvent::FocusOut);
    EXPECT_EQ(group.value(), 0);
    EXPECT_EQ(editor->text(), "0%");
}

TEST_F(SliderGroupTest, ItMayBeDeletedWhileSomebodyTypes)
{
    auto slider = std::make_unique<NuvoSliderGroup>();
    NuvoLineEditor* const editor = slider->addValueEditor();
    slider->show();
    QApplication::setActiveWindow(slider.get());
    editor->innerEdit()->setFocus();
    editor->innerEdit()->setText("50");
    EXPECT_TRUE(editor->innerEdit()->hasFocus());
    // The inner edit has the focus at this point, so the group goes away in the middle of an
    // entry. Nothing is expected afterwards: the destruction only has to run through.
    slider.reset();
}

TEST_F(SliderGroupTest, PlainValuesAreOfTheSlidersRange)
{
    group.setMinimum(100);
    NuvoLineEditor* const editor = group.addValueEditor(NuvoSliderGroup::ShowValue);
    enter(editor, "750");
    EXPECT_EQ(group.value(), 750);
    // 20 lies below the minimum, so the value stops at 100 and the text is corrected with it.
    enter(editor, "20");
    EXPECT_EQ(group.value(), 100);
    EXPECT_EQ(editor->text(), "100");
    // The editor was made under a maximum of 1000; it must follow the new one, or 4321 couldn't be
    // entered.
    group.setMaximum(5000);
    enter(editor, "4321");
    EXPECT_EQ(group.value(), 4321);
    QLocale::setDefault(QLocale::Persian);
    enter(editor, "\u06F7\u06F5\u06F0");
    EXPECT_EQ(group.value(), 750);
}

TEST_F(SliderGroupTest, WhatTheCallerMadeStaysTheCallers)
{
    NuvoLineEditor* const editor = group.addValueEditor();
    QIntValidator validator(0, 50);
    editor->setValidator(&validator);
    group.setMaximum(500);
    EXPECT_EQ(editor->validator(), &validator);
    {
        // The box dies at the end of this block. The group must forget it by then, or the later
        // setValue() would reach a destroyed object.
        NuvoIntegerSpinBox box;
        group.setSpinBox(&box);
    }
    EXPECT_EQ(group.getValueSpinBox(), nullptr);
    group.setValue(100);
    EXPECT_EQ(group.value(), 100);
}

TEST_F(SliderGroupTest, AllDisplaysFollow)
{
    NuvoSpinEditor* const first = group.addValueSpinBox();
    // A QPointer turns null when its object is deleted, which shows that adding a second spin box
    // destroys the first.
    const QPointer<NuvoSpinEditor> old = first;
    auto* const box = static_cast<NuvoIntegerSpinBox*>(group.addValueSpinBox());
    EXPECT_FALSE(old);
    NuvoLabel* const label = group.addValueLabel(NuvoSliderGroup::ShowValue);
    box->setSuffix("px");
    EXPECT_EQ(box->maximum(), 1000);
    group.setValue(400);
    EXPECT_EQ(box->value(), 400);
    EXPECT_EQ(label->text(), "400");
    EXPECT_EQ(edits, 0);
    support::press(box, Qt::Key_Up);
    EXPECT_EQ(group.value(), 401);
    EXPECT_EQ(edits, 1);
    group.addValueMinusButton()->click();
    EXPECT_EQ(box->value(), 400);
}

TEST_F(SliderGroupTest, PlacesAreTheEndsOfTheSlider)
{
    NuvoLabel* const label = group.addValueLabel(NuvoSliderGroup::ShowValue, NuvoSliderGroup::AtMinimum);
    NuvoLineEditor* const editor = group.addValueEditor();
    group.resize(400, 40);
    group.show();
    EXPECT_LT(label->x(), group.getValueSlider()->x());
    EXPECT_GT(editor->x(), group.getValueSlider()->x());
}

TEST_F(SliderGroupTest, ABubbleShowsTheValueWhileItIsDragged)
{
    group.setShowToolTip(true);
    group.resize(400, 40);
    group.show();
    // A quarter of the range puts the handle left of the slider's middle, and the popup's x offset
    // is expected to be negative accordingly.
    group.setValue(250);
    NuvoSlider* const slider = group.getValueSlider();
    support::sendMouse(slider, QEvent::MouseButtonPress, slider->handleGeometry().center());
    ASSERT_TRUE(group.getValuePopup()->isVisible());
    EXPECT_EQ(group.getValuePopup()->popupDirection(), NuvoPopupWidget::PD_ToTop);
    EXPECT_LT(group.getValuePopup()->anchorOffset().x(), 0);
    support::sendMouse(slider, QEvent::MouseButtonRelease, slider->handleGeometry().center());
}

} // namespace
