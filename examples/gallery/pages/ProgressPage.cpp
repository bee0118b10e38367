#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/KSvgWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoProgressBar.h"
#include "ui/controls/NuvoProgressBarGroup.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/controls/NuvoProgressRingGroup.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/DesignPixels.h"

#include <QGridLayout>
#include <QTimer>

// Shows indicators for progress and for waiting.

namespace {

template<typename Progress>
Progress* withValue(Progress* progress, int value)
{
    progress->setProgressingAnimation(NuvoProgressWidget::PA_None);
    progress->setValue(value);
    return named(QString("%1 percent").arg(value), progress);
}

NuvoProgressBar* bar(int value, bool hasText = false, Qt::Orientation orientation = Qt::Horizontal)
{
    auto* bar = withValue(new NuvoProgressBar(nullptr, orientation), value);
    bar->setPercentageTextVisible(hasText);
    return bar;
}

NuvoProgressBar* waitingBar(NuvoProgressBar::WaitingAnimation animation, bool hasTail)
{
    auto* bar = named("Waiting", new NuvoProgressBar);
    bar->setWaitingAnimation(animation);
    bar->setWaitingTailStyle(hasTail);
    return bar;
}

QWidget* bars()
{
    auto* start = bar(0);
    start->setStartingPointVisible(true);
    auto* inverted = bar(35, true);
    inverted->setInvertedAppearance(true);
    auto* textFirst = bar(60, true);
    textFirst->setAlignment(Qt::AlignRight);
    auto* box = group("Bars", {start, bar(35), bar(100, true), textFirst, inverted, disabled(bar(50)),
                               waitingBar(NuvoProgressBar::WA_LinearRoaming, false),
                               waitingBar(NuvoProgressBar::WA_TickedRoaming, true)});
    box->layout()->setSpacing(scaled(12));
    return box;
}

QWidget* uprightBars()
{
    auto* inverted = bar(35, true, Qt::Vertical);
    inverted->setInvertedAppearance(true);
    return group("Vertical", {bar(35, false, Qt::Vertical), bar(100, true, Qt::Vertical), inverted},
                 Qt::Horizontal);
}

NuvoProgressRing* ring(int value, NuvoProgressRing::ShapeStyle style = NuvoProgressRing::SS_SideRoundedRing)
{
    auto* ring = withValue(new NuvoProgressRing, value);
    ring->setShapeStyle(style);
    ring->setPercentageTextVisible(style != NuvoProgressRing::SS_SwipingFan);
    return ring;
}

NuvoProgressRing* spinner(int radius, int thickness)
{
    auto* ring = named("Waiting", new NuvoProgressRing(nullptr, true));
    ring->setRadius(scaled(radius));
    ring->setBorderWidth(scaled(thickness));
    ring->setWaitingTailStyle(true);
    ring->setFixedSize(ring->minimumSizeHint());
    return ring;
}

QWidget* rings()
{
    auto* small = ring(30);
    small->setRadius(scaled(8));
    small->setBorderWidth(scaled(2));
    small->setFixedSize(small->minimumSizeHint());
    auto* plain = named("Waiting", new NuvoProgressRing(nullptr, true));
    auto* box = group("Rings",
                      {ring(0), ring(42), ring(75, NuvoProgressRing::SS_SidePlainRing),
                       ring(66, NuvoProgressRing::SS_SwipingFan), disabled(ring(50)), plain, spinner(20, 4),
                       spinner(8, 2), small},
                      Qt::Horizontal);
    box->layout()->setSpacing(scaled(16));
    return box;
}

// Creates indicators that wait, show a value, end and start again.
QWidget* course()
{
    auto* bar = waitingBar(NuvoProgressBar::WA_LinearRoaming, true);
    bar->setPercentageTextVisible(true);
    auto* ring = spinner(20, 4);
    ring->setDisapearAnimationEnabled(true);
    ring->setStartupAnimationEnabled(true);
    auto* text = new NuvoLabel("Waiting");
    auto* next = new NuvoButton("&Make progress");
    auto* restart = new NuvoButton("&Start again");
    auto* box = group("From waiting to the end", {ring, bar, text, next, restart}, Qt::Horizontal);
    static_cast<QBoxLayout*>(box->layout())->setStretchFactor(bar, 1);
    text->setMinimumWidth(scaled(70));

    QObject::connect(next, &NuvoButton::clicked, bar, [bar, ring, text] {
        if (bar->value() == bar->maximum())
            return;
        ring->setValue(ring->value() + 25);
        bar->setValue(bar->value() + 25);
        text->setText("Under way");
    });
    QObject::connect(restart, &NuvoButton::clicked, bar, [bar, ring, text] {
        ring->reset();
        bar->reset();
        text->setText("Waiting");
    });
    QObject::connect(bar, &NuvoProgressBar::displayEnded, text, [text] { text->setText("Done"); });
    return box;
}

QWidget* barGroup(int value, NuvoProgressBarGroup::ButtonIconType type)
{
    auto* group = new NuvoProgressBarGroup;
    group->setButtonIconType(type);
    withValue(static_cast<NuvoProgressBar*>(group->subControl(NuvoProgressBarGroup::ProgressBar)), value);
    return group;
}

QWidget* groups()
{
    auto* beside = new NuvoProgressRingGroup;
    beside->setText("Opening the document");
    auto* below = new NuvoProgressRingGroup(nullptr, NuvoProgressRingGroup::Vertical);
    below->setText("Looking for fonts");
    return group("With a button or text",
                 {barGroup(20, NuvoProgressBarGroup::Cancel), barGroup(40, NuvoProgressBarGroup::Suspend),
                  barGroup(60, NuvoProgressBarGroup::Continue), barGroup(80, NuvoProgressBarGroup::Retry),
                  beside, below});
}

QWidget* waitingWidgets()
{
    const struct
    {
        NuvoWaitingSizeType size;
        NuvoWaitingBgType background;
    } kinds[] = {{WaitingSize14, WaitingPlain},         {WaitingSize32, WaitingPlain},
                 {WaitingTextBeside14, WaitingPlain},   {WaitingTextBelow32, WaitingPlain},
                 {WaitingTextBeside14, WaitingDarkBox}, {WaitingTextBelow64, WaitingDarkBox},
                 {WaitingTextOnly, WaitingDarkBox}};
    QWidgetList places;
    for (const auto& kind : kinds) {
        // The widget stays in the centre of its parent.
        auto* place = new QWidget;
        auto* widget = new NuvoWaitingWidget(place, kind.size, kind.background, false, "Please wait");
        place->setMinimumSize(widget->size());
        widget->startPlay();
        places << place;
    }
    auto* drawing = new KSvgWidget;
    drawing->load(QByteArrayLiteral(
        "<svg xmlns='http://www.w3.org/2000/svg' width='48' height='48'>"
        "<circle cx='24' cy='24' r='20' fill='#3B7DF0'/><circle cx='24' cy='12' r='5' fill='white'>"
        "<animateTransform attributeName='transform' type='rotate' from='0 24 24' to='360 24 24' dur='3s' "
        "repeatCount='indefinite'/></circle></svg>"));
    drawing->setFixedSize(Scaling::dpiScaledSize(48, 48));
    auto* box = group("Placeholders, and an animated drawing", places << drawing, Qt::Horizontal);
    box->layout()->setSpacing(scaled(12));
    return box;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(course(), 0, 0, 1, 3);
    layout->addWidget(rings(), 1, 0, 1, 3);
    layout->addWidget(bars(), 2, 0);
    layout->addWidget(uprightBars(), 2, 1);
    layout->addWidget(groups(), 2, 2);
    layout->addWidget(waitingWidgets(), 3, 0, 1, 3);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(2, 1);
    layout->setRowStretch(4, 1);
    return page;
}

const Page page(PageGroup::Controls, "progress", "Progress", "Bars, rings and spinners",
                "NuvoProgressBar, NuvoProgressRing, NuvoWaitingWidget", createPage);

} // namespace
