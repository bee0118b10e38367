#include "ui/editors/NuvoSearchComboBox.h"

#include "core/kuiutil.h"
#include "platform/desktop/WindowPlacement.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QSortFilterProxyModel>

namespace {

bool closesPopup(int key)
{
    return key == Qt::Key_Escape || key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_F4;
}

// Returns whether a part of the widget is visible, which its containers can cut off.
bool isInSight(const QWidget* widget)
{
    QRect seen = widget->rect();
    while (!widget->isWindow() && !seen.isEmpty()) {
        seen.translate(widget->pos());
        widget = widget->parentWidget();
        seen &= widget->rect();
    }
    return !seen.isEmpty();
}

// Returns whether the window is active, or one that belongs to it, such as its shadow.
bool isActiveWithItsOwn(const QWidget* window)
{
    const QWidget* active = QApplication::activeWindow();
    while (active && active != window)
        active = active->parentWidget();
    return active;
}

// Returns an expression that finds the text, ignoring case. Qt can't compare "İ" and "ı" then.
QRegularExpression expressionFor(const QString& text, bool isWhole = false)
{
    const QString anyI = QStringLiteral("[iI\u0130\u0131]");
    QStringList parts = text.split(QRegularExpression(anyI));
    for (QString& part : parts)
        part = QRegularExpression::escape(part);
    const QString pattern = parts.join(anyI);
    return QRegularExpression(isWhole ? QRegularExpression::anchoredPattern(pattern) : pattern,
                              QRegularExpression::CaseInsensitiveOption);
}

} // namespace

// The popup. The field keeps the focus, and the box passes on the keys for the list.
class NuvoSearchComboBoxPopup : public NuvoComboBoxPopup
{
public:
    explicit NuvoSearchComboBoxPopup(NuvoSearchComboBox* comboBox)
        : NuvoComboBoxPopup(comboBox)
    {
        // If programs can't place windows, the desktop puts only tool tips and menus beside their widgets.
        setWindowFlag(platform::canPlaceWindows() ? Qt::Tool : Qt::ToolTip);
        setAttribute(Qt::WA_ShowWithoutActivating);
    }

    bool event(QEvent* event) override
    {
        switch (event->type()) {
        case QEvent::KeyPress: {
            const auto* const key = static_cast<const QKeyEvent*>(event);
            // Some desktops activate every new window, which then gets the keys.
            if (!closesPopup(key->key()))
                return QCoreApplication::sendEvent(comboBox(), event);
            const kuiutil::FlagTrigger choosing(&m_isChoosing);
            return onViewKey(key);
        }
        case QEvent::Show:
            qApp->installEventFilter(&m_outside);
            break;
        case QEvent::Hide:
            qApp->removeEventFilter(&m_outside);
            break;
        case QEvent::WindowDeactivate:
            if (!isActiveWithItsOwn(comboBox()->window()))
                comboBox()->hidePopup();
            break;
        default:
            break;
        }
        return NuvoComboBoxPopup::event(event);
    }

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        const bool canChoose =
            event->type() == QEvent::MouseButtonRelease || event->type() == QEvent::ShortcutOverride;
        const kuiutil::FlagTrigger choosing(canChoose ? &m_isChoosing : nullptr);
        return NuvoComboBoxPopup::eventFilter(watched, event);
    }

    // Returns whether the box is reporting an item that the user has chosen from the list.
    bool isChoosing() const { return m_isChoosing; }

