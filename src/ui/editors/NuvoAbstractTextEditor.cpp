/*
 * Extends the base editor for text widgets that scroll and edit a QTextDocument. It adds floating
 * scroll bars, a foot with a hint and a character count, and a grip for resizing, the last two
 * created when first needed. initializeEditor() connects a scroll area to the editor, after which
 * the event filter sees the events of its viewport. verifyText() compares the text with the rules
 * and the undo history. If there is surplus text, it queues settleText(), which either moves on in
 * the history or has the text cut.
 */
#include "ui/editors/NuvoAbstractTextEditor.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoFloatingScrollBarSupport.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/editors/NuvoRichTextEditor.h"
#include "ui/editors/NuvoTextEditorScrollBar.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/NuvoThemeSupports.h"
#include "ui/theme/SkinPalette.h"

#include <QAbstractScrollArea>
#include <QMetaMethod>
#include <QMouseEvent>
#include <QPointer>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QSet>
#include <QTextCursor>
#include <QTextDocument>
#include <QVBoxLayout>

#include <limits>
#include <typeinfo>
#include <utility>

namespace {

// Sizes before scaling. The last one is used if the style has no size for the grip.
constexpr int Distance = 8;
constexpr int FootHeight = 20;
constexpr int UsualIndicatorSize = 12;

} // namespace

class NuvoAbstractTextEditor::Private
{
public:
    // Created with the scroll area as its parent, so it can disappear together with the area. The
    // pointer is null then.
    QPointer<NuvoFloatingScrollBarSupport> scrollBars;
    // The policies that callers have asked for. The area's own may differ while a bar floats.
    Qt::ScrollBarPolicy horizontalPolicy = Qt::ScrollBarAlwaysOff;
    Qt::ScrollBarPolicy verticalPolicy = Qt::ScrollBarAsNeeded;
    QHBoxLayout* footLayout = nullptr;
    NuvoLabel* hint = nullptr;
    NuvoLabel* statistic = nullptr;
    NuvoButton* indicator = nullptr;
    bool indicatorVisible = false;
    bool isResizing = false;
    // Set from the moment surplus text is found until a text is accepted or settleText() starts
    // the cut.
    bool isTextUnsettled = false;
    int undoSteps = 0;   // number of undo steps at the last text that followed the rules
    QString settledText; // the last text that followed the rules
    // Number of undo steps at the last check, whether or not the text was accepted. Compared with
    // the present number, it tells which step was just undone or redone.
    int historyPosition = 0;
    // Positions in the history after steps that change nothing, because their text was cut.
    QSet<int> emptySteps;
    // Whether the surplus text came with an undo step of its own, rather than within an existing
    // one.
    bool isStepNew = false;
    // Set while settleText() has the text cut, so that verifyText() can recognise the result.
    bool isCutting = false;
    const QEvent* heardKey = nullptr; // arrives again if the text widget ignores it
    // Where the grip is held, on the screen. It moves along as the editor changes its size.
    QPoint pressPosition;

    void updateScrollBars() const
    {
        if (scrollBars)
            scrollBars->updateScrollBarsGeometry();
    }
};

NuvoAbstractTextEditor::NuvoAbstractTextEditor(QWidget* parent)
    : NuvoAbstractEditor(parent)
    , d(std::make_unique<Private>())
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    setCustomContentsMargins(presetContentsMargins());
    themeSupports()->setAdaptToFontScaling(true);
    // The count shows the maximum too, so it must follow it.
    connect(this, &NuvoAbstractEditor::maxLengthChanged, this,
            &NuvoAbstractTextEditor::updateCharacterStatistic);
}

NuvoAbstractTextEditor::~NuvoAbstractTextEditor() = default;

QAbstractScrollArea* NuvoAbstractTextEditor::area() const
{
    return qobject_cast<QAbstractScrollArea*>(_innerEditorWidget());
}

QBoxLayout* NuvoAbstractTextEditor::createMainLayout()
{
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(scaled(Distance));
    return column;
}

