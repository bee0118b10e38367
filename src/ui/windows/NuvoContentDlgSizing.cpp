#include "ui/windows/NuvoContentDlgPrivate.h"

#include "ui/draw/DesignPixels.h"

#include <QCoreApplication>
#include <QEvent>
#include <QScreen>
#include <QScrollBar>

// Size of the dialog and its text.

namespace {

int verticalMargins(const QMargins& margins)
{
    return margins.top() + margins.bottom();
}

int horizontalMargins(const QMargins& margins)
{
    return margins.left() + margins.right();
}

int heightOf(const QLayout* layout)
{
    return layout ? layout->sizeHint().height() : 0;
}

// Returns the item's height, which depends on the width if its text is wrapped.
template<typename Item>
int heightOf(const Item* item, int width)
{
    return item->hasHeightForWidth() ? item->heightForWidth(width) : item->sizeHint().height();
}

// Returns the height of a row of titles, whose texts may have changed. Derived classes may have none.
int heightOfTitles(QLayout* row, int width)
{
    if (!row)
        return 0;
    row->invalidate();
    return heightOf(row, width);
}

// Returns the size of a row without its margins.
QSize areaOf(const QSize& frame, const QLayout* layout)
{
    if (!layout)
        return QSize();
    const QMargins margins = layout->contentsMargins();
    return QSize(frame.width() - margins.left() - margins.right(), heightOf(layout));
}

// Lets combo boxes with long items be narrower than these, because the dialog needn't be so wide. A width or
// length from the program has priority.
void shortenComboBoxes(const QWidget* frame)
{
    constexpr int widest = 50, shortened = 45; // in characters
    constexpr char property[] = "minimumContentsLength";
    for (QWidget* const widget : frame->findChildren<QWidget*>()) {
        const QVariant length = widget->property(property); // only combo boxes have it
        if (!length.isValid() || length.toInt() != 0 ||
            widget->sizeHint().width() <= widest * widget->fontMetrics().horizontalAdvance(QLatin1Char('X')))
            continue;
        widget->setProperty(property, shortened);
        // Otherwise, Qt keeps the minimum size if the program has asked for it before.
        QEvent event(QEvent::StyleChange);
        QCoreApplication::sendEvent(widget, &event);
    }
}

} // namespace

void NuvoContentDlg::resizeFrameSize(const QSize& size)
{
    d->frameSize = size;
    if (!d->isBuilt())
        return;
    const QSize previousSize = this->size();
    if (isAdaptiveContentHeight()) {
        d->frame->setMinimumHeight(0);
        d->frame->setMaximumHeight(QWIDGETSIZE_MAX);
        d->frame->setFixedWidth(frameWidth());
        setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Minimum);
    } else {
        d->frame->setFixedSize(size);
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    }
    for (QWidget* const widget :
         {d->customTitle.widget.data(), d->customContent.widget.data(), d->customBottom.widget.data()}) {
        if (widget)
            widget->adjustSize();
    }
    updateContent();
    keepOnScreen(previousSize);
}

// Returns the frame's width, which is large enough for the buttons and for the caller's own content.
int NuvoContentDlg::frameWidth() const
{
    int width = d->frameSize.width();
    if (!isAdaptiveContentHeight())
        return width;
    shortenComboBoxes(d->frame);
    if (d->contentLayout && d->customContent.isShown()) {
        const int screenWidth = screen()->availableGeometry().width() - horizontalMargins(shadowMargins());
        const int contentWidth = QWidgetItem(d->customContent.widget).minimumSize().width() +
                                 horizontalMargins(d->contentLayout->contentsMargins());
        width = qMax(width, qMin(contentWidth, screenWidth));
    }
    for (QLayout* const row : {d->buttonRow, d->checkBoxRow}) {
        if (row)
            width = qMax(width, row->minimumSize().width());
    }
    return width;
}

