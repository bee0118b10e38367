/*
 * Draws Qt's combo boxes, spin boxes, sliders, scroll bars and dark MDI title bars in the theme's
 * colours. StandardWidgets::drawComplexControl casts the option and passes it to the draw function
 * for the control, which returns true once it has painted and false to leave the control to the
 * caller. Marks and handles are placed by the style's subControlRect. Qt's own drawing is reached
 * by the qualified call to QProxyStyle::drawComplexControl, which bypasses an override in
 * NuvoStyle and so doesn't come straight back here.
 */
#include "ui/draw/style/StandardWidgets.h"

#include "ui/draw/CellEditor.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StandardFaces.h"

#include <QPainter>
#include <QStyleOption>

using namespace KDrawHelper;
using namespace StandardFaces;

namespace {

bool drawComboBox(const NuvoStyle* style, const QStyleOptionComboBox* box, QPainter* painter,
                  const QWidget* widget)
{
    // An editable box looks like a text field, so its class and its palette role change together.
    // The role is used again for the arrow, which has to suit the same background.
    const QString themeClass = box->editable ? QStringLiteral("QLineEdit") : QStringLiteral("QComboBox");
    const QPalette::ColorRole ground = box->editable ? QPalette::Base : QPalette::Button;
    // The frame is tested first, so that nothing has been painted when a frameless box is left to
    // the caller.
    if (!box->frame || !drawEditorFace(painter, themeClass, box, ground))
        return false;
    drawMark(painter, StyleMark::DownArrow,
             style->subControlRect(QStyle::CC_ComboBox, box, QStyle::SC_ComboBoxArrow, widget),
             buttonArrowColor(box, ground, widget));
    return true;
}

bool drawSpinBox(const NuvoStyle* style, const QStyleOptionSpinBox* box, QPainter* painter,
                 const QWidget* widget)
{
    if (!box->frame || !drawEditorFace(painter, QStringLiteral("QLineEdit"), box, QPalette::Base))
        return false;
    // The field's face is all there is to draw. Returning true keeps the caller from drawing it
    // again.
    if (box->buttonSymbols == QAbstractSpinBox::NoButtons)
        return true;
    const bool plusMinus = box->buttonSymbols == QAbstractSpinBox::PlusMinus;
    // Pairs each button with the step it makes and its mark. At the maximum, for example,
    // StepUpEnabled is missing from stepEnabled, so the upper mark gets the disabled colour while
    // the lower one stays normal.
    const struct
    {
        QStyle::SubControl button;
        QAbstractSpinBox::StepEnabledFlag step;
        StyleMark mark;
    } buttons[] = {{QStyle::SC_SpinBoxUp, QAbstractSpinBox::StepUpEnabled,
                    plusMinus ? StyleMark::Plus : StyleMark::UpArrow},
                   {QStyle::SC_SpinBoxDown, QAbstractSpinBox::StepDownEnabled,
                    plusMinus ? StyleMark::Dash : StyleMark::DownArrow}};
    for (const auto& entry : buttons) {
        const bool enabled = box->state & QStyle::State_Enabled && box->stepEnabled & entry.step;
        const QRect rect = style->subControlRect(QStyle::CC_SpinBox, box, entry.button, widget);
        // Only a button that can step is highlighted, and only while it is the active part.
        if (enabled && box->activeSubControls == entry.button) {
            QStyleOption hovered = *box;
            // The focus belongs to the whole field, whose face already shows it.
            hovered.state &= ~QStyle::State_HasFocus;
            const int frame = scaled(1);
            // The highlight is cut to the inside of the frame, or it would cover the field's
            // border.
            drawFace(painter, rect & box->rect.adjusted(frame, frame, -frame, -frame),
                     QStringLiteral("QToolButton"), &hovered, QPalette::Base);
        }
        drawMark(painter, entry.mark, rect, arrowColorOn(box, QPalette::Base, enabled));
    }
    return true;
}

bool drawSlider(const NuvoStyle* style, const QStyleOptionSlider* slider, QPainter* painter,
                const QWidget* widget)
{
    const QString themeClass = QStringLiteral("QSlider");
    if (!hasThemeClass(themeClass))
        return false;
    const auto part = [&](QStyle::SubControl subControl) {
        return style->subControlRect(QStyle::CC_Slider, slider, subControl, widget);
    };
    // Calculated so that the handle extends equally on both sides of the track.
    const int thickness = scaled(2);
    // Halving the rest as an integer keeps both sides equal. If the scaled sizes are 17 and 2,
    // side is 7 and the handle 2 + 2 * 7 = 16, one pixel smaller but symmetrical.
    const int side = (scaled(14) - thickness) / 2;
    const QRect room = part(QStyle::SC_SliderHandle);
    const QRect handle = kuiopt::calcCenterRect(room, QSize(1, 1) * (thickness + 2 * side));
    if (slider->subControls & QStyle::SC_SliderGroove) {
        const bool horizontal = slider->orientation == Qt::Horizontal;
        QRect track = part(QStyle::SC_SliderGroove);
        if (horizontal) {
            // The handle can be smaller than the room the style gives it. The track loses that gap
            // at both ends, so that it ends level with the handle at the limits. A handle of 14
            // centred in a room of 20 gives 3 at each end.
            const int end = handle.left() - room.left();
            track = QRect(track.left() + end, handle.top() + side, track.width() - 2 * end, thickness);
        } else {
            const int end = handle.top() - room.top();
            track = QRect(handle.left() + side, track.top() + end, thickness, track.height() - 2 * end);
        }
        fillBar(painter, track, color(themeClass, QStringLiteral("background"), slider));
        // The filled part runs from the minimum's end to the centre of the handle. With upsideDown
        // the minimum is at the right or the bottom, so the left or top edge is moved instead.
        QRect done = track;
        if (horizontal && slider->upsideDown)
            done.setLeft(handle.center().x());
        else if (horizontal)
            done.setRight(handle.center().x());
        else if (slider->upsideDown)
            done.setTop(handle.center().y());
        else
            done.setBottom(handle.center().y());
        // At the minimum, half a handle's length would otherwise be filled although the value is
        // zero steps from the start.
        if (slider->sliderPosition != slider->minimum)
            fillBar(painter, done, color(themeClass, QStringLiteral("content"), slider));
    }
    if (slider->subControls & QStyle::SC_SliderHandle) {
        QStyleOption face = *slider;
        // The state is that of the whole slider. Without this, the handle would light up while the
        // mouse is over the groove.
        if (slider->activeSubControls != QStyle::SC_SliderHandle)
            face.state &= ~(QStyle::State_MouseOver | QStyle::State_Sunken);
        const QString handleClass = QStringLiteral("Handle_Of_QSlider");
        // NoRole keeps the program's palette out of the handle's colour. Half the width as radius
        // makes the square a circle.
        drawFace(painter, handle, handleClass, &face, QPalette::NoRole, QString(), handle.width() / 2);
        const QColor dot = color(handleClass, QStringLiteral("content"), &face);
        // The dot grows under the mouse. This reads the reduced state, so it happens over the
        // handle only.
        const int dotSize = scaled(face.state & QStyle::State_MouseOver ? 8 : 6);
        if (dot.isValid())
            fillRound(painter, kuiopt::calcCenterRect(handle, QSize(dotSize, dotSize)), dot);
    }
    drawFocusRing(painter, slider->rect, slider);
    return true;
}

bool drawScrollBar(const NuvoStyle* style, const QStyleOptionSlider* bar, QPainter* painter,
                   const QWidget* widget)
{
    const QString themeClass = QStringLiteral("QScrollBar");
    if (!hasThemeClass(themeClass))
        return false;
    const auto part = [&](QStyle::SubControl subControl) {
        return style->subControlRect(QStyle::CC_ScrollBar, bar, subControl, widget);
    };
    // No option is passed, so the background is the same in each state of the bar.
    painter->fillRect(bar->rect, color(themeClass, QStringLiteral("background")));
    const bool horizontal = bar->orientation == Qt::Horizontal;
    // With an equal minimum and maximum there is nowhere to scroll. The arrows are then drawn
    // disabled and the handle is left out.
    const bool scrolls = bar->state & QStyle::State_Enabled && bar->maximum > bar->minimum;
    StyleMark back = horizontal ? StyleMark::LeftArrow : StyleMark::UpArrow;
    StyleMark forward = horizontal ? StyleMark::RightArrow : StyleMark::DownArrow;
    // From right to left, Qt's layout puts the button for stepping back on the right. Swapping the
    // marks keeps them pointing outwards.
    if (horizontal && bar->direction == Qt::RightToLeft)
        std::swap(back, forward);
    drawMark(painter, back, part(QStyle::SC_ScrollBarSubLine), arrowColor(scrolls));
    drawMark(painter, forward, part(QStyle::SC_ScrollBarAddLine), arrowColor(scrolls));
    if (!scrolls)
        return true;

    QStyleOption handle = *bar;
    handle.state &= ~QStyle::State_HasFocus;
    // Hovering over an arrow or the groove must not change the handle's colour.
    if (bar->activeSubControls != QStyle::SC_ScrollBarSlider)
        handle.state &= ~(QStyle::State_MouseOver | QStyle::State_Sunken);
    // The margin is taken across the bar, not along it, so the handle keeps the length and
    // position that show the scrolled part.
    const int margin = scaled(3);
    const QRect room = part(QStyle::SC_ScrollBarSlider);
    fillBar(painter, horizontal ? room.adjusted(0, margin, 0, -margin) : room.adjusted(margin, 0, -margin, 0),
            color(themeClass, QStringLiteral("content"), &handle));
    return true;
}

// Draws the title bar of a window in a dark QMdiArea. The platform draws the buttons of an inactive window
// black, and those of an active one light. It also draws the title's shadow in the palette's `Text` colour.
bool drawTitleBar(const NuvoStyle* style, const QStyleOptionTitleBar* bar, QPainter* painter,
                  const QWidget* widget)
{
    const QBrush& background = bar->palette.window();
    // Lightness runs from 0 to 255, so 128 is the middle. A translucent colour doesn't tell how
    // dark the result is and counts as not dark.
    const bool isDark = background.isOpaque() && background.color().lightness() < 128;
    if (!isDark)
        return false;
    QStyleOptionTitleBar active = *bar;
    // Posing as active gives light buttons to an inactive window too. Its Highlight then has to
    // become the window's colour, or the whole bar would look active.
    active.titleBarState |= QStyle::State_Active;
    if (!(bar->titleBarState & QStyle::State_Active))
        active.palette.setColor(QPalette::Highlight, background.color());
    // This hides the shadow by giving it the bar's colour. It must follow the change of Highlight
    // above.
    active.palette.setColor(QPalette::Text, active.palette.color(QPalette::Highlight));
    style->QProxyStyle::drawComplexControl(QStyle::CC_TitleBar, &active, painter, widget);
    return true;
}

} // namespace

