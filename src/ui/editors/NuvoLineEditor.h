#pragma once

#include "ui/editors/NuvoAbstractEditor.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>
#include <QLineEdit>

class NuvoCloseButton;
class QCompleter;
class QValidator;

// A field for one line of text. It can have an icon or a caption, a button that clears it and one that shows
// the password. A prefix and a suffix can be part of the text without being editable. The field is small by
// default. With ST_Large, it has the height of the other fields. Without a text widget, all functions work as
// for an empty text.
class CORVANE_EXPORT NuvoLineEditor : public NuvoAbstractEditor
{
    Q_OBJECT
    Q_PROPERTY(QString themeClass READ getThemeClassName WRITE applyThemeClass)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)
    Q_PROPERTY(Qt::Alignment alignment READ alignment WRITE setAlignment)
    Q_PROPERTY(bool passwordMode READ passwordMode WRITE setPasswordMode)
    Q_PROPERTY(QSize revealerSize READ revealerSize WRITE setRevealerSize)
    Q_PROPERTY(QIcon revealerIcon READ revealerIcon WRITE setRevealerIcon)
    Q_PROPERTY(QString revealerTooltip READ revealerTooltip WRITE setRevealerTooltip)
    Q_PROPERTY(
        QString revealerCheckStateTooltip READ revealerCheckStateTooltip WRITE setRevealerCheckStateTooltip)
    Q_PROPERTY(bool hasPasswordRevealer READ hasPasswordRevealer WRITE setPasswordRevealer DESIGNABLE false)
    Q_PROPERTY(QString autoSuffix READ autoSuffix WRITE setAutoSuffix)
    Q_PROPERTY(QString autoPrefix READ autoPrefix WRITE setAutoPrefix)
    Q_PROPERTY(bool allowAutoComplete READ isAllowAutoComplete WRITE setAllowAutoComplete)
    Q_PROPERTY(bool capsuleModeEnabled READ isCapsuleModeEnabled WRITE setCapsuleModeEnabled)
    Q_PROPERTY(bool clearButtonEnabled READ isClearButtonEnabled WRITE setClearButtonEnabled)
    Q_PROPERTY(QIcon clearButtonIcon READ clearButtonIcon WRITE setClearButtonIcon)
    Q_PROPERTY(bool isPrefixIconVisible READ isPrefixIconVisible WRITE setPrefixIconVisible DESIGNABLE false)
    Q_PROPERTY(QIcon prefixIcon READ prefixIcon WRITE setPrefixIcon)
    Q_PROPERTY(QString prefixText READ prefixText WRITE setPrefixText)
    Q_PROPERTY(QString inputMask READ inputMask WRITE setInputMask)
    Q_PROPERTY(bool dragEnabled READ dragEnabled WRITE setDragEnabled)
    Q_PROPERTY(bool autoSelectAll READ isAutoSelectAll WRITE setAutoSelectAll)
    Q_PROPERTY(bool autoSuffixVisible READ isAutoSuffixVisible WRITE setAutoSuffixVisible)
    Q_PROPERTY(bool autoPrefixVisible READ isAutoPrefixVisible WRITE setAutoPrefixVisible)
    Q_PROPERTY(
        bool allowSuffixHideWhenFocus READ isAllowSuffixHideWhenFocus WRITE setAllowSuffixHideWhenFocus)
    Q_PROPERTY(
        bool allowPrefixHideWhenFocus READ isAllowPrefixHideWhenFocus WRITE setAllowPrefixHideWhenFocus)
    Q_PROPERTY(bool autoLocateToBegin READ isAutoLocateToBegin WRITE setAutoLocateToBegin)
    Q_PROPERTY(int autoClearTimeout READ autoClearTimeout WRITE setAutoClearTimeout)
    Q_PROPERTY(QString text READ text WRITE setText USER true)

public:
    enum IconType { SearchIcon };
    enum Placement { NoRevealer = -1, BeforeText, BehindText };

    explicit NuvoLineEditor(QWidget* parent = nullptr, bool createInnerEdit = true,
                            NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Small);
    explicit NuvoLineEditor(const QString& text, QWidget* parent = nullptr, bool createInnerEdit = true,
                            NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Small);
    ~NuvoLineEditor() override;

    QLineEdit* innerEdit() const;
    // Replaces the text widget, deletes the previous one and takes ownership of `edit`. Returns false if
    // `edit` is null or in use already.
    bool assignInnerEdit(QLineEdit* edit);

    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    // Sets the font, which then has priority over the theme's.
    void setFont(const QFont& font);
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    void setFrame(bool frame);
    void setInnerLayoutMargins(const QMargins& margins);
    bool isCapsuleModeEnabled() const;
    void setCapsuleModeEnabled(bool enabled);
    QSize sizeHint() const override;

