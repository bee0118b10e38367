#include "ui/popups/NuvoWidgetContainerWindow.h"

#include "platform/desktop/Compositing.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoWidgetContainerWindowPrivate.h"

#include <QEvent>
#include <QHBoxLayout>
#include <QScreen>

namespace {

constexpr auto SpacingMetric = QStyle::PixelMetric(QStyle::PM_CustomBase + 5);
constexpr auto BorderRadiusMetric = QStyle::PixelMetric(QStyle::PM_CustomBase + 10);
constexpr int LeastTextWidth = 100; // a narrower wrapped text would be hard to read

Qt::WindowFlags containerFlags(Qt::WindowFlags flags)
{
    flags |= Qt::FramelessWindowHint;
    if ((flags & Qt::WindowType_Mask) == Qt::Popup)
        flags |= Qt::NoDropShadowWindowHint;
    return flags;
}

} // namespace

NuvoWidgetContainerWindow::NuvoWidgetContainerWindow(QWidget* parent, Qt::WindowFlags flags, QStyle* style)
    : VuviZiDelayInit(parent, containerFlags(flags))
    , d(std::make_unique<Private>(this))
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_DontCreateNativeAncestors);
    setAttribute(Qt::WA_ShowWithoutActivating); // the user may be typing in another window
    setFocusPolicy(Qt::NoFocus);

    const NuvoStyle* const metrics = sizingStyle(style ? style : this->style());
    setContentsMargins(metrics->marginsMetric(NuvoStyle::WidgetContainerWindow));
    d->supports.setSpacing(metrics->pixelMetric(SpacingMetric), false);
    d->supports.setBorderRadius(metrics->pixelMetric(BorderRadiusMetric), false);
    d->supports.setRoundFlag(KDrawHelper::AllCorners, false);
    d->supports.setRefreshOnSkinChange(true);
    connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
            &NuvoWidgetContainerWindow::cutToOutline);
}

NuvoWidgetContainerWindow::~NuvoWidgetContainerWindow() = default;

void NuvoWidgetContainerWindow::init()
{
    Q_EMIT contentWidgetToBeDisplay();
    ensureContentWidget();
}

void NuvoWidgetContainerWindow::onThemeMarginsChanged(const QMargins&) {}

void NuvoWidgetContainerWindow::onThemePropertiesRefresh()
{
    if (d->defaultContent)
        d->defaultContent->applyThemeClass(themeClassName(), true);
    updateButtonGroup();
}

// Layout and content.

void NuvoWidgetContainerWindow::ensureMainLayout()
{
    if (d->mainLayout)
        return;
    d->mainLayout = createMainLayout(this);
    d->watchRelatedWindow();
}

void NuvoWidgetContainerWindow::rebuildMainLayout()
{
    delete d->mainLayout;
    d->mainLayout = createMainLayout(this);
    d->watchRelatedWindow();
    if (d->content)
        d->mainLayout->insertWidget(contentIndexHint(), d->content, 0, Qt::AlignVCenter);
}

int NuvoWidgetContainerWindow::contentIndexHint() const
{
    return 0;
}

void NuvoWidgetContainerWindow::setContentWidget(QWidget* widget)
{
    if (!widget)
        return;
    const bool isNew = widget != d->content;
    if (isNew) {
        if (d->content)
            d->content->hide();
        widget->setParent(this);
        d->content = widget;
        widget->show();
    }
    if (!d->mainLayout)
        return;
    if (d->mainLayout->indexOf(widget) < 0)
        d->mainLayout->insertWidget(contentIndexHint(), widget, 0, Qt::AlignVCenter);
    if (isNew) {
        d->mainLayout->invalidate();
        d->mainLayout->activate();
    }
}

void NuvoWidgetContainerWindow::ensureContentWidget()
{
    ensureMainLayout();
    if (!d->content)
        setContentWidget(d->defaultContent);
    if (!d->content)
        return;
    d->content->show();
    if (d->mainLayout->indexOf(d->content) >= 0)
        return;
    d->mainLayout->insertWidget(contentIndexHint(), d->content, 0, Qt::AlignVCenter);
    tryAdjustSelfSize();
}

void NuvoWidgetContainerWindow::ensureDefaultContent()
{
    ensureMainLayout();
    if (d->defaultContent)
        return;
    d->defaultContent = new NuvoContentLabel(this);
    // The theme's margins are for the panel.
    d->defaultContent->setTextMargins(QMargins());
    // Without an icon, its place must be hidden, too.
    d->defaultContent->setIcon(QIcon());
    d->defaultContent->applyThemeClass(themeClassName());
}

