#pragma once

#include "ui/popups/NuvoWidgetContainerWindow.h"

// A bubble beside its anchor, which is a widget or a position on the screen. It can have a title, a close
// button and an arrow to the anchor. It follows the anchor, and uses the opposite side if there isn't enough
// space. Can be shown repeatedly.
class CORVANE_EXPORT NuvoPopupWidget : public NuvoWidgetContainerWindow
{
    Q_OBJECT
    Q_PROPERTY(QString themeClass READ themeClassName WRITE applyThemeClass)
    Q_PROPERTY(PopupDir popupDirection READ popupDirection WRITE setPopupDirection)
    Q_PROPERTY(bool directionAutoRevertable READ directionAutoRevertable WRITE setDirectionAutoRevertable)
    Q_PROPERTY(bool arrowDisplay READ arrowDisplay WRITE setArrowDisplay)
    Q_PROPERTY(bool popupActionEnabled READ popupActionEnabled WRITE resetPopupActionEnableState)
    Q_PROPERTY(bool anchorClickHideMode READ anchorClickHideMode WRITE setAnchorClickHideMode)
    Q_PROPERTY(
        bool autoHiddenRestrictionMode READ autoHiddenRestrictionMode WRITE setAutoHiddenRestrictionMode)
    Q_PROPERTY(bool hoverOnlyDisplayMode READ hoverOnlyDisplayMode WRITE resetHoverOnlyDisplayMode)
    Q_PROPERTY(bool popupAnimationEnabled READ popupAnimationEnabled WRITE setPopupAnimationEnabled)
    Q_PROPERTY(int popupAnimationMoveDist READ popupAnimationMoveDist WRITE setPopupAnimationMoveDist)
    Q_PROPERTY(int popupAnimationDuration READ popupAnimationDuration WRITE setPopupAnimationDuration)
    Q_PROPERTY(QString title READ title WRITE setTitle)

public:
    // The side of the anchor on which the popup is. With PD_Null, it covers the anchor and has no arrow.
    enum PopupDir { PD_Null, PD_ToLeft, PD_ToRight, PD_ToTop, PD_ToBottom };
    Q_ENUM(PopupDir)
    // The part of the anchor with which the popup is aligned: its start, centre or end.
    enum AnchorAlign { A_HeadingAlign, A_CenterAlign, A_TailingAlign };
    Q_ENUM(AnchorAlign)

    explicit NuvoPopupWidget(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::Popup);
    ~NuvoPopupWidget() override;

    // Shows a popup that deletes itself when closed. `duration` is the duration of its animation in
    // milliseconds: -1 for the default, 0 for no animation. Returns false if there is neither `text` nor
    // `icon`.
    static bool showTip(QWidget* anchor, const QString& text, const QIcon& icon = QIcon(), bool arrow = true,
                        int duration = -1, Qt::WindowFlags flags = Qt::Popup, int textAreaWidth = -1,
                        int iconSize = -1, PopupDir direction = PD_ToBottom);

    // Shows the popup at `anchor`, or at the preset anchor if that is null. With innerAnchoring, the popup
    // covers the anchor. With `delayed`, it appears after a moment, like a tool tip. Does nothing immediately
    // after the popup was hidden, so that the click that closed it doesn't open it again.
    virtual void popup(QWidget* anchor, bool centerAlign = false, bool innerAnchoring = false,
                       bool delayed = false);
    void presetPopupAnchor(QWidget* anchor, AnchorAlign align, bool innerAnchoring = false);
    void presetPopupAnchor(QWidget* anchor, bool centerAlign, bool innerAnchoring = false);
    void hidePopup();
    // Makes the next popup() work even immediately after the popup was hidden.
    void invalidateHiddenTimeDetection();
    // Returns whether the popup is being hidden by a press on its shadow.
    bool isHideForBorderPress() const;
    // Moves the popup to its anchor. Call when the anchor has moved without an event.
    void reAnchor();
    void reAnchorWithDelay();

    virtual QString title() const;
    virtual void setTitle(const QString& title);
    void setDefaultText(const QString& text) override;

    PopupDir popupDirection() const;
    // Sets the side. The popup slides by moveDistance in `duration` milliseconds. If moveDistance is 0, it
    // slides by its own width or height.
    void setPopupDirection(PopupDir direction, bool animated = true, int moveDistance = 0, int duration = 0);
    void resetPopupDirection(PopupDir direction);
    AnchorAlign anchorAlign() const;
    // Returns whether the popup uses the opposite side of the anchor if there isn't enough space.
    bool directionAutoRevertable() const;
    void setDirectionAutoRevertable(bool revertable);
    bool arrowDisplay() const;
    void setArrowDisplay(bool display);
    // Returns the icon that replaces the painted arrow. The icon must point down, and is only used if
    // arrowSize() is set.
    QIcon arrowIcon() const;
    void setArrowIcon(const QIcon& icon);
    QSize arrowSize() const;
    void setArrowSize(const QSize& size);
    int anchorSpacing() const;
    void setAnchorSpacing(int spacing);
    // Returns the screen position that replaces the anchor widget. Set KDrawHelper::getInvalidPoint() to use
    // the widget again.
    QPoint customAnchorPos() const;
    void setCustomAnchorPos(const QPoint& position);
    // Returns whether the anchor offset applies even if it moves the popup off the screen.
    bool anchorOffsetFocusMode() const;
    void setAnchorOffsetFocusMode(bool focus);
    bool anchorClickHideMode() const;
    void setAnchorClickHideMode(bool hide);
    bool respondToEscKey() const;
    void setRespondToEscKey(bool respond);
    // Returns whether a tool window hides if the edge of the screen pushes it away from its anchor.
    bool autoHiddenRestrictionMode() const;
    void setAutoHiddenRestrictionMode(bool hide);
    // Returns whether the popup hides after the mouse has left it and the anchor. Only for windows of type
    // Qt::Popup.
    bool hoverOnlyDisplayMode() const;
    bool setHoverOnlyDisplayMode(bool hoverOnly, int hideDelay);
    void resetHoverOnlyDisplayMode(bool hoverOnly);