QMargins NuvoAbstractTextEditor::presetContentsMargins() const
{
    const NuvoStyle* const style = sizingStyle(this->style());
    if (themeSupports()->needUsingDefaultContentsMargins())
        return style->marginsMetric(NuvoStyle::TextEditor, nullptr, this);
    return Scaling::dpiScaledMargins(12, 8, 12, 8);
}

void NuvoAbstractTextEditor::resetContentsMargins()
{
    setContentsMargins(themeSupports()->useQtStyle() ? QMargins() : customContentsMargins());
}

// Prepares the scroll area of a derived class. Returns false, without changing anything, if there
// is no area or viewport. It can be called again: the floating bars are replaced only if the area
// is a different one.
bool NuvoAbstractTextEditor::initializeEditor(QAbstractScrollArea* area)
{
    if (!area || !area->viewport())
        return false;
    setFocusProxy(area);
    setFocusPolicy(area->focusPolicy()); // otherwise, a label's mnemonic wouldn't move the focus here
    area->setFrameShape(QFrame::NoFrame);
    area->setHorizontalScrollBarPolicy(d->horizontalPolicy);
    area->setVerticalScrollBarPolicy(d->verticalPolicy);
    if (!d->scrollBars || d->scrollBars->parent() != area) {
        delete d->scrollBars;
        d->scrollBars = new NuvoFloatingScrollBarSupport(area);
        d->scrollBars->setScrollBarGenerator([](QWidget* host) { return new NuvoTextEditorScrollBar(host); });
        d->scrollBars->setAttachWidget(this);
    }
    // In a scroll area, the viewport receives the mouse and context menu events. Installing the
    // same filter again doesn't make it run twice.
    area->viewport()->installEventFilter(this);
    return true;
}

// Events.

bool NuvoAbstractTextEditor::event(QEvent* event)
{
    QWidget* const edit = _innerEditorWidget();
    // A key that hearKey() has already delivered comes back here if the text widget ignores it. It
    // is ignored now, so that it goes on to the parent widget and isn't handled twice.
    if (event == d->heardKey) {
        d->heardKey = nullptr;
        event->ignore();
        return false;
    }
    switch (event->type()) {
    case QEvent::FocusIn:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        // The editor itself doesn't edit, so the focus goes on to the text widget.
        if (edit && !edit->hasFocus())
            edit->setFocus();
        update();
        break;
    case QEvent::Show:
    case QEvent::Resize:
        updateResizingIndicatorGeometry();
        break;
    default:
        break;
    }
    return NuvoAbstractEditor::event(event);
}

// Passes a key press in the text widget to the editor, so that derived classes can handle it. Returns false
// if the editor has been deleted.
bool NuvoAbstractTextEditor::hearKey(QKeyEvent* event)
{
    // QWidget would move the focus, which the text widget does already.
    if (event->key() == Qt::Key_Tab || event->key() == Qt::Key_Backtab)
        return true;
    // A handler for the key may delete the editor.
    const QPointer<NuvoAbstractTextEditor> alive(this);
    const bool wasAccepted = event->isAccepted();
    this->event(event);
    // For a key press, the text widget must find the event as it was, whatever the editor did with
    // it. An accepted ShortcutOverride stays accepted, however, because this is how a derived
    // class claims a key that would otherwise trigger a shortcut.
    event->setAccepted(wasAccepted || (event->type() == QEvent::ShortcutOverride && event->isAccepted()));
    if (!alive)
        return false;
    // Set only after the delivery above, or event() would take the first arrival for the second.
    d->heardKey = event;
    // A later event may have the same address.
    QMetaObject::invokeMethod(
        this, [this] { d->heardKey = nullptr; }, Qt::QueuedConnection);
    return true;
}

