#include "ui/draw/StandardWidgets.h"

#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/NuvoStyle.h"
#include "ui/draw/StandardFaces.h"

#include <QGroupBox>
#include <QPainter>
#include <QStyleOption>

using namespace KDrawHelper;
using namespace StandardFaces;

namespace {

int scaled(double length)
{
    return int(NuvoStyle::dpiScaled(length));
}

// In front of the properties of a button that Return presses, or that is checked.
QString buttonPrefix(const QStyleOption* option)
{
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
    QString prefix;
    if (button && button->features & QStyleOptionButton::DefaultButton)
        prefix = QStringLiteral("default-");
    if (option->state & QStyle::State_On)
        prefix += QStringLiteral("selected-");
    return prefix;
}

bool drawButton(QPainter* painter, const QStyleOption* option)
{
    return drawFace(painter, option->rect, QStringLiteral("QPushButton"), option, buttonPrefix(option));
}

QColor buttonTextColor(const QStyleOption* option)
{
    const QString themeClass = QStringLiteral("QPushButton");
    const QString property =
        tryGetColorPropertyName(themeClass, QStringLiteral("text"), buttonPrefix(option), option);
    return getColorFromTheme(themeClass, property, option->palette.color(QPalette::ButtonText));
}

// One that has a face only while it is used.
bool drawFlatButton(QPainter* painter, const QStyleOption* option)
{
    QStyleOption face = *option;
    face.state.setFlag(QStyle::State_Selected, option->state & QStyle::State_On);
    return drawFace(painter, option->rect, QStringLiteral("QToolButton"), &face);
}

// A box, or a disc for a radio button, that is filled when it is on.
bool drawIndicator(QPainter* painter, const QStyleOption* option, const QString& themeClass)
{
    QStyleOption face = *option;
    const bool isOn = option->state & (QStyle::State_On | QStyle::State_NoChange);
    const QString prefix = isOn ? QStringLiteral("selected-") : QString();
    face.state &= ~(QStyle::State_Selected | QStyle::State_HasFocus);
    const bool isRound = themeClass == QLatin1String("QRadioButton");
    if (!drawFace(painter, option->rect, themeClass, &face, prefix, isRound ? option->rect.width() / 2 : -1))
        return false;
    if (!isOn)
        return true;
    const QColor markColor = color(themeClass, QStringLiteral("mark"), &face);
    if (isRound) {
        const QRectF disc = option->rect;
        const double inset = disc.width() * 0.32;
        fillRound(painter, disc.adjusted(inset, inset, -inset, -inset), markColor);
    } else {
        drawStyleMark(painter, option->state & QStyle::State_On ? StyleMark::Check : StyleMark::Dash,
                      option->rect, markColor);
    }
    return true;
}

bool drawLineEditFrame(QPainter* painter, const QStyleOption* option)
{
    const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
    // The one inside a combo box or spin box has no frame of its own.
    return frame && frame->lineWidth > 0 && drawEditorFace(painter, QStringLiteral("QLineEdit"), option);
}

// Below the title.
bool drawGroupBoxFrame(QPainter* painter, const QStyleOption* option, const QWidget* widget)
{
    const auto* box = qobject_cast<const QGroupBox*>(widget);
    const bool hasTitle = !box || box->isCheckable() || !box->title().isEmpty();
    const int titleHeight = hasTitle ? option->fontMetrics.height() + scaled(3) : 0;
    return drawFace(painter, option->rect.adjusted(0, titleHeight, 0, 0), QStringLiteral("QGroupBox"),
                    option);
}

// A line marks the chosen tab, at the side of its page.
bool drawTab(const QStyleOptionTab* tab, QPainter* painter)
{
    const QString themeClass = QStringLiteral("QTabBar");
    QStyleOption face = *tab;
    face.state &= ~QStyle::State_HasFocus;
    if (!drawFace(painter, tab->rect, themeClass, &face))
        return false;
    if (!(tab->state & QStyle::State_Selected))
        return true;
    QRect line = tab->rect;
    const int thickness = scaled(2);
    switch (tab->shape) {
    case QTabBar::RoundedSouth:
    case QTabBar::TriangularSouth:
        line.setHeight(thickness);
        break;
    case QTabBar::RoundedWest:
    case QTabBar::TriangularWest:
        line.setLeft(line.right() + 1 - thickness);
        break;
    case QTabBar::RoundedEast:
    case QTabBar::TriangularEast:
        line.setWidth(thickness);
        break;
    default:
        line.setTop(line.bottom() + 1 - thickness);
    }
    painter->fillRect(line, color(themeClass, QStringLiteral("content")));
    return true;
}

bool drawHeaderSection(const QStyleOption* option, QPainter* painter)
{
    const QString themeClass = QStringLiteral("QHeaderView");
    if (!hasThemeClass(themeClass))
        return false;
    QStyleOption face = *option;
    face.state &= ~(QStyle::State_HasFocus | QStyle::State_Selected);
    const QRect rect = option->rect;
    const int thickness = qMax(1, scaled(1));
    const QColor line = color(themeClass, QStringLiteral("border"));
    painter->fillRect(rect, color(themeClass, QStringLiteral("background"), &face));
    painter->fillRect(QRect(rect.left(), rect.bottom() + 1 - thickness, rect.width(), thickness), line);
    painter->fillRect(QRect(rect.right() + 1 - thickness, rect.top(), thickness, rect.height()), line);
    return true;
}

bool drawBranch(const QStyleOption* option, QPainter* painter)
{
    const QColor markColor = option->state & QStyle::State_Selected
                                 ? option->palette.color(QPalette::HighlightedText)
                                 : arrowColor(option->state & QStyle::State_Enabled);
    if (!hasThemeClass(QStringLiteral("arrow")))
        return false;
    if (option->state & QStyle::State_Children)
        drawMark(painter, option->state & QStyle::State_Open ? StyleMark::DownArrow : StyleMark::RightArrow,
                 option->rect, markColor);
    return true;
}

} // namespace

