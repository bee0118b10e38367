#include "ui/editors/NuvoSearchComboBox.h"

#include "ui/controls/NuvoProgressRing.h"
#include "ui/editors/NuvoComboBoxPrivate.h"
#include "ui/editors/NuvoSearchComboBoxPopup.h"

#include <QAbstractItemView>
#include <QCoreApplication>
#include <QKeyEvent>
#include <QSortFilterProxyModel>

namespace {

// Returns the step in the list for a key that moves the current item, or 0 for other keys.
int stepOf(const QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Up:
        return event->modifiers() & Qt::ControlModifier ? 0 : -1;
    case Qt::Key_Down:
        return event->modifiers() & (Qt::ControlModifier | Qt::AltModifier) ? 0 : 1;
    case Qt::Key_PageUp:
        return -1;
    case Qt::Key_PageDown:
        return 1;
    default:
        return 0;
    }
}

} // namespace

class NuvoSearchComboBox::Private
{
public:
    QPointer<QWidget> window;
    QPointer<NuvoProgressRing> loading;
    std::unique_ptr<QObject> following; // receives the signals of the items
    // Whether a search chooses the first match. If there was no current item before, the user has to choose.
    bool choosesFirst = false;
    kuiutil::Flag isTyping; // while a key or an input method changes the text
    PopupPolicy popupPolicy = PP_WhenInputted;
    // Stored for the field, which is created when the box is first shown.
    bool isArrowVisible = false;
    bool selectsAll = false;
    bool isInitialized = false;
};

