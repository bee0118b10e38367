#include "ui/popups/NuvoToolTip.h"

#include "platform/desktop/WindowPlacement.h"
#include "ui/draw/DesignPixels.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoToolTipContentWidget.h"

#include <QApplication>
#include <QPointer>

namespace {

const QString DarkSuffix = QStringLiteral("_Dark");

Qt::WindowFlags toolTipFlags()
{
    // For Qt::ToolTip, Qt forgets that the window is transparent for input. The tool tip's edge would take
    // the mouse from the widget and hide the tool tip. If programs can't place windows, though, the desktop
    // puts only that type beside its widget, and gives the keyboard to others.
    const Qt::WindowFlags type =
        platform::canPlaceWindows() ? Qt::Tool | Qt::BypassWindowManagerHint : Qt::WindowFlags(Qt::ToolTip);
    return type | Qt::WindowTransparentForInput | Qt::WindowDoesNotAcceptFocus;
}

} // namespace

class NuvoToolTip::Private
{
public:
    QPointer<QWidget> anchor;
    NuvoToolTipContentWidget* content = nullptr;
    StyleMode styleMode = White;
    ActivatePolicy activatePolicy = OnlyInActiveWindow;
    int maximumWidth = scaled(320);
};

NuvoToolTip::NuvoToolTip(QWidget* parent)
    : NuvoPopupWidget(parent, toolTipFlags())
    , d(std::make_unique<Private>())
{
    d->anchor = parent;
    setAnchorSpacing(3);
    setArrowDisplay(true);
    setArrowSize(Scaling::dpiScaledSize(18, 8));
    applyThemeClass(staticMetaObject.className());
    onSkinChanged();
    // Some host programs report a new skin themselves.
    if (qApp->metaObject()->indexOfSignal("notifyAppSkinChange(QString)") >= 0)
        connect(qApp, SIGNAL(notifyAppSkinChange(QString)), this, SLOT(onSkinChanged()));
}

NuvoToolTip::~NuvoToolTip() = default;

QWidget* NuvoToolTip::anchorWidget() const
{
    return d->anchor;
}

void NuvoToolTip::setAnchorWidget(QWidget* anchor)
{
    d->anchor = anchor;
}

bool NuvoToolTip::canBeActivated(const QWidget* anchor) const
{
    // A finger would cover the tool tip.
    if (NuvoGestureSupport::currentInputMode(anchor) == KxGestureSink::Touch)
        return false;
    return !anchor || d->activatePolicy != OnlyInActiveWindow || anchor->isActiveWindow();
}

void NuvoToolTip::popup(QWidget* anchor, bool centerAlign, bool innerAnchoring, bool delayed)
{
    QWidget* const widget = anchor ? anchor : d->anchor.data();
    if (canBeActivated(widget))
        NuvoPopupWidget::popup(widget, centerAlign, innerAnchoring, delayed);
}

// The user may have gone to another window during the delay.
void NuvoToolTip::onDelayShow()
{
    if (canBeActivated(anchor()))
        NuvoPopupWidget::onDelayShow();
}

NuvoToolTip::ActivatePolicy NuvoToolTip::activatePolicy() const
{
    return d->activatePolicy;
}

void NuvoToolTip::setActivatePolicy(ActivatePolicy policy)
{
    d->activatePolicy = policy;
    if (isVisible() && !canBeActivated(d->anchor))
        hidePopup();
}

NuvoToolTip::StyleMode NuvoToolTip::styleMode() const
{
    return d->styleMode;
}

void NuvoToolTip::setStyleMode(StyleMode mode)
{
    if (mode == d->styleMode)
        return;
    d->styleMode = mode;
    QString themeClass = themeClassName();
    if (themeClass.endsWith(DarkSuffix))
        themeClass.chop(DarkSuffix.size());
    applyThemeClass(mode == Dark ? themeClass + DarkSuffix : themeClass);
}

void NuvoToolTip::setMaximumWidth(int width)
{
    if (width == d->maximumWidth)
        return;
    d->maximumWidth = width;
    fitContents();
}

// Without the skin's icon, the arrow is painted.
void NuvoToolTip::onSkinChanged()
{
    const QString themeClass = themeClassName();
    setArrowIcon(themeClass.isEmpty()
                     ? QIcon()
                     : KDrawHelper::bindIconStyleColor(KDrawHelper::loadIcon("popup_arrow", this),
                                                       themeClass + "_IconColor"));
}

void NuvoToolTip::onThemePropertiesRefresh()
{
    NuvoPopupWidget::onThemePropertiesRefresh();
    onSkinChanged();
    if (d->content)
        d->content->updateThemeClasses();
}

// Title and text.

void NuvoToolTip::ensureDefaultContent()
{
    if (d->content)
        return;
    d->content = new NuvoToolTipContentWidget(this);
    setContentWidget(d->content);
}

QWidget* NuvoToolTip::titleWidget() const
{
    return d->content ? d->content->titleLabel() : nullptr;
}

QWidget* NuvoToolTip::defaultContentWidget() const
{
    return d->content ? d->content->textLabel() : nullptr;
}

QString NuvoToolTip::title() const
{
    const auto* const label = static_cast<const QLabel*>(titleWidget());
    return label ? label->text() : QString();
}

void NuvoToolTip::setTitle(const QString& title)
{
    ensureDefaultContent();
    d->content->setTitle(title);
    fitContents();
}

QString NuvoToolTip::defaultText() const
{
    const auto* const label = static_cast<const QLabel*>(defaultContentWidget());
    return label ? label->text() : QString();
}

void NuvoToolTip::setDefaultText(const QString& text)
{
    ensureDefaultContent();
    updateAccessibleName(text);
    d->content->setText(text);
    fitContents();
}

void NuvoToolTip::fitContents()
{
    if (!d->content)
        return;
    const auto marginsOf = [](int vertical) { return Scaling::dpiScaledMargins(13, vertical, 13, vertical); };
    const QMargins sides = marginsOf(0);
    d->content->setTextWidth(d->maximumWidth - sides.left() - sides.right());
    setContentsMargins(marginsOf(d->content->hasSeveralLines() ? 9 : 7));
    const QMargins shadow = shadowMarginsHint();
    QWidget::setMaximumWidth(d->maximumWidth + shadow.left() + shadow.right());

    const QSize before = size();
    updateContent();
    if (!isVisible() || size() == before)
        return;
    reAnchor();
    assignPopupAnimation();
}

void NuvoToolTip::showEvent(QShowEvent* event)
{
    fitContents();
    NuvoPopupWidget::showEvent(event);
}

#include "moc_NuvoToolTip.cpp"
