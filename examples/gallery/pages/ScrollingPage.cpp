#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/KScrollWidget.h"
#include "ui/controls/KScrollWidgetArrow.h"
#include "ui/controls/KSliderActionButton.h"
#include "ui/controls/NuvoFloatingScrollBarSupport.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoScrollBar.h"
#include "ui/controls/NuvoSlider.h"
#include "ui/controls/NuvoSplittingButton.h"
#include "ui/controls/NuvoSwitch.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QListWidget>
#include <QMenu>

// Shows switches, sliders, scroll bars and split buttons.

namespace {

// Stands for free space in a list of widgets.
constexpr QWidget* Gap = nullptr;

QWidget* row(const QList<QWidget*>& widgets)
{
    auto* row = new QWidget;
    auto* layout = new QHBoxLayout(row);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(6));
    for (QWidget* widget : widgets) {
        if (widget == Gap)
            layout->addStretch();
        else
            layout->addWidget(widget);
    }
    return row;
}

// Creates a row with the switch's name on the left and the switch on the right.
QWidget* setting(const QString& name, NuvoSwitch* button, bool on = false)
{
    button->setChecked(on);
    auto* label = new NuvoLabel(name);
    label->setEnabled(button->isEnabled());
    return row({label, Gap, named(name, button)});
}

QWidget* switches()
{
    auto* large = new NuvoSwitch;
    large->setFixedSizeLength(scaled(44));
    auto* drawn = new NuvoSwitch;
    drawn->setFixedSizeLength(scaled(44));
    drawn->setSnappingDragMode(true);
    auto* inverted = new NuvoSwitch;
    inverted->setInvertedAppearance(true);
    return group("Switches",
                 {setting("Off", new NuvoSwitch), setting("On", new NuvoSwitch, true),
                  setting("Disabled", disabled(new NuvoSwitch)),
                  setting("Disabled, on", disabled(new NuvoSwitch), true), setting("Large", large, true),
                  setting("Can be dragged", drawn), setting("On at the left", inverted, true),
                  setting("On at the top", new NuvoSwitch(nullptr, Qt::Vertical), true)});
}

NuvoSplittingButton* splitButton(const QString& text, NuvoThemeSupports::SizeType size, bool hasIcon = false)
{
    auto* button = new NuvoSplittingButton(
        hasIcon ? KDrawHelper::loadIcon("combobox_stroke_search") : QIcon(), text, nullptr, size);
    auto* menu = new QMenu(button);
    for (const char* entry : {"Once", "Every time", "Never"})
        menu->addAction(entry);
    button->setMenu(menu);
    button->setArrowType(Qt::DownArrow);
    return button;
}

QWidget* splitButtons()
{
    constexpr auto large = NuvoThemeSupports::ST_Large;
    constexpr auto small = NuvoThemeSupports::ST_Small;
    auto* main = splitButton("Save", large);
    main->setDefault(true);
    return group(
        "Split buttons",
        {row({main, splitButton("Paste", large), disabled(splitButton("Disabled", large)), Gap}),
         row({splitButton("Search", large, true), named("Search", splitButton("", large, true)), Gap}),
         row({splitButton("Paste", small), splitButton("Search", small, true),
              named("Search", splitButton("", small, true)), Gap})});
}

NuvoSlider* slider(const QString& name, int value, Qt::Orientation orientation = Qt::Horizontal)
{
    auto* slider = named(name, new NuvoSlider(nullptr, orientation));
    slider->setRange(0, 100);
    slider->setPageStep(10);
    slider->setValue(value);
    return slider;
}

QWidget* sliderWithButtons()
{
    auto* zoom = slider("Zoom", 50);
    const auto button = [zoom](int type, QAbstractSlider::SliderAction action) {
        auto* button = new KSliderActionButton(nullptr, type);
        button->setFixedSize(Scaling::dpiScaledSize(24, 24));
        button->setAutoRepeat(true);
        QObject::connect(button, &NuvoButton::clicked, zoom, [=] { zoom->triggerAction(action); });
        return button;
    };
    return row({button(KSliderActionButton::Minus, QAbstractSlider::SliderSingleStepSub), zoom,
                button(KSliderActionButton::Plus, QAbstractSlider::SliderSingleStepAdd)});
}