bool NuvoAbstractTextEditor::eventFilter(QObject* watched, QEvent* event)
{
    // Any event that passes through the filter ends the wait for the previous key. hearKey() may
    // start a new one below.
    d->heardKey = nullptr;
    // If hearKey() returns false, the editor no longer exists. Returning at once keeps the rest
    // from touching its members.
    if (watched == _innerEditorWidget() &&
        (event->type() == QEvent::KeyPress || event->type() == QEvent::ShortcutOverride) &&
        !hearKey(static_cast<QKeyEvent*>(event)))
        return true;
    // The grip's events are only observed here. They still go on to the button through the base
    // class's filter.
    if (watched == d->indicator) {
        onResizingIndicatorEvent(event);
    } else if (const QAbstractScrollArea* const edit = area();
               edit && event->type() == QEvent::ContextMenu &&
               (watched == edit || watched == edit->viewport())) {
        // The editor handles the request, and returning true keeps the text widget from showing a
        // menu of its own.
        this->event(event);
        return true;
    }
    return NuvoAbstractEditor::eventFilter(watched, event);
}

void NuvoAbstractTextEditor::changeEvent(QEvent* event)
{
    NuvoAbstractEditor::changeEvent(event);
    QWidget* const edit = _innerEditorWidget();
    if (edit && event->type() == QEvent::FontChange)
        edit->setFont(SkinPalette::inPoints(font()));
}

void NuvoAbstractTextEditor::updateFont()
{
    // Calls QWidget's function, because this class's setFont() would record the font as one chosen
    // explicitly.
    if (themeSupports()->needAutoUpdateFont())
        QWidget::setFont(textFont());
}

// Hides QWidget::setFont() and only tells the theme support. The widget's own font is set in
// updateFont(), and changeEvent() passes it to the text widget.
void NuvoAbstractTextEditor::setFont(const QFont& font)
{
    themeSupports()->setExplicitTextFont(font);
}

void NuvoAbstractTextEditor::onFontScalingFactorChanged()
{
    updateFont();
}

void NuvoAbstractTextEditor::updateControlStyle(bool useQtStyle)
{
    NuvoAbstractEditor::updateControlStyle(useQtStyle);
    QAbstractScrollArea* const edit = area();
    if (!edit)
        return;
    // The default margin of a QTextDocument. In the themed look, the editor's contents margins
    // provide the distance instead.
    constexpr int usualDocumentMargin = 4;
    setDocumentMargin(useQtStyle ? usualDocumentMargin : 0);
    edit->setFrameShape(useQtStyle ? QFrame::StyledPanel : QFrame::NoFrame);
    for (QScrollBar* const bar : {edit->verticalScrollBar(), edit->horizontalScrollBar()}) {
        if (useQtStyle)
            NuvoStyle_LightScrollDrawer::removeStyleHint(bar);
        else
            NuvoStyle_LightScrollDrawer::addStyleHint(bar);
    }
}

void NuvoAbstractTextEditor::setDocumentMargin(double margin)
{
    // Qt records a new margin in the undo history as a change of format. Without
    // changeWithLastEdit(), the user would have to undo it as a separate step.
    QTextDocument* const document = editedDocument();
    if (document->documentMargin() != margin)
        changeWithLastEdit([=](QTextCursor&) { document->setDocumentMargin(margin); });
}

// Makes a change that the user doesn't notice as an edit. If there is something to undo, the
// change joins the last step and is undone with it. Otherwise the history is switched off
// meanwhile, so that no step appears. The change must use the cursor it is given or the same
// document.
void NuvoAbstractTextEditor::changeWithLastEdit(const std::function<void(QTextCursor&)>& change)
{
    QTextDocument* const document = editedDocument();
    const bool isModified = document->isModified();
    const bool isUndoable = document->isUndoRedoEnabled() && document->isUndoAvailable();
    if (isUndoable) {
        QTextCursor cursor(document);
        cursor.joinPreviousEditBlock();
        change(cursor);
        cursor.endEditBlock();
    } else {
        const bool wasEnabled = document->isUndoRedoEnabled();
        document->setUndoRedoEnabled(false);
        QTextCursor cursor(document);
        change(cursor);
        document->setUndoRedoEnabled(wasEnabled);
    }
    // The change itself would mark the document as modified.
    document->setModified(isModified);
}

