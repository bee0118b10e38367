/*
 * Gives the toast its look, its icon and text, and an optional button or link beside them. The
 * message type selects a table row with the theme prefix, the icon and the colours for a toast
 * without a theme class. Icon and text are in the default content, which is created on demand and
 * then takes its measures from the theme. The operation button is also created on demand. When its
 * text or visibility changes, the toast decides anew whether it lets the mouse through and how
 * much room the buttons need.
 */
#include "ui/popups/NuvoToastWidgetPrivate.h"

#include "platform/desktop/WindowPlacement.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/MessageIcon.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QWindow>

namespace {

constexpr auto ButtonSpacingMetric = QStyle::PixelMetric(QStyle::PM_CustomBase + 36);
constexpr auto ButtonMarginMetric = QStyle::PixelMetric(QStyle::PM_CustomBase + 35);
// This distance and LineHeight are unscaled and go through scaled() where they are used.
constexpr int ButtonDistance = 16;
constexpr int LineHeight = 20;

// The colours that are used if the skin has no theme class for toasts.
struct Look
{
    const char* prefix;
    NuvoToastWidget::IconType icon;
    const char* background;
    const char* border;
};

// The type is the index into the table, so the rows must keep the order of MessageType:
// MessageType_Warning is 3 and gets the "warning-" row. A value outside the table gets row 0, the
// neutral look.
const Look& lookOf(NuvoToastWidget::MessageType type)
{
    static const Look looks[] = {
        {"", NuvoToastWidget::IconType_None, "#FFFFFF", "#1A0D0D0D"},
        {"info-", NuvoToastWidget::IconType_Information, "#EDF4FF", "#3B64FC"},
        {"error-", NuvoToastWidget::IconType_Error, "#FEF1EA", "#DD3332"},
        {"warning-", NuvoToastWidget::IconType_Warning, "#FEF1F1", "#E2651A"},
        {"success-", NuvoToastWidget::IconType_Success, "#E9F6E3", "#418F1F"},
        {"loading-", NuvoToastWidget::IconType_Waiting, "#EDF4FF", "#3B64FC"},
    };
    return looks[type >= 0 && type < int(std::size(looks)) ? type : 0];
}

// Returns whether the toast must be a child widget, because programs can't place windows.
bool liesInWindow(const QWidget* parent)
{
    // Without a parent there is nothing to lie in, so the toast stays a window of its own.
    return parent && !platform::canPlaceWindows();
}

} // namespace

// As a child, the toast belongs to the parent's whole window, so the parent's own edges don't clip
// it. Clearing the type bits turns Qt::Tool into Qt::Widget; with them, Qt would still create a
// separate window.
NuvoToastWidget::NuvoToastWidget(QWidget* parent, Qt::WindowFlags flags, QStyle* style)
    : NuvoWidgetContainerWindow(liesInWindow(parent) ? parent->window() : parent,
                                liesInWindow(parent) ? flags & ~Qt::WindowType_Mask : flags, style)
    , d(std::make_unique<Private>())
{
    setProperty("qtspyName", "NuvoToastWidget");
    applyMargins();
    updateMousePassage();
    d->stayTimer.setSingleShot(true);
    d->closeTimer.setSingleShot(true);
    connect(&d->stayTimer, &QTimer::timeout, this, &NuvoToastWidget::onDelayHide);
    connect(&d->closeTimer, &QTimer::timeout, this, &NuvoToastWidget::onDelayClose);
    startKeyboard();
}

// Defined here and not in the header, because deleting d needs the complete type Private.
NuvoToastWidget::~NuvoToastWidget() = default;

void NuvoToastWidget::showLiteToast(QWidget* parent, const QString& text, MessageType type, bool autoHide,
                                    bool closesWithParent, int showUpDuration, int showStayDuration,
                                    int showOffDuration, Qt::Alignment alignment)
{
    // The caller gets no pointer: the toast deletes itself when it is closed.
    auto* const toast = new NuvoToastWidget(parent, Qt::Tool);
    toast->setAttribute(Qt::WA_DeleteOnClose);
    toast->setMessageType(type);
    toast->setAutoHide(autoHide);
    toast->setAutoVisible(closesWithParent);
    if (showUpDuration != -1)
        toast->setShowUpDuration(showUpDuration);
    if (showStayDuration != -1)
        toast->setShowStayDuration(showStayDuration);
    if (showOffDuration != -1)
        toast->setShowOffDuration(showOffDuration);
    toast->setText(text);
    toast->show(parent, alignment);
}

