/*
 * Lets one widget fill a dialog, through an inner widget that is created with the first content
 * and then reused. syncGeometry() keeps the inner widget within shadow, border and contents
 * margins and cuts its corners; it runs after changes of size, window state, margins, radius or
 * skin. contentRoom() serves both directions: from the dialog to its content, and from a wanted
 * content size to the dialog's. Dragging, the cover colour and the Escape key build on what the
 * base dialog does.
 */
#include "ui/windows/KContentBoardDlg.h"

#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/ContainerWindow.h"
#include "ui/windows/KContentBoardInnerBaseWidget.h"
#include "ui/windows/WindowShape.h"

#include <QKeyEvent>
#include <QPainter>
#include <QPointer>
#include <QVBoxLayout>

struct KContentBoardDlg::Private
{
    // Null until the first content is attached. isDragPosition() relies on its existence whenever
    // there is content.
    KContentBoardInnerBaseWidget* inner = nullptr;
    QVBoxLayout* layout = nullptr;
    // Becomes null by itself if the content is deleted elsewhere.
    QPointer<QWidget> content;
    // Invalid unless a size was set while there was no content.
    QSize pendingContentSize;
    QColor coverColor;
};

KContentBoardDlg::KContentBoardDlg(QWidget* parent, Qt::WindowFlags flags)
    : NuvoDialog(parent, flags)
    , d(std::make_unique<Private>())
{
    setDefaultCloseBtnVisible(false);
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &KContentBoardDlg::syncGeometry);
}

KContentBoardDlg::~KContentBoardDlg() = default;

bool KContentBoardDlg::attachContentWidget(QWidget* content)
{
    if (!content)
        return false;
    if (content == d->content)
        return true;
    if (!d->inner) {
        d->inner = new KContentBoardInnerBaseWidget(this);
        // With this mark, containerWindowOf() goes on to the dialog even if the inner widget is a
        // window of its own.
        d->inner->setProperty(corvane::SubOwnedWindowFlag, true);
        d->layout = new QVBoxLayout(d->inner);
        d->layout->setContentsMargins(0, 0, 0, 0);
        // A child that is added to a visible dialog stays hidden until it is shown.
        d->inner->show();
    }
    if (d->content) {
        d->layout->removeWidget(d->content);
        d->content->hide();
    }
    d->content = content;
    d->layout->addWidget(content);
    content->show();
    // Must follow the assignment of the content, because setFixedContentSize() would otherwise
    // just store the size again. The exchange clears it, so that later contents don't resize the
    // dialog.
    if (d->pendingContentSize.isValid())
        setFixedContentSize(std::exchange(d->pendingContentSize, QSize()));
    syncGeometry();
    return true;
}

QWidget* KContentBoardDlg::contentWidget() const
{
    return d->content;
}

KContentBoardInnerBaseWidget* KContentBoardDlg::contentParentWindow() const
{
    return d->inner;
}

QSize KContentBoardDlg::contentSize() const
{
    return d->content ? d->content->size() : QSize();
}

// Returns the margins between dialog and content: shadow, border and contents margins.
QMargins KContentBoardDlg::contentRoom()
{
    const QMargins shadow = needFullStrentch() ? QMargins() : shadowContentsMargins();
    return shadow + contentsMargins() + (needFullStrentch() ? 0 : qMax(0, borderWidth()));
}

void KContentBoardDlg::setFixedContentSize(const QSize& size)
{
    // With a shadow of 20 pixels on each side, a border of 1 and no contents margins, a content of
    // 400 x 300 makes the dialog 442 x 342.
    if (d->content)
        setFixedSize(size.grownBy(contentRoom()));
    else
        d->pendingContentSize = size;
}

void KContentBoardDlg::setBorderRadius(int radius)
{
    NuvoDialog::setBorderRadius(radius);
    syncGeometry();
}

void KContentBoardDlg::syncGeometry()
{
    if (!d->inner)
        return;
    d->inner->setGeometry(rect().marginsRemoved(contentRoom()));
    // The inner curve runs parallel to the outer one: a border radius of 8 with a border of 1
    // leaves 7.
    const int radius = needFullStrentch() || isInWindowFrame() ? 0 : borderRadius() - qMax(0, borderWidth());
    // The mask leaves the dialog's own smooth outline visible along the corners.
    if (radius > 0)
        d->inner->setMask(regionInsideRounded(d->inner->rect(), radius));
    else
        d->inner->clearMask();
}

bool KContentBoardDlg::event(QEvent* event)
{
    // The base class goes first, so that syncGeometry() works with the state it leaves behind.
    const bool isHandled = NuvoDialog::event(event);
    switch (event->type()) {
    case QEvent::Show:
    case QEvent::Resize:
    case QEvent::WindowStateChange:
    case QEvent::ContentsRectChange:
        syncGeometry();
        break;
    default:
        break;
    }
    return isHandled;
}

QColor KContentBoardDlg::coverColor() const
{
    return d->coverColor;
}

void KContentBoardDlg::setCoverColor(const QColor& color)
{
    d->coverColor = color;
    update();
}

void KContentBoardDlg::drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter,
                                      const QRect& rect) const
{
    NuvoDialog::drawBackground(option, painter, rect);
    if (!d->coverColor.isValid() || !option || !painter)
        return;
    const bool isFull = needFullStrentch();
    const int line = isFull ? 0 : qMax(0, borderWidth());
    // Keeps the cover colour off the shadow and the border line.
    const QRect inner =
        (isFull ? rect : rect.marginsRemoved(shadowMargins())).adjusted(line, line, -line, -line);
    if (inner.isValid())
        KDrawHelper::drawBackGroundPlus(painter, inner, d->coverColor, QColor(),
                                        isFull ? 0 : qMax(0, option->borderRadius - line), option->roundFlag);
}

// Treats the content's children like the dialog's own.
bool KContentBoardDlg::isDragPosition(const QPoint& position) const
{
    // Outside the inner widget, or without visible content, the base class decides.
    if (!d->content || !d->content->isVisible() || !d->inner->geometry().contains(position))
        return NuvoDialog::isDragPosition(position);
    if (!areaDragable())
        return false;
    const QPoint inContent = d->content->mapFrom(this, position);
    const QList<QWidget*> children =
        d->content->findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly);
    // The first visible child found under the point decides. It permits dragging only if it counts
    // as a part of the drag area and has no child of its own there.
    for (const QWidget* const child : children) {
        if (!child->isWindow() && child->isVisible() && child->geometry().contains(inContent))
            return isChildWithinDragArea(child) && !child->childAt(inContent - child->pos());
    }
    return true;
}

// Closes the dialog on Escape with close(), so that closeEvent() can refuse.
void KContentBoardDlg::keyPressEvent(QKeyEvent* event)
{
    // A repeated Escape is dropped, so that holding the key after it closed another dialog doesn't
    // close this one too.
    if (event->key() != Qt::Key_Escape)
        NuvoDialog::keyPressEvent(event);
    else if (!event->isAutoRepeat())
        close();
}

#include "moc_KContentBoardDlg.cpp"
