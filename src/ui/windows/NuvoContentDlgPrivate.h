/*
 * Keeps what the program has asked of the dialog apart from the widgets that show it. The property
 * structs and flags can be filled at any time, while the widget and layout pointers start as null,
 * so code has to test isBuilt() or the pointer before it uses them. Once the widgets exist, the
 * sizing code reads both halves to lay out the frame.
 */
#pragma once

#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/windows/NuvoContentDlg.h"
#include "ui/windows/NuvoContentDlgButton.h"

#include <QBoxLayout>
#include <QFrame>
#include <QPointer>
#include <QScrollArea>

#include <array>
#include <optional>

// Private members of NuvoContentDlg, shared by its source files.
struct NuvoContentDlg::Private
{
    // A widget of the caller and its alignment in its row.
    struct CustomWidget
    {
        QPointer<QWidget> widget;
        Qt::Alignment alignment;

        // Uses isHidden() because a child of a dialog that isn't on screen yet is not visible but
        // still needs room.
        bool isShown() const { return widget && !widget->isHidden(); }
    };
    struct TitleRow
    {
        // Created with the row, so the title methods can use it without a null test.
        std::unique_ptr<NuvoContentDlgTitleProp> prop = std::make_unique<NuvoContentDlgTitleProp>();
        QHBoxLayout* layout = nullptr;
        NuvoIconWidget* icon = nullptr;
        NuvoLabel* label = nullptr;
    };

    // Returns whether the widgets exist. Before that, only the properties change.
    bool isBuilt() const { return frameLayout != nullptr; }
    // Updates which texts can be selected and whether links can be clicked.
    void applyInteraction();
    void dressMainTitle(const QString& themeClass);

    TitleRow title;
    TitleRow mainTitle;
    bool isMainTitleDressed = false;
    bool isInitializing = false;
    std::unique_ptr<NuvoContentDlgContentProp> contentProp;
    std::unique_ptr<NuvoContentDlgCheckBoxProp> checkBoxProp;
    std::unique_ptr<NuvoContentDlgCloseButtonProp> closeButtonProp;
    std::array<std::unique_ptr<NuvoContentDlgButtonProp>, 3> buttonProps;

    QFrame* frame = nullptr;
    QVBoxLayout* mainLayout = nullptr;
    QVBoxLayout* frameLayout = nullptr;
    QVBoxLayout* contentLayout = nullptr;
    QHBoxLayout* buttonRow = nullptr;
    QHBoxLayout* checkBoxRow = nullptr;
    QSpacerItem* topSpacer = nullptr;
    QSpacerItem* bottomSpacer = nullptr;
    QScrollArea* scroller = nullptr;
    NuvoLabel* contentLabel = nullptr;
    std::array<NuvoContentDlgButton*, 3> buttons = {};
    NuvoCloseButton* closeButton = nullptr;
    NuvoCheckBox* checkBox = nullptr;
    CustomWidget customTitle;
    CustomWidget customContent;
    CustomWidget customBottom;

    QList<QPointer<QWidget>> styledWidgets; // the caller's widgets that look like the content

    // With adaptive height, the width is a minimum that frameWidth() may exceed, and the height
    // counts only in fixed mode.
    QSize frameSize = QSize(scaledForText(420), scaledForText(200));
    QSize fixedTitleHitTestSize;
    std::optional<QMargins> customContentMargins;
    int doneButton = -1;
    // An int, so it can also hold a value that is none of the three buttons.
    int defaultButton = NuvoContentDlg::LeftButton;
    int checkBoxPosition = NuvoContentDlg::CheckBoxBesideButtons;
    bool isMovedByTitle = false;
    bool isAutosave = false;
    bool isCloseButtonWanted = true;
    bool isTitleBold = true;
    bool isTitleSelectable = false;
    bool isContentSelectable = false;
    bool areLinksClickable = false;
    bool isCompact = false;
    // Stops updateFixedHeight() from calling itself through the frame's resize event.
    bool isFittingHeight = false;
};
