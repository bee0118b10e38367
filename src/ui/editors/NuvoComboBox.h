#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QComboBox>
#include <QIcon>
#include <QMap>
#include <QVariant>

#include <memory>

class KStyleOptionLiteComboBox;
class NuvoComboBoxPopup;
class NuvoLineEditor;
class QAbstractItemDelegate;
class QAbstractItemModel;
class QAbstractItemView;
class QCompleter;
class QValidator;

// A themed combo box that works like QComboBox and can be editable, too. Model, popup and view are created
// when they are first needed, and owned by the box. The box owns a model that the caller has set only if it
// is the model's parent.
class CORVANE_EXPORT NuvoComboBox : public ThemedWidget<QWidget>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ getThemeClassName WRITE applyThemeClass)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)
    Q_PROPERTY(int maxVisibleItems READ maxVisibleItems WRITE setMaxVisibleItems)
    Q_PROPERTY(bool arrowVisible READ isArrowVisible WRITE setArrowVisible)
    Q_PROPERTY(bool iconVisible READ isButtonIconVisible WRITE setDisplayButtonIcon)
    Q_PROPERTY(bool textVisible READ isButtonTextVisible WRITE setDisplayButtonText)
    Q_PROPERTY(bool editable READ isEditable WRITE setEditable)
    Q_PROPERTY(bool autoCompletion READ autoCompletion WRITE setAutoCompletion)
    Q_PROPERTY(bool themeShapeEnabled READ isThemeShapeEnabled WRITE setThemeShapeEnabled)
    Q_PROPERTY(bool shrinkable READ shrinkable WRITE setShrinkable)
    Q_PROPERTY(int minimumContentsLength READ minimumContentsLength WRITE setMinimumContentsLength)
    Q_PROPERTY(bool itemDisplayPostArrow READ itemDisplayPostArrow WRITE setItemDisplayPostArrow)
    Q_PROPERTY(bool frame READ hasFrame WRITE setFrame)
    Q_PROPERTY(ToolTipPolicy toolTipPolicy READ toolTipPolicy WRITE setToolTipPolicy)
    Q_PROPERTY(QString currentItemText READ currentItemText WRITE setCurrentItemText)
    Q_PROPERTY(QSize iconSize READ iconSize WRITE setIconSize)
    Q_PROPERTY(QSize arrowBackgroundSize READ arrowBackgroundSize WRITE setArrowBackgroundSize)
    Q_PROPERTY(QSize popupFixedSize READ popupFixedSize WRITE setPopupFixedSize)
    Q_PROPERTY(QSize popupMinimumSize READ popupMinimumSize WRITE setPopupMinimumSize)
    Q_PROPERTY(QSize popupMaximumSize READ popupMaximumSize WRITE setPopupMaximumSize)
    Q_PROPERTY(bool hasWarningStyle READ hasWarningStyle WRITE setWarningStyle)
    Q_PROPERTY(bool popupLoading READ isPopupLoading WRITE setPopupLoading)
    Q_PROPERTY(QString popupLoadingText READ popupLoadingText WRITE setPopupLoadingText)
    Q_PROPERTY(QSizePolicy popupSizePolicy READ popupSizePolicy WRITE setPopupSizePolicy)
    Q_PROPERTY(Qt::AlignmentFlag popupAlignment READ popupAlignment WRITE setPopupAlignment)
    Q_PROPERTY(
        QString popupEmptyPlaceholderText READ popupEmptyPlaceholderText WRITE setPopupEmptyPlaceholderText)
    Q_PROPERTY(
        bool popupUsingFloatingScrollBar READ popupUsingFloatingScrollBar WRITE setPopupUseFloatingScrollBar)
    Q_PROPERTY(QString toolTipDefaultText READ toolTipDefaultText WRITE setToolTipDefaultText)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(QSize actualIconSize READ actualIconSize)
    Q_PROPERTY(QSize actualArrowBackgroundSize READ actualArrowBackgroundSize)
    Q_PROPERTY(QString currentText READ currentText WRITE setCurrentText NOTIFY currentTextChanged USER true)
    Q_PROPERTY(int currentIndex READ currentIndex WRITE setCurrentIndex)
    Q_PROPERTY(int count READ count)

