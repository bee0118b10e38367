/*
 * Builds one gallery page from plain Qt widgets, so that the style alone decides how they look. A
 * function for each group creates the widgets, puts them in the states worth seeing and returns
 * one widget that holds them, and createPage() arranges these in a grid. The constant at the end
 * passes createPage as a function pointer while static objects are initialised. Widgets are
 * therefore created only inside the functions, because Qt needs a QApplication first.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QMenu>
#include <QMenuBar>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollBar>
#include <QSlider>
#include <QSpinBox>
#include <QSplitter>
#include <QStyleOptionFrame>
#include <QStylePainter>
#include <QTabWidget>
#include <QToolButton>
#include <QToolTip>
#include <QTreeWidget>

// Shows Qt's own widgets, which look like the toolkit's.

namespace {

// Serves the pop-up menus as well as OpenMenu. OpenMenu highlights the action at index 1, so the
// second entry should stay one that can be chosen.
void fill(QMenu* menu)
{
    menu->addAction("&Open…")->setShortcut(QKeySequence::Open);
    menu->addAction("&Save")->setShortcut(QKeySequence::Save);
    menu->addAction("&Print")->setEnabled(false);
    menu->addSeparator();
    auto* ruler = menu->addAction("Show &ruler");
    ruler->setCheckable(true);
    ruler->setChecked(true);
    menu->addMenu("&Export as")->addAction("Picture");
    // The marker is part of the action's text, so code that reads the text gets the suffix too.
    menu->addAction("News" + NuvoStyle::styleFlagSuffix_RedPoint());
    menu->addSeparator();
    menu->addAction("Delete" + NuvoStyle::styleFlagSuffix_Critical())->setShortcut(QKeySequence::Delete);
}

// The parent owns the menu. Neither QPushButton::setMenu() nor QMenuBar::addMenu(QMenu*) takes
// ownership, so without a parent the menu would leak.
QMenu* createMenu(QWidget* parent)
{
    auto* menu = new QMenu(parent);
    fill(menu);
    return menu;
}

QWidget* buttons()
{
    auto* standard = new QPushButton("Save");
    standard->setDefault(true);
    auto* checked = new QPushButton("Checked");
    checked->setCheckable(true);
    checked->setChecked(true);
    auto* withMenu = new QPushButton("Menu");
    withMenu->setMenu(createMenu(withMenu));
    auto* tool = new QToolButton;
    tool->setText("Tool");
    auto* raisedTool = new QToolButton;
    raisedTool->setText("Raised tool");
    raisedTool->setAutoRaise(true);
    return group("Buttons",
                 {standard, new QPushButton("Cancel"), checked, withMenu,
                  disabled(new QPushButton("Disabled")), tool, raisedTool},
                 Qt::Horizontal);
}

QWidget* choices()
{
    auto* checked = new QCheckBox("Checked");
    checked->setChecked(true);
    auto* partly = new QCheckBox("Partly checked");
    // Setting this state also makes the box tristate, so clicks go through all three states.
    partly->setCheckState(Qt::PartiallyChecked);
    // Disabling keeps out the user but not the code, so the box can still be checked afterwards.
    auto* off = disabled(new QCheckBox("Disabled"));
    off->setChecked(true);
    auto* radio = new QRadioButton("Chosen");
    // Radio buttons under one parent exclude each other, so only one of them starts checked.
    radio->setChecked(true);
    return group("Choices", {new QCheckBox("Unchecked"), checked, partly, off, radio,
                             new QRadioButton("Another"), disabled(new QRadioButton("Disabled"))});
}

QWidget* editors()
{
    auto* empty = named("Empty", new QLineEdit);
    empty->setPlaceholderText("Placeholder");
    auto* clearable = named("Clearable", new QLineEdit("Text that can be cleared"));
    clearable->setClearButtonEnabled(true);
    auto* combo = new QComboBox;
    combo->addItems({"Combo box", "Another row"});
    auto* editable = new QComboBox;
    editable->addItems({"Editable combo box", "Another row"});
    // The first row is already current, so the new edit field starts with its text.
    editable->setEditable(true);
    auto* spin = named("Length", new QSpinBox);
    spin->setSuffix(" mm");
    // A spin box ranges from 0 to 99 by default, so 42 fits. A greater value than 99 would be cut
    // to 99 unless the range is set first.
    spin->setValue(42);
    return group("Editors", {empty, clearable, named("Disabled", disabled(new QLineEdit("Disabled"))), combo,
                             editable, spin, named("Date", new QDateEdit(QDate(2026, 12, 22)))});
}

QWidget* ranges()
{
    auto* slider = named("Slider", new QSlider(Qt::Horizontal));
    slider->setValue(40);
    auto* ticks = named("Slider with ticks", new QSlider(Qt::Horizontal));
    ticks->setTickPosition(QSlider::TicksBelow);
    // The default range is 0 to 99, so the ticks stand at 0, 10, 20 and so on.
    ticks->setTickInterval(10);
    ticks->setValue(70);
    // Creates a bar with the default range of 0 to 100. Without text it becomes thin. The value 2
    // shows a very short filling: in a bar 300 pixels wide it is 6 pixels long, less than the
    // unscaled height of 8.
    const auto progress = [](int value, bool text) {
        auto* bar = named("Progress", new QProgressBar);
        bar->setValue(value);
        bar->setTextVisible(text);
        if (!text)
            bar->setFixedHeight(scaled(8));
        return bar;
    };
    auto* scrollBar = named("Scroll bar", new QScrollBar(Qt::Horizontal));
    scrollBar->setValue(30);
    auto* light = named("Light scroll bar", new QScrollBar(Qt::Horizontal));
    light->setValue(30);
    // Only this hint distinguishes the scroll bar from the one before it, which has the same value
    // for comparison.
    NuvoStyle_LightScrollDrawer::addStyleHint(light);
    return group("Ranges", {slider, ticks, named("Disabled slider", disabled(new QSlider(Qt::Horizontal))),
                            progress(60, true), progress(2, false), progress(60, false), scrollBar, light});
}

QTreeWidget* createTree()
{
    auto* tree = named("Files", new QTreeWidget);
    tree->setHeaderLabels({"Name", "Size"});
    for (const char* folder : {"Letters", "Tables", "Slides"}) {
        // Passing the parent to the constructor appends the item and makes the parent its owner.
        // The same holds for the nested items below.
        auto* item = new QTreeWidgetItem(tree, {folder, ""});
        new QTreeWidgetItem(item, {"January", "12 KB"});
        auto* second = new QTreeWidgetItem(item, {"February", "8 KB"});
        new QTreeWidgetItem(second, {"Draft", "3 KB"});
    }
    // Only the first folder is opened, so open and closed branches are both visible. Its second
    // row, February, becomes the current one and keeps its own child hidden.
    tree->expandItem(tree->topLevelItem(0));
    tree->setColumnWidth(0, scaled(150));
    tree->setCurrentItem(tree->topLevelItem(0)->child(1));
    return tree;
}

QWidget* views()
{
    auto* list = named("Rows", new QListWidget);
    for (int row = 1; row <= 12; ++row)
        list->addItem(QString("Row %1").arg(row));
    list->setAlternatingRowColors(true);
    // Rows count from 0, so this selects "Row 2".
    list->setCurrentRow(1);
    auto* splitter = new QSplitter;
    splitter->addWidget(list);
    splitter->addWidget(createTree());
    // Index 1 is the tree. The list keeps the default factor of 0, so the tree takes the
    // additional width when the splitter grows.
    splitter->setStretchFactor(1, 2);
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->setContentsMargins(Scaling::dpiScaledMargins(8, 8, 8, 8));
    layout->addWidget(splitter);

    auto* tabs = new QTabWidget;
    tabs->addTab(page, "Views");
    tabs->addTab(named("Text", new QPlainTextEdit("Text")), "Text");
    tabs->addTab(new QWidget, "Disabled");
    // Tabs count from 0 in the order in which they were added, so this is the last one.
    tabs->setTabEnabled(2, false);
    tabs->setMinimumHeight(scaled(240));
    return tabs;
}

// A menu that stays open and can't be used.
class OpenMenu : public QMenu
{
public:
    OpenMenu()
    {
        fill(this);
        // QMenu makes itself a pop-up window. As a plain widget it can be laid out inside the
        // page.
        setWindowFlags(Qt::Widget);
        // The mouse events go to the widget behind, so moving the mouse doesn't move the highlight
        // and a click triggers nothing.
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    }

protected:
    // Highlights "Save" as if it were being pointed at. This needs at least two actions, which
    // fill() has added in the constructor.
    void showEvent(QShowEvent* event) override
    {
        QMenu::showEvent(event);
        setActiveAction(actions().at(1));
    }
};

// A sample of a tool tip that is always visible.
class ToolTipSample : public QLabel
{
public:
    using QLabel::QLabel;

protected:
    void paintEvent(QPaintEvent* event) override
    {
        // Set at each painting, so the sample follows changes of the tool tips' palette. It has to
        // come before initFrom(), which copies the palette into the option.
        setPalette(QToolTip::palette());
        QStylePainter painter(this);
        QStyleOptionFrame option;
        option.initFrom(this);
        painter.drawPrimitive(QStyle::PE_PanelTipLabel, option);
        // QLabel opens its own painter for the text, and a widget can have only one active painter
        // at a time.
        painter.end();
        QLabel::paintEvent(event);
    }
};

QWidget* menus()
{
    auto* bar = new QMenuBar;
    // addMenu() returns the menu's action, whose text is the title in the bar.
    for (const char* title : {"&File", "&Edit", "&View"})
        bar->addMenu(createMenu(bar))->setText(title);
    auto* toolTip = new ToolTipSample("A tool tip");
    toolTip->setMargin(scaled(4));
    toolTip->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    return group("Menus and tool tips", {bar, new OpenMenu, toolTip});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(buttons(), 0, 0, 1, 3);
    layout->addWidget(choices(), 1, 0);
    layout->addWidget(editors(), 1, 1);
    layout->addWidget(ranges(), 1, 2);
    layout->addWidget(menus(), 2, 0);
    layout->addWidget(views(), 2, 1, 1, 2);
    // Row 3 is empty and takes the remaining height, so the groups above aren't stretched.
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Look, "standard", "Standard widgets",
                "Qt's own buttons, fields, lists and menus look like the suite's",
                "QPushButton, QLineEdit, QTreeView and all others", createPage);

} // namespace
