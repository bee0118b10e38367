#include "ui/popups/NuvoContentMsgBarPrivate.h"

#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/AccessibleMessage.h"
#include "ui/draw/Scaling.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/MessageIcon.h"

#include <QEvent>

namespace {

constexpr auto SpacingMetric = QStyle::PixelMetric(QStyle::PM_CustomBase + 5);
constexpr auto BorderRadiusMetric = QStyle::PixelMetric(QStyle::PM_CustomBase + 11);
constexpr int Distance = 20;

bool isStretch(const QBoxLayout* layout, int index)
{
    QLayoutItem* const item = layout->itemAt(index);
    return item && item->spacerItem() &&
           item->spacerItem()->sizePolicy().horizontalPolicy() != QSizePolicy::Fixed;
}

void removeStretch(QBoxLayout* layout, int index)
{
    if (isStretch(layout, index))
        delete layout->takeAt(index);
}

} // namespace

NuvoContentMsgBar::NuvoContentMsgBar(QWidget* parent)
    : NuvoWidgetContainerWindow(parent, Qt::WindowFlags())
    , d(std::make_unique<Private>())
{
    installAccessibleFactory<NuvoContentMsgBar, AccessibleMessage>();
    const NuvoStyle* const style = sizingStyle(this->style());
    const QMargins margins = style->marginsMetric(NuvoStyle::ContentMsgBar);
    // The margin at the end is larger.
    setContentsMargins(isRightToLeft()
                           ? QMargins(margins.right(), margins.top(), margins.left(), margins.bottom())
                           : margins);
    setIconTextSpacing(style->pixelMetric(SpacingMetric));
    getThemeSupports()->setBorderRadius(style->pixelMetric(BorderRadiusMetric), false);
    connect(&d->moveAnimation, &QPropertyAnimation::finished, this, &NuvoContentMsgBar::onMoveAnimEnd);
}

NuvoContentMsgBar::~NuvoContentMsgBar() = default;

bool NuvoContentMsgBar::showTip(QWidget* parent, IconType icon, const QString& content,
                                const QString& buttonText, const std::function<void()>& callback,
                                ButtonType buttonType, AlignType alignType, int showUpDuration,
                                int showOffDuration)
{
    if (!parent || content.isEmpty())
        return false;
    auto* const bar = new NuvoContentMsgBar(parent);
    bar->setAttribute(Qt::WA_DeleteOnClose);
    bar->setIconType(icon);
    bar->setContent(content);
    bar->setDefaultButtonText(buttonText);
    bar->setDefaultButtonType(buttonType);
    bar->setAlignType(alignType);
    bar->setShowUpAnimationDuration(showUpDuration);
    bar->setShowOffAnimationDuration(showOffDuration);
    if (callback)
        connect(bar, &NuvoContentMsgBar::defaultBtnClicked, bar, callback, Qt::DirectConnection);
    bar->show(parent);
    return true;
}

void NuvoContentMsgBar::init()
{
    setDefaultContentShrinkable(true);
    setDefaultCloseBtnVisible(true);
    NuvoWidgetContainerWindow::init();
    setIconType(d->iconType);
    resetLayoutStretch();
    mainLayout()->setSpacing(scaled(Distance));
    closeButton()->setMinimumHeight(scaled(24));
    // A click must leave the focus in the field in which the user types.
    closeButton()->setFocusPolicy(Qt::TabFocus);
    if (d->button)
        restyleDefaultButton();
    else if (!d->buttonText.isEmpty())
        ensureDefaultButton();
}

// Look.

QString NuvoContentMsgBar::specificThemeProperty(const QString& name) const
{
    static constexpr const char* prefixes[] = {"bar-",         "bar-info-",    "bar-warning-", "bar-error-",
                                               "bar-success-", "bar-success-", "bar-info-"};
    return prefixes[d->iconType >= T_Null && d->iconType <= T_Waiting ? d->iconType : T_Null] + name;
}

QString NuvoContentMsgBar::defaultContentThemeClass() const
{
    return d->iconType == T_Null ? QStringLiteral("NuvoToastWidget") : getThemeClassName();
}

QColor NuvoContentMsgBar::getThemeBackgroundColor(const QString& themeClass) const
{
    return themeClass.isEmpty() ? QColor("#55555555")
                                : NuvoWidgetContainerWindow::getThemeBackgroundColor(themeClass);
}