bool NuvoToastWidget::showTip(QWidget* parent, const QString& text, const QIcon& icon, int duration,
                              Qt::WindowFlags flags, bool autoHide, int iconSize, Qt::Alignment alignment,
                              QStyle* style, bool closesWithParent)
{
    if (!parent || (text.isEmpty() && icon.isNull()))
        return false;
    auto* const toast = new NuvoToastWidget(parent, flags, style);
    toast->setAttribute(Qt::WA_DeleteOnClose);
    toast->setImmutableRelatedWindow(parent);
    toast->setText(text);
    toast->setIcon(icon);
    toast->setAutoHide(autoHide);
    toast->setAutoVisible(closesWithParent);

    // The part of the duration that exceeds a full stay is for fading out, up to a second.
    constexpr int fullStay = 3000, fullFade = 1000;
    if (duration == -1)
        duration = fullStay + fullFade;
    // The stay gets what the fade leaves. The default of 4000 gives a stay of 3000 and a fade of
    // 1000, 3500 gives 3000 and 500, 2000 gives 2000 and no fade, and 6000 gives 5000 and 1000.
    // Fading in takes as long as fading out but isn't part of the duration.
    const int fade = qBound(0, duration - fullStay, fullFade);
    toast->setShowUpDuration(fade);
    toast->setShowStayDuration(duration - fade);
    toast->setShowOffDuration(fade);
    if (iconSize > 0)
        toast->setDefaultIconSize(QSize(iconSize, iconSize));
    if (!autoHide)
        toast->setDefaultCloseBtnVisible(true);
    toast->show(parent, alignment);
    return true;
}

// Look.

QString NuvoToastWidget::specificThemeProperty(const QString& name) const
{
    // For the name "border", MessageType_Info gives "info-toast-border" and MessageType_None gives
    // "toast-border".
    return lookOf(d->messageType).prefix + ("toast-" + name);
}

QColor NuvoToastWidget::getThemeBackgroundColor(const QString& themeClass) const
{
    // An empty theme class selects the built-in colours of the message type, here and for the
    // border.
    return themeClass.isEmpty() ? QColor(lookOf(d->messageType).background)
                                : NuvoWidgetContainerWindow::getThemeBackgroundColor(themeClass);
}

QColor NuvoToastWidget::getThemeBorderColor(const QString& themeClass) const
{
    return themeClass.isEmpty() ? QColor(lookOf(d->messageType).border)
                                : NuvoWidgetContainerWindow::getThemeBorderColor(themeClass);
}

QMargins NuvoToastWidget::shadowMarginsHint() const
{
    return themeClassName().isEmpty() ? Scaling::dpiScaledMargins(32, 28, 32, 36)
                                      : NuvoWidgetContainerWindow::shadowMarginsHint();
}

void NuvoToastWidget::setMessageType(MessageType type)
{
    // An unchanged type leaves the icon alone. A new type replaces an icon that came from
    // setIcon(), so a custom icon has to be set after the type.
    if (type == d->messageType)
        return;
    d->messageType = type;
    setIconType(lookOf(type).icon);
    update();
}

void NuvoToastWidget::setIconType(IconType type)
{
    // The content must exist before its loading state can be set. Each type other than
    // IconType_Waiting switches that state off again.
    ensureDefaultContent();
    defaultContent()->setIconLoading(type == IconType_Waiting);
    setDefaultIcon(messageIcon(MessageIcon(type), this, themeClassName(), KDrawHelper::IconDimensionAny));
}

NuvoToastWidget::MessageType NuvoToastWidget::messageType() const
{
    return d->messageType;
}

void NuvoToastWidget::onThemeMarginsChanged(const QMargins& margins)
{
    // Margins set by the program win, so the theme's are then not even stored.
    if (getThemeSupports()->usingExplicitContentsMargins())
        return;
    d->themeMargins = margins;
    applyMargins();
}

void NuvoToastWidget::onThemePropertiesRefresh()
{
    // The base class refreshes first, so that the values below are read from the new theme.
    NuvoWidgetContainerWindow::onThemePropertiesRefresh();
    applyMargins();
    updateIconMargins();
    // The program may have set another size.
    if (iconSize() == d->themeIconSize)
        updateIconSize();
    updateSpacing();
}

