/*
 * Fills a grid in which each row is a kind of widget and each column a state. createPage() goes
 * through the table States for the columns and calls the functions in Samples to get a new widget
 * for each cell. Apart from the disabled ones, the widgets don't really enter their state: a
 * StyleInState for the column changes the style option during a drawing call and lets the
 * application's style do the drawing. Sizes and positions are forwarded unchanged.
 */
#include "Pages.h"

#include "ui/draw/DesignPixels.h"

#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QMenuBar>
#include <QProxyStyle>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollBar>
#include <QSlider>
#include <QSpinBox>
#include <QStandardItemModel>
#include <QStyleOption>
#include <QTabBar>
#include <QToolButton>

// Shows Qt's own widgets under the mouse, pressed, focused and disabled, next to each other.

namespace {

// Draws widgets as if they had a given state.
class StyleInState : public QProxyStyle
{
public:
    // No base style is passed, because QProxyStyle would take ownership of it and the
    // application's style is shared. Instead the overrides ask for QApplication::style() at each
    // call, so they follow a change of style. Functions without an override go to QProxyStyle's
    // own base style.
    explicit StyleInState(State state)
        : m_state(state)
    {}

    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                       const QWidget* widget) const override
    {
        // Has to live until the drawing is done, as its destructor takes the state back. A
        // temporary without a name would end before the next line.
        const Pretence pretence(option, m_state);
        QApplication::style()->drawPrimitive(element, option, painter, widget);
    }
    void drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                     const QWidget* widget) const override
    {
        // QMenuBar marks the item under the mouse with State_Selected, so State_MouseOver alone
        // wouldn't be enough. "Pressed" contains State_MouseOver and therefore gets the additional
        // flag as well.
        State state = m_state;
        if (element == CE_MenuBarItem && state & State_MouseOver)
            state |= State_Selected;
        const Pretence pretence(option, state);
        QApplication::style()->drawControl(element, option, painter, widget);
    }
    void drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                            const QWidget* widget) const override
    {
        // activeSubControls tells the style which part is under the mouse or pressed. Since the
        // real mouse is elsewhere, a part is named here: a spin box in the column "Pressed" gets
        // SC_SpinBoxUp, so the press belongs to its upper button. With the focus alone, the
        // widget's own value remains. Pretence restores only the state, so this field is put back
        // by hand.
        QStyleOptionComplex* complex = const_cast<QStyleOptionComplex*>(option);
        const SubControls active = complex->activeSubControls;
        if (m_state & (State_MouseOver | State_Sunken))
            complex->activeSubControls = usedPart(control);
        const Pretence pretence(option, m_state);
        QApplication::style()->drawComplexControl(control, option, painter, widget);
        complex->activeSubControls = active;
    }

    // This and the following functions measure and answer questions. They don't use m_state, so a
    // widget has the same geometry in each column.
    QRect subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const override
    {
        return QApplication::style()->subElementRect(element, option, widget);
    }
    QRect subControlRect(ComplexControl control, const QStyleOptionComplex* option, SubControl subControl,
                         const QWidget* widget) const override
    {
        return QApplication::style()->subControlRect(control, option, subControl, widget);
    }
    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& size,
                           const QWidget* widget) const override
    {
        return QApplication::style()->sizeFromContents(type, option, size, widget);
    }
    int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override
    {
        return QApplication::style()->pixelMetric(metric, option, widget);
    }
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* returnData) const override
    {
        return QApplication::style()->styleHint(hint, option, widget, returnData);
    }

private:
    // Changes the state of an option as long as it lives. The option belongs to the caller, who
    // may use it for further drawing, so the change must not remain. Each object restores what it
    // found, so nested calls with the same option unwind correctly. Writing through the const_cast
    // requires that the option itself wasn't defined as const.
    class Pretence
    {
    public:
        Pretence(const QStyleOption* option, State state)
            : m_option(const_cast<QStyleOption*>(option))
            , m_before(option->state)
        {
            // Parts that are disabled get no additional flags, so they don't look pointed at or
            // pressed.
            if (option->state & State_Enabled)
                m_option->state |= state;
            // A push button that isn't held down has State_Raised. Together with State_Sunken the
            // option would contradict itself.
            if (state & State_Sunken)
                m_option->state &= ~State_Raised;
        }
        ~Pretence() { m_option->state = m_before; }

    private:
        QStyleOption* const m_option;
        const State m_before;
    };

    // Names the one part that is to look used. SC_None, for the other controls, marks no part at
    // all.
    static SubControl usedPart(ComplexControl control)
    {
        switch (control) {
        case CC_SpinBox:
            return SC_SpinBoxUp;
        case CC_ComboBox:
            return SC_ComboBoxArrow;
        case CC_ScrollBar:
            return SC_ScrollBarSlider;
        case CC_Slider:
            return SC_SliderHandle;
        case CC_ToolButton:
            return SC_ToolButton;
        default:
            return SC_None;
        }
    }

    const State m_state;
};

QPushButton* button(bool isDefault, bool checked)
{
    auto* button = new QPushButton("Button");
    button->setDefault(isDefault);
    // Has to come before setChecked(), which does nothing for a button that isn't checkable.
    button->setCheckable(checked);
    button->setChecked(checked);
    return button;
}

QToolButton* toolButton(bool raised)
{
    auto* button = new QToolButton;
    button->setText("Tool");
    button->setAutoRaise(raised);
    return button;
}

template<typename Button>
Button* choice(bool checked)
{
    auto* choice = new Button("Choice");
    // Radio buttons exclude each other within one parent, and all columns share the page. Without
    // this, checking one would uncheck another in a different column.
    choice->setAutoExclusive(false);
    choice->setChecked(checked);
    return choice;
}