bool StandardWidgets::drawPrimitive(QStyle::PrimitiveElement element, const QStyleOption* option,
                                    QPainter* painter, const QWidget* widget)
{
    if (!option)
        return false;
    const auto drawOwnMark = [&](StyleMark mark) {
        const QColor markColor = arrowColor(option->state & QStyle::State_Enabled);
        if (markColor.isValid())
            drawMark(painter, mark, option->rect, markColor);
        return markColor.isValid();
    };
    switch (element) {
    case QStyle::PE_PanelButtonCommand: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        return button && button->features & QStyleOptionButton::Flat ? drawFlatButton(painter, option)
                                                                     : drawButton(painter, option);
    }
    case QStyle::PE_PanelButtonTool:
        return option->state & QStyle::State_AutoRaise ? drawFlatButton(painter, option)
                                                       : drawButton(painter, option);
    case QStyle::PE_IndicatorCheckBox:
        return drawIndicator(painter, option, QStringLiteral("QCheckBox"));
    case QStyle::PE_IndicatorRadioButton:
        return drawIndicator(painter, option, QStringLiteral("QRadioButton"));
    case QStyle::PE_PanelLineEdit:
        return drawLineEditFrame(painter, option);
    case QStyle::PE_IndicatorBranch:
        return drawBranch(option, painter);
    case QStyle::PE_Frame:
        return drawFace(painter, option->rect, QStringLiteral("Border_Of_QFrame"), option);
    case QStyle::PE_FrameFocusRect:
        return drawFocusRing(painter, option->rect, option);
    case QStyle::PE_FrameGroupBox:
        return drawGroupBoxFrame(painter, option, widget);
    case QStyle::PE_FrameTabWidget:
        return drawFace(painter, option->rect, QStringLiteral("QTabWidget"), option);
    case QStyle::PE_PanelTipLabel:
        return drawFace(painter, option->rect, QStringLiteral("QToolTip"), option);
    case QStyle::PE_IndicatorTabClose:
        return drawFlatButton(painter, option) && drawOwnMark(StyleMark::Cross);
    case QStyle::PE_IndicatorArrowUp:
        return drawOwnMark(StyleMark::UpArrow);
    case QStyle::PE_IndicatorArrowDown:
        return drawOwnMark(StyleMark::DownArrow);
    case QStyle::PE_IndicatorArrowLeft:
        return drawOwnMark(StyleMark::LeftArrow);
    case QStyle::PE_IndicatorArrowRight:
        return drawOwnMark(StyleMark::RightArrow);
    default:
        return false;
    }
}

bool StandardWidgets::drawControl(const NuvoStyle* style, QStyle::ControlElement element,
                                  const QStyleOption* option, QPainter* painter, const QWidget* widget)
{
    if (element == QStyle::CE_TabBarTabShape) {
        const auto* tab = qstyleoption_cast<const QStyleOptionTab*>(option);
        return tab && drawTab(tab, painter);
    }
    if (element == QStyle::CE_HeaderSection)
        return option && drawHeaderSection(option, painter);

    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
    if (!button || !hasThemeClass(QStringLiteral("QPushButton")))
        return false;
    QStyleOptionButton label = *button;
    if (element == QStyle::CE_CheckBoxLabel)
        label.rect.translate(1, 0); // in line with a radio button's text
    else if (element == QStyle::CE_PushButtonLabel)
        label.palette.setColor(QPalette::ButtonText, buttonTextColor(option));
    else
        return false;
    style->QProxyStyle::drawControl(element, &label, painter, widget);
    return true;
}