void NuvoToastWidget::applyMargins()
{
    // The shadow lies inside the widget and needs its own share. With a shadow of 32, 28, 32, 36
    // and theme margins of 12, 8, 12, 8, the content starts 44 from the left and 36 from the top.
    const QMargins margins = shadowMarginsHint() + d->themeMargins;
    // The calls name QWidget because this class's own setContentsMargins() would mark the margins
    // as explicit and so shut out later theme changes.
    if (!getThemeSupports()->usingExplicitContentsMargins() && QWidget::contentsMargins() != margins)
        QWidget::setContentsMargins(margins);
}

void NuvoToastWidget::setContentsMargins(const QMargins& margins)
{
    // From here on applyMargins() changes nothing. The given margins are used as they are, so they
    // must include the room for the shadow. QWidget's function isn't virtual: a call through a
    // QWidget pointer doesn't set this mark.
    getThemeSupports()->setUseExplicitContentsMargins(true);
    QWidget::setContentsMargins(margins);
}

void NuvoToastWidget::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

// Icon and text.

QString NuvoToastWidget::componentThemeClass(const QString& prefix) const
{
    // A class made for the toast's own theme class goes before the general one, for example
    // "Link_Of_NuvoToastWidget". The static meta object keeps that general name the same in
    // subclasses. An empty result means that the theme has neither.
    for (const QString& name : {themeClassName(), QString(staticMetaObject.className())}) {
        if (KDrawHelper::hasThemeClass(prefix + name))
            return prefix + name;
    }
    return QString();
}

void NuvoToastWidget::ensureDefaultContent()
{
    // Returning early also keeps the connection below from being made twice for the same content.
    if (defaultContent())
        return;
    NuvoWidgetContainerWindow::ensureDefaultContent();
    defaultContent()->applyThemeClass(componentThemeClass("NuvoLabel_Of_"));
    defaultContent()->setMinimumHeight(scaled(LineHeight));
    defaultContent()->setIconAlignment(Qt::AlignTop);
    // Queued, because the button gets its new font later.
    connect(
        defaultContent()->textLabel()->getThemeSupports(), &NuvoThemeSupports::fontScalingFactorChanged, this,
        [this] {
            // Since the toast is the context of the connection, Qt drops a queued call that is
            // still waiting when the toast is deleted.
            updateButtonGroup();
            adjustDefaultContentSize();
            if (isVisible() && d->followsAnchor)
                moveWithAnchor();
        },
        Qt::QueuedConnection);
    updateIconMargins();
    updateIconSize();
    updateSpacing();
}

void NuvoToastWidget::updateIconMargins()
{
    // With the values given here and the icon size of 16, the icon takes up 2 + 16 + 2 = 20, which
    // equals LineHeight. Aligned to the top, it is thus centred on a first line of that height.
    if (defaultContent())
        defaultContent()->setIconMargins(KDrawHelper::getMarginsFromTheme(
            themeClassName(), Scaling::dpiScaledMargins(0, 2, 0, 2), true, "icon-"));
}

void NuvoToastWidget::updateIconSize()
{
    if (!defaultContent())
        return;
    // The size is remembered so that onThemePropertiesRefresh() can recognise one set by the
    // program: if 16 x 16 is remembered but the content has 24 x 24, the 24 x 24 stays.
    d->themeIconSize =
        KDrawHelper::getSizeFromTheme(themeClassName(), Scaling::dpiScaledSize(16, 16), true, "icon-");
    defaultContent()->setIconSize(d->themeIconSize);
}

void NuvoToastWidget::updateSpacing()
{
    if (defaultContent())
        defaultContent()->setSpacing(scaledHint(themeClassName(), "spacing", 6));
}

QString NuvoToastWidget::text() const
{
    return defaultText();
}

void NuvoToastWidget::setText(const QString& text)
{
    setDefaultText(text);
}

QIcon NuvoToastWidget::icon() const
{
    return defaultIcon();
}

void NuvoToastWidget::setIcon(const QIcon& icon)
{
    setDefaultIcon(icon);
}

QSize NuvoToastWidget::iconSize() const
{
    return defaultIconSize();
}