// Hint and number of characters.

QString NuvoAbstractTextEditor::componentThemeClass(const char* component) const
{
    // For example, "HintText" in an editor with the theme class "X" gives "HintText_Of_X".
    return QLatin1String(component) + QStringLiteral("_Of_") + themeClassName();
}

void NuvoAbstractTextEditor::ensureFootLayout()
{
    if (d->footLayout || !ensureMainLayout())
        return;
    d->footLayout = new QHBoxLayout;
    d->footLayout->setContentsMargins(0, 0, 0, 0);
    d->footLayout->setSpacing(scaled(Distance));
    // Keeps the count at the right edge when there is no visible hint.
    d->footLayout->addStretch();
    mainLayout()->insertLayout(1, d->footLayout);
}

void NuvoAbstractTextEditor::ensureHintTextWidget()
{
    ensureFootLayout();
    if (d->hint)
        return;
    d->hint = new NuvoLabel(this);
    d->hint->setSizePolicy(QSizePolicy::Expanding, d->hint->sizePolicy().verticalPolicy());
    d->hint->setTextAutoElide(true);
    d->hint->applyThemeClass(componentThemeClass("HintText"));
    d->hint->setContentsMargins(0, 0, 0, 0);
    d->hint->setFixedHeight(scaledForText(FootHeight));
    // The hint goes to the left of the stretch and the count.
    d->footLayout->insertWidget(0, d->hint);
}

QString NuvoAbstractTextEditor::hintText() const
{
    return d->hint ? d->hint->text() : QString();
}

void NuvoAbstractTextEditor::setHintText(const QString& text)
{
    // An empty text doesn't create the label, but hides one that exists.
    if (!text.isEmpty())
        ensureHintTextWidget();
    if (!d->hint)
        return;
    d->hint->setText(text);
    d->hint->setVisible(!text.isEmpty());
    // The foot takes height from the text, and scrollBarRect() depends on whether there is a hint.
    d->updateScrollBars();
}

void NuvoAbstractTextEditor::ensureCharacterStatisticWidget()
{
    ensureFootLayout();
    if (d->statistic)
        return;
    d->statistic = new NuvoLabel(this);
    d->statistic->applyThemeClass(componentThemeClass("CharacterStatistic"));
    d->statistic->setContentsMargins(0, 0, 0, 0);
    d->statistic->setFixedHeight(scaledForText(FootHeight));
    d->footLayout->addWidget(d->statistic);
}

bool NuvoAbstractTextEditor::characterStatisticVisible() const
{
    // isVisible() also depends on the parents, so this is false as long as the editor is hidden.
    return d->statistic && d->statistic->isVisible();
}

void NuvoAbstractTextEditor::setCharacterStatisticVisibile(bool visible)
{
    if (visible)
        ensureCharacterStatisticWidget();
    if (!d->statistic)
        return;
    d->statistic->setVisible(visible);
    updateCharacterStatistic();
    d->updateScrollBars();
}

void NuvoAbstractTextEditor::updateCharacterStatistic()
{
    if (!d->statistic)
        return;
    // Shows "12/100" for 12 characters of at most 100, and just "12" without a maximum. The size
    // counts UTF-16 units, so a character outside the basic plane counts as two.
    QString text = QString::number(_text().size());
    if (_maxLength() < std::numeric_limits<int>::max())
        text += '/' + QString::number(_maxLength());
    d->statistic->setText(text);
}

