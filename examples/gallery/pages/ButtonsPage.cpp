#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoCheckButton.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QMenu>

// Shows push buttons in all variants.

namespace {

constexpr auto Large = NuvoThemeSupports::ST_Large;
constexpr auto Small = NuvoThemeSupports::ST_Small;

QIcon icon(const char* name = "combobox_stroke_search")
{
    return KDrawHelper::loadIcon(name);
}

QWidget* row(const QList<QWidget*>& widgets)
{
    auto* line = new QWidget;
    auto* layout = new QHBoxLayout(line);
    layout->setContentsMargins(0, 0, 0, 0);
    for (QWidget* widget : widgets)
        layout->addWidget(widget, 0, Qt::AlignVCenter);
    layout->addStretch();
    return line;
}

NuvoButton* button(const QString& text, NuvoThemeSupports::SizeType size = Large)
{
    return new NuvoButton(text, nullptr, size);
}

NuvoButton* iconButton(const QString& text, NuvoButton::IconPosition position = NuvoButton::OnTextLeft,
                       NuvoThemeSupports::SizeType size = Large)
{
    auto* result = new NuvoButton(icon(), text, nullptr, size);
    result->setIconPosition(position);
    return result;
}

template<typename Button>
Button* arrow(Button* button, Qt::ArrowType type = Qt::DownArrow,
              NuvoButton::ArrowPosition position = NuvoButton::ArrowOnRight)
{
    button->setArrowType(type);
    button->setArrowPosition(position);
    return button;
}

template<typename Button>
Button* checked(Button* button)
{
    button->setCheckable(true);
    button->setChecked(true);
    return button;
}

// Creates a table of buttons with a column for each look and a row for each state. A button leaves its state
// when the mouse is moved over it.
QWidget* states()
{
    const struct
    {
        const char* name;
        const char* themeClass;
        bool isDefault;
        bool isCheckButton;
    } looks[] = {{"Plain", "", false, false},
                 {"Default", "", true, false},
                 {"Major", "NuvoButton_Text_Major", false, false},
                 {"Check", "", false, true},
                 {"Default check", "", true, true}};
    const struct
    {
        const char* name;
        void (*apply)(NuvoButton*);
    } states[] = {
        {"Normal", [](NuvoButton*) {}},
        {"Hovered", [](NuvoButton* button) { button->setAttribute(Qt::WA_UnderMouse); }},
        {"Pressed", [](NuvoButton* button) { button->setDown(true); }},
        {"Disabled", [](NuvoButton* button) { disabled(button); }},
        {"Checked", [](NuvoButton* button) { checked(button); }},
        {"Checked, hovered", [](NuvoButton* button) { checked(button)->setAttribute(Qt::WA_UnderMouse); }},
        {"Checked, disabled", [](NuvoButton* button) { disabled(checked(button)); }},
        {"Waiting", [](NuvoButton* button) { button->setWaitingStyle(true); }}};
    auto* box = new Group("States");
    auto* grid = new QGridLayout(box);
    int line = 0;
    for (const auto& state : states) {
        grid->addWidget(new NuvoLabel(state.name), line, 0);
        int column = 1;
        for (const auto& look : looks) {
            auto* sample = look.isCheckButton ? new NuvoCheckButton(icon(), look.name)
                                              : new NuvoButton(icon(), look.name);
            if (*look.themeClass)
                sample->applyThemeClass(look.themeClass);
            sample->setDefault(look.isDefault);
            arrow(sample);
            state.apply(sample);
            grid->addWidget(sample, line, column++);
        }
        ++line;
    }
    grid->setColumnStretch(int(std::size(looks)) + 1, 1);
    return box;
}

QWidget* sizes()
{
    QList<QWidget*> lines;
    for (const auto size : {Large, Small}) {
        lines << row({button(size == Large ? "Large" : "Small", size), arrow(button("Arrow", size)),
                      iconButton("Icon", NuvoButton::OnTextLeft, size),
                      arrow(iconButton("Both", NuvoButton::OnTextLeft, size)),
                      named("Search", iconButton("", NuvoButton::OnTextLeft, size)),
                      named("Search", arrow(iconButton("", NuvoButton::OnTextLeft, size))),
                      named("More", arrow(button("", size))), iconButton("Top", NuvoButton::OnTextTop, size),
                      arrow(iconButton("Top", NuvoButton::OnTextTop, size))});
    }
    return group("Sizes", lines);
}

QWidget* positions()
{
    QList<QWidget*> lines;
    for (const auto side : {NuvoButton::ArrowOnRight, NuvoButton::ArrowOnLeft}) {
        lines << row({arrow(iconButton("Icon left"), Qt::DownArrow, side),
                      arrow(iconButton("Icon right", NuvoButton::OnTextRight), Qt::DownArrow, side),
                      arrow(iconButton("Icon on top", NuvoButton::OnTextTop), Qt::DownArrow, side),
                      arrow(button("No icon"), Qt::DownArrow, side),
                      named("Search", arrow(iconButton(""), Qt::DownArrow, side))});
    }
    lines << row({arrow(button("Up"), Qt::UpArrow), arrow(button("Down")),
                  arrow(button("Left"), Qt::LeftArrow, NuvoButton::ArrowOnLeft),
                  arrow(button("Right"), Qt::RightArrow), checked(arrow(button("Checked")))});
    return group("Icons and arrows", lines);
}

QWidget* menus()
{
    const auto withMenu = [](NuvoButton* button) {
        auto* menu = new QMenu(button);
        for (const char* text : {"&Letter", "&Table", "&Slides"})
            menu->addAction(text);
        button->setMenu(menu);
        return arrow(button);
    };
    return group("Menus", {row({withMenu(button("&New"))}), row({withMenu(iconButton("&Search"))}),
                           row({named("Search", withMenu(iconButton("")))})});
}

QWidget* capsules()
{
    const auto capsule = [](NuvoButton* button) {
        button->setCapsuleModeEnabled(true);
        return button;
    };
    auto* major = capsule(button("Major"));
    major->applyThemeClass("NuvoButton_Text_Major");
    return group("Capsules",
                 {row({capsule(iconButton("Large")), major}),
                  row({capsule(button("Small", Small)), named("Search", capsule(iconButton("")))})});
}

QWidget* texts()
{
    const char* const longText = "More text than there is room for";
    auto* narrow = arrow(iconButton(longText));
    auto* narrowText = button(longText);
    narrowText->setTextAutoElide(true);
    auto* left = iconButton("Left");
    left->setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    auto* right = arrow(button("Right"));
    right->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    for (NuvoButton* button : {narrow, narrowText, left, right})
        button->setFixedWidth(scaled(130));
    auto* wrapped = button("Text that is broken into lines where it is long");
    wrapped->setWordWrap(true);
    return group("Texts",
                 {row({narrow, narrowText, left, right}), row({wrapped, button("Lines\nof its own")})});
}

QWidget* looks()
{
    auto* bare = button("No border");
    bare->setBorderVisible(false);
    // A button without a border needs the window's focus frame.
    bare->getThemeSupports()->setFocusFrameEnabled(true);
    auto* faint = button("Half transparent");
    faint->setPainterOpacity(0.5);
    auto* general = button("In every skin");
    general->enforceGeneralStyle(true);
    auto* generalDefault = button("Default in every skin");
    generalDefault->enforceGeneralStyle(true);
    generalDefault->setDefault(true);
    auto* mirrored = arrow(iconButton("Mirrored"));
    mirrored->setFlip(1);
    return group("Other looks", {row({bare, faint, mirrored}), row({general, generalDefault})});
}

QWidget* closeButtons()
{
    const auto samples = [](bool withIcon) {
        auto* hovered = new NuvoCloseButton(nullptr, withIcon);
        hovered->setAttribute(Qt::WA_UnderMouse);
        auto* pressed = new NuvoCloseButton(nullptr, withIcon);
        pressed->setDown(true);
        return row({new NuvoCloseButton(nullptr, withIcon), hovered, pressed,
                    disabled(new NuvoCloseButton(nullptr, withIcon))});
    };
    return group("Close buttons", {samples(true), samples(false)});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(states(), 0, 0, 1, 2);
    layout->addWidget(sizes(), 1, 0, 1, 2);
    layout->addWidget(positions(), 2, 0);
    layout->addWidget(menus(), 2, 1);
    layout->addWidget(texts(), 3, 0);
    layout->addWidget(capsules(), 3, 1);
    layout->addWidget(looks(), 4, 0);
    layout->addWidget(closeButtons(), 4, 1);
    layout->setRowStretch(5, 1);
    return page;
}

const Page page(PageGroup::Controls, "buttons", "Buttons", "Push buttons in every state, size and shape",
                "NuvoButton, NuvoCheckButton, NuvoCloseButton", createPage);

} // namespace