NuvoSearchComboBox::NuvoSearchComboBox(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoComboBox(parent, sizeType)
    , d(std::make_unique<Private>())
{
    NuvoComboBox::d->searchBox = this;
}

NuvoSearchComboBox::~NuvoSearchComboBox()
{
    NuvoComboBox::d->searchBox = nullptr;
}

NuvoComboBoxPopup* NuvoSearchComboBox::newPopup()
{
    return new NuvoSearchComboBoxPopup(this);
}

NuvoSearchComboBoxPopup* NuvoSearchComboBox::list()
{
    ensurePopupContainer();
    return static_cast<NuvoSearchComboBoxPopup*>(popup());
}

void NuvoSearchComboBox::showEvent(QShowEvent* event)
{
    if (!std::exchange(d->isInitialized, true))
        init();
    followWindow();
    NuvoComboBox::showEvent(event);
}

// Also ends a search. If the window is closed, nothing is reported, because the user may have cancelled it.
void NuvoSearchComboBox::hideEvent(QHideEvent* event)
{
    NuvoComboBox::hideEvent(event);
    if (event->spontaneous())
        return;
    if (window()->isVisible()) {
        finishSearch(true);
        return;
    }
    const QPersistentModelIndex reported = NuvoComboBox::d->reported;
    const QSignalBlocker silence(this);
    finishSearch(true);
    NuvoComboBox::d->reported = reported;
}

void NuvoSearchComboBox::init()
{
    // The new field takes over what the program has set in an earlier one.
    const bool hadField = lineEditor();
    auto* const editor = new NuvoLineEditor(this, true, NuvoThemeSupports::ST_Small);
    editor->setPrefixIcon(NuvoLineEditor::SearchIcon);
    editor->setPrefixIconVisible(true);
    if (hadField)
        editor->setPlaceholderText(lineEditor()->placeholderText());
    setLineEditor(editor);
    editor->setAutoSelectAll(d->selectsAll);
    editor->setContentsMargins(0, 0, 0, 0);
    editor->setCustomContentsMargins(QMargins());
    // Return must only choose from the list, not add an item, and a search also ends with its own rules.
    disconnect(editor, &NuvoLineEditor::returnPressed, this, nullptr);
    disconnect(editor, &NuvoLineEditor::editingFinished, this, nullptr);
    editor->innerEdit()->installEventFilter(this);
    setDisplayButtonIcon(false);
    setArrowVisible(d->isArrowVisible);
    setAutoCompletion(false);
    setModel(NuvoComboBox::model());
    const int row = hadField ? rowNamed(currentText()) : -1;
    if (row >= 0)
        setCurrentIndex(row);
    // The cursor is at the end, as in an earlier field and after setCurrentIndex(). Otherwise, it stays at
    // the start of the default item, which a narrow field shows then.
    if (hadField || currentIndex() > 0)
        editor->end(false);
}

// Model.

QAbstractItemModel* NuvoSearchComboBox::model() const
{
    QAbstractItemModel* const model = NuvoComboBox::model();
    const auto* const filter = qobject_cast<const QSortFilterProxyModel*>(model);
    return filter ? filter->sourceModel() : model;
}

void NuvoSearchComboBox::setModel(QAbstractItemModel* model)
{
    if (!model)
        return;
    // A program's model stays with its owner. Another search box would delete it too early.
    const QObject* const owner = model->QObject::parent();
    if (!qobject_cast<QSortFilterProxyModel*>(model) &&
        (!owner || qobject_cast<const NuvoSearchComboBox*>(owner)))
        model->setParent(this);
    NuvoComboBox::setModel(model);
    d->following = std::make_unique<QObject>();
    // A program's filter also reports the items that a search hides and shows again.
    const QAbstractItemModel* const items = this->model();
    if (!items)
        return;
    const auto follow = [this] { followItems(); };
    connect(items, &QAbstractItemModel::rowsAboutToBeInserted, d->following.get(), [this] { showLoading(); });
    connect(items, &QAbstractItemModel::rowsInserted, d->following.get(), [this] { hideLoading(); });
    connect(items, &QAbstractItemModel::rowsInserted, d->following.get(), follow);
    connect(items, &QAbstractItemModel::rowsRemoved, d->following.get(), follow);
    connect(items, &QAbstractItemModel::dataChanged, d->following.get(), follow);
    connect(items, &QAbstractItemModel::modelReset, d->following.get(), follow);
}

// Search. Rows are always those among all items. Only the list is filtered.

// Searches before the program is notified of the text, because it may change the items then.
void NuvoSearchComboBox::reportText(const QString& text)
{
    NuvoComboBox::Private& box = *NuvoComboBox::d;
    const bool isEdited = lineEdit() && lineEdit()->isModified();
    // While an item is shown or reported, the program's text is another one for this item.
    const bool isOfItem = box.isShowingItem && !(isEdited && d->isTyping);
    const QPointer<NuvoSearchComboBox> alive = this;
    if (!d->isInitialized || signalsBlocked() || isOfItem) {
        // The text also stays if the program fetches new items for it.
        const bool wasSearching = std::exchange(box.isSearching, box.isSearching || isOfItem);
        NuvoComboBox::reportText(text);
        if (alive && !wasSearching)
            box.isSearching = false;
        return;
    }
    // A program may correct what the user types.
    const bool isTyped = isEdited || d->isTyping;
    const int row = isTyped ? -1 : rowNamed(text);
    if (row < 0) {
        search(text);
    } else {
        mark(box.indexOf(row));
        showAllItems();
        box.isSearching = false;
    }

    {
        const kuiutil::FlagTrigger typing(isTyped && !d->isTyping ? &d->isTyping : nullptr);
        NuvoComboBox::reportText(text);
    }
    if (alive && !isTyped)
        box.reportCurrent();
    if (!alive || !box.isSearching)
        return;
    if (list()->rowCount() == 0 && popupEmptyPlaceholderText().isEmpty())
        hidePopup();
    else if (isTyped && d->popupPolicy & PP_WhenInputted)
        showPopup();
}

void NuvoSearchComboBox::search(const QString& text)
{
    NuvoComboBox::Private& box = *NuvoComboBox::d;
    if (!box.isSearching)
        d->choosesFirst = box.current.isValid();
    box.isSearching = true;
    list()->search(text);
    mark(text.isEmpty() ? QModelIndex(box.reported) : match());
    // The user may have deleted the text to type another one. The program resets the field.
    box.isSearching = !text.isEmpty() || hasFocus();
}

// Makes the item the current one of box and list, but doesn't report it.
void NuvoSearchComboBox::mark(const QModelIndex& item)
{
    NuvoComboBox::d->makeCurrent(item);
    if (list()->isVisible())
        view()->setCurrentIndex(list()->rowOf(item));
}

void NuvoSearchComboBox::showAllItems()
{
    list()->search(QString());
}

// Returns the row of the item with this text, or -1 if there is none.
int NuvoSearchComboBox::rowNamed(const QString& text) const
{
    if (text.isEmpty())
        return -1;
    return text == itemText(currentIndex()) ? currentIndex() : findText(text);
}

// Returns the match that fits the text best: the one with the same name, or else the current item, or else
// the first match.
QModelIndex NuvoSearchComboBox::match()
{
    const NuvoComboBox::Private& box = *NuvoComboBox::d;
    const QString text = currentText();
    const auto likeness = [&](const QModelIndex& row) {
        const QString name = box.textOf(row);
        return name == text ? 3 : NuvoSearchComboBoxPopup::isSameName(name, text) ? 2 : 1;
    };
    const QAbstractItemModel* const rows = list()->rows();
    const QModelIndex root = view()->rootIndex();
    QModelIndex best = list()->rowOf(box.current);
    int highest = best.isValid() ? likeness(best) : 0;
    for (int row = 0, count = rows->rowCount(root); row < count && highest < 3; ++row) {
        const QModelIndex index = rows->index(row, modelColumn(), root);
        if (const int value = likeness(index); value > highest) {
            highest = value;
            best = index;
        }
    }
    return highest > 1 || (d->choosesFirst && !box.isShowingItem) ? list()->itemOf(best) : QModelIndex();
}

// Replaces a current item that has been removed during a search.
void NuvoSearchComboBox::followItems()
{
    NuvoComboBox::Private& box = *NuvoComboBox::d;
    if (box.isSearching && (d->choosesFirst || box.isShowingItem) && !box.current.isValid() &&
        !currentText().isEmpty())
        mark(match());
}

// Shows the next match, which is reported when the user chooses it or leaves the field.
bool NuvoSearchComboBox::moveInMatches(int step)
{
    NuvoComboBox::Private& box = *NuvoComboBox::d;
    if (!box.isSearching || list()->searchText().isEmpty())
        return false;
    int row = list()->rowOf(box.current).row();
    QModelIndex next;
    do {
        row += step;
        next = list()->rows()->index(row, modelColumn(), view()->rootIndex());
    } while (next.isValid() && !(next.flags() & Qt::ItemIsEnabled));
    if (!next.isValid())
        return true;
    d->choosesFirst = true;
    mark(list()->itemOf(next));
    box.tellScreenReaders();
    box.followCurrentText();
    return true;
}

// Reports the item that the search has found. If its whole name was typed, the user has chosen it.
void NuvoSearchComboBox::finishSearch(bool isLeft)
{
    NuvoComboBox::Private& box = *NuvoComboBox::d;
    if (!box.isSearching)
        return;
    const QPointer<NuvoSearchComboBox> alive = this;
    const QString text = currentText();
    if (!text.isEmpty())
        box.makeCurrent(match());
    const QString name = box.textOf(box.current);
    if (!text.isEmpty() && NuvoSearchComboBoxPopup::isSameName(text, name)) {
        const bool isNew = box.reported != box.current || text != name;
        box.setCurrentIndex(QModelIndex(box.current));
        if (alive && isNew)
            box.emitActivated(box.current);
        return;
    }
    // A program's filter also filters the box, whose row must be the one among all items.
    if (isLeft || qobject_cast<QSortFilterProxyModel*>(box.model)) {
        showAllItems();
        box.isSearching = false;
    }
    box.reportCurrent();
    // The program may have shown another text for the item.
    if (alive && currentText() != text) {
        showAllItems();
        box.isSearching = false;
    }
}

void NuvoSearchComboBox::setMappedIndex(int row)
{
    if (!NuvoComboBox::d->isSearching || row != currentIndex())
        setCurrentIndex(row);
}

// Settings.

void NuvoSearchComboBox::setArrowVisible(bool visible)
{
    d->isArrowVisible = visible;
    NuvoComboBox::setArrowVisible(visible);
    if (lineEditor())
        lineEditor()->setClearButtonEnabled(!visible);
}

bool NuvoSearchComboBox::autoSelectAll() const
{
    return lineEditor() ? lineEditor()->isAutoSelectAll() : d->selectsAll;
}

void NuvoSearchComboBox::setAutoSelectAll(bool selectAll)
{
    d->selectsAll = selectAll;
    if (lineEditor())
        lineEditor()->setAutoSelectAll(selectAll);
}

NuvoSearchComboBox::PopupPolicy NuvoSearchComboBox::popupPolicy() const
{
    return d->popupPolicy;
}

void NuvoSearchComboBox::setPopupPolicy(PopupPolicy policy)
{
    d->popupPolicy = policy;
}

// Popup.

void NuvoSearchComboBox::showPopup()
{
    ensurePopupContainer();
    if (popup()->isVisible())
        return;
    // An opening popup gives its list the focus, which must stay here.
    view()->setFocusProxy(this);
    NuvoComboBox::showPopup();
}

// Watches the window, with which an open popup moves.
void NuvoSearchComboBox::followWindow()
{
    if (window() == d->window)
        return;
    if (d->window)
        d->window->removeEventFilter(this);
    d->window = window();
    if (d->window != this)
        d->window->installEventFilter(this);
}

bool NuvoSearchComboBox::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->window && event->type() == QEvent::Move)
        moveEvent(static_cast<QMoveEvent*>(event));
    else if (watched == lineEdit() && event->type() == QEvent::MouseButtonPress &&
             static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton)
        onEditorClicked();
    return NuvoComboBox::eventFilter(watched, event);
}