private:
    // Closes the list when the box has been scrolled out of sight, or when the mouse is pressed outside box
    // and list. Otherwise, the list follows the box.
    class Outside : public QObject
    {
    public:
        explicit Outside(NuvoSearchComboBoxPopup* popup)
            : m_popup(popup)
        {}

        bool eventFilter(QObject* watched, QEvent* event) override
        {
            NuvoComboBox* const box = m_popup->comboBox();
            if (!box || !watched->isWidgetType())
                return false;
            const auto* const widget = static_cast<const QWidget*>(watched);
            const bool isMoved =
                event->type() == QEvent::Move && !widget->isWindow() && widget->isAncestorOf(box);
            const bool isGone = isMoved && !isInSight(box);
            // Don't use the list's geometry, for which some window managers report a wrong place.
            const bool isBeside = event->type() == QEvent::MouseButtonPress && widget->window() != m_popup &&
                                  !box->rect().contains(box->mapFromGlobal(
                                      static_cast<const QMouseEvent*>(event)->globalPos()));
            if (isGone || isBeside)
                box->hidePopup();
            else if (isMoved)
                m_popup->updatePosition();
            return false;
        }

    private:
        NuvoSearchComboBoxPopup* const m_popup;
    };

    Outside m_outside{this};
    kuiutil::Flag m_isChoosing;
};

class NuvoSearchComboBox::Private
{
public:
    QPointer<QWidget> window;
    QPointer<NuvoProgressRing> loading;
    QPointer<QAbstractItemModel> source;
    // Null if the program has set a filter of its own.
    QPointer<QSortFilterProxyModel> filter;
    bool isSearching = false;
    PopupPolicy popupPolicy = PP_WhenInputted;
    // Stored for the field, which is created when the box is first shown.
    bool isArrowVisible = false;
    bool selectsAll = false;
    bool isInitialized = false;
};

