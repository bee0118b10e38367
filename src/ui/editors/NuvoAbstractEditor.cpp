/*
 * Wraps a text widget, which derived classes supply through the functions with a leading
 * underscore, in a themed field that looks and behaves like one control. Derived classes create
 * the layout and register the widget with doInitializeInnerEditor(); from then on, event filters
 * on it forward focus changes and context menus to the field and repaint it. A change of the text
 * goes through onContentTextChanged(), which removes forbidden or surplus characters, stores
 * whether the length is valid and then emits editorTextVerified(). Most setters for the look store
 * a value and ask for a repaint.
 */
#include "ui/editors/NuvoAbstractEditorPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/EditorFrame.h"
#include "ui/editors/FieldEvents.h"
#include "ui/editors/TextCut.h"

#include <QAbstractScrollArea>
#include <QAccessible>
#include <QContextMenuEvent>
#include <QCoreApplication>
#include <QMenu>

#include <utility>

Q_DECLARE_METATYPE(QMargins)

NuvoAbstractEditor::NuvoAbstractEditor(QWidget* parent)
    : ThemedWidget(parent)
    , d(std::make_unique<Private>(this))
{
    qRegisterMetaType<QMargins>("QMargins"); // for customContentsMargins
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Maximum);
    const NuvoStyle* const toolkit = sizingStyle(style());
    KStyleOptionLiteEditor option;
    d->supports.assignStyleOptionState(option.state);
    d->supports.setSpacing(toolkit->pixelMetric(NuvoStyle::PM_DefaultSpacing, &option), false);
    d->supports.setBorderRadius(toolkit->pixelMetric(NuvoStyle::PM_DefaultBorderRadius, &option), false);
    // The margin is at least one unit before scaling, so a border radius of 0 still leaves room
    // for the border.
    const int border = scaled(qMax(1, d->supports.borderRadius()));
    d->margins = QMargins(border, border, border, border);
    setContentsMargins(d->margins);

    d->supports.setRefreshOnSkinChange(true);
    d->supports.setRestrictBorderMargins(true);
}

NuvoAbstractEditor::~NuvoAbstractEditor() = default;

bool NuvoAbstractEditor::Private::InputHints::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() != QEvent::InputMethodQuery || m_editor->inputMethodHints() == Qt::ImhNone)
        return false;
    auto* const question = static_cast<QInputMethodQueryEvent*>(event);
    // The text widget answers first, through a direct call that doesn't pass the event filters
    // again. The field's hints are then added to its answer. Returning true keeps Qt from
    // delivering the query a second time, which would overwrite them.
    watched->event(event);
    question->setValue(Qt::ImHints, withHints(m_editor, Qt::ImHints, question->value(Qt::ImHints)));
    return true;
}

// Text widget.

bool NuvoAbstractEditor::ensureMainLayout()
{
    if (!d->layout)
        d->layout = createMainLayout();
    return d->layout != nullptr;
}

QBoxLayout* NuvoAbstractEditor::mainLayout() const
{
    return d->layout;
}

bool NuvoAbstractEditor::doInitializeInnerEditor(QWidget* edit)
{
    // Refuses a widget that is already in the layout, so a repeated call changes nothing.
    if (!ensureMainLayout() || !edit || d->layout->indexOf(edit) >= 0)
        return false;
    edit->installEventFilter(this);
    // Qt calls the filter installed last first. This one is a separate object, so it keeps working
    // when updateControlStyle() removes the field's own filter.
    edit->installEventFilter(&d->hints);
    d->layout->addWidget(edit);
    return true;
}

bool NuvoAbstractEditor::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Show:
        nameInnerEditor();
        if (d->selectAllOnShow)
            _selectAll();
        break;
    case QEvent::Enter:
    case QEvent::Leave:
        updateByStates();
        break;
    case QEvent::EnabledChange:
        // Qt doesn't enable a child again that was disabled on its own, so the text widget is made
        // to follow the field here.
        if (QWidget* const edit = _innerEditorWidget(); edit && edit->isEnabled() != isEnabled())
            edit->setEnabled(isEnabled());
        break;
    default:
        break;
    }
    return QWidget::event(event);
}