void NuvoSearchComboBox::onEditorClicked()
{
    if (d->popupPolicy & PP_WhenMouseClicked)
        showPopup();
}

void NuvoSearchComboBox::focusInEvent(QFocusEvent* event)
{
    // Don't open the list when the window becomes active again, for example after a choice.
    const bool opens = d->popupPolicy & PP_WhenFocusIn && event->reason() != Qt::ActiveWindowFocusReason;
    const auto open = [this] {
        if (hasFocus())
            showPopup();
    };
    // After Tab, the page may scroll to the box, which would close an open list.
    if (opens && (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason))
        QMetaObject::invokeMethod(this, open, Qt::QueuedConnection);
    else if (opens)
        showPopup();
    NuvoComboBox::focusInEvent(event);
}

void NuvoSearchComboBox::focusOutEvent(QFocusEvent* event)
{
    // The list got the focus, so it must not close.
    if (event->reason() == Qt::ActiveWindowFocusReason && popup() && list()->isActiveWithItsOwn(popup()))
        return;
    hidePopup();
    const QPointer<NuvoSearchComboBox> alive = this;
    // When the window becomes active again, the search goes on.
    if (window()->focusWidget() != this)
        finishSearch(true);
    if (alive)
        NuvoComboBox::focusOutEvent(event);
}

