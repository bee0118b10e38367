/*
 * Each window benchmark is a template over a look class, which supplies the button and check box
 * types, prepares the application in its constructor and changes between light and dark in show().
 * ControlsWindow builds the same grid for whichever look it is given. Style, palette, style sheet
 * and skin belong to the whole application and not to a window, so a look is constructed before
 * its window and outlives it. HundredMorphs uses no look: it attaches Morphing objects to one
 * KMorphManager and lets the event loop drive them.
 */
#include "Beside.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/morph/KMorphSupport.h"

#include "support/ShippedSkin.h"

#include <benchmark/benchmark.h>

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLineEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QStyleFactory>

#include <ctime>

// Opens and paints a window of 200 controls in the current skin and switches between light and dark, compared
// with Fusion and with a style sheet that looks like the skin. Also measures a hundred running animations.

namespace {

constexpr int controlCount = 200;
constexpr int columns = 10;

// Delivers what a show or a change of skin has queued, so that this work counts in the iteration
// that caused it.
void processEvents()
{
    QCoreApplication::sendPostedEvents();
    QCoreApplication::processEvents();
}

// The constructor does all the work, from creating the controls to processing the events of the
// first show, so constructing one object is the whole of what WindowOpens measures.
template<typename Look>
class ControlsWindow : public QWidget
{
public:
    ControlsWindow()
    {
        auto* layout = new QGridLayout(this);
        // Without this, the layout would impose its minimum size on the window, and looks with
        // larger controls would be measured in a larger window.
        layout->setSizeConstraint(QLayout::SetNoConstraint);
        // Index 13, for example, is of kind 3, a line edit, in row 1 and column 3. The 200
        // controls fill 20 rows and comprise 80 buttons and 40 of each other kind. The controls
        // are created without a parent; the layout gives them to the window, which deletes them.
        for (int index = 0; index < controlCount; ++index)
            layout->addWidget(createControl(index % 5), index / columns, index % columns);
        resize(1100, 760);
        show();
        processEvents();
    }

private:
    QWidget* createCheckBox()
    {
        auto* box = new typename Look::CheckBox;
        box->setText("Check box");
        return box;
    }
    QWidget* createControl(int kind)
    {
        switch (kind) {
        case 0:
        case 1:
            return new typename Look::Button("Button");
        case 2:
            return createCheckBox();
        case 3:
            return new QLineEdit("Text");
        default:
            auto* bar = new QProgressBar;
            bar->setValue(40);
            return bar;
        }
    }
};

// Shows windows in the suite's light or dark skin.
class SkinLook
{
public:
    using Button = NuvoButton;
    using CheckBox = NuvoCheckBox;

    void show(bool dark)
    {
        // The skin in force is compared with the one asked for, because figures taken in the wrong
        // skin would look just as plausible.
        m_skin.switchSkin(dark ? "2018white_dark" : "2018white", false);
        if (KDrawHelper::isDarkSkin() != dark)
            qFatal("the skin doesn't switch");
    }

private:
    support::ShippedSkin m_skin;
};

class FusionLook
{
public:
    using Button = QPushButton;
    using CheckBox = QCheckBox;

    FusionLook() { QApplication::setStyle("Fusion"); }

    void show(bool dark)
    {
        // Light is the style's own palette. For dark, Qt derives the other roles from the two
        // colours given, for buttons and for the window; Base, the background of text fields, is
        // then replaced.
        QPalette palette = QApplication::style()->standardPalette();
        if (dark) {
            palette = QPalette(QColor(0x2F, 0x33, 0x39), QColor(0x1B, 0x1D, 0x21));
            palette.setColor(QPalette::Base, QColor(0x25, 0x28, 0x2D));
        }
        QApplication::setPalette(palette);
    }
};

class StyleSheetLook
{
public:
    using Button = QPushButton;
    using CheckBox = QCheckBox;

    StyleSheetLook()
    {
        // Fusion draws whatever the sheet leaves open. The sheet is set here already because
        // WindowOpens and WindowRepaints never call show().
        QApplication::setStyle("Fusion");
        show(false);
    }
    // The sheet applies to the whole application, so it would also style the windows of the
    // benchmarks that run afterwards.
    ~StyleSheetLook() { qApp->setStyleSheet(QString()); }

