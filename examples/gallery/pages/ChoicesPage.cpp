#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoRadioButton.h"
#include "ui/draw/DesignPixels.h"

#include <QButtonGroup>
#include <QGridLayout>

// Shows check boxes, radio buttons and labels.

namespace {

constexpr char LongText[] =
    "Everything that is typed here is saved as you type, also while the network is away, "
    "and sent to the others as soon as it is back.";

NuvoCheckBox* checkBox(const QString& text, Qt::CheckState state = Qt::Unchecked,
                       NuvoThemeSupports::SizeType size = NuvoThemeSupports::ST_Large)
{
    auto* box = new NuvoCheckBox(nullptr, size);
    box->setText(text);
    box->setTristate(state == Qt::PartiallyChecked);
    box->setCheckState(state);
    return box;
}

QWidget* checkBoxes()
{
    auto* plain = checkBox("Checked, without color", Qt::Checked);
    plain->setHighlightCheckEnabled(false);
    auto* right = checkBox("Box on the right", Qt::Checked);
    right->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    auto* narrow = checkBox("More text than there is room for");
    narrow->setFixedWidth(scaled(140));
    auto* bare = checkBox(QString(), Qt::Checked);
    bare->setAccessibleName("Without text");
    bare->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    return group("Check boxes",
                 {checkBox("&Unchecked"), checkBox("&Checked", Qt::Checked),
                  checkBox("&Partly checked", Qt::PartiallyChecked), plain, disabled(checkBox("Disabled")),
                  disabled(checkBox("Disabled, checked", Qt::Checked)), right, narrow,
                  checkBox("Small", Qt::Checked, NuvoThemeSupports::ST_Small), bare});
}

NuvoRadioButton* radioButton(const QString& text, bool chosen = false)
{
    auto* button = new NuvoRadioButton(text);
    button->setChecked(chosen);
    return button;
}

QWidget* radioButtons()
{
    auto* right = radioButton("Button on the right");
    right->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    auto* bare = radioButton(QString());
    bare->setAccessibleName("Without text");
    bare->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    auto* box =
        group("Radio buttons", {radioButton("&Left"), radioButton("&Middle", true), radioButton("&Right"),
                                disabled(radioButton("Disabled")), right, bare});
    auto* plain = radioButton("Chosen, without color", true);
    plain->setHighlightCheckEnabled(false);
    int position = 3;
    for (NuvoRadioButton* button : {plain, disabled(radioButton("Disabled, chosen", true))}) {
        auto* alone = new QButtonGroup(box);
        alone->addButton(button);
        static_cast<QVBoxLayout*>(box->layout())->insertWidget(position++, button);
    }
    return box;
}

QWidget* labels()
{
    auto* bold = new NuvoLabel("Bold");
    bold->setBold(true);
    auto* underlined = new NuvoLabel("Underlined");
    underlined->setUnderline(true);
    auto* large = new NuvoLabel("Large");
    large->setPixelSize(scaled(20));
    auto* faint = new NuvoLabel("Half transparent");
    faint->setTextOpacity(0.5);
    auto* link = new NuvoLabel("Rich text with a <a href='#'>link</a> and <b>bold</b> words");
    auto* selectable = new NuvoLabel("Text that can be selected");
    selectable->setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
    selectable->setSelection(5, 4);
    return group("Labels", {new NuvoLabel("Plain"), disabled(new NuvoLabel("Disabled")), bold, underlined,
                            large, faint, link, selectable});
}

NuvoLabel* longLabel(const QString& text = LongText)
{
    auto* label = new NuvoLabel(text);
    label->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    return label;
}

QWidget* longLabels()
{
    auto* oneLine = longLabel();
    oneLine->setTextAutoElide(true);
    auto* fromRight = longLabel("/home/person/Documents/Letters/2026/December/To the council.vorn");
    fromRight->setAlignment(Qt::AlignRight);
    fromRight->setTextAutoElide(true);
    auto* rich = longLabel("<b>Bold</b> and <i>italic</i> words stay so where the text ends in an ellipsis");
    rich->setTextAutoElide(true);
    auto* twoLines = longLabel();
    twoLines->setWordWrap(true);
    twoLines->setTextAutoElide(true);
    twoLines->setMultiLinesTextAutoElide(true);
    twoLines->setFixedHeight(scaled(46));
    auto* wrapped = longLabel();
    wrapped->setWordWrap(true);
    auto* spaced = longLabel();
    spaced->setWordWrap(true);
    spaced->setLineSpacing(scaled(10));
    auto* lines = longLabel("Three lines\nthat nobody wraps,\nwell apart");
    lines->setLineSpacing(scaled(10));
    for (NuvoLabel* label : {oneLine, fromRight, rich})
        label->setMinimumWidth(scaled(100));
    auto* box = group("Long labels", {oneLine, fromRight, rich, twoLines, wrapped, spaced, lines});
    box->setFixedWidth(scaled(360));
    return box;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(checkBoxes(), 0, 0);
    layout->addWidget(radioButtons(), 0, 1);
    layout->addWidget(labels(), 1, 0);
    layout->addWidget(longLabels(), 1, 1);
    layout->setRowStretch(2, 1);
    return page;
}

const Page page(PageGroup::Controls, "choices", "Choices and labels", "Check boxes, radio buttons and text",
                "NuvoCheckBox, NuvoRadioButton, NuvoLabel", createPage);

} // namespace