public:
    enum ToolTipPolicyFlag { NoToolTip = 0, OnHovered = 1, OnFocused = 2 };
    Q_DECLARE_FLAGS(ToolTipPolicy, ToolTipPolicyFlag)
    Q_FLAG(ToolTipPolicy)
    // The ways to fit a popup into the screen if it is too wide.
    enum PopupBoundToScreenPolicy { ClipToScreen, MoveIntoScreen };

    // The roles of items besides Qt's. Models of the caller can support them, too.
    enum ItemRole {
        ItemTypeRole = Qt::UserRole + 1, // 0 for an item, 1 for a separator
        ItemPropertiesRole,
        ItemEnabledRole,
        ItemPostArrowRole, // whether there is an arrow at the item's end
    };

    explicit NuvoComboBox(QWidget* parent = nullptr,
                          NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoComboBox() override;

    // Sets the font, which then has priority over the theme's.
    void setFont(const QFont& font);

    QString getThemeNameWhithoutSkinSuffix() const;
    // Returns the theme class for a part of the box: the one named after the class of `target`, or else the
    // one named after NuvoComboBox. Returns an empty string if the theme has neither.
    static QString resolvePartThemeClass(const QObject* target, const QString& suffix, bool clean);
    bool isThemeShapeEnabled() const;
    void setThemeShapeEnabled(bool enabled);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    // Sets the margins, which then have priority over the theme's.
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);

public: // Items, as in QComboBox
    int count() const;
    int maxCount() const;
    void setMaxCount(int count);
    int maxVisibleItems() const;
    void setMaxVisibleItems(int count);
    bool duplicatesEnabled() const;
    void setDuplicatesEnabled(bool enabled);
    QAbstractItemModel* model() const;
    void setModel(QAbstractItemModel* model);
    QModelIndex rootModelIndex() const;
    void setRootModelIndex(const QModelIndex& root);
    int modelColumn() const;
    void setModelColumn(int column);
    QAbstractItemView* view() const;
    void setView(QAbstractItemView* view);
    QAbstractItemDelegate* itemDelegate() const;
    void setItemDelegate(QAbstractItemDelegate* delegate);
    void setThemeName_ListItem(const QString& themeClass);

    void addItem(const QString& text, const QVariant& userData = QVariant(),
                 const QMap<QString, QVariant>& properties = {});
    void addItem(const QIcon& icon, const QString& text, const QVariant& userData = QVariant(),
                 const QMap<QString, QVariant>& properties = {});
    void addItems(const QStringList& texts);
    void addSeparator();
    void insertItem(int index, const QString& text, const QVariant& userData = QVariant(),
                    const QMap<QString, QVariant>& properties = {});
    void insertItem(int index, const QIcon& icon, const QString& text, const QVariant& userData = QVariant(),
                    const QMap<QString, QVariant>& properties = {});
    void insertItems(int index, const QStringList& texts);
    void insertSeparator(int index);
    void removeItem(int index);

    QString itemText(int index) const;
    void setItemText(int index, const QString& text);
    virtual QIcon itemIcon(int index) const;
    virtual void setItemIcon(int index, const QIcon& icon);
    QVariant itemData(int index, int role = Qt::UserRole) const;
    void setItemData(int index, const QVariant& value, int role = Qt::UserRole);
    void setItemEnable(int index, bool enabled);
    bool itemDisplayPostArrow() const;
    void setItemDisplayPostArrow(bool display);
    // Returns whether the list marks the current item.
    bool isCheckStateVisible() const;
    void setDisplayCheckState(bool display);
    int findText(const QString& text, Qt::MatchFlags flags = Qt::MatchExactly | Qt::MatchCaseSensitive) const;
    int findData(const QVariant& value, int role = Qt::UserRole,
                 Qt::MatchFlags flags = Qt::MatchExactly | Qt::MatchCaseSensitive) const;

    int currentIndex() const;
    virtual QString currentText() const;
    // Returns the text that screen readers read out for the present choice.
    virtual QString spokenValue() const;
    QVariant currentData(int role = Qt::UserRole) const;

