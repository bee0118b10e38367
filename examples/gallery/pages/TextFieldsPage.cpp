/*
 * Shows ten variants of a single-line editor in two sizes, and below them two editors for longer
 * texts. The table Fields pairs each label with a function that sets up an editor, and form() goes
 * through the whole table for one size, so both forms have the same rows. severalLines() builds
 * the larger editors, and createPage() puts the three boxes in a grid.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoLabel.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/editors/NuvoRichTextEditor.h"

#include <QFormLayout>
#include <QGridLayout>

// Shows fields for text.

namespace {

struct Field
{
    // The letter after & becomes the shortcut that moves the focus to the field, because
    // QFormLayout makes the field the buddy of its label.
    const char* label;
    // Runs once for each form with a new editor, so it should depend neither on the size nor on
    // earlier calls.
    void (*setUp)(NuvoLineEditor* field);
};

const Field Fields[] = {
    {"&Name", [](NuvoLineEditor* field) { field->setPlaceholderText("First and last name"); }},
    {"&Search",
     [](NuvoLineEditor* field) {
         field->setPrefixIcon(NuvoLineEditor::SearchIcon);
         field->setClearButtonEnabled(true);
         field->setText("fonts");
     }},
    {"&Password",
     [](NuvoLineEditor* field) {
         field->setText("not a secret");
         field->setPasswordMode(true);
         field->setPasswordRevealer(true);
         field->setRevealerTooltip("Hide the password");
         field->setRevealerCheckStateTooltip("Show the password");
     }},
    {"P&rice",
     [](NuvoLineEditor* field) {
         // Currency and unit are set separately, so the text passed below is the number alone.
         field->setAutoPrefix("EUR ");
         field->setAutoSuffix(" per kg");
         field->setText("12.50");
     }},
    {"&Address",
     [](NuvoLineEditor* field) {
         field->setPrefixText("https://");
         field->setText("example.org");
     }},
    {"Four &letters",
     [](NuvoLineEditor* field) {
         // The pattern describes what is not allowed, hence the negated class: it matches a digit
         // or a space but no Latin letter. "abcd" has no match and uses up the four characters.
         field->setInvalidRegExp(QRegExp("[^A-Za-z]"));
         field->setMaxLength(4);
         field->setText("abcd");
     }},
    {"&Warning",
     [](NuvoLineEditor* field) {
         field->setText("no such folder");
         field->setWarningStyle(true);
     }},
    {"Read &only",
     [](NuvoLineEditor* field) {
         field->setText("can be copied");
         field->setReadOnly(true);
     }},
    {"Disabled",
     [](NuvoLineEditor* field) {
         field->setText("can't be used");
         field->setEnabled(false);
     }},
    {"&Round ends",
     [](NuvoLineEditor* field) {
         field->setCapsuleModeEnabled(true);
         field->setPlaceholderText("Find a template");
         field->setPrefixIcon(NuvoLineEditor::SearchIcon);
     }},
};

QWidget* form(const QString& title, NuvoThemeSupports::SizeType size)
{
    auto* box = new Group(title);
    auto* layout = new QFormLayout(box);
    layout->setVerticalSpacing(scaled(6));
    layout->setLabelAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    for (const Field& description : Fields) {
        // The editor starts without a parent. addRow() hands it to the box, which then owns it.
        auto* field = new NuvoLineEditor(nullptr, true, size);
        description.setUp(field);
        layout->addRow(description.label, field);
    }
    // Comes after the loop, because the function receives only the layout and the labels have to
    // be in it by then.
    if (size == NuvoThemeSupports::ST_Small)
        shrinkLabels(layout);
    return box;
}

// A template, since it only requires that the editor has these setters, not a common base class.
template<typename Editor>
Editor* large(const QString& name)
{
    auto* editor = named(name, new Editor);
    // Breaks between words where possible and inside a word that is longer than the line, so long
    // words don't need sideways scrolling.
    editor->setWordWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    editor->setMinimumHeight(scaled(130));
    return editor;
}

QWidget* severalLines()
{
    auto* notes = large<NuvoPlainTextEditor>("Notes");
    notes->setPlaceholderText("What needs to be done?");
    notes->setHintText("Everybody in the team can read this.");
    notes->setMaxLength(200);
    notes->setCharacterStatisticVisibile(true);
    notes->setResizingIndicatorVisible(true);

    auto* letter = large<NuvoRichTextEditor>("Letter");
    letter->setFixedLineSpacing(scaled(4));
    // The scaled size replaces %1, so the large letters grow with the rest: if scaled() multiplies
    // by 1.5, they get 30 pixels.
    letter->setHtml(
        QString("<p><b>Dear reader,</b></p><p>this text has <i>formats</i>, and all its lines have "
                "the same height, also those with <span style='font-size:%1px'>large</span> "
                "letters.</p><ul><li>It can have lists,</li><li>and it scrolls</li><li>when it "
                "gets too long</li><li>for its field.</li></ul>")
            .arg(scaled(20)));
    auto* box = group("Several lines", {notes, letter}, Qt::Horizontal);
    // The cast isn't checked, so group() has to give the box a QBoxLayout. The equal factors share
    // the width between the two editors.
    auto* layout = static_cast<QBoxLayout*>(box->layout());
    layout->setStretch(0, 1);
    layout->setStretch(1, 1);
    return box;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(form("In forms", NuvoThemeSupports::ST_Large), 0, 0);
    layout->addWidget(form("In panes", NuvoThemeSupports::ST_Small), 0, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->addWidget(severalLines(), 1, 0, 1, 2);
    // Row 2 is empty and takes the remaining height.
    layout->setRowStretch(2, 1);
    return page;
}

const Page page(PageGroup::Editors, "text-fields", "Text fields",
                "One line or several, HTML, passwords, searches and undo",
                "NuvoLineEditor, NuvoPlainTextEditor, NuvoRichTextEditor", createPage);

} // namespace