public: // As in QLineEdit
    QAction* addAction(const QIcon& icon, QLineEdit::ActionPosition position);
    void addAction(QAction* action, QLineEdit::ActionPosition position);
    using QWidget::addAction;
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    QCompleter* completer() const;
    void setCompleter(QCompleter* completer);
    QMenu* createStandardContextMenu();
    void cursorBackward(bool mark, int steps = 1);
    void cursorForward(bool mark, int steps = 1);
    void cursorWordBackward(bool mark);
    void cursorWordForward(bool mark);
    void home(bool mark);
    void end(bool mark);
    void del();
    void deselect();
    void insert(const QString& text);
    Qt::CursorMoveStyle cursorMoveStyle() const;
    void setCursorMoveStyle(Qt::CursorMoveStyle style);
    int cursorPosition() const;
    void setCursorPosition(int position);
    int cursorPositionAt(const QPoint& position) const;
    QString displayText() const;
    QString selectedText() const;
    bool hasSelectedText() const;
    int selectionStart() const;
    int selectionEnd() const;
    int selectionLength() const;
    void setSelection(int start, int length);
    bool hasAcceptableInput() const;
    bool isModified() const;
    void setModified(bool modified);
    bool isUndoAvailable() const;
    bool isRedoAvailable() const;
    bool dragEnabled() const;
    void setDragEnabled(bool enabled);
    QString inputMask() const;
    void setInputMask(const QString& mask);
    QLineEdit::EchoMode echoMode() const;
    void setEchoMode(QLineEdit::EchoMode mode);
    QMargins textMargins() const;
    void getTextMargins(int* left, int* top, int* right, int* bottom) const;
    void setTextMargins(const QMargins& margins);
    void setTextMargins(int left, int top, int right, int bottom);
    // Returns the validator, which gets the text without prefix and suffix.
    const QValidator* validator() const;
    void setValidator(const QValidator* validator);

public: // Text, prefix and suffix
    bool isAutoSelectAll() const;
    void setAutoSelectAll(bool selectAll);
    // Returns whether the beginning of the text is visible while the editor doesn't have the focus.
    bool isAutoLocateToBegin() const;
    void setAutoLocateToBegin(bool locate);

    // Returns the prefix. It is part of text(), but the user can't change it.
    QString autoPrefix() const;
    void setAutoPrefix(const QString& prefix);
    QString autoSuffix() const;
    void setAutoSuffix(const QString& suffix);
    bool isAutoPrefixVisible() const;
    void setAutoPrefixVisible(bool visible);
    bool isAutoSuffixVisible() const;
    void setAutoSuffixVisible(bool visible);
    bool isAllowPrefixHideWhenFocus() const;
    void setAllowPrefixHideWhenFocus(bool allow);
    bool isAllowSuffixHideWhenFocus() const;
    void setAllowSuffixHideWhenFocus(bool allow);
    // Returns whether prefix and suffix are kept up to date in the text.
    bool isAllowAutoComplete() const;
    void setAllowAutoComplete(bool allow);
    QString cleanText() const;
    void selectCleanText();
    void updateAutoDisplayText(bool update = true);
    // Returns the time in seconds after which the next typed character replaces the text, or 0 if it never
    // does.
    int autoClearTimeout() const;
    void setAutoClearTimeout(int seconds);

    bool isClearButtonEnabled() const;
    void setClearButtonEnabled(bool enabled);
    QIcon clearButtonIcon() const;
    void setClearButtonIcon(const QIcon& icon);

    bool passwordMode() const;
    void setPasswordMode(bool password);
    bool hasPasswordRevealer() const;
    void setPasswordRevealer(bool on);
    int revealerPlacement() const;
    void setRevealerPlacement(int placement);
    QIcon revealerIcon() const;
    void setRevealerIcon(const QIcon& icon);
    QSize revealerSize() const;
    void setRevealerSize(const QSize& size);
    QString revealerTooltip() const;
    void setRevealerTooltip(const QString& text);
    // Returns the tool tip that the button has while the password is hidden.
    QString revealerCheckStateTooltip() const;
    void setRevealerCheckStateTooltip(const QString& text);

    QIcon prefixIcon() const;
    void setPrefixIcon(const QIcon& icon);
    void setPrefixIcon(IconType type);
    bool isPrefixIconVisible() const;
    void setPrefixIconVisible(bool visible);
    QString prefixText() const;
    void setPrefixText(const QString& text);

    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;
    Q_INVOKABLE QVariant inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const;
    bool event(QEvent* event) override;

Q_SIGNALS:
    void textChanged(const QString& text);
    void textEdited(const QString& text);
    void cursorPositionChanged(int oldPosition, int newPosition);
    void selectionChanged();
    void editingFinished();
    void returnPressed();
    void inputRejected();
    void clearButtonClicked();

protected:
    virtual void ensureClearBtn();
    // Returns whether a key or input method event for the editor must be passed to its text widget.
    virtual bool needTransferEventToInnerEdit(QEvent* event) const;

    QWidget* _innerEditorWidget() const override;
    QMenu* _createContextMenu() override;
    QString _text() const override;
    void _setText(const QString& text) override;
    QString _placeholderText() const override;
    void _setPlaceholderText(const QString& text) override;
    bool _readOnly() const override;
    void _setReadOnly(bool readOnly) override;
    int _maxLength() const override;
    void _setMaxLength(int length) override;
    void _selectAll() override;
    void _backspace() override;
    void _clear() override;
    void _copy() override;
    void _cut() override;
    void _paste() override;
    void _undo() override;
    void _redo() override;
    int _cursorPosition() const override;
    void _removeText(const QVector<TextRange>& ranges) override;
    QBoxLayout* createMainLayout() override;
    TextRange editableRange(const QString& text) const override;
    void initStyleOption(KStyleOptionLiteEditor& option) const override;
    void updateControlStyle(bool useQtStyle) override;
    void resetContentsMargins() override;

    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void changeEvent(QEvent* event) override;

protected Q_SLOTS:
    void onThemePropertiesRefresh() override;
    void onContentTextChanged(const QString& text) override;
    void onTextEdited(const QString& text);
    void onCursorPosChanged(int oldPosition, int newPosition);
    void onSelectionChanged();
    void onRevealerToggled(bool checked);
    void onRevealPassword(bool checked);
    void onClearButtonClicked();
    void onSizeTypeChanged() override;
    void onFontScalingFactorChanged() override;
    void onThemeContentsMarginsChanged(const QMargins& margins) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