void NuvoSearchComboBox::keyPressEvent(QKeyEvent* event)
{
    const bool isOpen = popup() && popup()->isVisible();
    if (isOpen && list()->isClosedBy(event->key())) {
        QCoreApplication::sendEvent(popup(), event);
        return;
    }
    const QPointer<NuvoSearchComboBox> alive = this;
    const int step = stepOf(event);
    if (step != 0) {
        if (!moveInMatches(step))
            NuvoComboBox::keyPressEvent(event);
    } else if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
        // The dialog's default button may use the row.
        finishSearch(false);
        if (alive)
            NuvoComboBox::keyPressEvent(event);
        // The program may have added the text as an item.
        const int row = alive ? rowNamed(currentText()) : -1;
        if (row >= 0 && row != NuvoComboBox::d->reported.row())
            NuvoComboBox::d->choose(row);
    } else {
        const kuiutil::FlagTrigger typing(&d->isTyping);
        NuvoComboBox::keyPressEvent(event);
    }
    if (!alive || step == 0)
        return;
    if (autoSelectAll())
        lineEditor()->selectAll();
    if (isOpen)
        view()->setCurrentIndex(list()->rowOf(currentItem()));
}

void NuvoSearchComboBox::inputMethodEvent(QInputMethodEvent* event)
{
    const kuiutil::FlagTrigger typing(&d->isTyping);
    NuvoComboBox::inputMethodEvent(event);
}

// Loading. A visible list shows a turning ring while items are inserted.

void NuvoSearchComboBox::showLoading()
{
    QWidget* const list = popup();
    if (!list || !list->isVisible())
        return;
    if (!d->loading) {
        d->loading = new NuvoProgressRing(list, true);
        d->loading->setBorderWidth(scaled(4));
        d->loading->setPercentageTextFormat(NuvoProgressWidget::PTF_None);
    }
    const QSize size = Scaling::dpiScaledSize(32, 32);
    d->loading->setFixedSize(size);
    d->loading->setRadius(size.height() / 2);
    d->loading->move(list->rect().center() - QRect(QPoint(), size).center());
    d->loading->show();
    d->loading->raise();
}

void NuvoSearchComboBox::hideLoading()
{
    if (d->loading)
        d->loading->hide();
}

#include "moc_NuvoSearchComboBox.cpp"
