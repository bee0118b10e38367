/*
 * Builds a popup from an optional title, a default text or custom content, and a group of buttons,
 * and keeps its size in step with them. Changes of title, text or close button run through
 * updateContent(), which reserves space for the buttons, and then through updateAllSize(), which
 * sets the margins, fits the size and places the buttons. Timers and an animation in the private
 * data trigger delayed showing, delayed hiding and the end of a move. The margins are applied to
 * the main layout, while those of QWidget stay zero.
 */
#include "ui/popups/NuvoPopupWidgetPrivate.h"

#include "ui/controls/NuvoContentLabel.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/KDrawHelperText.h"

#include <QAccessibleWidget>

namespace {

class AccessiblePopup : public QAccessibleWidget
{
public:
    using QAccessibleWidget::QAccessibleWidget;

    QAccessible::Role role() const override
    {
        // A popup that is embedded in another widget is a part of that window, not a dialog.
        if (!widget()->isWindow())
            return QAccessible::Grouping;
        // Only tool tips leave the mouse to the window below.
        return widget()->windowFlags() & Qt::WindowTransparentForInput ? QAccessible::ToolTip
                                                                       : QAccessible::Dialog;
    }

    // A title names the popup, and the text describes it.
    QString text(QAccessible::Text kind) const override
    {
        // The cast relies on the constructor below, which installs this class for NuvoPopupWidget.
        const auto* const popup = static_cast<const NuvoPopupWidget*>(widget());
        const QString given = QAccessibleWidget::text(kind);
        if (popup->title().isEmpty())
            return given;
        // With the title "Saved" and the text "3 files", a name that is empty or "3 files" becomes
        // "Saved", and an empty description becomes "3 files". Any other name or description that
        // was given is kept.
        if (kind == QAccessible::Name && (given.isEmpty() || given == popup->defaultText()))
            return popup->title();
        return kind == QAccessible::Description && given.isEmpty() ? popup->defaultText() : given;
    }
};

} // namespace

NuvoPopupWidget::NuvoPopupWidget(QWidget* parent, Qt::WindowFlags flags)
    : NuvoWidgetContainerWindow(parent, flags)
    , d(std::make_unique<Private>(this))
{
    installAccessibleFactory<NuvoPopupWidget, AccessiblePopup>();
    QWidget::setContentsMargins(0, 0, 0, 0);
    d->hideTimer.setSingleShot(true);
    d->showTimer.setSingleShot(true);
    connect(&d->hideTimer, &QTimer::timeout, this, [this] {
        // The mouse position counts when the time is up, so a mouse that has come back by then
        // prevents the hiding.
        if (!isAround(QCursor::pos()))
            onDelayHide();
    });
    connect(&d->showTimer, &QTimer::timeout, this, &NuvoPopupWidget::onDelayShow);
    connect(&d->moveAnimation, &QPropertyAnimation::finished, this, &NuvoPopupWidget::onMoveAnimEnd);
}

NuvoPopupWidget::~NuvoPopupWidget() = default;

bool NuvoPopupWidget::showTip(QWidget* anchor, const QString& text, const QIcon& icon, bool arrow,
                              int duration, Qt::WindowFlags flags, int textAreaWidth, int iconSize,
                              PopupDir direction)
{
    if (!anchor || (text.isEmpty() && icon.isNull()))
        return false;
    constexpr int usualDuration = 300;
    // -1 becomes 300 and a positive value is used as it is. With 0 or another negative value, no
    // duration is set below.
    if (duration == -1)
        duration = usualDuration;
    auto* const tip = new NuvoPopupWidget(anchor, flags);
    // The caller gets no pointer to the tip, so it must delete itself.
    tip->setAttribute(Qt::WA_DeleteOnClose);
    tip->setImmutableRelatedWindow(anchor);
    tip->setDefaultText(text);
    tip->setDefaultIcon(icon);
    if (textAreaWidth > 0)
        tip->setDefaultTextAreaWidth(textAreaWidth);
    if (iconSize > 0)
        tip->setDefaultIconSize(QSize(iconSize, iconSize));
    tip->setArrowDisplay(arrow);
    tip->resetPopupDirection(direction);
    if (duration > 0)
        tip->setPopupAnimationDuration(duration);
    // Qt closes a window of type Qt::Popup when the user clicks outside it. Other types stay open
    // and need a button.
    if (tip->windowType() != Qt::Popup)
        tip->setDefaultCloseBtnVisible(true);
    tip->popup(anchor, !tip->isWindow(), !tip->isWindow(), false);
    return true;
}