public: // Editing
    bool isEditable() const;
    void setEditable(bool editable);
    NuvoLineEditor* lineEditor() const;
    void setLineEditor(NuvoLineEditor* editor);
    QLineEdit* lineEdit() const;
    void setLineEdit(QLineEdit* edit);
    const QValidator* validator() const;
    void setValidator(const QValidator* validator);
    QCompleter* completer() const;
    void setCompleter(QCompleter* completer);
    bool autoCompletion() const;
    void setAutoCompletion(bool enabled);
    Qt::CaseSensitivity autoCompletionCaseSensitivity() const;
    void setAutoCompletionCaseSensitivity(Qt::CaseSensitivity sensitivity);
    QComboBox::InsertPolicy insertPolicy() const;
    void setInsertPolicy(QComboBox::InsertPolicy policy);

public: // Look and size
    bool hasFrame() const;
    void setFrame(bool frame);
    bool hasWarningStyle() const;
    void setWarningStyle(bool warning);
    int spacing() const;
    void setSpacing(int spacing);
    QSize iconSize() const;
    QSize actualIconSize() const;
    void setIconSize(const QSize& size);
    bool isButtonIconVisible() const;
    void setDisplayButtonIcon(bool visible);
    bool isButtonTextVisible() const;
    void setDisplayButtonText(bool visible);
    bool isArrowVisible() const;
    void setArrowVisible(bool visible);
    QIcon arrowIcon() const;
    void setArrowIcon(const QIcon& icon, const QSize& size = QSize());
    QSize arrowSize() const;
    QSize actualArrowSize() const;
    QRect arrowRect() const;
    QSize arrowBackgroundSize() const;
    QSize actualArrowBackgroundSize() const;
    void setArrowBackgroundSize(const QSize& size);
    void setArrowBgWidth(int width);
    void setArrowBgHeight(int height);
    int actualBorderRadius() const;

    // Returns whether a layout may shrink the box to the width of its arrow.
    bool shrinkable() const;
    void setShrinkable(bool shrinkable);
    QComboBox::SizeAdjustPolicy sizeAdjustPolicy() const;
    void setSizeAdjustPolicy(QComboBox::SizeAdjustPolicy policy);
    int minimumContentsLength() const;
    void setMinimumContentsLength(int characters);
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

public: // Popup
    virtual void showPopup();
    virtual void hidePopup();
    // Returns the popup, or null if it hasn't been needed yet.
    QWidget* popup() const;
    NuvoThemeSupports* popupThemeSupports() const;
    void setThemeName(const QString& themeClass);
    // Returns the popup's fixed size. A width or height of 0 isn't fixed. New values apply when the popup is
    // opened.
    QSize popupFixedSize() const;
    void setPopupFixedSize(const QSize& size);
    void setPopupFixedWidth(int width);
    void setPopupFixedHeight(int height);
    QSize popupMinimumSize() const;
    void setPopupMinimumSize(const QSize& size);
    void setPopupMinimumWidth(int width);
    void setPopupMinimumHeight(int height);
    QSize popupMaximumSize() const;
    void setPopupMaximumSize(const QSize& size);
    void setPopupMaximumWidth(int width);
    void setPopupMaximumHeight(int height);
    Qt::AlignmentFlag popupAlignment() const;
    void setPopupAlignment(const Qt::AlignmentFlag& alignment);
    // Returns the popup's size policy. With QSizePolicy::Expanding, the popup has the width of the widest
    // item.
    QSizePolicy popupSizePolicy() const;
    void setPopupSizePolicy(const QSizePolicy& policy);
    void setPopupSizePolicy(const QSizePolicy::Policy& horizontal, const QSizePolicy::Policy& vertical);
    bool popupBoundToScreen() const;
    void setPopupBoundToScreen(bool bound);
    PopupBoundToScreenPolicy popupBoundToScreenPolicy() const;
    void setPopupToScreenPolicy(PopupBoundToScreenPolicy policy);
    bool popupUsingFloatingScrollBar() const;
    void setPopupUseFloatingScrollBar(bool floating);
    // Returns whether the popup shows that the items are still loading.
    bool isPopupLoading() const;
    void setPopupLoading(bool loading);
    QString popupLoadingText() const;
    void setPopupLoadingText(const QString& text);
    // Returns the text that is shown for an empty list. If there is no text, an empty list doesn't open.
    QString popupEmptyPlaceholderText() const;
    void setPopupEmptyPlaceholderText(const QString& text);

    // Returns when a tool tip shows a text that is too long for the box.
    ToolTipPolicy toolTipPolicy() const;
    void setToolTipPolicy(const ToolTipPolicy& policy);
    QString toolTipDefaultText() const;
    void setToolTipDefaultText(const QString& text);
    void setUseDefaultToolTip(bool use);
    int toolTipWakeUpTimeout() const;
    void setToolTipWakeUpTimeout(int milliseconds);

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    int styledAdjustedFocusBorderRadius(int radius) const override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;
    Q_INVOKABLE QVariant inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const;
    bool event(QEvent* event) override;