    void show(bool dark)
    {
        // The placeholders are, in order, the window's background, the text, the controls'
        // background, the border and the hover colour. %4 also serves as the pressed background
        // and the disabled text. The accent #1f63dc is the same in light and dark.
        const QString sheet = R"(
            QWidget { background: %1; color: %2; }
            QPushButton { background: %3; border: 1px solid %4; border-radius: 6px; padding: 4px 12px; }
            QPushButton:hover { background: %5; }
            QPushButton:pressed { background: %4; }
            QPushButton:disabled, QCheckBox:disabled, QLineEdit:disabled { color: %4; }
            QLineEdit { background: %3; border: 1px solid %4; border-radius: 6px; padding: 2px; }
            QLineEdit:focus { border-color: #1f63dc; }
            QCheckBox::indicator { width: 13px; height: 13px; border: 1px solid %4; border-radius: 3px; }
            QCheckBox::indicator:checked { background: #1f63dc; }
            QProgressBar { background: %5; border: none; border-radius: 4px; text-align: center; }
            QProgressBar::chunk { background: #1f63dc; border-radius: 4px; })";
        // The arg() that takes all five strings replaces them in one pass, so their order here
        // must follow the numbers in the sheet.
        qApp->setStyleSheet(dark ? sheet.arg("#1b1d21", "#eceef2", "#2f3339", "#565d69", "#3a3f47")
                                 : sheet.arg("#f4f5f7", "#1d222b", "#ffffff", "#c4cad4", "#eceef2"));
    }
};

template<typename Look>
void WindowOpens(benchmark::State& state)
{
    Look look;
    // The temporary window is destroyed at the end of the statement, so each iteration also
    // includes deleting its 200 controls.
    for (auto _ : state)
        ControlsWindow<Look>();
}

template<typename Look>
void WindowRepaints(benchmark::State& state)
{
    Look look;
    ControlsWindow<Look> window;
    // repaint() paints before it returns, whereas update() would only queue a paint event that
    // could be merged with others.
    for (auto _ : state)
        window.repaint();
}

template<typename Look>
void WindowSwitchesSkin(benchmark::State& state)
{
    Look look;
    ControlsWindow<Look> window;
    // The window starts out light and the flag is flipped before each use, so the first iteration
    // turns it dark and each one makes a real change.
    bool dark = false;
    for (auto _ : state) {
        dark = !dark;
        look.show(dark);
        processEvents();
    }
    // After an odd number of iterations the application would otherwise stay dark for the
    // benchmarks that follow.
    look.show(false);
}

// A target that draws nothing and only counts its updates, so that the cost of running the
// animations isn't hidden behind painting.
class Morphing : public KMorphSupport
{
public:
    // m_manager is set before the body adds and starts the morph, so relativeMorphManager()
    // already returns it if it is called from there.
    explicit Morphing(KMorphManager* manager)
        : m_manager(manager)
    {
        addMorphProperty("hover", 0.0);
        runMorphForward("hover", 600000);
    }

    int updates = 0;

protected:
    KMorphManager* relativeMorphManager() const override { return m_manager; }
    void updateForMorphing(const QStringList&) override { ++updates; }

private:
    KMorphManager* const m_manager;
};

} // namespace

BENCHMARK_TEMPLATE(WindowOpens, SkinLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowOpens, FusionLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowOpens, StyleSheetLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowRepaints, SkinLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowRepaints, FusionLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowRepaints, StyleSheetLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowSwitchesSkin, SkinLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowSwitchesSkin, FusionLook)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(WindowSwitchesSkin, StyleSheetLook)->Unit(benchmark::kMillisecond);

// Measures the animations. "core" is the share of one processor core that they use.
static void HundredMorphs(benchmark::State& state)
{
    // Declared before the targets and therefore destroyed after them, since each target keeps a
    // plain pointer to it.
    KMorphManager manager;
    std::vector<std::unique_ptr<Morphing>> targets;
    for (int index = 0; index < 100; ++index)
        targets.push_back(std::make_unique<Morphing>(&manager));
    // std::clock() counts the processor time of the whole process and steady_clock the time that
    // passes. 0.02 s of processor time in 0.5 s give a "core" of 0.04, which the table prints as 4
    // %.
    const std::clock_t start = std::clock();
    const auto begin = std::chrono::steady_clock::now();
    for (auto _ : state) {
        // An iteration lasts until the first target is updated again. WaitForMoreEvents sleeps
        // between events; polling without it would itself occupy the core and spoil the share.
        const int updates = targets.front()->updates;
        while (targets.front()->updates == updates)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - begin;
    state.counters["core"] = double(std::clock() - start) / CLOCKS_PER_SEC / elapsed.count();
}
// The iterations mostly wait, so their number is chosen by real time and not by the little
// processor time they use.
BENCHMARK(HundredMorphs)->Unit(benchmark::kMillisecond)->UseRealTime();

// The names must equal the registered ones to the letter, template argument included, because the
// table finds its figures by them. One benchmark may stand in several lines, as the skin does here
// against both alternatives.
static const Beside besides[] = {
    {"Open a window of 200 controls", "WindowOpens<SkinLook>", "Fusion", "WindowOpens<FusionLook>"},
    {"Open a window of 200 controls", "WindowOpens<SkinLook>", "a style sheet",
     "WindowOpens<StyleSheetLook>"},
    {"Repaint it", "WindowRepaints<SkinLook>", "Fusion", "WindowRepaints<FusionLook>"},
    {"Repaint it", "WindowRepaints<SkinLook>", "a style sheet", "WindowRepaints<StyleSheetLook>"},
    {"Switch its skin", "WindowSwitchesSkin<SkinLook>", "Fusion", "WindowSwitchesSkin<FusionLook>"},
    {"Switch its skin", "WindowSwitchesSkin<SkinLook>", "a style sheet",
     "WindowSwitchesSkin<StyleSheetLook>"},
};
