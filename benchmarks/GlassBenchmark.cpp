/*
 * Measures the synchronous repaint of a window whose background is drawn by an exchangeable ground
 * class, either frosted glass or a single colour. A ground is constructed with the widget and
 * draws in its paintEvent(), so both variants share the window, its children and the loop. The
 * benchmark's argument is the distance in pixels by which the window moves before each repaint,
 * and 0 leaves it in place.
 */
#include "Beside.h"
#include "support/ShippedSkin.h"
#include "ui/blur/GaussianBlur.h"
#include "ui/controls/NuvoButton.h"

#include <benchmark/benchmark.h>

#include <QGridLayout>
#include <QLabel>

// Paints a window with forty labels and buttons, both while it is moved and while it isn't, over frosted
// glass and over a plain background.

namespace {

class PlainGround
{
public:
    explicit PlainGround(QWidget*) {}
    void draw(QPainter* painter, const QRect& rect) { painter->fillRect(rect, QColor(240, 240, 240)); }
};

class FrostedGround
{
public:
    explicit FrostedGround(QWidget* widget)
        : m_support(gaussianblur::createFakeGaussianBlurSupport(widget))
    {}
    ~FrostedGround() { m_support->release(); }
    void draw(QPainter* painter, const QRect& rect) { m_support->drawBackground(painter, rect, true); }

private:
    IKFakeGaussianBlurSupport* const m_support;
};

template<typename Ground>
class Window : public QWidget
{
public:
    Window()
    {
        // Qt then doesn't erase the background before paintEvent(), which is possible because the
        // ground covers the whole rectangle.
        setAttribute(Qt::WA_OpaquePaintEvent);
        auto* layout = new QGridLayout(this);
        for (int index = 0; index < 40; ++index) {
            // Labels and buttons alternate in 8 rows of 5. Index 7, for example, is a button in
            // row 1, column 2.
            QWidget* part = index % 2 ? static_cast<QWidget*>(new NuvoButton("Button")) : new QLabel("Label");
            layout->addWidget(part, index / 5, index % 5);
        }
        resize(700, 500);
        show();
        QCoreApplication::processEvents();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        m_ground.draw(&painter, rect());
    }

private:
    // As a member, it exists before the constructor shows the window and is destroyed while the
    // QWidget base still exists.
    Ground m_ground{this};
};

template<typename Ground>
void paintWindow(benchmark::State& state)
{
    const support::ShippedSkin skin;
    Window<Ground> window;
    const int step = int(state.range(0));
    int place = 0;
    for (auto _ : state) {
        if (step) {
            // With a step of 7, the places are 0, 7 and so on up to 56, then 63 % 60 = 3. The
            // window stays within 60 pixels, yet two places in a row differ.
            place = (place + step) % 60;
            window.move(place, place);
        }
        window.repaint();
    }
}

BENCHMARK_TEMPLATE(paintWindow, FrostedGround)
    ->Name("Glass/window painted, moved by")
    ->Arg(0)
    ->Arg(7)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(paintWindow, PlainGround)
    ->Name("Glass/the same on a plain ground, moved by")
    ->Arg(0)
    ->Arg(7)
    ->Unit(benchmark::kMillisecond);

const Beside besides[] = {
    {"Paint a window over frosted glass, moved by", "Glass/window painted, moved by", "a plain ground",
     "Glass/the same on a plain ground, moved by"},
};

} // namespace
