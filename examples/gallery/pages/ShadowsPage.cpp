/*
 * Draws several kinds of window shadow side by side and opens a real window with each of them. The
 * Kinds table pairs a function that attaches a shadow to a window with one that paints a similar
 * look into an image. Sample calls the painting function and then draws the window shape over it;
 * a button creates a Card, lets the other function add the shadow, and shows the card. The
 * functions of a pair repeat some sizes, so a change to one usually needs the same change to the
 * other.
 */
#include "Pages.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBlurredShadow.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/NuvoBoxShadow.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/webwidget/KJsApiWebShadowWidget.h"

#include <QApplication>
#include <QEasingCurve>
#include <QGridLayout>
#include <QLabel>
#include <QMenu>
#include <QMouseEvent>
#include <QPainter>
#include <QPushButton>
#include <QVBoxLayout>
#include <QWindow>

using namespace KDrawHelper;

namespace {

const double CornerRadius = 8;
const QColor NarrowShadow = Qt::black;

// A window without a frame, which can be dragged. Escape closes it.
class Card : public QWidget
{
public:
    Card(const QString& text, QWidget* parent)
        : QWidget(parent, Qt::Dialog | Qt::FramelessWindowHint)
    {
        setAttribute(Qt::WA_TranslucentBackground);
        // The card deletes itself, so the code that opens it keeps no pointer.
        setAttribute(Qt::WA_DeleteOnClose);
        setWindowTitle(text);
        auto* close = new QPushButton(tr("Close"));
        // A plain QWidget doesn't close on Escape, so the button's shortcut does it.
        close->setShortcut(Qt::Key_Escape);
        connect(close, &QPushButton::clicked, this, &QWidget::close);
        auto* layout = new QVBoxLayout(this);
        layout->addWidget(new QLabel(text), 1, Qt::AlignCenter);
        layout->addWidget(close, 0, Qt::AlignCenter);
        resize(Scaling::dpiScaledSize(320, 200));
        // Needs the size from resize(). With the parent window's centre at (500, 400) and a size
        // of 320 × 200, the card's own centre is (159, 99) and it moves to (341, 301).
        move(parent->window()->geometry().center() - rect().center());
    }

protected:
    void mousePressEvent(QMouseEvent*) override { windowHandle()->startSystemMove(); }
    // Reads the attribute at each painting, because addFrame() clears it after the constructor has
    // set it.
    void paintEvent(QPaintEvent*) override
    {
        // The corners of an opaque window would be black.
        const int radius = testAttribute(Qt::WA_TranslucentBackground) ? scaled(CornerRadius) : 0;
        QPainter painter(this);
        drawBackGroundPlus(&painter, rect(), getCommonLayerThemeColor(), QColor(), radius, AllCorners);
    }
};

void addRings(QWidget* window)
{
    auto* shadow = new NuvoShadowBorder(window, window, true, scaled(20));
    shadow->setPaintingMethod(NuvoShadowBorder::RingShadow);
    shadow->setBorderThemeClass("NuvoDialog");
    shadow->setShadowOffset({0, scaled(8)});
}

void addDropShadow(QWidget* window)
{
    auto* shadow = new NuvoShadowBorder(window, window, false, 0);
    shadow->setPaintingMethod(NuvoShadowBorder::DropShadow);
    shadow->setFundamentalStyle(NuvoShadowBorder::WindowShadow);
    shadow->setRadius(scaled(CornerRadius));
}

void addFramelessShadow(QWidget* window)
{
    auto* shadow =
        new NuvoShadowBorderToFramelessWindow(window, window, true, scaled(CornerRadius), scaled(10));
    shadow->setDrawPrimitive(false, NarrowShadow);
}

// Must run before the window is shown, since translucency is decided when the native window is
// created. The card then paints itself with square corners.
void addFrame(QWidget* window)
{
    // Only the frame has round corners.
    window->setAttribute(Qt::WA_TranslucentBackground, false);
    auto* shadow = new KJsApiWebShadowWidget(window);
    // These lengths are passed without scaled(), unlike in the functions above.
    shadow->init({{"radius", CornerRadius},
                  {"offsetX", 0},
                  {"offsetY", 8},
                  {"spreadRadius", 0},
                  {"shadowColor", "#40000000"},
                  {"zqFillColor", "surface"},
                  {"zqBorderColor", "border"}});
    shadow->setResizeable(true);
}

QWidget* menuOpener()
{
    auto* button = new QPushButton(QObject::tr("Menu with a shadow"));
    // The button owns the menu as its parent; setMenu() doesn't take ownership.
    auto* menu = new QMenu(button);
    for (const char* entry : {"Open", "Save", "Print"})
        menu->addAction(entry);
    attachMenuShadowBorder(menu, true);
    button->setMenu(menu);
    return button;
}

void paintRings(QPainter* painter, const QRect& window)
{
    NuvoStyleOptionShadowBorder shadow;
    shadow.shadowStyle = NuvoStyleOptionShadowBorder::ConcentricRings;
    shadow.drawShadow = true;
    shadow.layered = true;
    shadow.shadowWidth = scaled(20);
    shadow.shadowOffset = {0, scaled(8)};
    shadow.radius = shadow.layeredRadius = scaled(CornerRadius);
    shadow.ringShadowColor = getColorFromTheme("NuvoDialog", "shadow", QColor());
    // Grows by the shadow's width on each side and moves down by the offset. At a scale of 1, a
    // window at (40, 24) with 280 × 130 pixels gives (20, 12) with 320 × 170.
    shadow.rect = (window + QMargins(1, 1, 1, 1) * shadow.shadowWidth).translated(shadow.shadowOffset);
    QApplication::style()->drawPrimitive(NuvoStyle::PE_KShadowBorder, &shadow, painter);
}

void paintDropShadow(QPainter* painter, const QRect& window)
{
    const int blur = scaled(48);
    const QRect shape({blur, blur}, window.size());
    // The shape starts at (blur, blur), so that with its margins it starts at (0, 0). This shift
    // puts it 24 scaled pixels below the window: for a window at (40, 24) and a scale of 1 it is
    // (-8, 0).
    const QPoint origin = window.topLeft() + QPoint(0, scaled(24)) - shape.topLeft();
    painter->translate(origin);
    drawDropShadowPixmap(painter, shape + QMargins(blur, blur, blur, blur), shape, scaled(CornerRadius), blur,
                         getColorFromTheme("CommonPalette", "shadow-window", QColor()), QColor(), QPoint(),
                         QPoint());
    // The caller paints the window with the same painter, so the shift must be undone.
    painter->translate(-origin);
}

void paintFramelessShadow(QPainter* painter, const QRect& window)
{
    const int width = scaled(10);
    KDrawShadowArgs shadow;
    shadow.rect = window + QMargins(width, width, width, width);
    shadow.color = NarrowShadow;
    shadow.curve = QEasingCurve::OutQuart;
    shadow.radius = 0;
    shadow.spreadRadius = 0;
    shadow.blurRadius = width + scaled(CornerRadius);
    drawShadowBorder(painter, shadow);
}

void paintFrame(QPainter* painter, const QRect& window)
{
    const int width = scaled(CornerRadius);
    // The frame reaches 8 scaled pixels beyond the window on each side. Sample later paints the
    // window over its middle in the same colour, so the frame's border and shadow stand out.
    const QRect frame = window + QMargins(width, width, width, width);
    // The first two digits of the colour are its alpha: 0x40 is 64 of 255, about a quarter.
    NuvoBoxShadow shadow(nullptr, 0, scaled(8), scaled(32), QColor("#40000000"), 0);
    shadow.setRadius(width);
    shadow.draw(painter, window + shadow.shadowMargins());
    drawBackGroundPlus(painter, frame, getCommonLayerThemeColor(),
                       getColorFromTheme("CommonThemePalette", "border", QColor()), width, AllCorners);
}

// The order decides the place in the grid, and Sample and the buttons keep the index. createPage()
// has room for four entries above the menu.
const struct
{
    const char* title;
    const char* className; // the text of the image
    void (*add)(QWidget* window);
    void (*paint)(QPainter* painter, const QRect& window);
} Kinds[] = {
    {"Rings, to resize the window", "NuvoShadowBorder::RingShadow", addRings, paintRings},
    {"Drop shadow", "NuvoShadowBorder::DropShadow", addDropShadow, paintDropShadow},
    {"Narrow shadow", "NuvoShadowBorderToFramelessWindow", addFramelessShadow, paintFramelessShadow},
    {"Frame of web pages", "KJsApiWebShadowWidget", addFrame, paintFrame}};

// An image of a window with its shadow, as on a desktop with a compositor.
class Sample : public QWidget
{
public:
    explicit Sample(int kind)
        : m_kind(kind)
    {
        setMinimumSize(scaled(360), scaled(220));
        setAccessibleName(Kinds[kind].title);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QRect window({0, scaled(24)}, Scaling::dpiScaledSize(280, 130)); // shadows are larger below
        window.moveCenter({rect().center().x(), window.center().y()});
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        Kinds[m_kind].paint(&painter, window);
        drawBackGroundPlus(&painter, window, getCommonLayerThemeColor(), QColor(), scaled(CornerRadius),
                           AllCorners);
        painter.drawText(window, Qt::AlignCenter, Kinds[m_kind].className);
    }

private:
    const int m_kind;
};

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    for (int kind = 0; kind < int(std::size(Kinds)); ++kind) {
        auto* open = new QPushButton(Kinds[kind].title);
        // The index is captured by value, since a click comes after the loop has ended.
        QObject::connect(open, &QPushButton::clicked, open, [open, kind] {
            auto* card = new Card(open->text(), open);
            Kinds[kind].add(card);
            card->show();
        });
        // Each kind takes two rows, one for the image and one for its button: the image of kind 3
        // goes to row 2 and column 1, its button to row 3.
        const int row = 2 * (kind / 2);
        layout->addWidget(new Sample(kind), row, kind % 2);
        layout->addWidget(open, row + 1, kind % 2, Qt::AlignHCenter);
    }
    // Four kinds fill rows 0 to 3. Row 4 is a gap, row 5 holds the menu, and row 6 takes the
    // height that is left.
    layout->setRowMinimumHeight(4, scaled(24));
    layout->addWidget(menuOpener(), 5, 0, 1, 2, Qt::AlignHCenter);
    layout->setRowStretch(6, 1);
    return page;
}

const Page page(PageGroup::Windows, "shadows", "Shadows", "Shadows around windows without a frame",
                "NuvoShadowBorder, KJsApiWebShadowWidget", createPage);

} // namespace
