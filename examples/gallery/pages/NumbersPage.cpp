/*
 * Builds two forms from one table of number fields, and groups of horizontal and vertical sliders.
 * The form function goes through the table and calls each entry's creation function with the
 * wanted size, so both forms have the same fields in the same order. The functions number and
 * slider do the common setup, and their callers refine the widget that they return. A new entry in
 * the table therefore appears in both forms.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoSlider.h"
#include "ui/editors/NuvoDoubleSpinBox.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSliderGroup.h"

#include <QFormLayout>
#include <QGridLayout>

// Shows fields for numbers, and sliders with their values.

namespace {

// Pairs a label with the function that creates its field. A plain function pointer is enough,
// because the lambdas in the table capture nothing. An ampersand in the label marks the shortcut
// key that moves the focus to the field.
struct Field
{
    const char* label;
    QWidget* (*create)(NuvoThemeSupports::SizeType size);
};

NuvoIntegerSpinBox* number(NuvoThemeSupports::SizeType size, NuvoSpinEditor::SymbolButtonPos position,
                           int value)
{
    auto* box = new NuvoIntegerSpinBox(nullptr, true, size);
    box->setSymbolButtonPos(position);
    box->setInitialValue(value);
    return box;
}

using Size = NuvoThemeSupports::SizeType;

// The lambdas state QWidget* as their return type. Without it, they would return the type of the
// spin box and wouldn't convert to the pointer in Field.
const Field Fields[] = {
    {"&Copies", [](Size size) -> QWidget* { return number(size, NuvoSpinEditor::Pos_UpDown, 2); }},
    {"&Margin",
     [](Size size) -> QWidget* {
         auto* box = new NuvoDoubleSpinBox(nullptr, true, size);
         box->setInitialValue(2.54);
         box->setSuffix("cm");
         return box;
     }},
    {"&Price",
     [](Size size) -> QWidget* {
         auto* box = new NuvoDoubleSpinBox(nullptr, true, size);
         // The range comes before the value, so that 1234.5 lies within it when it is set.
         box->setRange(0, 100000);
         box->setGroupSeparatorShown(true);
         box->setPrefix("EUR ");
         box->setInitialValue(1234.5);
         return box;
     }},
    {"&Side by side", [](Size size) -> QWidget* { return number(size, NuvoSpinEditor::Pos_Right, 10); }},
    {"&At both ends",
     [](Size size) -> QWidget* {
         auto* box = number(size, NuvoSpinEditor::Pos_LeftRight, 100);
         box->setButtonSymbols(QAbstractSpinBox::PlusMinus);
         box->setReverseSymbolButtonPos(true);
         box->setRange(10, 500);
         // The value was already set by number, but before this field had its range. It is set
         // again now that 10 to 500 applies.
         box->setInitialValue(100);
         box->setSuffix("%");
         return box;
     }},
    {"&Hexadecimal",
     [](Size size) -> QWidget* {
         auto* box = number(size, NuvoSpinEditor::Pos_UpDown, 0);
         box->setRange(0, 255);
         box->setDisplayIntegerBase(16);
         // 0xC4 is 12 * 16 + 4 = 196, which is within the range up to 255. With base 16, the field
         // shows it as C4 instead of 196.
         box->setInitialValue(0xC4);
         return box;
     }},
    {"At the &end",
     [](Size size) -> QWidget* {
         auto* box = number(size, NuvoSpinEditor::Pos_UpDown, 0);
         // Qt's spin boxes show the special text instead of the number while the value is the
         // minimum. The field starts at 0 for that reason.
         box->setSpecialValueText("Automatic");
         box->setDisableOnBound(true);
         return box;
     }},
    {"&Warning",
     [](Size size) -> QWidget* {
         auto* box = number(size, NuvoSpinEditor::Pos_UpDown, 99);
         box->setWarningStyle(true);
         return box;
     }},
    {"Disabled", [](Size size) -> QWidget* { return disabled(number(size, NuvoSpinEditor::Pos_UpDown, 7)); }},
};

QWidget* form(const QString& title, Size size)
{
    auto* box = new Group(title);
    auto* layout = new QFormLayout(box);
    layout->setVerticalSpacing(scaled(6));
    layout->setLabelAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    for (const Field& field : Fields)
        layout->addRow(field.label, field.create(size));
    // Runs after the rows are added, because the labels don't exist before.
    if (size == NuvoThemeSupports::ST_Small)
        shrinkLabels(layout);
    return box;
}

// Creates a slider without buttons, labels or editors, which the callers add as needed. The name
// goes to the slider inside the group, not to the group itself.
NuvoSliderGroup* slider(const QString& name, int value, Qt::Orientation orientation = Qt::Horizontal)
{
    auto* group = new NuvoSliderGroup(nullptr, orientation);
    named(name, group->getValueSlider());
    // Set before the value, so that values such as 150 are within the range.
    group->setMaximum(200);
    // Keeps an upright slider long enough to be dragged when the layout is tight.
    if (orientation == Qt::Vertical)
        group->setMinimumHeight(scaled(180));
    group->setValue(value);
    return group;
}

QWidget* sliders()
{
    auto* zoom = slider("Zoom", 120);
    zoom->addValueMinusButton();
    zoom->addValuePlusButton();
    zoom->addValueLabel();
    zoom->setShowToolTip(true);
    auto* opacity = slider("Opacity", 60);
    named("Opacity in percent", opacity->addValueEditor());
    auto* size = slider("Size", 48);
    named("Size in pixels", size->addValueSpinBox());
    auto* plain = slider("Distance", 140);
    // The label and the editor are both asked for the value itself, as this distance is in pixels.
    // The editor for the opacity uses the default instead and is named as a percentage.
    plain->addValueLabel(NuvoSliderGroup::ShowValue, NuvoSliderGroup::AtMinimum);
    named("Distance in pixels", plain->addValueEditor(NuvoSliderGroup::ShowValue));
    return group("Sliders", {zoom, opacity, size, plain});
}

QWidget* uprightSliders()
{
    auto* volume = slider("Volume", 150, Qt::Vertical);
    volume->addValueMinusButton();
    volume->addValuePlusButton();
    volume->addValueLabel();
    auto* treble = slider("Treble", 80, Qt::Vertical);
    named("Treble in percent", treble->addValueEditor());
    // The orientation places the upright sliders side by side.
    return group("Vertical", {volume, treble}, Qt::Horizontal);
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(form("In forms", NuvoThemeSupports::ST_Large), 0, 0);
    layout->addWidget(form("In panes", NuvoThemeSupports::ST_Small), 0, 1);
    layout->addWidget(sliders(), 1, 0);
    layout->addWidget(uprightSliders(), 1, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(2, 1);
    return page;
}

const Page page(PageGroup::Editors, "numbers", "Numbers",
                "Fields for numbers, and sliders that show their value",
                "NuvoIntegerSpinBox, NuvoDoubleSpinBox, NuvoSliderGroup", createPage);

} // namespace
