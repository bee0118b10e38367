#pragma once

#include "ui/editors/NuvoAbstractEditor.h"

#include <functional>

class NuvoTextEditorScrollBar;
class QAbstractScrollArea;
class QScrollBar;
class QTextCursor;
class QTextDocument;

// The base of editors for several lines. Below the text, there can be a hint, the number of characters and a
// grip for resizing the editor. The scroll bars float over the text. As in a QTextEdit,
// customContextMenuRequested() reports a position in the text widget's viewport.
class CORVANE_EXPORT NuvoAbstractTextEditor : public NuvoAbstractEditor
{
    Q_OBJECT
    Q_PROPERTY(QString hintText READ hintText WRITE setHintText)
    Q_PROPERTY(QSize resizingIndicatorSize READ resizingIndicatorSize)
    Q_PROPERTY(bool resizingIndicatorVisible READ resizingIndicatorVisible WRITE setResizingIndicatorVisible)
    Q_PROPERTY(bool characterStatisticVisible READ characterStatisticVisible WRITE
                   setCharacterStatisticVisibile DESIGNABLE false)

public:
    explicit NuvoAbstractTextEditor(QWidget* parent = nullptr);
    ~NuvoAbstractTextEditor() override;

    // Sets the font, which then has priority over the theme's.
    void setFont(const QFont& font);

    QString hintText() const;
    void setHintText(const QString& text);
    // Returns whether the number of characters is visible at the moment.
    bool characterStatisticVisible() const;
    void setCharacterStatisticVisibile(bool visible);
    bool resizingIndicatorVisible() const;
    void setResizingIndicatorVisible(bool visible);
    QSize resizingIndicatorSize() const;

    QScrollBar* horizontalScrollBar() const;
    void setHorizontalScrollBar(QScrollBar* scrollBar);
    QScrollBar* verticalScrollBar() const;
    void setVerticalScrollBar(QScrollBar* scrollBar);
    Qt::ScrollBarPolicy horizontalScrollBarPolicy() const;
    void setHorizontalScrollBarPolicy(Qt::ScrollBarPolicy policy);
    Qt::ScrollBarPolicy verticalScrollBarPolicy() const;
    void setVerticalScrollBarPolicy(Qt::ScrollBarPolicy policy);

protected:
    virtual QTextDocument* editedDocument() const = 0;
    virtual bool initializeEditor(QAbstractScrollArea* area);
    QMargins presetContentsMargins() const;
    void updateFont();
    // Changes the document so that Undo reverts the change together with the last edit. If there was no edit,
    // the change can't be undone.
    void changeWithLastEdit(const std::function<void(QTextCursor&)>& change);
    void setDocumentMargin(double margin);
    // Checks the text after a change. If it breaks the editor's rules, returns false. The text is then cut a
    // moment later, or when settleText() is called, because a document can't be changed while it reports a
    // change.
    bool verifyText();
    void settleText();

    QBoxLayout* createMainLayout() override;
    void resetContentsMargins() override;
    void updateControlStyle(bool useQtStyle) override;
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void changeEvent(QEvent* event) override;

protected Q_SLOTS:
    void onContentTextChanged(const QString& text) override;
    void onFontScalingFactorChanged() override;

private Q_SLOTS:
    void updateCharacterStatistic();
    void updateResizingIndicatorGeometry();

private:
    QAbstractScrollArea* area() const;
    bool acceptsAnyText() const;
    QString componentThemeClass(const char* component) const;
    bool hearKey(QKeyEvent* event);
    void ensureFootLayout();
    void ensureHintTextWidget();
    void ensureCharacterStatisticWidget();
    void ensureResizingIndicator();
    void onResizingIndicatorEvent(QEvent* event);
    // If an undo or redo has restored a text that breaks the editor's rules, goes one step further and
    // returns true.
    bool passSurplus();
    // Returns the rectangle for a scroll bar. It leaves out the grip and everything else that is below the
    // text.
    QRect scrollBarRect(Qt::Orientation orientation, const QRect& rect) const;

    friend class NuvoTextEditorScrollBar;
    class Private;
    const std::unique_ptr<Private> d;
};