bool NuvoAbstractEditor::eventFilter(QObject* watched, QEvent* event)
{
    QWidget* const edit = _innerEditorWidget();
    if (edit && watched == edit) {
        switch (event->type()) {
        case QEvent::FocusIn:
            nameInnerEditor();
            Q_FALLTHROUGH();
        case QEvent::FocusOut:
            // Also for event filters: a table's delegate stores the text when its editor loses the focus.
            if (focusProxy() == edit)
                QCoreApplication::sendEvent(this, event);
            updateByStates();
            break;
        case QEvent::Enter:
        case QEvent::Leave:
            updateByStates();
            break;
        case QEvent::ContextMenu:
            // The field's event() leads to contextMenuEvent(), which shows the styled menu.
            // Returning true stops the text widget from opening its own as well.
            passContextMenu(this, edit, event, [this](QEvent* passed) { return this->event(passed); });
            return true;
        default:
            break;
        }
    }
    return QWidget::eventFilter(watched, event);
}

// The space around the text belongs to it: a click there sets the cursor, too.

void NuvoAbstractEditor::mousePressEvent(QMouseEvent* event)
{
    passMouse(event);
}

void NuvoAbstractEditor::mouseMoveEvent(QMouseEvent* event)
{
    passMouse(event);
}

void NuvoAbstractEditor::mouseReleaseEvent(QMouseEvent* event)
{
    passMouse(event);
}

void NuvoAbstractEditor::mouseDoubleClickEvent(QMouseEvent* event)
{
    passMouse(event);
}

void NuvoAbstractEditor::passMouse(QMouseEvent* event)
{
    QWidget* target = _innerEditorWidget();
    // A scroll area receives the mouse on its viewport, so that is where the events have to go.
    if (const auto* const area = qobject_cast<const QAbstractScrollArea*>(target))
        target = area->viewport();
    // Ignored at first, so that the event goes on to the parent widget unless pass() really hands
    // it to the text widget and accepts it.
    event->ignore();
    d->besideText.pass(this, target, event);
}

void NuvoAbstractEditor::nameInnerEditor()
{
    QWidget* const edit = _innerEditorWidget();
    QAccessibleInterface* const own = QAccessible::queryAccessibleInterface(this);
    const QString name = own && own->isValid() ? own->text(QAccessible::Name) : QString();
    // Screen readers meet the text widget, which has the focus, so it needs the field's name. An
    // empty name doesn't erase one that the text widget already has.
    if (edit && !name.isEmpty() && edit->accessibleName() != name)
        edit->setAccessibleName(name);
}

void NuvoAbstractEditor::updateByStates()
{
    QWidget* const proxy = focusProxy();
    if (proxy)
        proxy->update();
    // If the proxy is the parent, its repaint covers this field, too.
    if (!proxy || proxy != parentWidget())
        update();
}

void NuvoAbstractEditor::updateFocusState()
{
    updateByStates();
}

QMenu* NuvoAbstractEditor::createContextMenu()
{
    QMenu* const menu = _createContextMenu();
    if (!menu)
        return nullptr;
    EditorFrame::setUpMenu(menu, style());
    return menu;
}

// Shows the menu under every style. Programs use NuvoStyle, and their fields would have no menu otherwise.
void NuvoAbstractEditor::contextMenuEvent(QContextMenuEvent* event)
{
    if (QMenu* const menu = createContextMenu()) {
        // popup() returns at once. The menu outlives this function and deletes itself on closing,
        // as setUpMenu() arranged.
        menu->popup(event->globalPos());
        event->accept();
    }
}

void NuvoAbstractEditor::onStyleDrawingMethodChanged(bool useQtStyle)
{
    updateControlStyle(useQtStyle);
}

void NuvoAbstractEditor::updateControlStyle(bool useQtStyle)
{
    // Under a Qt style the field adds no margins, and without the filter the text widget keeps its
    // own context menu and focus events. Installing the filter repeatedly is harmless, because Qt
    // drops the earlier registration of the same object.
    setContentsMargins(useQtStyle ? QMargins() : d->margins);
    QWidget* const edit = _innerEditorWidget();
    if (edit && useQtStyle)
        edit->removeEventFilter(this);
    else if (edit)
        edit->installEventFilter(this);
    updateInnerEditorPalette();
}

void NuvoAbstractEditor::onThemePropertiesRefresh()
{
    updateInnerEditorPalette();
    if (d->layout)
        d->layout->setSpacing(d->supports.spacing());
    if (d->supports.needUsingDefaultContentsMargins() && d->supports.needAutoUpdateContentsMargins())
        resetContentsMargins();
    update();
}

void NuvoAbstractEditor::resetContentsMargins() {}

// Rules for the text.

TextRange NuvoAbstractEditor::editableRange(const QString& text) const
{
    // Length limits and the removal of characters apply to this range alone; here it is the whole
    // text.
    return {0, text.size()};
}

