#pragma once

#include "core/kuiutil.h"
#include "ui/controls/NuvoLabel.h"

#include <QFont>
#include <QTextOption>

#include <tuple>

class QLabelPrivate;
class QTextDocument;

// Private members of NuvoLabel, shared by its source files.
class NuvoLabel::Private
{
public:
    explicit Private(NuvoLabel* label);

    void setFontSize(int value, bool inPixels);
    void updateFont();
    // Saves the font without the program's style sheet. Qt restores it whenever it applies the sheet again,
    // but doesn't save later fonts itself. Returns false if there is no style sheet.
    bool saveFont(const QFont& font);

    void changeLineSpacing(int spacing);
    void updateLineSpacing();
    void updateAllTextProperties();
    // Calls onTextChanged() if the text has changed since the last call.
    void noticeText();
    void guardDocument();

    // Returns the text that the label shows, which may be elided.
    QString shownText();
    QString withBreaks(const QString& text, int width) const;
    bool breaksWords(int width) const;
    int documentLineCount(const QString& text, int width) const;
    int heightForTextWidth(int width) const;
    QRect textRect() const;

    // Returns QLabel's document, which exists only for rich text and text that can be selected. Otherwise
    // null.
    QTextDocument* document() const;
    void updateTextDocumentLineSpacing();

    void innerPaintEvent(QPaintEvent* event);

    NuvoLabel* const q;
    QLabelPrivate* const qt;
    NuvoThemeSupports& supports;
    QString textPropertyName = QStringLiteral("text");
    double textOpacity = 1.0;
    bool asPlainLabel = false;
    bool customPalette = false;
    bool themedPalette = false;
    kuiutil::Flag preparingPaint;

    // The font to which the label's own size, bold and underline are applied.
    QFont storedFont;
    kuiutil::Flag changingFont;
    bool fontGiven = false;
    bool fontSizeChanged = false;
    bool boldGiven = false;
    bool bold = false;
    bool underlineGiven = false;
    bool underline = false;
    bool sizeGiven = false;
    bool sizeInPixels = false;
    int size = -1;

    int lineSpacing = 0;
    bool lineSpacingGiven = false;
    int fixedLineHeight = -1;
    bool textAutoElide = false;
    bool multiLinesTextAutoElide = false;

private:
    void updateLabel();
    bool updateTextDocumentTextOption();
    void fillDocument(QTextDocument& document, const QString& text, int width) const;
    int documentHeightForWidth(const QString& text, int width) const;
    int heightForText(const QString& text, int width) const;

    void updateElidedText();
    int textMaximumWidth() const;
    QString elidedTo(int width) const;
    QString elideMultiLineText(const QString& text, int budget) const;
    bool fits(const QString& text) const;

    Qt::LayoutDirection textDirection() const;
    int textFlags() const;
    void drawText(const QString& text) const;
    void drawDocument(const QString& text) const;

    QString m_knownText;
    // The last result of eliding.
    QString m_elidedText;
    std::tuple<QString, int, int, QFont, QRect, int, bool> m_elidedSource;
};
