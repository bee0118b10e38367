#pragma once

#include "core/kuiutil.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QVBoxLayout>

class CleanTextValidator;
class NuvoContentLabel;
class NuvoEditorCheckedButton;

// Private members of NuvoLineEditor, shared by its source files.
class NuvoLineEditor::Private
{
public:
    explicit Private(NuvoLineEditor* editor);
    ~Private();

    // A prefix or suffix.
    struct Affix
    {
        QString text;
        bool isWanted = true;
        bool isShown = true;
        bool hidesWhenFocused = false;

        QString shownText() const { return isShown ? text : QString(); }
    };

public: // Layout and look
    bool setUpInnerEdit();
    void clearBackground();
    void putIntoLayout();
    void updateFont();
    void updateTextHeight();
    void updateContentsMargins();
    // Sets the margins for the toolkit's look.
    void setLayoutMargins(const QMargins& margins);
    void setSplitMargins(const QMargins& margins);
    void paintPlaceholder();

public: // Focus
    void onFocusIn(Qt::FocusReason reason);
    void onFocusOut(Qt::FocusReason reason);
    void locateToBegin();
    void placeSuggestions();

public: // Text, prefix and suffix
    TextRange cursorRange() const;
    QString composed(const QString& text, const QString& oldPrefix, const QString& oldSuffix) const;
    void updateDisplayText();
    void updateDisplayText(const QString& oldPrefix, const QString& oldSuffix);
    // Replaces the text but keeps the modified flag. If isUndoable, Undo reverts it together with the last
    // edit.
    void replaceText(const QString& text, int cursor, bool isUndoable = true);
    bool replaceLastEdit(const QString& text);
    void setRoomForAffixes(int room);
    void setAffixText(Affix& affix, const QString& text);
    void setAffixVisible(Affix& affix, bool visible);
    void showAffixes(bool isFocused);
    bool hasAffixes() const;
    void adjustCursor(int position);
    void adjustSelection();
    TextRange rangeToDelete(const QKeyEvent* event);
    // Handles a key that would delete a part of the prefix or suffix. Deletes only the text that the user can
    // edit. Returns whether it was such a key.
    bool deleteWithinRange(const QKeyEvent* event);
    void clearAfterPause();

public: // Buttons
    QSize actualButtonSize() const;
    QSize presetButtonIconSize() const;
    void updateClearBtn();
    void updateClearButtonSize();
    void updateClearButtonVisible();
    void ensureRevealerBtn();
    void updateRevealerBtn();
    void updateRevealerTooltip();
    void updateRevealerBtnState();
    void setDefaultRevealerIcon();
    void hidePasswordAgain();
    void ensurePrefixWidget();
    void alignPrefixText();
    void updatePrefixWidgetVisible();

    NuvoLineEditor* const editor;
    QPointer<QLineEdit> edit;
    QPointer<QWidget> suggestions; // the list of the completer
    QVBoxLayout* editLayout = nullptr;
    QMargins ownLayoutMargins; // for the toolkit's look, while the style draws the field
    std::unique_ptr<CleanTextValidator> validator;

    Affix prefix;
    Affix suffix;
    bool keepsAffixes = true;
    int roomForAffixes = 0;
    int selectionLength = 0;
    int clearTimeout = 0;
    QElapsedTimer lastEdit;
    QString lastCleanText;

    bool autoSelectAll = false;
    bool autoLocateToBegin = false;
    int savedCursorPosition = -1;
    Qt::FocusReason focusOutReason = Qt::NoFocusReason;
    QString composedText; // the text that an input method is composing

    NuvoCloseButton* clearButton = nullptr;
    NuvoEditorCheckedButton* revealer = nullptr;
    NuvoContentLabel* prefixWidget = nullptr;
    bool clearButtonEnabled = false;
    bool capsuleMode = false;
    bool hasRevealer = false;
    bool isRevealerTurnedOff = false; // hidden, but keeps its place
    bool passwordRevealed = false;
    int revealerPlacement = NoRevealer;
    QString revealerTooltip;
    QString revealerCheckedTooltip;
};