void NuvoContentMsgBar::draw(const KStyleOptionLiteWidget* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    preparePainterOpacity(painter);
    drawBackground(painter, option, rect());
}

NuvoContentMsgBar::IconType NuvoContentMsgBar::iconType() const
{
    return d->iconType;
}

void NuvoContentMsgBar::setIconType(IconType type)
{
    const bool isNew = type != d->iconType;
    d->iconType = type;
    // Without a type, the program may have set its own icon.
    const bool keepsIcon = !isNew && type == T_Null;
    setDefaultIcon(
        keepsIcon ? defaultIcon()
                  : messageIcon(MessageIcon(type), this, themeClassName(), KDrawHelper::IconDimensionLarge));
    defaultContent()->applyThemeClass(defaultContentThemeClass());
    if (isNew && d->button)
        restyleDefaultButton();
    adjustDefaultContentSize();
}

void NuvoContentMsgBar::onThemeMarginsChanged(const QMargins& margins)
{
    if (!getThemeSupports()->usingExplicitContentsMargins())
        QWidget::setContentsMargins(shadowMarginsHint() + margins);
}

void NuvoContentMsgBar::onThemePropertiesRefresh()
{
    NuvoWidgetContainerWindow::onThemePropertiesRefresh();
    if (defaultContent())
        defaultContent()->applyThemeClass(defaultContentThemeClass());
    updateDefaultContent();
}

void NuvoContentMsgBar::setContentsMargins(const QMargins& margins)
{
    getThemeSupports()->setUseExplicitContentsMargins(true);
    QWidget::setContentsMargins(margins);
}

void NuvoContentMsgBar::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

// Message and layout.

QString NuvoContentMsgBar::content() const
{
    return defaultText();
}

void NuvoContentMsgBar::setContent(const QString& text)
{
    setDefaultText(text);
}

void NuvoContentMsgBar::ensureDefaultContent()
{
    if (defaultContent())
        return;
    NuvoWidgetContainerWindow::ensureDefaultContent();
    NuvoLabel* const text = defaultContent()->textLabel();
    text->installEventFilter(this);
    // Queued, because the close button gets its new size later.
    connect(
        text->getThemeSupports(), &NuvoThemeSupports::fontScalingFactorChanged, this,
        [this] {
            updateButtonGroup();
            adjustDefaultContentSize();
        },
        Qt::QueuedConnection);
    updateDefaultContent();
}

void NuvoContentMsgBar::updateDefaultContent()
{
    NuvoContentLabel* const label = defaultContent();
    if (!label)
        return;
    label->setIconAlignment(Qt::AlignTop);
    label->setMinimumHeight(scaled(20));
    label->setIconMargins(Scaling::dpiScaledMargins(0, 2, 0, 2));
    label->setTextMargins(QMargins());
}

QBoxLayout* NuvoContentMsgBar::createMainLayout(QWidget* parent)
{
    auto* const layout = new QHBoxLayout(parent);
    layout->setSizeConstraint(QLayout::SetMinimumSize);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(spacing());
    layout->setAlignment(Qt::AlignTop);
    return layout;
}

NuvoContentMsgBar::AlignType NuvoContentMsgBar::alignType() const
{
    return d->alignType;
}

void NuvoContentMsgBar::setAlignType(AlignType type)
{
    if (type == d->alignType)
        return;
    d->alignType = type;
    resetLayoutStretch();
}

// Centres all contents, or moves those after the message to the other end.
void NuvoContentMsgBar::resetLayoutStretch()
{
    QBoxLayout* const layout = mainLayout();
    const int index = layout && contentWidget() ? layout->indexOf(contentWidget()) : -1;
    if (index < 0)
        return;
    removeStretch(layout, layout->count() - 1);
    removeStretch(layout, index + 1);
    removeStretch(layout, 0);
    if (d->alignType == T_AlignCenter) {
        layout->insertStretch(0);
        layout->addStretch();
    } else {
        layout->insertStretch(layout->indexOf(contentWidget()) + 1);
    }
}

QPoint NuvoContentMsgBar::buttonGroupPositionHint() const
{
    QPoint place = buttonGroupPositionInside(QWidget::contentsMargins());
    const QWidget* const label = defaultContent();
    if (label && !label->isHidden() && buttonGroup())
        place.setY(label->geometry().center().y() - buttonGroup()->height() / 2 + 1);
    return place;
}