// Returns whether every text is valid and nobody is notified of it. Reading a long text takes much time.
bool NuvoAbstractTextEditor::acceptsAnyText() const
{
    constexpr int unlimited = std::numeric_limits<int>::max();
    const bool hasRules = !allowEmptyFlag() || minLength() > 0 || minByteLength() > 0 ||
                          _maxLength() < unlimited || maxByteLength() < unlimited ||
                          !invalidRegExp().isEmpty();
    // Other classes may handle the text in onContentTextChanged().
    const std::type_info& type = typeid(*this);
    // Surplus text that still waits and recorded empty steps are dealt with only on the full path
    // of verifyText(), so they rule out the short one even if the rules have been lifted.
    return !hasRules && isTextLengthValid() && !d->isTextUnsettled && d->emptySteps.isEmpty() &&
           (type == typeid(NuvoPlainTextEditor) || type == typeid(NuvoRichTextEditor)) &&
           !isSignalConnected(QMetaMethod::fromSignal(&NuvoAbstractEditor::editorTextVerified));
}

// Returns whether the text is accepted as it is. False means that settleText() is due.
bool NuvoAbstractTextEditor::verifyText()
{
    const int position = editedDocument()->availableUndoSteps();
    if (acceptsAnyText()) {
        d->undoSteps = d->historyPosition = position;
        // The text hasn't been read, so there is nothing to compare the next one with.
        d->settledText.clear();
        updateCharacterStatistic();
        return true;
    }
    const QString text = _text();
    // Names a step by its upper end, so that undoing and redoing it give the same number. Going
    // from 5 steps to 4 gives 5, and so does going from 4 to 5.
    const int step = qMax(position, std::exchange(d->historyPosition, position));
    const bool isSame = text == d->settledText;
    if (!editedDocument()->isRedoAvailable()) {
        // A new edit has removed the undone steps from the history.
        for (auto empty = d->emptySteps.begin(); empty != d->emptySteps.end();)
            empty = *empty > position ? d->emptySteps.erase(empty) : std::next(empty);
    }
    // The user has moved through the history over a step known to be empty, and the text looks the
    // same as before. It is treated like surplus text, though it follows the rules.
    const bool isPassing = isSame && editedDocument()->isRedoAvailable() && d->emptySteps.contains(step);
    if (!isPassing && findSurplus(text).isEmpty()) {
        // Qt undoes the cut separately if the text was typed, and together with the text if it was pasted.
        if (isSame && d->isCutting && d->isStepNew)
            d->emptySteps << d->undoSteps << position;
        else if (!isSame)
            d->emptySteps.remove(step);
        d->isTextUnsettled = false;
        d->undoSteps = position;
        d->settledText = text;
        onContentTextChanged(text);
        return true;
    }
    // If the last good text had 3 steps and there are 4 now, the step is new. Typing that Qt
    // merges into the last step leaves the number as it was.
    d->isStepNew = position > d->undoSteps;
    // The correction waits for the event loop, so that the present change can finish first.
    // Further surplus text before then doesn't queue a second call.
    if (!std::exchange(d->isTextUnsettled, true))
        QMetaObject::invokeMethod(this, &NuvoAbstractTextEditor::settleText, Qt::QueuedConnection);
    return false;
}

void NuvoAbstractTextEditor::settleText()
{
    // The text may have been accepted since the call was queued. The history is tried first,
    // because cutting is an edit and would discard the steps that can be redone.
    if (!d->isTextUnsettled || passSurplus() || !std::exchange(d->isTextUnsettled, false))
        return;
    const QScopedValueRollback<bool> cutting(d->isCutting, true);
    // The number before the cut. verifyText() records it together with the number after the cut,
    // if the cut restores the last good text.
    d->undoSteps = editedDocument()->availableUndoSteps();
    onContentTextChanged(_text());
}

// Moves one step on in the direction in which the user was going. Returns false if nothing can be
// redone, which means that the text comes from a new edit and not from the history.
bool NuvoAbstractTextEditor::passSurplus()
{
    const QTextDocument* const document = editedDocument();
    if (!document->isRedoAvailable())
        return false;
    // At least as many steps as at the last good text mean that the user was redoing, fewer that
    // the user was undoing.
    if (document->availableUndoSteps() >= d->undoSteps)
        _redo();
    else if (document->isUndoAvailable())
        _undo();
    else
        return false;
    return true;
}