void NuvoContentDlg::updateContent()
{
    if (!d->contentLabel || d->isInitializing)
        return;
    const NuvoContentDlgContentProp& prop = *getContentProp();
    d->contentLabel->setText(prop.text);
    d->contentLabel->setAlignment(prop.alignment);
    if (!prop.qtspyName.isEmpty())
        d->contentLabel->setProperty("qtspyName", prop.qtspyName);
    d->scroller->setVisible(prop.visible && !prop.text.isEmpty());

    // Otherwise, the label would need its present size.
    d->contentLabel->setMinimumSize(0, 0);
    const QMargins margins = d->contentLayout->contentsMargins();
    int width = frameWidth() - margins.left() - margins.right();
    int height = qMax(0, d->contentLabel->heightForWidth(width));
    d->scroller->setFixedWidth(width);
    const int others = heightOfTitles(d->mainTitle.layout, frameWidth()) +
                       heightOfTitles(d->title.layout, frameWidth()) + heightOf(d->buttonRow) +
                       heightOf(d->checkBoxRow) + verticalMargins(margins) +
                       (d->customContent.isShown() ? heightOf(d->customContent.widget.data(), width) : 0);
    int room = qMax(0, d->frameSize.height() - others);
    // The text may fill the screen.
    if (prop.adaptiveHeight)
        room = qMin(height, qMax(fontMetrics().height(), screen()->availableGeometry().height() -
                                                             verticalMargins(shadowMargins()) - others));
    if (height > room) {
        width -= d->scroller->verticalScrollBar()->sizeHint().width();
        height = qMax(0, d->contentLabel->heightForWidth(width));
    }
    d->scroller->setVerticalScrollBarPolicy(height > room ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    d->contentLabel->setFixedSize(width, height);
    d->scroller->setFixedHeight(room);
    updateFrameSize();
}

void NuvoContentDlg::updateFrameSize()
{
    if (!d->isBuilt())
        return;
    const QSize previousSize = size();
    d->frameLayout->activate();
    if (isAdaptiveContentHeight()) {
        d->frame->setFixedWidth(frameWidth());
        d->frame->resize(frameWidth(), heightOf(d->frameLayout, frameWidth()));
    }
    updateFixedHeight();
    // Otherwise, the dialog would keep the width of contents that were hidden.
    d->mainLayout->invalidate();
    d->mainLayout->activate();
    resize(sizeHint()); // adjustSize() would limit the dialog to two thirds of the screen
    keepOnScreen(previousSize);
}

// Moves the dialog up or left if it has grown beyond the screen's lower or right edge, but not beyond the
// opposite one.
void NuvoContentDlg::keepOnScreen(const QSize& previousSize)
{
    if (!isVisible())
        return;
    const QRect available = screen()->availableGeometry();
    const QRect frame = geometry().marginsRemoved(shadowMargins());
    QPoint excess;
    if (width() > previousSize.width())
        excess.setX(qMax(0, qMin(frame.right() - available.right(), frame.left() - available.left())));
    if (height() > previousSize.height())
        excess.setY(qMax(0, qMin(frame.bottom() - available.bottom(), frame.top() - available.top())));
    if (excess.isNull())
        return;
    // Next time, the dialog must open over its parent again.
    const bool wasMoved = testAttribute(Qt::WA_Moved);
    move(pos() - excess);
    setAttribute(Qt::WA_Moved, wasMoved);
}

// Makes the dialog as high as its frame. A fixed height of the dialog would otherwise keep the frame from
// growing, and adjustSize() stops at two thirds of the screen's height.
void NuvoContentDlg::updateFixedHeight()
{
    if (d->isFittingHeight || !d->isBuilt())
        return;
    d->isFittingHeight = true;
    QWidget::setFixedHeight(d->frame->height() + verticalMargins(shadowMargins()));
    d->isFittingHeight = false;
}

void NuvoContentDlg::onScrollBarRangeChanged(int minimum, int maximum)
{
    const int gap = minimum != 0 || maximum != 0 ? scaled(8) : 0;
    const QMargins margins(isRightToLeft() ? gap : 0, 0, isRightToLeft() ? 0 : gap, 0);
    if (margins == d->contentLabel->contentsMargins())
        return;
    d->contentLabel->setContentsMargins(margins);
    // The narrower text may need more lines.
    if (gap > 0)
        d->contentLabel->setFixedHeight(d->contentLabel->heightForWidth(d->contentLabel->width()));
}

bool NuvoContentDlg::eventFilter(QObject* watched, QEvent* event)
{
    const auto* const widget = qobject_cast<const QWidget*>(watched);
    switch (event->type()) {
    case QEvent::FontChange:
        if (widget && widget->isVisible())
            updateContent();
        break;
    case QEvent::Show:
    case QEvent::Hide:
        if (widget && widget == d->customTitle.widget)
            updateSubTitle();
        break;
    // The size or visibility of the caller's own content has changed.
    case QEvent::LayoutRequest:
        if (!widget || widget != d->frame)
            break;
        if (frameWidth() != d->frame->width())
            updateContent(); // breaks the text into other lines
        updateFrameSize();
        break;
    case QEvent::Resize:
        if (widget && widget == d->frame)
            updateFixedHeight();
        break;
    default:
        break;
    }
    return NuvoDialog::eventFilter(watched, event);
}

// Sizes set by the program.

void NuvoContentDlg::setFrameSize(FrameSizeType type)
{
    const QSize sizes[] = {{420, 200}, {460, 224}, {540, 248}, {700, 300}};
    const bool isKnown = type >= UsualFrame && type <= LargeFrame;
    const QSize& size = sizes[isKnown ? type : UsualFrame];
    resizeFrameSize(QSize(scaledForText(size.width()), scaledForText(size.height())));
}

void NuvoContentDlg::setCustomFrameSize(const QSize& size)
{
    resizeFrameSize(size);
}

void NuvoContentDlg::setFixedWidth(int width)
{
    resizeFrameSize(QSize(width, d->frameSize.height()));
}

void NuvoContentDlg::setFixedHeight(int height)
{
    setFixedSize(QSize(d->frameSize.width(), height));
}

void NuvoContentDlg::setFixedSize(const QSize& size)
{
    setAdaptiveContentHeight(false);
    resizeFrameSize(size);
}

void NuvoContentDlg::setFixedSize(int width, int height)
{
    setFixedSize(QSize(width, height));
}

bool NuvoContentDlg::isAdaptiveContentHeight() const
{
    return getContentProp()->adaptiveHeight;
}

void NuvoContentDlg::setAdaptiveContentHeight(bool adaptive)
{
    getContentProp()->adaptiveHeight = adaptive;
    if (!adaptive) {
        setMinimumHeight(0);
        setMaximumHeight(QWIDGETSIZE_MAX);
    }
    resizeFrameSize(d->frameSize);
}

bool NuvoContentDlg::usingCompactMode() const
{
    return d->isCompact;
}

void NuvoContentDlg::setCompactMode(bool compact)
{
    if (compact == d->isCompact)
        return;
    d->isCompact = compact;
    updateContentContentsMargins();
    updateContent();
}

void NuvoContentDlg::setCustomContentWidgetMargins(const QMargins& margins)
{
    const int compactMargin = scaled(12);
    d->isCompact = margins.top() <= compactMargin && margins.bottom() <= compactMargin;
    d->customContentMargins = margins;
    getThemeSupports()->setUseExplicitContentsMargins(true);
    updateContentContentsMargins();
    updateContent();
}

// Sizes of the parts.

QSize NuvoContentDlg::getFrameAreaSize() const
{
    const QSize inner = size().shrunkBy(shadowMargins());
    return !d->mainLayout ? QSize() : inner.isValid() ? inner : size();
}

QSize NuvoContentDlg::getTitleAreaSize() const
{
    return areaOf(getFrameAreaSize(), d->title.layout);
}

QSize NuvoContentDlg::getContentAreaSize() const
{
    return areaOf(getFrameAreaSize(), d->contentLayout);
}

QSize NuvoContentDlg::getButtomAreaSize() const
{
    return areaOf(getFrameAreaSize(), d->buttonRow);
}

QSize NuvoContentDlg::getContentTopSpacerAreaSize() const
{
    return d->topSpacer ? QSize(getFrameAreaSize().width(), d->topSpacer->sizeHint().height()) : QSize();
}

QSize NuvoContentDlg::getContentButtomSpacerAreaSize() const
{
    return d->bottomSpacer ? QSize(getFrameAreaSize().width(), d->bottomSpacer->sizeHint().height())
                           : QSize();
}
