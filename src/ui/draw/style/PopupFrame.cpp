#include "ui/draw/style/PopupFrame.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/style/StandardFaces.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/WindowShape.h"

#include <QEvent>
#include <QPainter>
#include <QStyleOption>
#include <QWidget>

namespace {

struct Kind
{
    const char* widgetClass;
    const char* themeClass;
    bool paints;
};
// Qt's popups, by class name, because their private classes have no headers.
constexpr Kind Kinds[] = {
    {"QComboBoxPrivateContainer", "NuvoComboBox_Popup", true},
    {"QCalendarPopup", "NuvoComboBox_Popup", true},
    {"QTipLabel", "QToolTip", false},
    {"QMenu", "QMenu", false},
};

} // namespace

void PopupFrame::attachTo(QWidget* widget)
{
    // A menu that the user has torn off is an ordinary window.
    if (widget->windowType() != Qt::Popup && widget->windowType() != Qt::ToolTip)
        return;
    for (const Kind& kind : Kinds) {
        if (!widget->inherits(kind.widgetClass))
            continue;
        const QString themeClass = kind.themeClass;
        // Translucent popups, such as the toolkit's menus, already have a shadow.
        const bool isFramed =
            widget->testAttribute(Qt::WA_TranslucentBackground) || widget->inherits("NuvoMenu");
        // The context menu of a text field also has its shadow, but must be cut to its outline.
        const bool isFieldMenu = widget->property(VuviZi::Prop_LiteMenuBased).toBool();
        if ((!isFramed || isFieldMenu) && KDrawHelper::hasThemeClass(themeClass))
            new PopupFrame(widget, themeClass, kind.paints);
        return;
    }
}

PopupFrame::PopupFrame(QWidget* popup, const QString& themeClass, bool paints)
    : QObject(popup)
    , m_popup(*popup)
    , m_themeClass(themeClass)
    , m_hasShadow(popup->graphicsEffect())
    , m_paints(paints)
{
    popup->setAttribute(Qt::WA_TranslucentBackground);
    if (paints)
        popup->setContentsMargins(KDrawHelper::getMarginsFromTheme(themeClass, QMargins()));
    popup->installEventFilter(this);
}

void PopupFrame::addShadow()
{
    if (std::exchange(m_hasShadow, true))
        return;
    const int radius = scaledHint(m_themeClass, QStringLiteral("borderRadius"));
    NuvoShadowBorder* const shadow = m_themeClass == QLatin1String("QToolTip")
                                         ? KDrawHelper::setTipsWidgetShadow(&m_popup, radius, false)
                                         : KDrawHelper::setMenuWidgetShadow(&m_popup, radius, false);
    shadow->reset();
}

// Cuts the popup to its outline if the desktop doesn't support translucent windows. The corners aren't smooth
// then.
void PopupFrame::cutToOutline() const
{
    if (platform::Compositing::isActive()) {
        m_popup.clearMask();
        return;
    }
    const QRect panel = m_popup.rect() - effectMargins(&m_popup).value_or(QMargins());
    m_popup.setMask(regionInsideRounded(panel, scaledHint(m_themeClass, QStringLiteral("borderRadius"))));
}

bool PopupFrame::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::Show)
        addShadow();
    if (event->type() == QEvent::Show || event->type() == QEvent::Resize)
        cutToOutline();
    if (event->type() != QEvent::Paint)
        return false;
    // A style sheet that makes a widget transparent also applies to its context menu and tool tip.
    const bool isTransparent = m_popup.palette().color(QPalette::Window).alpha() == 0;
    if (!m_paints && !isTransparent)
        return false;
    QStyleOption option;
    option.initFrom(&m_popup);
    option.state = QStyle::State_Enabled;
    QPainter painter(&m_popup);
    StandardFaces::drawFace(&painter, option.rect, m_themeClass, &option);
    return m_paints;
}