bool StandardWidgets::drawComplexControl(const NuvoStyle* style, QStyle::ComplexControl control,
                                         const QStyleOptionComplex* option, QPainter* painter,
                                         const QWidget* widget)
{
    // Otherwise, the cell's old number is visible beside the new one.
    if (isFramelessFieldInCell(widget))
        painter->fillRect(option->rect, option->palette.base());
    // Scroll bars and sliders share this option type. For the other controls it can be null, which
    // the cases below check before use.
    const auto* slider = qstyleoption_cast<const QStyleOptionSlider*>(option);
    switch (control) {
    case QStyle::CC_ComboBox: {
        const auto* box = qstyleoption_cast<const QStyleOptionComboBox*>(option);
        return box && drawComboBox(style, box, painter, widget);
    }
    case QStyle::CC_SpinBox: {
        const auto* box = qstyleoption_cast<const QStyleOptionSpinBox*>(option);
        return box && drawSpinBox(style, box, painter, widget);
    }
    case QStyle::CC_TitleBar: {
        const auto* bar = qstyleoption_cast<const QStyleOptionTitleBar*>(option);
        return bar && drawTitleBar(style, bar, painter, widget);
    }
    case QStyle::CC_ScrollBar:
        return slider && drawScrollBar(style, slider, painter, widget);
    case QStyle::CC_Slider: {
        if (!slider || !drawSlider(style, slider, painter, widget))
            return false;
        // Qt draws the tick marks. The copy asks for nothing else, or Qt would paint its own
        // groove and handle over those just drawn.
        if (slider->subControls & QStyle::SC_SliderTickmarks) {
            QStyleOptionSlider marks = *slider;
            marks.subControls = QStyle::SC_SliderTickmarks;
            style->QProxyStyle::drawComplexControl(control, &marks, painter, widget);
        }
        return true;
    }
    default:
        return false;
    }
}