// Layout: the title above the content. The buttons are beside the upper one of them.

QBoxLayout* NuvoPopupWidget::createMainLayout(QWidget* parent)
{
    QBoxLayout* layout = nullptr;
    // The kind of layout depends on this flag, so whoever changes it must call
    // rebuildMainLayout(), as setTitle() does.
    if (d->hasTitleRow) {
        layout = new QVBoxLayout(parent);
        layout->setSpacing(scaled(4));
        layout->addWidget(d->title);
    } else {
        layout = new QHBoxLayout(parent);
        layout->setSpacing(0);
    }
    layout->setContentsMargins(d->layoutMargins());
    // Otherwise, the layout would keep a window as high as wrapped text is with its minimum width.
    layout->setSizeConstraint(QLayout::SetNoConstraint);
    return layout;
}

int NuvoPopupWidget::contentIndexHint() const
{
    return d->hasTitleRow ? 1 : 0;
}

void NuvoPopupWidget::updateMainLayoutContentsMargins()
{
    if (mainLayout() && mainLayout()->contentsMargins() != d->layoutMargins())
        mainLayout()->setContentsMargins(d->layoutMargins());
}

QString NuvoPopupWidget::title() const
{
    return d->title ? d->title->text() : QString();
}

void NuvoPopupWidget::setTitle(const QString& title)
{
    // A missing label counts as an empty title, so setting an empty one first doesn't create a
    // label.
    if (title == this->title())
        return;
    if (!d->title) {
        d->title = new NuvoLabel(this);
        d->title->applyThemeClass("Title_Of_" + themeClassName());
        d->title->setWordWrap(true);
    }
    d->title->setText(title);
    // True only if the title appears or vanishes. For the first title "A", false == false holds
    // and the layout is rebuilt. From "A" to "B", true == false fails and the layout stays.
    if (d->hasTitleRow == title.isEmpty()) {
        d->hasTitleRow = !title.isEmpty();
        d->title->setVisible(d->hasTitleRow);
        rebuildMainLayout();
    }
    updateContent();
    if (isVisible() && anchor())
        doReAnchor(true, true);
}

QWidget* NuvoPopupWidget::titleWidget() const
{
    return d->title;
}

QWidget* NuvoPopupWidget::defaultContentWidget() const
{
    return defaultContent();
}

void NuvoPopupWidget::ensureDefaultContent()
{
    if (defaultContent())
        return;
    NuvoWidgetContainerWindow::ensureDefaultContent();
    NuvoContentLabel* const content = defaultContent();
    content->applyThemeClass("Content_Of_" + themeClassName());
    // Keeps the content at least one line high, even while the text is empty.
    content->setMinimumHeight(KDrawHelper::getDesignTextLineHeight(content->font()));
    // Custom content keeps its place in the layout, so the text is only inserted without it.
    if (!contentWidget())
        mainLayout()->insertWidget(contentIndexHint(), content);
}

void NuvoPopupWidget::setDefaultText(const QString& text)
{
    NuvoWidgetContainerWindow::setDefaultText(text);
    updateContent();
}

void NuvoPopupWidget::endBeforeButtons(QWidget* label)
{
    // With a scale of 1 and a button group that is 40 wide, the label's right margin becomes 8 +
    // 40 = 48, or its left margin in a right-to-left layout. Without buttons, all margins return
    // to zero.
    const int width = buttonGroup() ? buttonGroup()->width() : 0;
    QMargins margins;
    if (width > 0) {
        margins = label->contentsMargins();
        if (isRightToLeft())
            margins.setLeft(scaled(8) + width);
        else
            margins.setRight(scaled(8) + width);
    }
    if (label->contentsMargins() != margins)
        label->setContentsMargins(margins);
}

void NuvoPopupWidget::updateContent()
{
    const auto* const title = qobject_cast<const QLabel*>(titleWidget());
    const bool hasTitle = title && !title->text().isEmpty();
    if (hasTitle)
        endBeforeButtons(titleWidget());
    // The buttons are beside the title, so the text below it can use the full width.
    if (defaultContent() && hasTitle)
        defaultContent()->setContentsMargins(0, 0, 0, 0);
    else if (defaultContent())
        endBeforeButtons(defaultContent());
    updateAllSize();
}

void NuvoPopupWidget::updateAllSize()
{
    // The order matters: the margins are part of the size, and the buttons are placed within the
    // final size.
    updateMainLayoutContentsMargins();
    tryAdjustSelfSize();
    updateButtonGroup();
    update();
}

