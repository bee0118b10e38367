#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/editors/TextRange.h"
#include "ui/skin/ThemedWidget.h"

#include <QVector>
#include <QWidget>

#include <memory>

class KStyleOptionLiteEditor;
class QBoxLayout;
class QMenu;
class QRegExp;

// The base of text editors: a themed frame around one of Qt's text widgets, which it owns. It can limit the
// length in characters and bytes, remove unwanted characters, and look like a warning.
class CORVANE_EXPORT NuvoAbstractEditor : public ThemedWidget<QWidget>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString placeholderText READ placeholderText WRITE setPlaceholderText)
    Q_PROPERTY(bool readOnly READ isReadOnly WRITE setReadOnly)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int borderRadius READ borderRadius WRITE setBorderRadius)
    Q_PROPERTY(int roundFlag READ roundFlag WRITE setRoundFlag)
    Q_PROPERTY(int maxLength READ maxLength WRITE setMaxLength)
    Q_PROPERTY(int maxByteLength READ maxByteLength WRITE setMaxByteLength)
    Q_PROPERTY(int minLength READ minLength WRITE setMinLength)
    Q_PROPERTY(int minByteLength READ minByteLength WRITE setMinByteLength)
    Q_PROPERTY(QRegExp invalidRegExp READ invalidRegExp WRITE setInvalidRegExp)
    Q_PROPERTY(bool allowEmptyFlag READ allowEmptyFlag WRITE setAllowEmptyFlag)
    Q_PROPERTY(bool allowBackgroundPainting READ allowBackgroundPainting WRITE setAllowBackgroundPainting)
    Q_PROPERTY(bool hasWarningStyle READ hasWarningStyle WRITE setWarningStyle DESIGNABLE false)
    Q_PROPERTY(QMargins customContentsMargins READ customContentsMargins WRITE setCustomContentsMargins)

public:
    explicit NuvoAbstractEditor(QWidget* parent = nullptr);
    ~NuvoAbstractEditor() override;

    NuvoThemeSupports* themeSupports() const;

    QString text() const;
    QString placeholderText() const;
    void setPlaceholderText(const QString& text);
    bool isReadOnly() const;
    void setReadOnly(bool readOnly);
    void backspace();
    // Returns whether the text widget has the focus.
    bool hasFocus() const;
    bool hasEditFocus() const;
    void clearFocus();

    // Returns the maximum length in characters. A text that is longer is cut immediately.
    int maxLength() const;
    void setMaxLength(int length);
    // Returns the minimum length in characters. A shorter text isn't valid, but isn't changed.
    int minLength() const;
    void setMinLength(int length);
    // Returns the maximum length in bytes of UTF-8.
    int maxByteLength() const;
    void setMaxByteLength(int length);
    // Returns the minimum length in bytes of UTF-8.
    int minByteLength() const;
    void setMinByteLength(int length);
    // Returns the pattern for unwanted text. All its matches are removed from the text.
    QRegExp invalidRegExp() const;
    void setInvalidRegExp(const QRegExp& pattern);
    bool allowEmptyFlag() const;
    void setAllowEmptyFlag(bool allow);
    bool isTextLengthValid() const;

    int spacing() const;
    void setSpacing(int spacing);
    int borderRadius() const;
    void setBorderRadius(int radius);
    int actualBorderRadius() const;
    int roundFlag() const;
    void setRoundFlag(int flags);
    bool allowBackgroundPainting() const;
    void setAllowBackgroundPainting(bool allow);
    bool hasFrame() const;
    void setFrame(bool frame);
    bool hasShadow() const;
    void setShadow(bool shadow);
    bool hasWarningStyle() const;
    void setWarningStyle(bool warning);
    // Selects the text now and each time the editor is shown.
    void setSelectAllFlag(bool selectAll);
    // Returns the margins. When they are set, they take effect at the next change of style, theme or size.
    QMargins customContentsMargins() const;
    void setCustomContentsMargins(const QMargins& margins);

    void updateFocusState();
    void updateByStates();

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    int styledAdjustedFocusBorderRadius(int radius) const override;

public Q_SLOTS:
    void setText(const QString& text);
    void selectAll();
    void clear();
    void copy();
    void cut();
    void paste();
    void undo();
    void redo();

Q_SIGNALS:
    // Emitted after each change of the text. `rect` is the editor's place on the screen.
    void editorTextVerified(const QString& text, const QRect& rect);
    void maxLengthChanged(int oldLength, int newLength);

protected:
    // Returns the text widget, or null if there is none. Functions that need it do nothing then.
    virtual QWidget* _innerEditorWidget() const = 0;
    virtual QMenu* _createContextMenu() = 0;
    virtual QString _text() const = 0;
    virtual void _setText(const QString& text) = 0;
    virtual QString _placeholderText() const = 0;
    virtual void _setPlaceholderText(const QString& text) = 0;
    virtual bool _readOnly() const = 0;
    virtual void _setReadOnly(bool readOnly) = 0;
    virtual int _maxLength() const = 0;
    virtual void _setMaxLength(int length) = 0;
    virtual void _selectAll() = 0;
    virtual void _backspace() = 0;
    virtual void _clear() = 0;
    virtual void _copy() = 0;
    virtual void _cut() = 0;
    virtual void _paste() = 0;
    virtual void _undo() = 0;
    virtual void _redo() = 0;
    virtual int _cursorPosition() const = 0;
    // Removes the ranges, which must be in ascending order. The cursor keeps its place in the remaining text.
    virtual void _removeText(const QVector<TextRange>& ranges) = 0;
    // Creates the layout. Called once, when it is first needed.
    virtual QBoxLayout* createMainLayout() = 0;

    virtual void draw(const KStyleOptionLiteEditor* option, QPainter* painter) const;
    virtual void initStyleOption(KStyleOptionLiteEditor& option) const;
    virtual void assignStylePalette(QPalette& palette, const QString& themeClass);
    virtual void assignEditStatusPalette(QPalette& palette, const QString& themeClass);
    virtual void updateControlStyle(bool useQtStyle);
    virtual void resetThemeProperties();
    virtual void resetContentsMargins();
    virtual QBoxLayout* mainLayout() const;
    virtual QFont textFont() const;
    // Returns the part of the text that the user edits. Limits and patterns refer to it.
    virtual TextRange editableRange(const QString& text) const;

    // Adds a text widget to the layout.
    bool doInitializeInnerEditor(QWidget* edit);
    bool ensureMainLayout();
    bool checkValidLength(const QString& text) const;
    // Returns the ranges that must be removed from the text so that it respects the editor's limits and
    // pattern.
    QVector<TextRange> findSurplus(const QString& text) const;
    // Removes from the text what the editor's limits and pattern don't allow. Returns whether there was
    // anything to remove.
    bool rectify(const QString& text);
    QMenu* createContextMenu();
    void updateInnerEditorPalette();
    QString propStyleWarning() const;
    int presetBorderRadius() const;
    QRect themePropsAdjustedBgRect(const QString& themeClass, int radius) const;

    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

protected Q_SLOTS:
    void onThemePropertiesRefresh() override;
    virtual void onContentTextChanged(const QString& text);
    void onStyleDrawingMethodChanged(bool useQtStyle) override;

private:
    // Gives the text widget the editor's name, because screen readers ignore the editor itself.
    void nameInnerEditor();
    // Passes a mouse event beside the text to the text widget.
    void passMouse(QMouseEvent* event);

    class Private;
    const std::unique_ptr<Private> d;
};