void NuvoToastWidget::setIconSize(const QSize& size)
{
    // Like the setters for icon visibility and spacing, this has no effect until the default
    // content exists.
    if (defaultContent())
        defaultContent()->setIconSize(size);
}

bool NuvoToastWidget::isIconVisible() const
{
    return defaultContent() && defaultContent()->isIconVisible();
}

void NuvoToastWidget::setIconVisible(bool visible)
{
    if (defaultContent())
        defaultContent()->setIconVisible(visible);
}

int NuvoToastWidget::spacing() const
{
    return iconTextSpacing();
}

void NuvoToastWidget::setSpacing(int spacing)
{
    if (defaultContent())
        defaultContent()->setSpacing(spacing);
}

void NuvoToastWidget::setThemeClassName(const QString& themeClass)
{
    applyThemeClass(themeClass);
}

// Button or link, which is beside the text.

QBoxLayout* NuvoToastWidget::createMainLayout(QWidget* parent)
{
    auto* const layout = new QHBoxLayout(parent);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(ButtonDistance));
    layout->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    return layout;
}

void NuvoToastWidget::ensureOperationButton()
{
    // An existing button is kept even if the type has changed; updateOperationButton() replaces
    // it.
    if (d->operation)
        return;
    // The button group has to exist before its layout is used below.
    ensureButtonGroup();
    if (d->operationType == OpButtonType_Link) {
        auto* const link = new NuvoClickableLabel(this);
        link->setAlignment(Qt::AlignCenter);
        link->setUnderlineMode(NuvoClickableLabel::StyleOnWhenHover);
        link->applyThemeClass(componentThemeClass("Link_Of_"));
        connect(link, &NuvoClickableLabel::labelClicked, this, &NuvoToastWidget::operationButtonClicked);
        d->operation = link;
    } else {
        auto* const button = new NuvoButton(this, NuvoThemeSupports::ST_Small);
        const QString themeClass = componentThemeClass("NuvoButton_Of_");
        // Without a theme class for the button, it falls back to the general style and is drawn as
        // a default button.
        if (themeClass.isEmpty()) {
            button->enforceGeneralStyle(true);
            button->setDefault(true);
        } else {
            button->applyThemeClass(themeClass);
        }
        connect(button, &NuvoButton::clicked, this, &NuvoToastWidget::operationButtonClicked);
        d->operation = button;
    }
    d->operation->setCursor(Qt::PointingHandCursor);
    d->operation->setProperty("qtspyName", "NuvoToastOperationButton");
    // Index 0 puts the button in front of whatever the row already holds.
    if (auto* const row = qobject_cast<QBoxLayout*>(buttonGroup()->layout()))
        row->insertWidget(0, d->operation, 0, Qt::AlignRight | Qt::AlignVCenter);
    // Qt keeps a child hidden if it is added to a parent that is already visible, so it must be
    // shown explicitly.
    d->operation->show();
}

void NuvoToastWidget::updateOperationButton()
{
    if (!d->operation)
        return;
    // Text and visibility are read now, because they are lost with the old button.
    const QString text = operationButtonText();
    const bool isHidden = d->operation->isHidden();
    // Deletes the button later, because its own click may be the reason.
    d->operation->hide();
    d->operation->deleteLater();
    // Must be null before the next call, which would otherwise keep the old button.
    d->operation = nullptr;
    ensureOperationButton();
    d->operation->setVisible(!isHidden);
    setOperationButtonText(text);
    // Needed for a button without text, for which setOperationButtonText() returns at once.
    updateMousePassage();
}

QString NuvoToastWidget::operationButtonText() const
{
    // The operation is either a button or a label, hence the two casts. Both give null if there is
    // none, and the text is then empty.
    if (const auto* const button = qobject_cast<const QAbstractButton*>(d->operation))
        return button->text();
    const auto* const link = qobject_cast<const QLabel*>(d->operation);
    return link ? link->text() : QString();
}

void NuvoToastWidget::setOperationButtonText(const QString& text)
{
    // An empty text neither creates a button nor clears the text of an existing one.
    if (text.isEmpty())
        return;
    ensureOperationButton();
    if (auto* const button = qobject_cast<NuvoButton*>(d->operation))
        button->setText(text);
    else if (auto* const link = qobject_cast<QLabel*>(d->operation))
        link->setText(text);
    updateMousePassage();
    updateButtonGroup();
    updateMainLayoutContentsMargins();
}

