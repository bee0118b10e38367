#pragma once

#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/editors/MouseBesideText.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QPointer>

#include <limits>

class NuvoComboBoxListDelegate;
class NuvoComboBoxListModel;
class NuvoSearchComboBox;
class NuvoToolTip;

// Private members of NuvoComboBox, shared by its source files.
class NuvoComboBox::Private
{
public:
    explicit Private(NuvoComboBox* box);

    static void introduceToScreenReaders();
    void tellScreenReaders() const;

public: // Items
    void ensureModel();
    NuvoComboBoxListModel* ownModel() const;
    int ownRow(int row) const;
    QModelIndex indexOf(int row) const;
    QString textOf(const QModelIndex& index) const;
    void setCurrentIndex(const QModelIndex& index);
    // Makes the item the current one, but neither shows its text nor reports it.
    void makeCurrent(const QModelIndex& index);
    // Emits currentIndexChanged(), unless the current item is the one that was last reported.
    void reportCurrent();
    // Call before showing or reporting an item. Until the scope ends, a new text belongs to this item.
    kuiutil::FlagTrigger showItem();
    bool isSearchOn();
    void mark(const QModelIndex& index, bool checked);
    void emitActivated(const QModelIndex& index);
    void setEditorText(const QString& text);
    void followCurrentText();
    void insertIntoForeignModel(int row, const QIcon& icon, const QString& text, const QVariant& userData);

public: // Sizes
    void measureItemsAgain();
    void invalidateAllSizeHints();
    void refreshItemWidth();
    int itemWidth();
    QSize computeSizeHint(bool isMinimum) const;
    QSize themeArrowBackgroundSize() const;
    int borderWidth() const;
    QMargins presetContentsMargins() const;
    void updateContentsMargins();
    void updateFont();
    void updateSpacing();

public: // Painting. Parts are laid out from left to right and then mirrored if necessary.
    QRect subControlRect(QStyle::SubControl control) const;
    QRect iconRect() const;
    QRect mirrored(const QRect& rect) const;
    // Returns a style option for calculating sizes.
    KStyleOptionLiteComboBox option() const;
    KStyleOptionLiteComboBox filledOption() const;
    QColor themeColor(const KStyleOptionLiteComboBox& option, const QString& property,
                      const QColor& usual) const;
    void drawInnerShadow(QPainter* painter, const KStyleOptionLiteComboBox& option) const;

public: // Editing
    Qt::MatchFlags matchFlags() const;
    void updateLineEditGeometry();
    void updateArrowIcon();
    bool selectMatch(const QString& text);
    int rowToInsertAt(const QString& text) const;
    bool isCompleting() const;

public: // Input and popup
    int nextEnabled(int row, int step) const;
    void choose(int row);
    void keyboardSearchString(const QString& text);
    void openByPress(const QPoint& globalPosition);
    void updatePopupPosition();
    void updatePopupViewContentsMargins();
    bool isPopupVisible() const;
    void ensureToolTipWidget();
    void stopToolTipTimer();

    NuvoComboBox* const box;
    NuvoThemeSupports& supports;
    QPointer<NuvoLineEditor> editor;
    QPointer<NuvoComboBoxPopup> popup;
    QPointer<NuvoToolTip> toolTip;
    QPointer<NuvoComboBoxListDelegate> listDelegate; // set by the caller

    QAbstractItemModel* model = nullptr;
    int column = 0;
    QPersistentModelIndex root;
    QPersistentModelIndex current;
    QPersistentModelIndex reported; // the item for which currentIndexChanged() was last emitted
    int rowBeforeChange = -1;
    // Null in other combo boxes. New virtual functions would crash programs whose own combo boxes were built
    // with an earlier version of the library.
    NuvoSearchComboBox* searchBox = nullptr;
    bool isSearching = false; // while the text belongs to the user, who hasn't chosen an item yet
    kuiutil::Flag isShowingItem;
    int maximumCount = std::numeric_limits<int>::max();
    int maximumVisibleItems = 10;
    bool isInserting = false; // while the box itself changes the model
    bool isMarking = false;
    bool hasIcons = false;
    bool marksCurrent = false;
    bool itemsHaveArrows = false;

    QSize arrowSize = Scaling::dpiScaledSize(16, 16);
    QIcon arrowIcon;
    bool hasOwnArrowIcon = false;
    int arrowBackgroundWidth = -1;
    int arrowBackgroundHeight = -1;
    bool hasThemeArrowWidth = true;
    bool hasThemeArrowHeight = true;
    bool isArrowVisible = true;
    MouseBesideText besideText;
    bool isArrowHovered = false;
    QStyle::StateFlag arrowState = QStyle::State_None;
    QSize iconSize = Scaling::dpiScaledSize(16, 16);
    int spacing = scaled(8);
    bool isIconVisible = true;
    bool isTextVisible = true;
    bool frame = true;
    bool warning = false;
    bool showsFocus = false; // only for a box that can't be edited

    int minimumContentsLength = 0;
    QComboBox::SizeAdjustPolicy sizeAdjustPolicy = QComboBox::AdjustToContentsOnFirstShow;
    bool isShrinkable = false;
    bool wasShown = false;
    mutable QSize sizeHint;
    mutable QSize minimumSizeHint;

    bool autoCompletion = true;
    bool duplicatesEnabled = false;
    Qt::CaseSensitivity completionSensitivity = Qt::CaseInsensitive;
    QComboBox::InsertPolicy insertPolicy = QComboBox::InsertAtBottom;

    QSize popupFixedSize = QSize(0, 0);
    QSize popupMinimumSize = QSize(0, 0);
    QSize popupMaximumSize = QSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    Qt::AlignmentFlag popupAlignment = Qt::AlignLeft;
    QSizePolicy popupSizePolicy = QSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    bool popupFloatingScrollBar = true;
    bool popupBoundToScreen = false;
    PopupBoundToScreenPolicy popupToScreenPolicy = ClipToScreen;
    // The width of the widest item. Only measured when the popup needs it, because each item of a long list
    // may change separately.
    int widestItem = 0;
    bool isWidestItemKnown = false;
    bool isPositionPending = false;
    int wheelAngle = 0; // turned since the last step

    ToolTipPolicy toolTipPolicy = OnHovered;
    QString toolTipText;
    bool usesToolTipText = false;
    int toolTipDelay = 0;
    int toolTipTimer = 0;
};