QWidget* sliders()
{
    auto* full = slider("Full length", 0);
    full->setFullStrenchStyle(true);
    auto* inverted = slider("From the right", 30);
    inverted->setInvertedAppearance(true);
    auto* columns = row({slider("Bass", 20, Qt::Vertical), slider("Middle", 60, Qt::Vertical),
                         disabled(slider("Treble", 40, Qt::Vertical))});
    columns->setFixedSize(Scaling::dpiScaledSize(120, 90));
    return group("Sliders", {slider("Volume", 30), sliderWithButtons(), full, inverted,
                             disabled(slider("Disabled", 70)), columns});
}

QListWidget* longList(const QString& name)
{
    auto* list = named(name, new QListWidget);
    for (int index = 1; index <= 1000; ++index)
        list->addItem(QString("Paragraph %1").arg(index));
    list->setFixedHeight(scaled(150));
    list->setMinimumWidth(scaled(140));
    return list;
}

QWidget* scrollBars()
{
    auto* floating = longList("Bar over the list");
    new NuvoFloatingScrollBarSupport(floating);
    auto* beside = longList("Bar beside the list");
    beside->setVerticalScrollBar(new NuvoScrollBar);
    QWidget* lists = row({floating, beside});
    lists->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    return group("Scroll bars: over a list, and beside one", {lists});
}

KScrollWidget* strip(KScrollWidget::DirectionType direction, bool arrowsInLayout)
{
    auto* content = new QWidget;
    const bool isVertical = direction == KScrollWidget::Vertical;
    auto* layout = new QBoxLayout(isVertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight, content);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(6));
    if (!isVertical)
        content->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    for (const char* name : {"Home", "Insert", "Page layout", "Formulas", "Data", "Review", "View"})
        layout->addWidget(new NuvoButton(name, nullptr, NuvoThemeSupports::ST_Small));
    auto* strip = new KScrollWidget(direction, arrowsInLayout, nullptr, content);
    for (KScrollWidgetArrow* arrow : {strip->prevArrowWidget(), strip->nextArrowWidget()})
        arrow->setDefaultArrowSize(24);
    strip->setFixedWidth(scaled(isVertical ? 120 : 300));
    if (isVertical)
        strip->setFixedHeight(scaled(144));
    return strip;
}

QWidget* strips()
{
    return group("Strips: arrows over the content, beside it, and in a column",
                 {strip(KScrollWidget::Horizontal, false), strip(KScrollWidget::Horizontal, true),
                  strip(KScrollWidget::Vertical, false)});
}

QWidget* fromRightToLeft()
{
    auto* list = longList("List from right to left");
    new NuvoFloatingScrollBarSupport(list);
    auto* box = group("From right to left",
                      {setting("Switch", new NuvoSwitch, true), slider("Slider from right to left", 30),
                       row({splitButton("Paste", NuvoThemeSupports::ST_Large), Gap}),
                       strip(KScrollWidget::Horizontal, false), list});
    box->setLayoutDirection(Qt::RightToLeft);
    return box;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(switches(), 0, 0);
    layout->addWidget(splitButtons(), 0, 1);
    layout->addWidget(sliders(), 1, 0);
    layout->addWidget(scrollBars(), 1, 1);
    layout->addWidget(strips(), 2, 0);
    layout->addWidget(fromRightToLeft(), 2, 1);
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Controls, "scrolling", "Switches, sliders and scrolling",
                "Switches, sliders, split buttons and scroll bars",
                "NuvoSwitch, NuvoSplittingButton, NuvoSlider, NuvoScrollBar, KScrollWidget", createPage);

} // namespace
