#pragma once

#include "ui/editors/TextEditorOver.h"

// The text widget that NuvoRichTextEditor creates.
class CORVANE_EXPORT NuvoInnerTextEdit : public QTextEdit
{
    Q_OBJECT

public:
    using QTextEdit::createMimeDataFromSelection;
    using QTextEdit::insertFromMimeData;
    using QTextEdit::QTextEdit;

    // Loads only resources that a text may contain.
    QVariant loadResource(int type, const QUrl& address) override;
};

// A field for formatted text. All lines can have the same height.
class CORVANE_EXPORT NuvoRichTextEditor : public TextEditorOver<QTextEdit>
{
    Q_OBJECT
    Q_PROPERTY(int actualLineHeight READ actualLineHeight)
    Q_PROPERTY(int fixedLineHeight READ fixedLineHeight WRITE setFixedLineHeight)
    Q_PROPERTY(int fixedLineSpacing READ fixedLineSpacing WRITE setFixedLineSpacing)
    Q_PROPERTY(QString plainText READ toPlainText WRITE setPlainText DESIGNABLE false)
    Q_PROPERTY(QString html READ toHtml WRITE setHtml USER true)

public:
    explicit NuvoRichTextEditor(QWidget* parent = nullptr, bool createInnerEdit = true);
    ~NuvoRichTextEditor() override;

    // Sets the text widget and takes ownership of it. Returns false if `edit` is null or there is another
    // one.
    bool assignInnerEdit(QTextEdit* edit);

    // Returns the height of all lines in screen pixels, or -1 if it isn't fixed. Setting it turns
    // fixedLineSpacing() off.
    int fixedLineHeight() const;
    void setFixedLineHeight(int height);
    // Returns the space that is added to the font's height in each line, or -1.
    int fixedLineSpacing() const;
    void setFixedLineSpacing(int spacing);
    int actualLineHeight() const;

public: // As in QTextEdit
    QString toHtml() const;
    bool acceptRichText() const;
    void setAcceptRichText(bool accept);
    QTextEdit::AutoFormatting autoFormatting() const;
    void setAutoFormatting(QTextEdit::AutoFormatting features);
    Qt::Alignment alignment() const;
    QFont currentFont() const;
    QString fontFamily() const;
    double fontPointSize() const;
    int fontWeight() const;
    bool fontItalic() const;
    bool fontUnderline() const;
    QColor textColor() const;
    QColor textBackgroundColor() const;
    int lineWrapColumnOrWidth() const;
    void setLineWrapColumnOrWidth(int width);
    int cursorWidth() const;

    Q_INVOKABLE virtual QVariant loadResource(int type, const QUrl& name);
    virtual QMimeData* createMimeDataFromSelection() const;
    virtual void insertFromMimeData(const QMimeData* source);
    using TextEditorOver::inputMethodQuery;
    Q_INVOKABLE QVariant inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const;

public Q_SLOTS:
    void setPlainText(const QString& text);
    void setHtml(const QString& html);
    void insertPlainText(const QString& text);
    void insertHtml(const QString& html);
    void append(const QString& text);
    void scrollToAnchor(const QString& name);
    void zoomIn(int range = 1);
    void zoomOut(int range = 1);
    void setAlignment(Qt::Alignment alignment);
    void setCurrentFont(const QFont& font);
    void setFontFamily(const QString& family);
    void setFontPointSize(double size);
    void setFontWeight(int weight);
    void setFontItalic(bool italic);
    void setFontUnderline(bool underline);
    void setTextColor(const QColor& color);
    void setTextBackgroundColor(const QColor& color);

Q_SIGNALS:
    void textChanged();
    void undoAvailable(bool available);
    void redoAvailable(bool available);
    void copyAvailable(bool available);
    void selectionChanged();
    void cursorPositionChanged();
    void currentCharFormatChanged(const QTextCharFormat& format);
    void lineHeightChanged();

protected:
    void changeEvent(QEvent* event) override;

protected Q_SLOTS:
    void onTextChanged();

private Q_SLOTS:
    void updateTextLayout();

private:
    void asyncUpdateTextLayout();
    void setLineHeights(int height, int spacing);

    class Private;
    const std::unique_ptr<Private> d;
};