void NuvoAbstractTextEditor::onContentTextChanged(const QString& text)
{
    NuvoAbstractEditor::onContentTextChanged(text);
    // Reads the text again instead of using the argument, so it counts what is left after the base
    // class's work.
    updateCharacterStatistic();
}

// Grip.

QSize NuvoAbstractTextEditor::resizingIndicatorSize() const
{
    const NuvoStyle* const style = sizingStyle(this->style());
    const QSize size = style->sizeMetric(NuvoStyle::ResizingIndicatorSize, nullptr, this);
    return size.isEmpty() ? Scaling::dpiScaledSize(UsualIndicatorSize, UsualIndicatorSize) : size;
}

void NuvoAbstractTextEditor::ensureResizingIndicator()
{
    if (d->indicator)
        return;
    d->indicator = new NuvoButton(this, NuvoThemeSupports::ST_Small);
    // Dragging the grip must not take the focus from the text.
    d->indicator->setFocusPolicy(Qt::NoFocus);
    d->indicator->setCursor(Qt::SizeFDiagCursor);
    d->indicator->installEventFilter(this);
    d->indicator->setContentsMargins(0, 0, 0, 0);
    d->indicator->applyThemeClass(QStringLiteral("NuvoButton_Status"));
    d->indicator->setAccessibleName(tr("Resize"));
    d->indicator->setIcon(KDrawHelper::loadIcon("resizing_indicator", this, KDrawHelper::IconDimensionSmall));
    d->indicator->setIconSize(resizingIndicatorSize());
    d->indicator->setFixedSize(resizingIndicatorSize());
}

bool NuvoAbstractTextEditor::resizingIndicatorVisible() const
{
    // The setting and not the state on the screen, so it can be true while the editor is hidden.
    return d->indicatorVisible;
}

void NuvoAbstractTextEditor::setResizingIndicatorVisible(bool visible)
{
    if (visible)
        ensureResizingIndicator();
    if (visible == d->indicatorVisible)
        return;
    d->indicatorVisible = visible;
    // The grip exists here: it was either created above or shown earlier, since the flag only
    // becomes true after its creation.
    d->indicator->setVisible(visible);
    updateResizingIndicatorGeometry();
    d->updateScrollBars();
    update();
}

void NuvoAbstractTextEditor::updateResizingIndicatorGeometry()
{
    if (!d->indicator)
        return;
    QRect place = d->indicator->rect();
    // In an editor of 200 x 100, the last pixel is (199, 99), so a grip of 12 x 12 goes to (188,
    // 88).
    place.moveBottomRight(rect().bottomRight());
    d->indicator->move(place.topLeft());
    // Otherwise the text widget or the foot could cover it.
    d->indicator->raise();
}

void NuvoAbstractTextEditor::onResizingIndicatorEvent(QEvent* event)
{
    // The cast is valid only for mouse events, so the other cases must not use the pointer.
    const auto* const mouse = static_cast<const QMouseEvent*>(event);
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        d->isResizing = true;
        d->pressPosition = mouse->globalPos();
        break;
    case QEvent::MouseButtonRelease:
        d->isResizing = false;
        break;
    case QEvent::MouseMove: {
        if (!d->isResizing)
            break;
        // If the editor has its minimum size, the mouse must return to the grip before the editor grows
        // again.
        const QSize before = size();
        const QPoint distance = mouse->globalPos() - d->pressPosition;
        // The grip must stay visible. Otherwise, the user couldn't drag it back.
        QSize wanted = (before + QSize(distance.x(), distance.y())).expandedTo(resizingIndicatorSize());
        // A widget that isn't a window has a parent, and the editor must not grow beyond its
        // contents. If it already reaches further, it keeps its size as the limit instead of
        // shrinking suddenly.
        if (!isWindow()) {
            const QRect room(pos(), parentWidget()->contentsRect().bottomRight());
            wanted = wanted.boundedTo(room.size().expandedTo(before));
        }
        resize(wanted);
        // Moves by the change that really happened. With a width of 200, a minimum of 150 and a
        // press at x = 500, dragging to 420 asks for 120 but gives 150, so the position becomes
        // 450. The editor grows again only when the mouse is to the right of that.
        d->pressPosition += QPoint(width() - before.width(), height() - before.height());
        break;
    }
    default:
        break;
    }
}