// Adapts the height to the final width, in which wrapped text may need more lines.
void NuvoPopupWidget::tryAdjustSelfSize()
{
    QLayout* const layout = mainLayout();
    if (!layout)
        return;
    wrapWideText();
    // The inner layout comes first, because the outer one builds on its size hints.
    if (contentWidget() && contentWidget()->layout())
        contentWidget()->layout()->activate();
    layout->invalidate();
    layout->activate(); // updates the size hints of the items
    adjustSize();
    if (layout->hasHeightForWidth())
        resize(width(), layout->totalHeightForWidth(width()));
    // Stored after the last resize, so that it includes the height for wrapped text.
    d->fittedSize = size();
}

QSize NuvoPopupWidget::idealSize() const
{
    // Content of 200 x 100 with margins of 12 on each side gives 224 x 124. A missing layout or
    // content counts as zero.
    const QMargins margins = mainLayout() ? mainLayout()->contentsMargins() : QMargins();
    const QSize content = contentWidget() ? contentWidget()->size() : QSize(0, 0);
    return content + QSize(margins.left() + margins.right(), margins.top() + margins.bottom());
}

void NuvoPopupWidget::reJudgeContentWidget()
{
    const QWidget* const content = contentWidget();
    if (!content || !mainLayout())
        return;
    // The content's lower edge in the popup's coordinates. In a popup that is 200 high with a
    // bottom shadow of 10, an edge at up to 190 fits, and a lower one makes the layout run again.
    const int bottom = content->mapTo(this, QPoint(0, content->height())).y();
    if (bottom <= height() - shadowMarginsHint().bottom())
        return;
    mainLayout()->invalidate();
    mainLayout()->activate();
}

int NuvoPopupWidget::buttonGroupSpacingHint() const
{
    return 16;
}

QSize NuvoPopupWidget::buttonGroupMaximumSizeHint() const
{
    return QSize(-1, 24);
}

// Returns the position beside the title or, without a title, beside the text.
QPoint NuvoPopupWidget::buttonGroupPositionHint() const
{
    QPoint place =
        buttonGroupPositionInside(mainLayout() ? mainLayout()->contentsMargins() : d->layoutMargins());
    // The first widget that exists and isn't hidden determines the height at which the buttons are
    // placed.
    for (const QWidget* const beside : {titleWidget(), defaultContentWidget(), contentWidget()}) {
        if (!beside || beside->isHidden() || !buttonGroup())
            continue;
        // Centres the group on that widget. For a title at 12 that is 20 high and a group that is
        // 24 high, the result is 12 + (20 - 24) / 2 = 10.
        place.setY(beside->mapTo(this, QPoint()).y() + (beside->height() - buttonGroup()->height()) / 2);
        break;
    }
    return place;
}

void NuvoPopupWidget::onCloseButtonVisibleChanged()
{
    // The close button can change the group's width, and with it the space that the upper label
    // must leave.
    updateContent();
}

void NuvoPopupWidget::onThemePropertiesRefresh()
{
    NuvoWidgetContainerWindow::onThemePropertiesRefresh();
    if (mainLayout() && mainLayout()->contentsMargins() != d->layoutMargins())
        updateAllSize();
    if (isVisible() && anchor())
        doReAnchor(true, true);
}

// Sets the theme's margins, which are inside the panel.
void NuvoPopupWidget::onThemeMarginsChanged(const QMargins& margins)
{
    // QWidget's margins would be added to those of the layout.
    QWidget::setContentsMargins(0, 0, 0, 0);
    // Margins from setContentsMargins() take precedence over those of the theme.
    if (d->hasOwnMargins)
        return;
    d->contentsMargins = margins;
    updateMainLayoutContentsMargins();
}

QMargins NuvoPopupWidget::contentsMargins() const
{
    // Returns the margins inside the panel, without the shadow, because those of QWidget are kept
    // at zero.
    return d->contentsMargins;
}

void NuvoPopupWidget::setContentsMargins(const QMargins& margins)
{
    QWidget::setContentsMargins(0, 0, 0, 0);
    getThemeSupports()->setUsingDefaultContentsMargins(false);
    // Makes onThemeMarginsChanged() leave these margins alone when the theme changes later.
    d->hasOwnMargins = true;
    d->contentsMargins = margins;
    updateMainLayoutContentsMargins();
}

#include "moc_NuvoPopupWidget.cpp"