bool NuvoToastWidget::isOperationButtonVisible() const
{
    // This is false as long as the toast itself isn't shown, even if the button is set to be
    // visible.
    return d->operation && d->operation->isVisible();
}

void NuvoToastWidget::setOperationButtonVisible(bool visible)
{
    // The button is created even in order to hide it, so the line after this can rely on it.
    ensureOperationButton();
    d->operation->setVisible(visible);
    updateMousePassage();
    updateButtonGroup();
    updateMainLayoutContentsMargins();
}

NuvoToastWidget::OpButtonType NuvoToastWidget::operationButtonType() const
{
    return d->operationType;
}

void NuvoToastWidget::setOperationButtonType(OpButtonType type)
{
    if (type == d->operationType)
        return;
    d->operationType = type;
    // If there is no button yet, only the type is stored, and ensureOperationButton() uses it
    // later.
    updateOperationButton();
}

// Lets the mouse through the toast unless it contains something to click.
void NuvoToastWidget::updateMousePassage()
{
    // Asks for isHidden() and not isVisible(), because the result must also be right before the
    // toast is shown, when no child counts as visible.
    const bool hasButton =
        (d->operation && !d->operation->isHidden()) || (closeButton() && !closeButton()->isHidden());
    // This attribute is enough for a toast inside another window. A toast that is a window also
    // needs the flag below, so that the window system passes the input on.
    setAttribute(Qt::WA_TransparentForMouseEvents, !hasButton);
    if (!isWindow())
        return;
    // setWindowFlag() would hide the toast.
    Qt::WindowFlags flags = windowFlags();
    flags.setFlag(Qt::WindowTransparentForInput, !hasButton);
    overrideWindowFlags(flags);
    // overrideWindowFlags() changes only the widget's record of the flags, so a native window that
    // already exists has to be told separately.
    if (windowHandle())
        windowHandle()->setFlag(Qt::WindowTransparentForInput, !hasButton);
}

void NuvoToastWidget::onCloseButtonVisibleChanged()
{
    updateMousePassage();
    updateMainLayoutContentsMargins();
}

int NuvoToastWidget::getOpButtonLeftMargin() const
{
    return styleMetric(this, ButtonMarginMetric);
}

void NuvoToastWidget::updateButtonGroup()
{
    // The spacing is set first, so that the base class updates the group with the new value.
    if (buttonGroup() && buttonGroup()->layout())
        buttonGroup()->layout()->setSpacing(styleMetric(this, ButtonSpacingMetric));
    NuvoWidgetContainerWindow::updateButtonGroup();
}

QPoint NuvoToastWidget::buttonGroupPositionHint() const
{
    QPoint place = buttonGroupPositionInside(QWidget::contentsMargins());
    const QWidget* const label = defaultContent();
    if (!label || label->isHidden() || !buttonGroup())
        return place;
    // Only the vertical place changes. A link 16 high beside a label at y = 36, with a line height
    // of 20, gets 36 + (20 - 16) / 2 = 38. A button 24 high beside a label 40 high at the same
    // place gets 55 - 12 + 1 = 44, which leaves 8 above and below; the 1 makes up for center()
    // rounding 55.5 down.
    const int height = buttonGroup()->height();
    // A link is aligned with the first line of the text.
    if (d->operation && d->operationType == OpButtonType_Link)
        place.setY(label->y() +
                   (qMax(scaled(LineHeight), defaultContent()->actualLineHeight()) - height) / 2);
    else
        place.setY(label->geometry().center().y() - height / 2 + 1);
    return place;
}

void NuvoToastWidget::updateMainLayoutContentsMargins()
{
    // If the adjustment changes the size, resizeEvent() leads back here. The round ends when
    // keepClearOfButtons() returns false or the size stays the same. Before the toast was first
    // shown, its size isn't adjusted here.
    if (keepClearOfButtons(getOpButtonLeftMargin()) && wasShown())
        tryAdjustSelfSize();
}

void NuvoToastWidget::resizeEvent(QResizeEvent* event)
{
    NuvoWidgetContainerWindow::resizeEvent(event);
    updateMainLayoutContentsMargins();
}

#include "moc_NuvoToastWidget.cpp"
