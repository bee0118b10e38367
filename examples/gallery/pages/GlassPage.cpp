/*
 * Shows a frameless window whose background is the blurred wallpaper or the theme's, with radio
 * buttons to choose. GlassWindow lets its blur support paint first and falls back to the theme;
 * its panels are painted on top. Pictures grabs a GlassWindow at two places of the screen, and
 * again when the skin, the aero settings or the blurred background change. The radio buttons write
 * to the application's NuvoAero and to the blur support group, which the windows and the pictures
 * share.
 */
#include "PageParts.h"
#include "Pages.h"
#include "ui/draw/Scaling.h"

#include "platform/desktop/Compositing.h"
#include "ui/blur/GaussianBlur.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/NuvoAero.h"
#include "ui/draw/NuvoAeroLayerPainter.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QGuiApplication>
#include <QLabel>
#include <QMouseEvent>
#include <QPushButton>
#include <QRadioButton>
#include <QScreen>
#include <QStyleOption>
#include <QWindow>

// Shows windows with a translucent background, which is either the blurred wallpaper or the theme's.

namespace {

// Used for the background, the corner radius and the shadow alike, so that the three fit together.
constexpr char GlassClass[] = "GalleryGlassWindow";

// A part of a window through which its background is visible.
class Panel : public QWidget
{
public:
    explicit Panel(const QStringList& lines)
    {
        auto* layout = new QVBoxLayout(this);
        for (const QString& line : lines)
            layout->addWidget(new QLabel(line));
        layout->addStretch();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        // Asked at every paint, so the panel follows a changed setting at its next repaint.
        const bool isFrosted =
            NuvoAero::appAero()->styledBackgroundType() == NuvoAero::GaussianBlurBackground;
        NuvoAeroLayerPainter painter(this, isFrosted ? 0.5 : 1);
        QStyleOption option;
        option.initFrom(this);
        KDrawHelper::drawBackGround(&painter, rect(), "GalleryGlassPanel", &option);
    }
};

// A window that can be dragged over the wallpaper. Escape closes it.
class GlassWindow : public QWidget
{
public:
    explicit GlassWindow(QWidget* parent)
        : QWidget(parent, Qt::Dialog | Qt::FramelessWindowHint)
        , m_glass(gaussianblur::createFakeGaussianBlurSupport(this))
    {
        // Without a compositor, transparent corners would be black.
        setAttribute(Qt::WA_TranslucentBackground, platform::Compositing::isActive());
        setWindowTitle(tr("Letters"));
        auto* menu = new NuvoMenu(this, NuvoMenu::EffectDropShadow);
        for (const char* entry : {"Open", "Save", "Print"})
            menu->addAction(tr(entry));
        auto* open = new QPushButton(tr("Menu"));
        connect(open, &QPushButton::clicked, menu,
                [open, menu] { menu->popup(open->mapToGlobal(QPoint(0, open->height()))); });
        auto* close = new QPushButton(tr("Close"));
        // Unlike QDialog, a plain QWidget doesn't react to Escape, so the shortcut of this button
        // does it.
        close->setShortcut(Qt::Key_Escape);
        connect(close, &QPushButton::clicked, this, &QWidget::close);

        auto* layout = new QGridLayout(this);
        layout->addWidget(new QLabel("<b>" + windowTitle() + "</b>"), 0, 0);
        layout->addWidget(new Panel({tr("Drafts"), tr("Sent"), tr("Archive")}), 1, 0);
        layout->addWidget(new Panel({tr("To the council"), tr("To the editor")}), 1, 1, 1, 2);
        layout->addWidget(open, 2, 1, Qt::AlignRight);
        layout->addWidget(close, 2, 2);
        layout->setRowStretch(1, 1);
        layout->setColumnStretch(1, 1);
        resize(Scaling::dpiScaledSize(320, 200));
    }
    // The support object is given back with release(), not with delete.
    ~GlassWindow() override { m_glass->release(); }

    // Not called by the constructor: the window opened from the page gets a shadow, those that
    // Pictures grabs don't.
    void addShadow()
    {
        auto* shadow = new NuvoShadowBorder(this, this, true, scaled(20));
        NuvoAero::appAero()->attachShadowBorderProperties(shadow, nullptr, GlassClass, false);
    }

protected:
    void showEvent(QShowEvent*) override { NuvoAero::appAero()->addStandaloneWindow(this); }
    // Replaces the missing title bar. Labels and panels ignore a press, so it is passed on to
    // here, while buttons keep it. windowHandle() would be null before the window is first shown,
    // but then there are no presses either.
    void mousePressEvent(QMouseEvent*) override { windowHandle()->startSystemMove(); }
    void paintEvent(QPaintEvent*) override
    {
        NuvoAeroLayerPainter painter(this, 1);
        painter.setRenderHint(QPainter::Antialiasing);
        // Set before either background is painted, so that both get the rounded corners.
        painter.setClipPath(outline());
        if (m_glass->drawBackground(&painter, rect(), false))
            return;
        QStyleOption option;
        option.initFrom(this);
        KDrawHelper::drawBackGround(&painter, rect(), GlassClass, &option);
    }

private:
    QPainterPath outline() const
    {
        return KDrawHelper::getBoundPath(rect(), scaledHint(GlassClass, "borderRadius"),
                                         KDrawHelper::AllCorners);
    }