QComboBox* comboBox(bool editable)
{
    auto* box = new QComboBox;
    box->setEditable(editable);
    box->addItem("Combo box");
    return box;
}

// QSlider and QScrollBar both take an orientation and have the default range of 0 to 99, so 40
// puts the handle a little before the middle.
template<typename Slider>
Slider* slider()
{
    auto* slider = new Slider(Qt::Horizontal);
    slider->setValue(40);
    return slider;
}

// The first tab added becomes the current one, so the bar shows a selected tab next to an
// unselected one.
QTabBar* tabs()
{
    auto* bar = new QTabBar;
    bar->addTab("One");
    bar->addTab("Two");
    return bar;
}

QMenuBar* menuBar()
{
    auto* bar = new QMenuBar;
    bar->addMenu("Menu");
    // From right to left, Qt's size hint of a menu bar is as wide as the page, which would grow forever.
    bar->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    return bar;
}

QHeaderView* header()
{
    auto* header = new QHeaderView(Qt::Horizontal);
    // A header has a section for each column of its model, here two. setModel() doesn't take
    // ownership, so the header is also the model's parent.
    header->setModel(new QStandardItemModel(0, 2, header));
    header->setSectionsClickable(true);
    header->setSortIndicatorShown(true);
    header->setSortIndicator(0, Qt::AscendingOrder);
    header->setDefaultSectionSize(scaled(60));
    // Outside a table nothing else limits the height. The size hint is computed from the sections,
    // so the model has to be set before.
    header->setFixedHeight(header->sizeHint().height());
    return header;
}

// The columns from left to right. "Pressed" includes State_MouseOver, as a button is normally
// pressed with the mouse on it. The focus comes with State_KeyboardFocusChange, because styles may
// draw a focus frame only with that flag. "Disabled" needs its own field, since Pretence never
// removes State_Enabled.
const struct
{
    const char* title;
    QStyle::State state;
    bool enabled;
} States[] = {
    {"Plain", QStyle::State_None, true},
    {"Under the mouse", QStyle::State_MouseOver, true},
    {"Pressed", QStyle::State_MouseOver | QStyle::State_Sunken, true},
    {"With the focus", QStyle::State_HasFocus | QStyle::State_KeyboardFocusChange, true},
    {"Disabled", QStyle::State_None, false},
};

// The rows from top to bottom. Each cell needs its own widget, so the table has functions: 18
// samples in 5 states make 90 widgets. The lambdas capture nothing and can therefore become plain
// function pointers, and the casts give them all the same return type.
const struct
{
    const char* title;
    QWidget* (*create)();
} Samples[] = {
    {"Button", [] { return static_cast<QWidget*>(button(false, false)); }},
    {"Default button", [] { return static_cast<QWidget*>(button(true, false)); }},
    {"Checked button", [] { return static_cast<QWidget*>(button(false, true)); }},
    {"Tool button", [] { return static_cast<QWidget*>(toolButton(false)); }},
    {"Flat tool button", [] { return static_cast<QWidget*>(toolButton(true)); }},
    {"Check box", [] { return static_cast<QWidget*>(choice<QCheckBox>(false)); }},
    {"Checked box", [] { return static_cast<QWidget*>(choice<QCheckBox>(true)); }},
    {"Radio button", [] { return static_cast<QWidget*>(choice<QRadioButton>(false)); }},
    {"Chosen radio", [] { return static_cast<QWidget*>(choice<QRadioButton>(true)); }},
    {"Line editor", [] { return static_cast<QWidget*>(new QLineEdit("Text")); }},
    {"Combo box", [] { return static_cast<QWidget*>(comboBox(false)); }},
    {"Editable combo", [] { return static_cast<QWidget*>(comboBox(true)); }},
    {"Spin box", [] { return static_cast<QWidget*>(new QSpinBox); }},
    {"Slider", [] { return static_cast<QWidget*>(slider<QSlider>()); }},
    {"Scroll bar", [] { return static_cast<QWidget*>(slider<QScrollBar>()); }},
    {"Tabs", [] { return static_cast<QWidget*>(tabs()); }},
    {"Menu bar", [] { return static_cast<QWidget*>(menuBar()); }},
    {"Header", [] { return static_cast<QWidget*>(header()); }},
};

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    int column = 1;
    for (const auto& state : States) {
        auto* style = new StyleInState(state.state);
        // QWidget::setStyle() doesn't take ownership, so the page keeps the style alive for its
        // widgets.
        style->setParent(page);
        layout->addWidget(new QLabel(state.title), 0, column);
        int row = 1;
        for (const auto& sample : Samples) {
            // Column 0 has the names of the rows, which are added only once, during the first
            // state.
            if (column == 1)
                layout->addWidget(new QLabel(sample.title), row, 0);
            QWidget* widget = sample.create();
            widget->setEnabled(state.enabled);
            widget->setAccessibleName(QString("%1, %2").arg(sample.title, state.title));
            // Plain and disabled widgets need no pretended flags and are drawn by the
            // application's style directly.
            if (state.state != QStyle::State_None)
                widget->setStyle(style);
            layout->addWidget(widget, row++, column);
        }
        layout->setColumnMinimumWidth(column, scaled(100));
        // Moves on to the next state, so this has to remain the last use of column in the loop.
        layout->setColumnStretch(column++, 1);
    }
    // The grid has 19 rows by now, one for the titles and 18 for the samples, so index 19 is an
    // empty row below them that takes the remaining height.
    layout->setRowStretch(layout->rowCount(), 1);
    return page;
}

const Page page(PageGroup::Look, "states", "Widget states",
                "Qt's own widgets under the mouse, pressed, focused and disabled", "NuvoStyle", createPage);

} // namespace