bool NuvoAbstractEditor::checkValidLength(const QString& text) const
{
    const TextRange editable = editableRange(text);
    if (editable.length == 0 && !d->allowEmpty)
        return false;
    // Allowing empty text doesn't lift the minimum: with a minimum length of 1, an empty text is
    // still invalid.
    if (editable.length < d->minimumLength || editable.length > _maxLength())
        return false;
    // Without byte limits, the conversion to UTF-8 on each change is skipped.
    if (d->minimumBytes < 1 && d->maximumBytes == std::numeric_limits<int>::max())
        return true;
    // Bytes and characters differ outside ASCII: "aé" has 2 characters but 3 bytes, so it fails a
    // maximum of 2 bytes.
    const int bytes = text.midRef(editable.start, editable.length).toUtf8().size();
    return bytes >= d->minimumBytes && bytes <= d->maximumBytes;
}

QVector<TextRange> NuvoAbstractEditor::findSurplus(const QString& text) const
{
    const TextRange editable = editableRange(text);
    const QString content = text.mid(editable.start, editable.length);
    TextCut cut(content);
    cut.remove(d->invalidPattern);
    // The cut works on the editable part, so the cursor is converted to its coordinates and the
    // results are converted back below. If that part starts at 2, a range found at 3 is at 5 in
    // the whole text.
    cut.shorten(_cursorPosition() - editable.start, _maxLength(), d->maximumBytes);
    QVector<TextRange> surplus = cut.ranges();
    for (TextRange& range : surplus)
        range.start += editable.start;
    return surplus;
}

bool NuvoAbstractEditor::rectify(const QString& text)
{
    const QVector<TextRange> surplus = findSurplus(text);
    if (surplus.isEmpty())
        return false;
    _removeText(surplus);
    return true;
}

void NuvoAbstractEditor::onContentTextChanged(const QString& text)
{
    // Removing text in rectify() changes the text again and would lead back here. The flag stops
    // that, so one change gives one signal, with the final text. It stays set during the signal,
    // so changes made by receivers aren't verified or announced.
    if (d->verifying)
        return;
    const kuiutil::FlagTrigger verifying(&d->verifying);
    const QRect place(mapToGlobal(QPoint()), size());
    const QString verified = rectify(text) ? _text() : text;
    // Stored before the signal, so that receivers can already ask isTextLengthValid().
    d->lengthValid = checkValidLength(verified);
    Q_EMIT editorTextVerified(verified, place);
}

void NuvoAbstractEditor::setText(const QString& text)
{
    _setText(text);
    // Checked here as well, since onContentTextChanged() returns early when a receiver of
    // editorTextVerified() calls this function. The text is read back because it may differ from
    // the argument.
    d->lengthValid = checkValidLength(_text());
}

bool NuvoAbstractEditor::isTextLengthValid() const
{
    return d->lengthValid;
}

int NuvoAbstractEditor::maxLength() const
{
    return _maxLength();
}

void NuvoAbstractEditor::setMaxLength(int length)
{
    const int oldLength = _maxLength();
    _setMaxLength(length);
    if (length != oldLength)
        Q_EMIT maxLengthChanged(oldLength, length);
}

int NuvoAbstractEditor::minLength() const
{
    return d->minimumLength;
}

void NuvoAbstractEditor::setMinLength(int length)
{
    // A negative length is ignored. The stored validity isn't recomputed here; it changes with the
    // next check of the text.
    if (length >= 0)
        d->minimumLength = length;
}

int NuvoAbstractEditor::maxByteLength() const
{
    return d->maximumBytes;
}

void NuvoAbstractEditor::setMaxByteLength(int length)
{
    // Zero is ignored, too, unlike for the minimum. The largest int means that there is no limit.
    if (length > 0)
        d->maximumBytes = length;
}

int NuvoAbstractEditor::minByteLength() const
{
    return d->minimumBytes;
}

void NuvoAbstractEditor::setMinByteLength(int length)
{
    if (length >= 0)
        d->minimumBytes = length;
}

QRegExp NuvoAbstractEditor::invalidRegExp() const
{
    return d->invalidPattern;
}

void NuvoAbstractEditor::setInvalidRegExp(const QRegExp& pattern)
{
    // The present text isn't searched now; the pattern applies from the next change on.
    d->invalidPattern = pattern;
}

bool NuvoAbstractEditor::allowEmptyFlag() const
{
    return d->allowEmpty;
}

void NuvoAbstractEditor::setAllowEmptyFlag(bool allow)
{
    d->allowEmpty = allow;
}

