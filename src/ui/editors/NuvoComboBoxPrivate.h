#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QPointer>

#include <limits>

class NuvoComboBoxListDelegate;
class NuvoComboBoxListModel;
class NuvoToolTip;

// Shared by the sources of NuvoComboBox only.
class NuvoComboBox::Private
{
public:
    explicit Private(NuvoComboBox* box);

    static void introduceToScreenReaders();
    void tellScreenReaders(const QString& text) const;

    // Items.
    void ensureModel();
    NuvoComboBoxListModel* ownModel() const;
    int ownRow(int row) const;
    QModelIndex indexOf(int row) const;
    QString textOf(const QModelIndex& index) const;
    void setCurrentIndex(const QModelIndex& index);
    void mark(const QModelIndex& index, bool checked);
    void emitActivated(const QModelIndex& index);
    void setEditorText(const QString& text);
    void followCurrentText();
    void insertIntoForeignModel(int row, const QIcon& icon, const QString& text, const QVariant& userData);

    // Sizes.
    void invalidateSizeHint();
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

    // Painting. Parts are laid out from left to right and then mirrored where people read that way.
    QRect subControlRect(QStyle::SubControl control) const;
    QRect iconRect() const;
    QRect mirrored(const QRect& rect) const;
    // An option as the style's metrics want it.
    KStyleOptionLiteComboBox option() const;
    KStyleOptionLiteComboBox filledOption() const;
    QColor themeColor(const KStyleOptionLiteComboBox& option, const QString& property,
                      const QColor& usual) const;
    void drawInnerShadow(QPainter* painter, const KStyleOptionLiteComboBox& option) const;

    // Editing.
    Qt::MatchFlags matchFlags() const;
    void updateLineEditGeometry();
    void updateArrowIcon();
    bool selectMatch(const QString& text);
    int rowToInsertAt(const QString& text) const;
    bool isCompleting() const;

    // Input and popup.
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
    QPointer<NuvoComboBoxListDelegate> listDelegate; // that the caller has set

    QAbstractItemModel* model = nullptr;
    int column = 0;
    QPersistentModelIndex root;
    QPersistentModelIndex current;
    int rowBeforeChange = -1;
    int maximumCount = std::numeric_limits<int>::max();
    int maximumVisibleItems = 10;
    bool isInserting = false; // what the model reports is our own doing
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
    bool isArrowHovered = false;
    QStyle::StateFlag arrowState = QStyle::State_None;
    QSize iconSize = Scaling::dpiScaledSize(16, 16);
    int spacing = scaled(8);
    bool isIconVisible = true;
    bool isTextVisible = true;
    bool frame = true;
    bool warning = false;
    bool showsFocus = false; // a box that can't be edited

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
    // Of the widest item. Measured when the popup asks, since a long list changes item by item.
    int widestItem = 0;
    bool isWidestItemKnown = false;
    bool isPositionPending = false;
    int wheelAngle = 0; // that was turned since the last step

    ToolTipPolicy toolTipPolicy = OnHovered;
    QString toolTipText;
    bool usesToolTipText = false;
    int toolTipDelay = 0;
    int toolTipTimer = 0;
};
