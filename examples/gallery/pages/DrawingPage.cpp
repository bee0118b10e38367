/*
 * Paints samples of the KDrawHelper functions live, in fixed-size widgets. Each Sample stores a
 * paint function, runs it at every paint event and writes its caption below. The functions for
 * buttons, shadows, outlines and texts supply these paint functions and arrange the samples in
 * groups. Theme colors are looked up inside the paint functions, so each repaint asks for them
 * again.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBlurredShadow.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"

#include <QApplication>
#include <QPainter>
#include <QVBoxLayout>

#include <functional>

using namespace KDrawHelper;

namespace {

// The samples aren't real buttons, so the class whose look they borrow has to be named in each
// drawing call.
const char ThemeClass[] = "NuvoButton";

QFont textFont()
{
    // Works on a copy, so the application's own font keeps its size. The size is set in pixels,
    // and so has to be scaled here.
    QFont font = QApplication::font();
    font.setPixelSize(scaled(13));
    return font;
}

// An area for a drawing, with a caption below.
class Sample : public QWidget
{
public:
    using Paint = std::function<void(QPainter*, const QRect&)>;

    Sample(const QString& caption, const QSize& size, Paint paint)
        : m_caption(caption)
        , m_paint(std::move(paint))
    {
        // Adds 24 design pixels for the caption: a drawing of 100 by 32 makes a widget of 100 by
        // 56. paintEvent() takes the same 24 off again, so change both together.
        setFixedSize(Scaling::dpiScaledSize(size + QSize(0, 24)));
        setAccessibleName(caption);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        // The caption uses the lowest 20 of the 24 pixels, which leaves a gap of 4 below the
        // drawing.
        const QRect caption = rect().adjusted(0, height() - scaled(20), 0, 0);
        // The painter is passed on without save() and restore(), so a paint function that changes
        // its state, such as its clipping, also affects the caption drawn next.
        m_paint(&painter, rect().adjusted(0, 0, 0, -scaled(24)));
        drawText(&painter, caption, m_caption, Qt::AlignCenter, textFont(), "common", nullptr, Qt::ElideRight,
                 "text-soft");
    }

private:
    QString m_caption;
    Paint m_paint;
};

// Draws one button in a given state without creating a button. The samples that leave out
// hoverProgress pass -1 and differ only in their state, while 0.5 shows the middle of the change
// to the hovered look.
QWidget* button(const QString& caption, const QString& prefix, QStyle::State state, double hoverProgress = -1)
{
    // Captures copies, because the function runs at paint events, long after button() has
    // returned.
    return new Sample(caption, {100, 32}, [=](QPainter* painter, const QRect& rect) {
        KStyleOptionLiteButton option;
        option.state = state;
        KDrawBackGroundExArgs look;
        look.fixedGeometry = true;
        look.radius = scaled(6);
        look.propPrefix = prefix;
        look.hoverProgress = hoverProgress;
        KDrawTextColorArgs text;
        text.propPrefix = prefix;
        drawBackGround(painter, rect, ThemeClass, &option, look);
        // The background call is followed by a separate one for the focus frame. Both come before
        // the text, which therefore stays on top.
        if (state & QStyle::State_HasFocus)
            drawFocusBorder(painter, rect, ThemeClass, &option, AllCorners, look.radius, {}, prefix);
        drawText(painter, rect, "Text", Qt::AlignCenter, textFont(), ThemeClass, &option, Qt::ElideRight,
                 "text", text);
    });
}

// Shows the same six states for any prefix, so that kinds of buttons can be compared. Disabled has
// no flag of its own: it is the absence of State_Enabled.
QWidget* buttons(const QString& title, const QString& prefix)
{
    const QStyle::State enabled = QStyle::State_Enabled;
    return group(title,
                 {button("Normal", prefix, enabled), button("Half hovered", prefix, enabled, 0.5),
                  button("Hovered", prefix, enabled | QStyle::State_MouseOver),
                  button("Pressed", prefix, enabled | QStyle::State_Sunken),
                  button("Focused", prefix, enabled | QStyle::State_HasFocus),
                  button("Disabled", prefix, QStyle::State_None)},
                 Qt::Horizontal);
}

QWidget* shadows()
{
    const auto gradient = [](QPainter* painter, const QRect& rect) {
        KDrawShadowArgs shadow("NuvoContentDlg");
        shadow.rect = rect;
        drawShadowBorder(painter, shadow);
        QStyleOption option;
        option.state = QStyle::State_Enabled;
        // The shadow fills the whole rectangle, so the background is made smaller by the shadow's
        // margins. At full size it would cover the shadow.
        drawBackGround(painter, rect - contentsMarginsOfShadow(shadow), "NuvoContentDlg", &option);
    };
    const auto blurred = [](QPainter* painter, const QRect& rect) {
        const int extent = scaled(16);
        // The shadow reaches 16 design pixels beyond the box. The box is made smaller by that much
        // on each side, or the widget's edge would cut the shadow off: a sample of 160 by 120
        // leaves a box of 128 by 88.
        const QRect box = rect.adjusted(extent, extent, -extent, -extent);
        drawRawBlurShadow(painter, box, scaled(8),
                          getColorFromTheme("CommonThemePalette", "shadow", QColor()), extent, extent, 0,
                          scaled(4));
        drawBackGroundPlus(painter, box, getCommonLayerThemeColor(), QColor(), scaled(8), AllCorners);
    };
    // Returns a paint function for one shadow style, so that both styles are drawn by the same
    // code and differ only in this value.
    const auto ofWindow = [](int shadowStyle) {
        return [shadowStyle](QPainter* painter, const QRect& rect) {
            NuvoStyleOptionShadowBorder shadow;
            shadow.rect = rect;
            shadow.shadowStyle = shadowStyle;
            shadow.drawShadow = true;
            shadow.shadowWidth = scaled(16);
            shadow.radius = shadow.layeredRadius = scaled(7);
            shadow.layered = true;
            shadow.ringShadowColor = getColorFromTheme("NuvoShadowBorder", "shadow", QColor());
            // Multiplying the margins of 1 gives the shadow's width on all four sides.
            const QRect window = rect - QMargins(1, 1, 1, 1) * shadow.shadowWidth;
            // PE_KShadowBorder is an element of NuvoStyle, so this sample depends on the
            // application using that style.
            QApplication::style()->drawPrimitive(NuvoStyle::PE_KShadowBorder, &shadow, painter);
            // A shadow style of 0 gets a window with square corners, any other one gets the radius
            // of the shadow.
            drawBackGroundPlus(painter, window, getCommonLayerThemeColor(), QColor(),
                               shadowStyle ? shadow.radius : 0, AllCorners);
        };
    };
    return group("Shadows",
                 {new Sample("Gradients", {160, 120}, gradient), new Sample("Blurred", {160, 120}, blurred),
                  new Sample("Rings", {160, 120}, ofWindow(NuvoStyleOptionShadowBorder::ConcentricRings)),
                  new Sample("Strips", {160, 120}, ofWindow(NuvoStyleOptionShadowBorder::GradientStrips))},
                 Qt::Horizontal);
}

QWidget* outlines()
{
    const auto outline = [](const QString& caption, int roundFlags) {
        return new Sample(caption, {100, 48}, [roundFlags](QPainter* painter, const QRect& rect) {
            painter->fillPath(getBoundPath(rect, scaled(14), roundFlags), getBaseColor());
        });
    };
    // The flags add up one bit per corner. The captions show which: Top is 1 + 2 and Left is 1 +
    // 4, so 1 is top left, 2 top right, 4 bottom left and the remaining 8 bottom right. All is the
    // sum 15, and 9 rounds two opposite corners.
    return group("Corners", {outline("All", 15), outline("Top", 3), outline("Left", 5), outline("Two", 9)},
                 Qt::Horizontal);
}

QWidget* texts()
{
    const QString words = "Text that is too long for one line of this width";
    // Spacing and fade width are given in design pixels and scaled when painting. Only the third
    // sample passes a wrapping flag. The first two stay on one line and differ in how the text
    // ends: with an ellipsis, or by fading over the last 40 pixels.
    const auto text = [words](const QString& caption, int flags, Qt::TextElideMode mode, double spacing,
                              int fadeWidth) {
        return new Sample(caption, {200, 64}, [=](QPainter* painter, const QRect& rect) {
            drawText(painter, rect, words, flags | Qt::AlignLeft | Qt::AlignVCenter, textFont(), "common",
                     nullptr, mode, "text", {}, QColor(), scaled(spacing), scaled(fadeWidth));
        });
    };
    return group("Text",
                 {text("Elided", 0, Qt::ElideRight, 0, 0), text("Fading out", 0, Qt::ElideNone, 0, 40),
                  text("Wrapped, with spacing", Qt::TextWordWrap, Qt::ElideNone, 6, 0)},
                 Qt::Horizontal);
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(buttons("A button's background in every state", ""));
    layout->addWidget(buttons("The default button's background", "default-"));
    layout->addWidget(shadows());
    layout->addWidget(outlines());
    layout->addWidget(texts());
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Look, "drawing", "Drawing",
                "Backgrounds, shadows, outlines and text in the skin's colors", "KDrawHelper", createPage);

} // namespace
