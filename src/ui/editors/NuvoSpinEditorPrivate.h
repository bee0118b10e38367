#pragma once

#include "core/kuiutil.h"
#include "ui/editors/NuvoSpinEditor.h"

#include <optional>

class NuvoLabel;
class NuvoStyle;
class QHBoxLayout;

// Shared by the sources of NuvoSpinEditor only.
class NuvoSpinEditor::Private
{
public:
    explicit Private(NuvoSpinEditor* spin)
        : spin(spin)
        , supports(*spin->getThemeSupports())
    {}

    // Tells once, when the last of them ends, that the field shows another text than before the first.
    class TextReport
    {
    public:
        explicit TextReport(Private* d);
        ~TextReport();
        Q_DISABLE_COPY(TextReport)

        // Also when the text was there before.
        void demand() { d->isReportDemanded = true; }

    private:
        Private* const d;
    };

    bool hasText() const { return editor && isInitialized; }
    QString shownText() const;
    void writeText(const QString& text, bool isNumber);
    QVariant stepped(int steps) const;
    // Beyond one end, or at the other one when the value wraps.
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
    // After everything that the places depend on.
    void relayout();
    // Outside layouts.
    void adjustSize();
    void placeContents();
    QSize computeSizeHint() const;

    // The first place is that of the button that increases, unless they are reversed. As it is seen, also
    // from right to left.
    QRect buttonRect(bool isFirst) const;
    QRect buttonPlace(bool isFirst) const;
    QRect increaseButtonRect() const { return buttonRect(!isReversed); }
    QRect decreaseButtonRect() const { return buttonRect(isReversed); }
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
    // Holds the text widget of the editor, which is hidden itself, and the suffix.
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
    // The text isn't rewritten under the cursor.
    kuiutil::Flag isTyping;
    bool isChangePending = false;
    int openReports = 0;
    QString reportedText;
    bool isReportDemanded = false;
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
