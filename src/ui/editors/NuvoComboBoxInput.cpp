#include "ui/editors/NuvoComboBoxPrivate.h"

#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoSearchComboBox.h"

#include <QAbstractItemView>
#include <QCompleter>
#include <QMouseEvent>

// Keyboard, wheel and mouse.

// Returns the first enabled row from row on, in steps, or -1 if there is none.
int NuvoComboBox::Private::nextEnabled(int row, int step) const
{
    const int count = box->count();
    while (row >= 0 && row < count && !(model->flags(indexOf(row)) & Qt::ItemIsEnabled))
        row += step;
    return row >= 0 && row < count ? row : -1;
}

// Makes the row current and reports it as the user's choice.
void NuvoComboBox::Private::choose(int row)
{
    const QPointer<NuvoComboBox> alive = box;
    box->setCurrentIndex(row);
    if (alive)
        emitActivated(current);
}

void NuvoComboBox::keyPressEvent(QKeyEvent* event)
{
    const QCompleter* const completer = this->completer();
    if (completer && completer->completionMode() != QCompleter::InlineCompletion && completer->popup() &&
        completer->popup()->isVisible()) {
        d->editor->event(event);
        return;
    }

    const bool hasControl = event->modifiers() & Qt::ControlModifier;
    const int row = currentIndex();
    int next = -1;
    bool moves = true;
    switch (event->key()) {
    case Qt::Key_Up:
    case Qt::Key_PageUp:
        moves = event->key() == Qt::Key_PageUp || !hasControl;
        next = d->nextEnabled(row - 1, -1);
        break;
    case Qt::Key_Down:
    case Qt::Key_PageDown:
        if (event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier) {
            showPopup();
            return;
        }
        moves = event->key() == Qt::Key_PageDown || !hasControl;
        next = d->nextEnabled(row + 1, 1);
        break;
    case Qt::Key_Home:
        moves = !d->editor;
        next = d->nextEnabled(0, 1);
        break;
    case Qt::Key_End:
        moves = !d->editor;
        next = d->nextEnabled(count() - 1, -1);
        break;
    case Qt::Key_F4:
        if (!event->modifiers()) {
            showPopup();
            return;
        }
        moves = false;
        break;
    case Qt::Key_Space:
        if (!d->editor) {
            showPopup();
            return;
        }
        moves = false;
        break;
    case Qt::Key_Escape:
    case Qt::Key_Return:
    case Qt::Key_Enter:
        moves = false;
        if (!d->editor)
            event->ignore();
        break;
    default:
        moves = false;
        if (d->editor)
            break;
        if (event->text().isEmpty())
            event->ignore();
        else
            d->keyboardSearchString(event->text());
    }

    if (!moves) {
        if (d->editor)
            d->editor->event(event);
        return;
    }
    event->accept();
    if (next >= 0 && next != row)
        d->choose(next);
}

void NuvoComboBox::Private::keyboardSearchString(const QString& text)
{
    QAbstractItemView* const view = box->view();
    if (!view || !model)
        return;
    view->setCurrentIndex(popup->rowOf(current));
    const int before = view->currentIndex().row();
    view->keyboardSearch(text);
    const QModelIndex found = view->currentIndex();
    if (!found.isValid() || found.row() == before)
        return;
    const QPointer<NuvoComboBox> alive = box;
    setCurrentIndex(popup->itemOf(found));
    if (alive)
        emitActivated(current);
}

void NuvoComboBox::wheelEvent(QWheelEvent* event)
{
    const int angle = event->angleDelta().y();
    if (!d->popup || d->isPopupVisible() || angle == 0) {
        event->ignore();
        return;
    }
    event->accept();
    // Touchpads report small angles, which are added up.
    if ((angle < 0) != (d->wheelAngle < 0))
        d->wheelAngle = 0;
    d->wheelAngle += angle;
    const int steps = d->wheelAngle / QWheelEvent::DefaultDeltasPerStep;
    d->wheelAngle %= QWheelEvent::DefaultDeltasPerStep;
    const QPointer<NuvoComboBox> alive = this;
    for (int step = 0; alive && step < qAbs(steps); ++step) {
        const int direction = steps > 0 ? -1 : 1;
        if (d->searchBox && d->searchBox->moveInMatches(direction))
            continue;
        const int next = d->nextEnabled(currentIndex() + direction, direction);
        if (next < 0)
            break;
        d->choose(next);
    }
}

void NuvoComboBox::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !isVisible()) {
        QWidget::mousePressEvent(event);
        return;
    }
    ensurePopupContainer();
    if (!d->popup)
        return;
    const KStyleOptionLiteComboBox option = d->filledOption();
    bool isOnArrow = option.arrowAreaRect.contains(event->pos());
    if (d->supports.useQtStyle()) {
        isOnArrow = style()->hitTestComplexControl(QStyle::CC_ComboBox, &option, event->pos(), this) ==
                    QStyle::SC_ComboBoxArrow;
        if (hasFocus())
            setArrowState(QStyle::State_Sunken);
    } else if (isOnArrow) {
        setArrowState(QStyle::State_Sunken);
    }
    if ((isOnArrow || !d->editor) && !d->isPopupVisible())
        d->openByPress(event->globalPos());
    else if (!isOnArrow)
        d->besideText.pass(this, lineEdit(), event);
}

void NuvoComboBox::mouseReleaseEvent(QMouseEvent* event)
{
    setArrowState(QStyle::State_None);
    d->besideText.pass(this, lineEdit(), event);
}

bool NuvoComboBox::arrowHover(QMouseEvent* event) const
{
    const QRect arrow = d->subControlRect(QStyle::SC_ComboBoxArrow);
    return arrow.isValid() && d->mirrored(arrow).contains(event->pos());
}

void NuvoComboBox::mouseMoveEvent(QMouseEvent* event)
{
    d->isArrowHovered = arrowHover(event);
    update();
    QWidget::mouseMoveEvent(event);
    d->besideText.pass(this, lineEdit(), event);
    if (d->toolTipPolicy == ToolTipPolicy(OnHovered))
        scheduleShowToolTip();
}

void NuvoComboBox::timerEvent(QTimerEvent* event)
{
    if (event->timerId() != d->toolTipTimer)
        return;
    d->stopToolTipTimer();
    onToolTipWakeUpTimerTimeout();
}