public Q_SLOTS:
    void clear();
    void clearEditText();
    void setEditText(const QString& text);
    void setCurrentIndex(int index);
    void setCurrentText(const QString& text);

Q_SIGNALS:
    void editTextChanged(const QString& text);
    void currentIndexChanged(int index);
    void currentIndexChanged(const QString& text);
    void currentTextChanged(const QString& text);
    void highlighted(int index);
    void highlighted(const QString& text);
    // Emitted when the user chooses an item.
    void activated(int index);
    void activated(const QString& text);

protected:
    virtual void initStyleOption(KStyleOptionLiteComboBox& option) const;
    virtual void draw(QPainter* painter, const KStyleOptionLiteComboBox* option) const;
    virtual void drawBackground(QPainter* painter, const KStyleOptionLiteComboBox* option) const;
    virtual void drawFocusBorder(QPainter* painter, const KStyleOptionLiteComboBox* option) const;
    virtual void drawIcon(QPainter* painter, const KStyleOptionLiteComboBox* option) const;
    virtual void drawText(QPainter* painter, const KStyleOptionLiteComboBox* option) const;
    virtual void drawArrow(QPainter* painter, const KStyleOptionLiteComboBox* option) const;
    virtual bool arrowHover(QMouseEvent* event) const;
    virtual void updateControlStyle(bool useQtStyle);
    // Returns the width that the widest item needs in the list.
    virtual int maximumItemWidthHint() const;

    void ensurePopupContainer();
    QStyle::StateFlag arrowState() const;
    void setArrowState(QStyle::StateFlag state);
    void updateFocusPolicy();
    void scheduleShowToolTip();
    void showToolTip();

    void timerEvent(QTimerEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void moveEvent(QMoveEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void changeEvent(QEvent* event) override;
    void inputMethodEvent(QInputMethodEvent* event) override;

private Q_SLOTS:
    void _q_itemSelected(const QModelIndex& index);
    void _q_emitHighlighted(const QModelIndex& index);
    void _q_emitCurrentIndexChanged(const QModelIndex& index);
    void _q_editingFinished();
    void _q_returnPressed();
    void _q_dataChanged(const QModelIndex& topLeft, const QModelIndex& bottomRight);
    void _q_updateIndexBeforeChange();
    void _q_rowsInserted(const QModelIndex& parent, int start, int end);
    void _q_rowsRemoved(const QModelIndex& parent, int start, int end);
    void _q_modelDestroyed();
    void _q_modelReset();
    void _q_completerActivated(const QModelIndex& index);
    void _q_resetToolTip();
    void onSizeTypeChanged() override;
    void onStyleDrawingMethodChanged(bool useQtStyle) override;
    void onThemePropertiesRefresh() override;
    void onFontScalingFactorChanged() override;
    void onFocusBorderStateChanged(bool shown) override;
    void onThemeContentsMarginsChanged(const QMargins& margins) override;
    void onToolTipWakeUpTimerTimeout();

private:
    // The popup and its contents read the box's settings and report the user's actions.
    friend class NuvoComboBoxPopup;
    friend class NuvoComboBoxListDelegate;
    // A search box decides when an item is reported.
    friend class NuvoSearchComboBox;

    bool hasFocusBorder() const;
    bool hasIcons() const;
    int widestItem() const;
    QModelIndex currentItem() const;
    virtual NuvoComboBoxPopup* newPopup();
    // Emits the signals for a new text in the field.
    void reportText(const QString& text);
    QString currentItemText() const;
    void setCurrentItemText(const QString& text);

    class Private;
    const std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(NuvoComboBox::ToolTipPolicy)
