#include "Pages.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/NuvoShadowBorderToFramelessWindow.h"
#include "web/containers/webwidget/KJsApiWebShadowWidget.h"

#include <QLabel>
#include <QMenu>
#include <QMouseEvent>
#include <QPainter>
#include <QPushButton>
#include <QVBoxLayout>
#include <QWindow>

#include <functional>

using namespace KDrawHelper;

namespace {

const double CornerRadius = 8;

// A window without a frame. Drag it anywhere, close it with Escape.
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

QWidget* opener(const QString& text, const std::function<void(QWidget*)>& addShadow)
{
    auto* button = new QPushButton(text);
    QObject::connect(button, &QPushButton::clicked, button, [=] {
        auto* card = new Card(text, button);
        addShadow(card);
        card->show();
    });
    return button;
}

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
    // It is the frame that is round.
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
    auto* button = new QPushButton(QObject::tr("Menu"));
    auto* menu = new QMenu(button);
    for (const char* entry : {"Open", "Save", "Print"})
        menu->addAction(entry);
    attachMenuShadowBorder(menu, true);
    button->setMenu(menu);
    return button;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(
        new QLabel(QObject::tr("Windows whose shadow is a window of its own, which follows them")));
    for (QWidget* button :
         {opener(QObject::tr("Rings, to resize the window by"), addRings),
          opener(QObject::tr("Drop shadow"), addDropShadow),
          opener(QObject::tr("Cut to a round outline"), addFramelessShadow),
          opener(QObject::tr("With a round frame, as web pages have"), addFrame), menuOpener()})
        layout->addWidget(button, 0, Qt::AlignLeft);
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Windows, "shadows", "Shadows", "NuvoShadowBorder round windows without a frame",
                createPage);

} // namespace