void NuvoWidgetContainerWindow::ensureButtonGroup()
{
    ensureMainLayout();
    if (d->buttonGroup)
        return;
    d->buttonGroup = new QWidget(this, Qt::FramelessWindowHint);
    auto* const row = new QHBoxLayout(d->buttonGroup);
    row->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    row->setSpacing(scaled(buttonGroupSpacingHint()));
    row->setContentsMargins(0, 0, 0, 0);
    d->buttonGroup->show();
    updateButtonGroup();
}

void NuvoWidgetContainerWindow::ensureCloseButton()
{
    ensureButtonGroup();
    if (d->closeButton)
        return;
    d->closeButton = new NuvoCloseButton(this, true);
    d->closeButton->setIcon(KDrawHelper::loadIcon(
        "dialogbox_close_s_16;dialogbox_close_s_16;dialogbox_close_s_16;dialogbox_close_s_16;"));
    d->closeButton->setProperty("qtspyName", "container_closeBtn");
    connect(d->closeButton, &QAbstractButton::clicked, this, &NuvoWidgetContainerWindow::onBtnClose);
    if (auto* const row = qobject_cast<QBoxLayout*>(d->buttonGroup->layout()))
        row->addWidget(d->closeButton, 0, Qt::AlignVCenter);
}

void NuvoWidgetContainerWindow::updateButtonGroup()
{
    if (!d->buttonGroup)
        return;
    const QSize least = buttonGroupMinimumSizeHint();
    const QSize most = buttonGroupMaximumSizeHint();
    if (least.width() >= 0)
        d->buttonGroup->setMinimumWidth(scaled(least.width()));
    if (least.height() >= 0)
        d->buttonGroup->setMinimumHeight(scaled(least.height()));
    if (most.width() > 0)
        d->buttonGroup->setMaximumWidth(scaled(most.width()));
    if (most.height() > 0)
        d->buttonGroup->setMaximumHeight(scaled(most.height()));
    d->buttonGroup->adjustSize();
    const QRect place(buttonGroupPositionHint(), d->buttonGroup->size());
    d->buttonGroup->move(QStyle::visualRect(layoutDirection(), contentRectHint(), place).topLeft());
}

bool NuvoWidgetContainerWindow::keepClearOfButtons(int distance)
{
    if (!d->mainLayout || !d->buttonGroup)
        return false;
    const QRect buttons = d->buttonGroup->geometry();
    const bool hasButtons = buttons.width() >= 1;
    QMargins margins = d->mainLayout->contentsMargins();
    if (isRightToLeft())
        margins.setLeft(hasButtons ? qMax(0, buttons.right() + 1 + distance - contentsRect().left()) : 0);
    else
        margins.setRight(hasButtons ? buttons.width() + distance : 0);
    if (d->mainLayout->contentsMargins() == margins)
        return false;
    d->mainLayout->setContentsMargins(margins);
    return true;
}

int NuvoWidgetContainerWindow::buttonGroupSpacingHint() const
{
    return 4;
}

QSize NuvoWidgetContainerWindow::buttonGroupMinimumSizeHint() const
{
    return QSize(0, 24);
}

QSize NuvoWidgetContainerWindow::buttonGroupMaximumSizeHint() const
{
    return QSize(-1, -1);
}

QPoint NuvoWidgetContainerWindow::buttonGroupPositionHint() const
{
    const QRect panel = contentRectHint();
    const int width = d->buttonGroup ? d->buttonGroup->width() : 0;
    return QPoint(panel.left() + panel.width() - width, panel.top());
}

QPoint NuvoWidgetContainerWindow::buttonGroupPositionInside(const QMargins& contentsMargins) const
{
    const QMargins inner = contentsMargins - shadowMarginsHint();
    return NuvoWidgetContainerWindow::buttonGroupPositionHint() +
           QPoint(isRightToLeft() ? -inner.left() : -inner.right(), inner.top());
}

void NuvoWidgetContainerWindow::tryAdjustSelfSize()
{
    wrapWideText();
    adjustSize();
}

