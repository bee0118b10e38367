/*
 * Declares a plain text field that offers the interface of QPlainTextEdit without deriving from
 * it, and the text widget that it holds. Slots and getters lead to the inner widget, while the
 * signals repeat what that widget emits. `plainText` is the user property, so Qt's item delegates
 * and data mappers read and write the text through it.
 */
#pragma once

#include "ui/editors/TextEditorOver.h"

#include <QPlainTextEdit>

// The text widget that NuvoPlainTextEditor creates.
class CORVANE_EXPORT NuvoInnerPlainTextEdit : public QPlainTextEdit
{
    Q_OBJECT

public:
    using QPlainTextEdit::createMimeDataFromSelection;
    using QPlainTextEdit::insertFromMimeData;
    using QPlainTextEdit::QPlainTextEdit;

protected:
    // Refreshes the placeholder after the base class has handled the event.
    void showEvent(QShowEvent* event) override;
};

// A field for several lines of plain text.
class CORVANE_EXPORT NuvoPlainTextEditor : public TextEditorOver<QPlainTextEdit>
{
    Q_OBJECT
    Q_PROPERTY(QString plainText READ toPlainText WRITE setPlainText USER true)

public:
    // Pass false for `createInnerEdit` to supply another text widget with assignInnerEdit().
    explicit NuvoPlainTextEditor(QWidget* parent = nullptr, bool createInnerEdit = true);
    ~NuvoPlainTextEditor() override;

    // Sets the text widget and takes ownership of it. Returns false if `edit` is null or there is another
    // one.
    bool assignInnerEdit(QPlainTextEdit* edit);

    int blockCount() const;
    int maximumBlockCount() const;
    void setMaximumBlockCount(int count);
    int cursorWidth() const;
    bool backgroundVisible() const;
    void setBackgroundVisible(bool visible);
    bool centerOnScroll() const;
    void setCenterOnScroll(bool center);

    // Overriding these three changes what callers of the editor get. The inner widget still uses
    // its own methods for loading, copying and pasting.
    virtual QVariant loadResource(int type, const QUrl& name);
    virtual QMimeData* createMimeDataFromSelection() const;
    virtual void insertFromMimeData(const QMimeData* source);
    using TextEditorOver::inputMethodQuery;
    // Invokable because Qt's input method code looks for this overload by name. The using
    // declaration keeps it from hiding the inherited one.
    Q_INVOKABLE QVariant inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const;

public Q_SLOTS:
    void setPlainText(const QString& text);
    void centerCursor();
    void zoomIn(int range = 1);
    void zoomOut(int range = 1);
    void insertPlainText(const QString& text);
    void appendPlainText(const QString& text);
    void appendHtml(const QString& html);

Q_SIGNALS:
    // Emitted just for texts that verifyText() accepts.
    void textChanged();
    void undoAvailable(bool available);
    void redoAvailable(bool available);
    void copyAvailable(bool available);
    void selectionChanged();
    void cursorPositionChanged();
    void blockCountChanged(int count);
    void modificationChanged(bool modified);
    void updateRequest(const QRect& rect, int dy);

protected:
    void _setPlaceholderText(const QString& text) override;

protected Q_SLOTS:
    void onTextChanged();
    void onUpdateRequest(const QRect& rect, int dy);
};