    bool popupActionEnabled() const;
    void resetPopupActionEnableState(bool enabled);
    bool popupAnimationEnabled() const;
    void setPopupAnimationEnabled(bool enabled);
    int popupAnimationMoveDist() const;
    void setPopupAnimationMoveDist(int distance);
    int popupAnimationDuration() const;
    void setPopupAnimationDuration(int duration);

    // Returns the margins between the panel's edge and its contents.
    QMargins contentsMargins() const;
    void setContentsMargins(const QMargins& margins);
    QSize idealSize() const;

    void setVisible(bool visible) override;

Q_SIGNALS:
    void entered();
    void leaved();
    void hiddenForAnchorClick();

protected:
    virtual QWidget* titleWidget() const;
    virtual QWidget* defaultContentWidget() const;
    virtual void drawArrow(QPainter* painter, const KStyleOptionLiteWidget* option, const QRect& panel) const;
    virtual void adjustArrowColor(QColor& fill, QColor& shadow) const;
    virtual QPoint anchorRectCenter(const QRect& rect) const;
    // Moves the popup to its anchor and returns its position. If calculateOnly is set, only returns the
    // position. mirrorOffset is set while the popup is on the opposite side. `restricted` is set to whether
    // the edge of the screen has changed the position.
    virtual QPoint moveWithAnchor(bool* restricted, bool mirrorOffset, bool force, bool calculateOnly);

    QPoint getAnchorPos() const;
    QPoint getArrowOffset() const;
    bool processScreenRestriction(QPoint& position, const QPoint& anchorPosition, bool force,
                                  bool calculateOnly);
    PopupDir dirByRevertCheck(const QPoint& position, bool* reverted) const;
    void doReAnchor(bool force, bool repaint);
    QRect getAnchorGlobalRect() const;
    QRect getAnchorLocalRect() const;
    // Returns the rectangle of the window that contains the widget, with its frame.
    QRect getRelatedWindowGlobalRect(QWidget* widget) const;
    // Returns the widget's top left corner in screen coordinates, or (0, 0) if `widget` is null.
    QPoint getWidgetGlobalPos(const QWidget* widget) const;
    bool usingArrowIcon() const;

    void delayHideForHoverOnly();
    void assignPopupAnimation();
    void reJudgeContentWidget();
    // Call when title or content have changed.
    void updateContent();
    void updateAllSize();
    void updateMainLayoutContentsMargins();

    QString specificThemeProperty(const QString& name) const override;
    QBoxLayout* createMainLayout(QWidget* parent) override;
    int contentIndexHint() const override;
    void prepareContentAnchor() override;
    void tryAdjustSelfSize() override;
    void doAnchorOffsetChange() override;
    void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    QColor getThemeBackgroundColor(const QString& themeClass) const override;
    QColor getThemeBorderColor(const QString& themeClass) const override;
    QRegion outline() const override;
    bool isReadyShowWithAnchor() const override;
    bool isOpacityInnerManaging() const override;
    QMargins shadowMarginsHint() const override;
    int buttonGroupSpacingHint() const override;
    QSize buttonGroupMaximumSizeHint() const override;
    QPoint buttonGroupPositionHint() const override;
    void ensureDefaultContent() override;

    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    void onThemeMarginsChanged(const QMargins& margins) override;
    void onThemePropertiesRefresh() override;
    void onCloseButtonVisibleChanged() override;
    void onMoveAnimEnd();
    void onDelayHide();
    void onDelayReAnchor();
    virtual void onDelayShow();

private:
    QRect ownAnchorRect() const;
    const QScreen* anchorScreen() const;
    bool isAround(const QPoint& globalPosition) const;
    void fitChangedContent();
    void onMousePress(QMouseEvent* event);
    void onRelatedWindowEvent(const QEvent& event);
    void placeInWindow();
    void turnTo(PopupDir direction);
    bool isArrowDrawn(const QRect& panel) const;
    void drawArrowIcon(QPainter* painter, const KStyleOptionLiteWidget* option, const QRect& panel) const;
    QPoint arrowTarget() const;
    void endBeforeButtons(QWidget* label);

    class Private;
    const std::unique_ptr<Private> d;
};