void NuvoWidgetContainerWindow::wrapWideText()
{
    NuvoContentLabel* const text = d->defaultContent;
    if (!text || text->shrinkable() || (text->wordWrap() && !d->isTextWrapped))
        return;
    const auto setTextWidth = [&](int width) {
        text->setTextAreaWidth(width);
        // The label's layout would report its new size later.
        text->layout()->invalidate();
        text->layout()->activate();
        d->mainLayout->invalidate();
    };
    const bool wasWrapped = std::exchange(d->isTextWrapped, false);
    if (wasWrapped)
        setTextWidth(0);
    // Qt makes no window wider than two thirds of the screen.
    const int room = isWindow() ? screen()->availableGeometry().width() * 2 / 3 : parentWidget()->width();
    const int excess = sizeHint().width() - room;
    const int textWidth = text->textContentLength() - excess;
    if (excess > 0 && textWidth >= scaled(LeastTextWidth)) {
        d->isTextWrapped = true;
        setTextWidth(textWidth);
    }
    // Only now, because the layout resizes the window: with the unwrapped text, it would be wider for a
    // moment, and Qt would lose its position if it is being shown.
    if (wasWrapped || d->isTextWrapped)
        d->mainLayout->activate();
}

void NuvoWidgetContainerWindow::adjustDefaultContentSize()
{
    if (!d->wasShown || !d->defaultContent)
        return;
    d->defaultContent->adjustSize();
    tryAdjustSelfSize();
    Q_EMIT defaultContentSizeChanged();
    update();
}

void NuvoWidgetContainerWindow::onUpdateLayout()
{
    if (d->content) {
        const QSize size = d->content->sizeHint().expandedTo(d->content->minimumSize());
        if (d->wasShown && size == d->lastContentSize)
            return;
        d->lastContentSize = size;
    }
    tryAdjustSelfSize();
    if (d->mainLayout) {
        d->mainLayout->invalidate();
        d->mainLayout->activate();
    }
}

// Showing, hiding and the related window.

void NuvoWidgetContainerWindow::showEvent(QShowEvent* event)
{
    Q_EMIT aboutToShow();
    onUpdateLayout();
    if (!std::exchange(d->wasShown, true))
        Q_EMIT firstShown();
    if (!d->anchor || !isReadyShowWithAnchor())
        prepareContentAnchor();
    d->isAtAnchor = true;
    cutToOutline();
    if (!isWindow())
        raise();
    VuviZiDelayInit::showEvent(event);
}

void NuvoWidgetContainerWindow::showAtAnchor(QWidget* anchor)
{
    if (d->anchor && d->anchor != d->relatedWindow)
        d->anchor->removeEventFilter(this);
    d->anchor = anchor;
    if (anchor)
        anchor->installEventFilter(this);
    ensureInit();
    prepareContentAnchor();
    d->isAtAnchor = true;
    show();
}

void NuvoWidgetContainerWindow::hideEvent(QHideEvent* event)
{
    Q_EMIT aboutToHide();
    // If only its parent is hidden, the window appears again at its anchor.
    if (isHidden())
        d->isAtAnchor = false;
    VuviZiDelayInit::hideEvent(event);
}

void NuvoWidgetContainerWindow::resizeEvent(QResizeEvent* event)
{
    VuviZiDelayInit::resizeEvent(event);
    updateButtonGroup();
    cutToOutline();
}

void NuvoWidgetContainerWindow::prepareContentAnchor() {}

void NuvoWidgetContainerWindow::doAnchorOffsetChange() {}

bool NuvoWidgetContainerWindow::isReadyShowWithAnchor() const
{
    return d->anchor && d->isAtAnchor;
}

void NuvoWidgetContainerWindow::onBtnClose()
{
    const QPointer<NuvoWidgetContainerWindow> self = this;
    Q_EMIT defaultCloseBtnClicked();
    if (self)
        close();
}

void NuvoWidgetContainerWindow::onCloseButtonVisibleChanged() {}

bool NuvoWidgetContainerWindow::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::WindowActivate && watched == d->relatedWindow && isVisible() &&
        windowType() == Qt::Tool && !d->relatedWindow->isMinimized() && d->relatedWindow->isActiveWindow())
        raise();
    return VuviZiDelayInit::eventFilter(watched, event);
}

QWidget* NuvoWidgetContainerWindow::relatedWindowWidget(const QObject*) const
{
    return d->relatedWindow;
}

QRect NuvoWidgetContainerWindow::relatedWindowRect(const QObject* object, bool withFrame) const
{
    const QWidget* const related = relatedWindowWidget(object);
    if (!related)
        return QRect();
    return withFrame && related->window()->internalWinId() ? related->window()->frameGeometry()
                                                           : related->geometry();
}

bool NuvoWidgetContainerWindow::isTypeEqualWithRelatedWindow(const QObject* object) const
{
    const QWidget* const related = relatedWindowWidget(object);
    return object && related && object->inherits(related->metaObject()->className());
}

#include "moc_NuvoWidgetContainerWindow.cpp"
