#pragma once

#include "core/kuiutil.h"
#include "ui/editors/MouseBesideText.h"
#include "ui/editors/NuvoSpinEditor.h"

#include <optional>

class NuvoLabel;
class NuvoStyle;
class QHBoxLayout;

// Private members of NuvoSpinEditor, shared by its source files.
class NuvoSpinEditor::Private
{
public:
    explicit Private(NuvoSpinEditor* spin)
        : spin(spin)
        , supports(*spin->getThemeSupports())
    {}

    // Reports a changed text once, when the last of several nested objects is deleted.
    class TextReport
    {
    public:
        explicit TextReport(Private* d);
        ~TextReport();
        Q_DISABLE_COPY(TextReport)

        // Reports the text even if it hasn't changed.
        void demand() { d->isReportDemanded = true; }

    private:
        Private* const d;
    };

    bool hasText() const { return editor && isInitialized; }
    QString shownText() const;
    QVariant stepped(int steps) const;
    // Returns the value limited to the range, or wrapped to the other end if wrapping is on.
    QVariant bounded(const QVariant& value) const;
    QValidator::State validate(QString& text, int& cursor) const;

    bool initializeEditor();
    void ensureContents();
    void ensureSuffixWidget();
    void updateSuffixWidgetFont();

    const NuvoStyle* style() const;
    KStyleOptionLiteSpinBox metricOption() const;
    QString layoutPropPrefix() const;
    void updateMetrics();
    void updateButtonMetrics();
    void updateIconSizes();
    void updateContentsMargins();
    // Updates the layout. Call after any change that it depends on.
    void relayout();
    // Adapts the size if no layout does so.
    void adjustSize();
    void placeContents();
    QSize computeSizeHint() const;

    // Returns the visible rectangle of a step button. The first one increases the value unless the buttons
    // are swapped.
    QRect buttonRect(bool isFirst) const;
    QRect buttonPlace(bool isFirst) const;
    QRect increaseButtonRect() const;
    QRect decreaseButtonRect() const;
    // Returns the rectangle of a part that Qt's style draws.
    QRect styleRect(QStyle::SubControl part) const;
    int usualTextHeight() const;
    QRect editFieldRect() const;

    void reportPress(const QPoint& position);
    void reportRelease(const QPoint& position);

    struct Button
    {
        QIcon icon;
        QSize iconSize;
        bool hasOwnSize = false;

        void setIconSize(const QSize& size);
    };
    void drawButton(QPainter* painter, const KStyleOptionLiteSpinBox& option, bool isIncrease) const;
    QIcon buttonIcon(const Button& button, bool isIncrease) const;

    NuvoSpinEditor* const spin;
    NuvoThemeSupports& supports;
    NuvoLineEditor* editor = nullptr;
    // Contains the editor's text widget and the suffix. The editor itself is hidden.
    QWidget* contents = nullptr;
    QHBoxLayout* contentsLayout = nullptr;
    NuvoLabel* suffixLabel = nullptr;
    bool isInitialized = false;

    SymbolButtonPos position = Pos_UpDown;
    bool isReversed = false;
    bool isArrowForced = false;
    std::optional<bool> disableOnBound;
    Button increase, decrease;
    QSize buttonSize;
    int buttonSpacing = 0;
    int borderWidth = 1;
    std::optional<QMargins> savedMargins;
    mutable QSize sizeHint;

    QVariant value, minimum, maximum, singleStep;
    bool allowsEmpty = false;
    bool recordsHistory = true;
    SyncEditTextPolicy syncPolicy = AlwaysSync;
    // Set while the user types, so that the text isn't replaced.
    kuiutil::Flag isTyping;
    bool isChangePending = false;
    int openReports = 0;
    QString reportedText;
    bool isReportDemanded = false;
    MouseBesideText besideText;
    bool isIncreasePressed = false;
    bool isDecreasePressed = false;

    struct Validation
    {
        QString text;
        QValidator::State state = QValidator::Invalid;
        QVariant value;
    };
    mutable Validation lastValidation;
};