NuvoSearchComboBox::NuvoSearchComboBox(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoComboBox(parent, sizeType)
    , d(std::make_unique<Private>())
{}

NuvoSearchComboBox::~NuvoSearchComboBox() = default;

NuvoComboBoxPopup* NuvoSearchComboBox::newPopup()
{
    auto* const popup = new NuvoSearchComboBoxPopup(this);
    // Connected before the box itself, which then reports the item's row in the whole list. The index follows
    // the item there.
    connect(popup, &NuvoComboBoxPopup::itemSelected, this, [this](const QModelIndex& chosen) {
        if (!d->isSearching)
            return;
        const QSignalBlocker choosing(this);
        const int row = chosen.row();
        updateModelFilter(QString());
        // The box only reports the current item's new row if the item becomes the current one again.
        const kuiutil::SignalBlocker clearing(lineEdit());
        if (chosen.row() != row)
            setCurrentIndex(count());
    });
    return popup;
}

void NuvoSearchComboBox::showEvent(QShowEvent* event)
{
    if (!std::exchange(d->isInitialized, true))
        init();
    followWindow();
    NuvoComboBox::showEvent(event);
}

// Also ends a search with which the user has closed the dialog. The program may show it again for other data.
void NuvoSearchComboBox::hideEvent(QHideEvent* event)
{
    NuvoComboBox::hideEvent(event);
    const QSignalBlocker silence(window()->isVisible() ? nullptr : this); // the window may be being deleted
    if (!event->spontaneous())
        endSearch();
}

void NuvoSearchComboBox::init()
{
    const int current = currentIndex();
    // The new field takes over what the program has set in an earlier one.
    const bool hadField = lineEditor();
    const QString text = currentText();
    auto* const editor = new NuvoLineEditor(this, true, NuvoThemeSupports::ST_Small);
    editor->setPrefixIcon(NuvoLineEditor::SearchIcon);
    editor->setPrefixIconVisible(true);
    if (hadField)
        editor->setPlaceholderText(lineEditor()->placeholderText());
    setLineEditor(editor);
    editor->setAutoSelectAll(d->selectsAll);
    editor->setContentsMargins(0, 0, 0, 0);
    editor->setCustomContentsMargins(QMargins());
    // Return must only choose from the list, not add an item.
    disconnect(editor, &NuvoLineEditor::returnPressed, this, nullptr);
    editor->innerEdit()->installEventFilter(this);
    setDisplayButtonIcon(false);
    setArrowVisible(d->isArrowVisible);
    setAutoCompletion(false);

    {
        // The filter has the same items, so the current one doesn't change.
        const QSignalBlocker blocker(this);
        if (!qobject_cast<QSortFilterProxyModel*>(NuvoComboBox::model()))
            setModel(NuvoComboBox::model());
        setCurrentIndex(current);
        if (hadField)
            editor->setText(text);
    }
    connect(this, &NuvoComboBox::editTextChanged, this, &NuvoSearchComboBox::onEditorTextChanged);
    if (hadField && text != itemText(currentIndex()))
        chooseItem(text);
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
    auto* filter = qobject_cast<QSortFilterProxyModel*>(model);
    d->filter = nullptr;
    if (!filter) {
        d->filter = filter = new QSortFilterProxyModel(this);
        filter->setFilterCaseSensitivity(Qt::CaseInsensitive);
        filter->setSourceModel(model);
        // A program's model stays with its owner. The box or an earlier filter would delete it too early.
        const QObject* const owner = model->QObject::parent();
        if (!owner || owner == this || qobject_cast<const NuvoSearchComboBox*>(owner->parent()))
            model->setParent(filter);
    }
    if (d->source)
        d->source->disconnect(this);
    d->source = filter->sourceModel();
    NuvoComboBox::setModel(filter);
    if (!d->source)
        return;
    // Only the source reports new items. The filter also reports those that a search shows again.
    connect(d->source, &QAbstractItemModel::rowsAboutToBeInserted, this, &NuvoSearchComboBox::showLoading);
    connect(d->source, &QAbstractItemModel::rowsInserted, this, &NuvoSearchComboBox::hideLoading);
}

void NuvoSearchComboBox::onEditorTextChanged(const QString& text)
{
    const QLineEdit* const edit = lineEdit();
    const bool isTyped = edit && edit->isModified();
    // The text of a chosen item isn't a search text. The program may also choose an item by its text, or show
    // another text for the item that is being reported, whose row must stay the same.
    const auto* const list = static_cast<const NuvoSearchComboBoxPopup*>(popup());
    if (!isTyped && !text.isEmpty() &&
        (text == itemText(currentIndex()) || chooseItem(text) || (list && list->isChoosing())))
        return;
    updateModelFilter(text);
    if (count() == 0 && popupEmptyPlaceholderText().isEmpty())
        hidePopup();
    else if (isTyped && d->popupPolicy & PP_WhenInputted)
        showPopup();
}

// Shows only the items that contain the search text, or all if it is empty. The typed text stays.
void NuvoSearchComboBox::updateModelFilter(const QString& search)
{
    const int row = currentIndex();
    {
        // The items return one after the other, and the current one would report each new row.
        const QSignalBlocker returning(search.isEmpty() ? this : nullptr);
        filterItems(search);
    }
    if (!search.isEmpty() || currentIndex() == row)
        return;
    const QPointer<NuvoSearchComboBox> alive = this;
    Q_EMIT currentIndexChanged(currentIndex());
    if (alive)
        Q_EMIT currentIndexChanged(itemText(currentIndex()));
}

void NuvoSearchComboBox::filterItems(const QString& search)
{
    auto* const filter = qobject_cast<QSortFilterProxyModel*>(NuvoComboBox::model());
    QLineEdit* const edit = lineEdit();
    if (!filter || !edit)
        return;
    const kuiutil::SignalBlocker blocker(edit);
    const QString text = edit->text();
    const int cursor = edit->cursorPosition();
    const bool isModified = edit->isModified();
    const bool hadCurrent = currentIndex() >= 0;
    const QPersistentModelIndex current = filter->index(currentIndex(), modelColumn(), rootModelIndex());
    d->isSearching = !search.isEmpty();
    if (filter == d->filter)
        filter->setFilterRegularExpression(expressionFor(search));
    else
        filter->setFilterFixedString(search);
    // An empty list that gets items chooses the first one, which nobody has searched for here.
    if (!hadCurrent && search.isEmpty() && currentIndex() >= 0)
        setCurrentIndex(-1);
    if (hadCurrent && !current.isValid())
        setCurrentIndex(0); // the first match, not the item that is now in the same row
    if (edit->text() == text)
        return;
    // The box has replaced the typed text with that of the current item.
    edit->setText(text);
    edit->setCursorPosition(cursor);
    edit->setModified(isModified);
}

void NuvoSearchComboBox::endSearch()
{
    if (!d->isSearching)
        return;
    const QPointer<NuvoSearchComboBox> alive = this;
    updateModelFilter(QString());
    if (alive)
        chooseTypedItem();
}

// Makes the item with this text the current one, also if a search hides it. Returns false if there is none.
bool NuvoSearchComboBox::chooseItem(const QString& text)
{
    if (d->isSearching) {
        const QModelIndex first = model()->index(0, modelColumn());
        if (model()
                ->match(first, Qt::DisplayRole, text, 1, Qt::MatchExactly | Qt::MatchCaseSensitive)
                .isEmpty())
            return false;
        const QSignalBlocker silence(this); // the box reports the new item
        updateModelFilter(QString());
    }
    const int row = findText(text);
    if (row >= 0)
        setCurrentIndex(row);
    return row >= 0;
}

// Chooses the item whose whole text was typed.
void NuvoSearchComboBox::chooseTypedItem()
{
    const QString text = currentText();
    if (text == itemText(currentIndex()))
        return;
    const QRegularExpression typed = expressionFor(text, true);
    int row = 0;
    while (row < count() && !typed.match(itemText(row)).hasMatch())
        ++row;
    if (row == count())
        return;
    const QPointer<NuvoSearchComboBox> alive = this;
    setCurrentIndex(row);
    if (alive)
        Q_EMIT activated(row);
    if (alive)
        Q_EMIT activated(itemText(row));
}

int NuvoSearchComboBox::rowAmongAll() const
{
    if (!d->filter)
        return currentIndex();
    return d->filter->mapToSource(d->filter->index(currentIndex(), modelColumn(), rootModelIndex())).row();
}

void NuvoSearchComboBox::setRowAmongAll(int row)
{
    if (d->isSearching) {
        // A data mapper also sets the row that it has just stored. The user may still be typing then.
        if (row == rowAmongAll())
            return;
        const QSignalBlocker silence(this); // the box reports the new item
        updateModelFilter(QString());
    }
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
    if (event->reason() == Qt::ActiveWindowFocusReason && popup() && isActiveWithItsOwn(popup()))
        return;
    hidePopup();
    const QPointer<NuvoSearchComboBox> alive = this;
    // When the window becomes active again, the search goes on.
    const bool isSearchOver = d->isSearching && window()->focusWidget() != this;
    // The base class chooses the typed item, whose row must be that in the whole list.
    if (isSearchOver)
        updateModelFilter(QString());
    if (alive)
        NuvoComboBox::focusOutEvent(event);
    if (alive && isSearchOver)
        chooseTypedItem();
}

void NuvoSearchComboBox::keyPressEvent(QKeyEvent* event)
{
    const bool isOpen = popup() && popup()->isVisible();
    if (isOpen && closesPopup(event->key())) {
        QCoreApplication::sendEvent(popup(), event);
        return;
    }
    const QPointer<NuvoSearchComboBox> alive = this;
    // The dialog's default button may use the row.
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        endSearch();
    if (alive)
        NuvoComboBox::keyPressEvent(event);
    if (!alive)
        return;
    switch (event->key()) {
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
        if (autoSelectAll())
            lineEditor()->selectAll();
        if (isOpen)
            view()->setCurrentIndex(
                NuvoComboBox::model()->index(currentIndex(), modelColumn(), rootModelIndex()));
        break;
    default:
        break;
    }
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