    IKFakeGaussianBlurSupport* const m_glass;
};

// Two images of the window at different positions.
class Pictures : public QWidget, private IKFakeGaussianBlurObserver
{
public:
    Pictures()
    {
        auto* layout = new QGridLayout(this);
        layout->setContentsMargins(0, 0, 0, 0);
        const QString places[] = {tr("In the upper left corner of the screen"),
                                  tr("In the lower right corner")};
        for (int column = 0; column < 2; ++column) {
            m_pictures[column] = named(tr("Picture of the window"), new QLabel);
            layout->addWidget(m_pictures[column], 0, column);
            layout->addWidget(new QLabel(places[column]), 1, column);
        }
        layout->setColumnStretch(2, 1);
        connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, this, &Pictures::paint);
        connect(NuvoAero::appAero(), &NuvoAero::aeroChanged, this, &Pictures::paint);
        // The group gets a bare pointer, so the destructor must clear it, or a later update would
        // call a deleted object.
        gaussianblur::supportGroup()->setObserver(this);
        paint();
    }
    ~Pictures() override { gaussianblur::supportGroup()->clearObserver(); }

private:
    void backgroundUpdated() override { paint(); }
    // Renders the two images, not this widget. The window lives on the stack and is gone at the
    // end of the call. WA_DontShowOnScreen must be set before show(), which then makes the window
    // visible to Qt without putting it on the screen. The position matters because another part of
    // the wallpaper lies behind the window.
    void paint()
    {
        GlassWindow window(nullptr);
        window.setAttribute(Qt::WA_DontShowOnScreen);
        const QRect screen = QGuiApplication::primaryScreen()->geometry();
        window.move(screen.topLeft());
        window.show();
        m_pictures[0]->setPixmap(window.grab());
        // bottomRight() is the last pixel inside: on a screen of 1920 by 1080 at (0, 0), a window
        // of 320 by 200 goes to (1919 - 319, 1079 - 199) = (1600, 880).
        window.move(screen.bottomRight() - window.rect().bottomRight());
        m_pictures[1]->setPixmap(window.grab());
    }

    QLabel* m_pictures[2];
};

QWidget* choices()
{
    const struct
    {
        QString text;
        NuvoAero::StyledBackgroundType type;
    } backgrounds[] = {
        {QObject::tr("&Frosted glass: the blurred wallpaper, in the light skin"),
         NuvoAero::GaussianBlurBackground},
        {QObject::tr("&Static: a lot of the window's own background"), NuvoAero::StaticBackground},
        {QObject::tr("&Acrylic: a little of it"), NuvoAero::AcrylicBackground},
        {QObject::tr("&None"), NuvoAero::NoStyledBackground}};
    NuvoAero* const aero = NuvoAero::appAero();
    // Done before the buttons are created, so that the checked one matches the setting in force.
    if (gaussianblur::isGlobalGaussianBlurEnabled())
        aero->setStyledBackgroundType(NuvoAero::GaussianBlurBackground);
    QList<QWidget*> buttons;
    for (const auto& each : backgrounds) {
        auto* button = new QRadioButton(each.text);
        button->setChecked(each.type == aero->styledBackgroundType());
        // clicked isn't emitted by setChecked, so building the buttons changes no setting. The
        // type is copied because the array is gone when choices() has returned.
        QObject::connect(button, &QRadioButton::clicked, button, [aero, type = each.type] {
            // Switched before the type is set, so that whoever reacts to the new type finds the
            // blur support in its new state.
            gaussianblur::supportGroup()->setEnabled(type == NuvoAero::GaussianBlurBackground);
            aero->setStyledBackgroundType(type);
        });
        buttons.append(button);
    }
    auto* const box = group(QObject::tr("What shows through"), buttons);
    box->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    return box;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(choices());
    layout->addWidget(new Pictures);
    auto* open = new QPushButton(QObject::tr("&Open the window"));
    QObject::connect(open, &QPushButton::clicked, open, [open] {
        // Qt::Dialog makes it a window of its own although the button is its parent. It is deleted
        // when closed, or with the button if that goes first.
        auto* window = new GlassWindow(open);
        window->setAttribute(Qt::WA_DeleteOnClose);
        window->addShadow();
        // With the gallery's centre at (960, 540), a window of 320 by 200 goes to (960 - 159, 540
        // - 99) = (801, 441).
        window->move(open->window()->geometry().center() - window->rect().center());
        window->show();
    });
    layout->addWidget(open, 0, Qt::AlignLeft);
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Windows, "glass", "Glass and layers",
                "Windows that let the blurred wallpaper through",
                "NuvoAero, NuvoAeroLayerPainter, gaussianblur", createPage);

} // namespace