// Scroll bars.

QRect NuvoAbstractTextEditor::scrollBarRect(Qt::Orientation orientation, const QRect& rect) const
{
    if (!d->indicatorVisible)
        return rect;
    const QSize grip = resizingIndicatorSize();
    // The horizontal bar ends to the left of the grip.
    if (orientation == Qt::Horizontal)
        return rect.adjusted(0, 0, -grip.width(), 0);
    const QWidget* const edit = _innerEditorWidget();
    // With a foot, the grip lies beside it, and the vertical bar ends where the text widget ends.
    // If the editor's bottom is 199 and the text widget's 171, the bar loses 28 pixels. Without a
    // foot, it ends above the grip.
    const bool hasFoot = !hintText().isEmpty() || characterStatisticVisible();
    return rect.adjusted(
        0, 0, 0, hasFoot && edit ? edit->geometry().bottom() - this->rect().bottom() : -grip.height());
}

QScrollBar* NuvoAbstractTextEditor::horizontalScrollBar() const
{
    return area() ? area()->horizontalScrollBar() : nullptr;
}

// The area takes ownership of the new bar and deletes the old one, so pointers to the old one must
// not be kept. Without an area, nothing happens and the caller still owns the bar.
void NuvoAbstractTextEditor::setHorizontalScrollBar(QScrollBar* scrollBar)
{
    if (area())
        area()->setHorizontalScrollBar(scrollBar);
}

QScrollBar* NuvoAbstractTextEditor::verticalScrollBar() const
{
    return area() ? area()->verticalScrollBar() : nullptr;
}

void NuvoAbstractTextEditor::setVerticalScrollBar(QScrollBar* scrollBar)
{
    if (area())
        area()->setVerticalScrollBar(scrollBar);
}

// Scroll bar policies. If a bar floats, the area's own one stays off.

Qt::ScrollBarPolicy NuvoAbstractTextEditor::horizontalScrollBarPolicy() const
{
    // Returns what was asked for, because the area's own policy can be off while the bar floats.
    // Without an area, this is Qt's default and not the stored policy.
    return area() ? d->horizontalPolicy : Qt::ScrollBarAsNeeded;
}

void NuvoAbstractTextEditor::setHorizontalScrollBarPolicy(Qt::ScrollBarPolicy policy)
{
    // Stored even without an area, so that initializeEditor() can apply it later.
    d->horizontalPolicy = policy;
    // A floating bar is only switched on or off, so the other two policies have the same effect on
    // it.
    if (d->scrollBars)
        d->scrollBars->setFloatingHScrollBarEnabled(policy != Qt::ScrollBarAlwaysOff);
    // Without a floating bar, the area would restore its own policy.
    if (area() && policy == Qt::ScrollBarAlwaysOff)
        area()->setHorizontalScrollBarPolicy(policy);
}

Qt::ScrollBarPolicy NuvoAbstractTextEditor::verticalScrollBarPolicy() const
{
    return area() ? d->verticalPolicy : Qt::ScrollBarAsNeeded;
}

// Works like the function for the horizontal bar, including a policy set before there is an area.
void NuvoAbstractTextEditor::setVerticalScrollBarPolicy(Qt::ScrollBarPolicy policy)
{
    d->verticalPolicy = policy;
    if (d->scrollBars)
        d->scrollBars->setFloatingVScrollBarEnabled(policy != Qt::ScrollBarAlwaysOff);
    if (area() && policy == Qt::ScrollBarAlwaysOff)
        area()->setVerticalScrollBarPolicy(policy);
}

#include "moc_NuvoAbstractTextEditor.cpp"
