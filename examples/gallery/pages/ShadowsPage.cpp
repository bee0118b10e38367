#include "Pages.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBlurredShadow.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/webwidget/KJsApiWebShadowWidget.h"

#include <QApplication>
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

// A window without a frame, which can be dragged. Escape closes it.
class Card : public QWidget
{
public:
    Card(const QString& text, QWidget* parent)
        : QWidget(parent, Qt::Dialog | Qt::FramelessWindowHint)
    {
        setAttribute(Qt::WA_TranslucentBackground);
        setAttribute(Qt::WA_DeleteOnClose);
        setWindowTitle(text);
        auto* close = new QPushButton(tr("Close"));
        close->setShortcut(Qt::Key_Escape);
        connect(close, &QPushButton::clicked, this, &QWidget::close);
        auto* layout = new QVBoxLayout(this);
        layout->addWidget(new QLabel(text), 1, Qt::AlignCenter);
        layout->addWidget(close, 0, Qt::AlignCenter);
        resize(Scaling::dpiScaledSize(320, 200));
        move(parent->window()->geometry().center() - rect().center());
    }

protected:
    void mousePressEvent(QMouseEvent*) override { windowHandle()->startSystemMove(); }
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
    new NuvoShadowBorderToFramelessWindow(window, window, true, scaled(CornerRadius), scaled(10));
}

void addFrame(QWidget* window)
{
    // Only the frame has round corners.
    window->setAttribute(Qt::WA_TranslucentBackground, false);
    auto* shadow = new KJsApiWebShadowWidget(window);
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
    shadow.radius = shadow.layeredRadius = scaled(CornerRadius);
    shadow.ringShadowColor = getColorFromTheme("NuvoShadowBorder", "shadow", QColor());
    shadow.rect = window + QMargins(1, 1, 1, 1) * shadow.shadowWidth;
    QApplication::style()->drawPrimitive(NuvoStyle::PE_KShadowBorder, &shadow, painter);
}

template<int Extent, int Offset>
void paintBlurred(QPainter* painter, const QRect& window)
{
    drawRawBlurShadow(painter, window, scaled(CornerRadius),
                      getColorFromTheme("CommonThemePalette", "shadow", QColor()), scaled(Extent),
                      scaled(Extent), 0, scaled(Offset));
}

const struct
{
    const char* title;
    void (*add)(QWidget* window);
    void (*paint)(QPainter* painter, const QRect& window);
} Kinds[] = {{"Rings, to resize the window", addRings, paintRings},
             {"Drop shadow", addDropShadow, paintBlurred<20, 6>},
             {"Narrow shadow", addFramelessShadow, paintBlurred<10, 2>},
             {"Frame of web pages", addFrame, paintBlurred<16, 8>}};

// An image of a window with its shadow, as on a desktop with a compositor.
class Sample : public QWidget
{
public:
    explicit Sample(int kind)
        : m_kind(kind)
    {
        setMinimumSize(scaled(320), scaled(200));
        setAccessibleName(Kinds[kind].title);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QRect window(QPoint(), Scaling::dpiScaledSize(240, 130));
        window.moveCenter(rect().center());
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        Kinds[m_kind].paint(&painter, window);
        drawBackGroundPlus(&painter, window, getCommonLayerThemeColor(),
                           getColorFromTheme("CommonThemePalette", "border", QColor()), scaled(CornerRadius),
                           AllCorners);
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
        QObject::connect(open, &QPushButton::clicked, open, [open, kind] {
            auto* card = new Card(open->text(), open);
            Kinds[kind].add(card);
            card->show();
        });
        const int row = 2 * (kind / 2);
        layout->addWidget(new Sample(kind), row, kind % 2);
        layout->addWidget(open, row + 1, kind % 2, Qt::AlignHCenter);
    }
    layout->addWidget(menuOpener(), 4, 0, 1, 2, Qt::AlignHCenter);
    layout->setRowStretch(5, 1);
    return page;
}

const Page page(PageGroup::Windows, "shadows", "Shadows", "Shadows around windows without a frame",
                "NuvoShadowBorder, KJsApiWebShadowWidget", createPage);

} // namespace