// Functions of the text widget.

QString NuvoAbstractEditor::text() const
{
    return _text();
}

QString NuvoAbstractEditor::placeholderText() const
{
    return _placeholderText();
}

void NuvoAbstractEditor::setPlaceholderText(const QString& text)
{
    _setPlaceholderText(text);
}

bool NuvoAbstractEditor::isReadOnly() const
{
    return _readOnly();
}

void NuvoAbstractEditor::setReadOnly(bool readOnly)
{
    _setReadOnly(readOnly);
}

void NuvoAbstractEditor::selectAll()
{
    _selectAll();
}

void NuvoAbstractEditor::backspace()
{
    _backspace();
}

void NuvoAbstractEditor::clear()
{
    _clear();
}

void NuvoAbstractEditor::copy()
{
    _copy();
}

void NuvoAbstractEditor::cut()
{
    _cut();
}

void NuvoAbstractEditor::paste()
{
    _paste();
}

void NuvoAbstractEditor::undo()
{
    _undo();
}

void NuvoAbstractEditor::redo()
{
    _redo();
}

bool NuvoAbstractEditor::hasFocus() const
{
    // QWidget::hasFocus() isn't virtual, so a call through a QWidget pointer doesn't come here.
    // The same holds for clearFocus() below.
    return hasEditFocus();
}

bool NuvoAbstractEditor::hasEditFocus() const
{
    const QWidget* const edit = _innerEditorWidget();
    return edit && edit->hasFocus();
}

void NuvoAbstractEditor::clearFocus()
{
    if (QWidget* const edit = _innerEditorWidget())
        edit->clearFocus();
}

void NuvoAbstractEditor::setSelectAllFlag(bool selectAll)
{
    d->selectAllOnShow = selectAll;
    // Selects at once for a field that is already visible; the flag repeats it at every later show
    // event.
    if (selectAll)
        _selectAll();
}

// Look.

NuvoThemeSupports* NuvoAbstractEditor::themeSupports() const
{
    return &d->supports;
}

QFont NuvoAbstractEditor::textFont() const
{
    return d->supports.textFont();
}

int NuvoAbstractEditor::spacing() const
{
    return d->supports.spacing();
}

void NuvoAbstractEditor::setSpacing(int spacing)
{
    // With a theme class, the layout isn't touched here. It takes the spacing from the theme
    // supports in onThemePropertiesRefresh().
    d->supports.setSpacing(spacing);
    if (d->layout && d->supports.themeClassName().isEmpty())
        d->layout->setSpacing(spacing);
}

int NuvoAbstractEditor::borderRadius() const
{
    return d->supports.borderRadius();
}

void NuvoAbstractEditor::setBorderRadius(int radius)
{
    d->supports.setBorderRadius(radius);
    update();
}

int NuvoAbstractEditor::actualBorderRadius() const
{
    return d->supports.needUsingDefaultBorderRadius() ? presetBorderRadius() : borderRadius();
}

int NuvoAbstractEditor::roundFlag() const
{
    return d->supports.roundFlag();
}

void NuvoAbstractEditor::setRoundFlag(int flags)
{
    d->supports.setRoundFlag(flags);
    update();
}

bool NuvoAbstractEditor::allowBackgroundPainting() const
{
    return d->paintsBackground;
}

void NuvoAbstractEditor::setAllowBackgroundPainting(bool allow)
{
    d->paintsBackground = allow;
    update();
}

bool NuvoAbstractEditor::hasFrame() const
{
    return d->frame;
}

void NuvoAbstractEditor::setFrame(bool frame)
{
    d->frame = frame;
    update();
}

bool NuvoAbstractEditor::hasShadow() const
{
    return d->shadow;
}

void NuvoAbstractEditor::setShadow(bool shadow)
{
    d->shadow = shadow;
    update();
}

bool NuvoAbstractEditor::hasWarningStyle() const
{
    return d->warning;
}

void NuvoAbstractEditor::setWarningStyle(bool warning)
{
    // exchange() returns the former value, so setting the same state again causes no repaint.
    if (std::exchange(d->warning, warning) != warning)
        update();
}

QMargins NuvoAbstractEditor::customContentsMargins() const
{
    return d->margins;
}

void NuvoAbstractEditor::setCustomContentsMargins(const QMargins& margins)
{
    // Just stored: the margins take effect when updateControlStyle() next runs without the Qt
    // style.
    d->margins = margins;
}

#include "moc_NuvoAbstractEditor.cpp"