void NuvoContentMsgBar::updateMainLayoutContentsMargins()
{
    // The space around a button without a background is a part of the distance.
    const QMargins around = d->button && d->button->isTextOnly() ? d->button->contentsMargins() : QMargins();
    keepClearOfButtons(scaled(Distance) - around.left() - around.right());
}

void NuvoContentMsgBar::resizeEvent(QResizeEvent* event)
{
    NuvoWidgetContainerWindow::resizeEvent(event);
    updateMainLayoutContentsMargins();
}

// Showing and closing.

void NuvoContentMsgBar::show(QWidget* anchor)
{
    showAtAnchor(anchor || !d->isAnchorPreset ? anchor : this->anchor());
}

void NuvoContentMsgBar::showEvent(QShowEvent* event)
{
    NuvoWidgetContainerWindow::showEvent(event);
    if (!event->spontaneous())
        AccessibleMessage::alert(this);
}

void NuvoContentMsgBar::presetShowAnchor(QWidget* anchor)
{
    d->isAnchorPreset = true;
    setAnchor(anchor);
}

void NuvoContentMsgBar::refreshGeometry()
{
    tryAdjustSelfSize();
}

void NuvoContentMsgBar::prepareContentAnchor()
{
    d->isClosing = false;
    d->moveAnimation.stop();
    ensureContentWidget();
    tryAdjustSelfSize();
    assignShowAnimation();
    if (closeButton()) {
        closeButton()->setCursor(Qt::PointingHandCursor);
        closeButton()->show();
        closeButton()->setEnabled(true);
    }
}

void NuvoContentMsgBar::tryAdjustSelfSize()
{
    NuvoWidgetContainerWindow::tryAdjustSelfSize();
    if (d->moveAnimation.state() != QAbstractAnimation::Running)
        alignWithAnchor();
}

void NuvoContentMsgBar::alignWithAnchor()
{
    const QWidget* const reference = placementReference();
    if (!reference)
        return;
    const QPoint corner = reference->mapToGlobal(QPoint());
    move((parentWidget() ? parentWidget()->mapFromGlobal(corner) : corner) + anchorOffset());
    resize(reference->width(), height());
}

bool NuvoContentMsgBar::eventFilter(QObject* watched, QEvent* event)
{
    const bool changesPlace =
        event->type() == QEvent::Move || event->type() == QEvent::Resize || event->type() == QEvent::Show;
    if (changesPlace && isVisible() && (watched == anchor() || watched == relatedWindowWidget(this)))
        alignWithAnchor();
    if (event->type() == QEvent::FontChange)
        updateButtonFont();
    return NuvoWidgetContainerWindow::eventFilter(watched, event);
}

int NuvoContentMsgBar::showUpAnimationDuration() const
{
    return d->showUpDuration;
}

void NuvoContentMsgBar::setShowUpAnimationDuration(int duration)
{
    d->showUpDuration = duration;
}

int NuvoContentMsgBar::showOffAnimationDuration() const
{
    return d->showOffDuration;
}

void NuvoContentMsgBar::setShowOffAnimationDuration(int duration)
{
    d->showOffDuration = duration;
}

// Makes the bar slide down to its place.
void NuvoContentMsgBar::assignShowAnimation()
{
    if (d->showUpDuration <= 0)
        return;
    const QPoint place = pos();
    move(place - QPoint(0, height()));
    runTo(d->moveAnimation, this, "pos", place, d->showUpDuration, QEasingCurve::OutQuart);
}

void NuvoContentMsgBar::onBtnClose()
{
    const QPointer<NuvoContentMsgBar> self = this;
    Q_EMIT defaultCloseBtnClicked();
    if (!self || d->isClosing)
        return;
    if (d->showOffDuration < 1) {
        close();
        return;
    }
    d->isClosing = true;
    closeButton()->setEnabled(false);
    runTo(d->moveAnimation, this, "pos", pos() - QPoint(0, height()), d->showOffDuration,
          QEasingCurve::InCubic);
}

void NuvoContentMsgBar::onMoveAnimEnd()
{
    if (d->isClosing) {
        close();
        return;
    }
    alignWithAnchor();
    update();
}

#include "moc_NuvoContentMsgBar.cpp"
