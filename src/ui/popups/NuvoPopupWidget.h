#pragma once

#include "ui/popups/NuvoWidgetContainerWindow.h"

// A bubble beside an anchor: a widget, or a place on the screen. It can have a title, a close button and an
// arrow that points at the anchor, follows the anchor, and turns to the other side where it has no room. One
// popup is meant to be shown many times.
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
    // The side of the anchor on which the popup lies. PD_Null covers the anchor and has no arrow.
    enum PopupDir { PD_Null, PD_ToLeft, PD_ToRight, PD_ToTop, PD_ToBottom };
    Q_ENUM(PopupDir)
    // How the panel lines up with the anchor along that side.
    enum AnchorAlign { A_HeadingAlign, A_CenterAlign, A_TailingAlign };
    Q_ENUM(AnchorAlign)

    explicit NuvoPopupWidget(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::Popup);
    ~NuvoPopupWidget() override;

    // Shows a popup that deletes itself when it is closed. False where there is nothing to show. A duration
    // of -1 is the usual one of its appearance, 0 means none.
    static bool showTip(QWidget* anchor, const QString& text, const QIcon& icon = QIcon(), bool arrow = true,
                        int duration = -1, Qt::WindowFlags flags = Qt::Popup, int textAreaWidth = -1,
                        int iconSize = -1, PopupDir direction = PD_ToBottom);

    // Shows the popup at the anchor, or without one at the anchor that was preset; delayed like a tool tip if
    // that is wanted. A click that has just closed the popup doesn't open it again. Inside the anchor means
    // that the panel covers it, from the edge at which it would lie otherwise.
    virtual void popup(QWidget* anchor, bool centerAlign = false, bool innerAnchoring = false,
                       bool delayed = false);
    void presetPopupAnchor(QWidget* anchor, AnchorAlign align, bool innerAnchoring = false);
    void presetPopupAnchor(QWidget* anchor, bool centerAlign, bool innerAnchoring = false);
    void hidePopup();
    // The next popup() shows in any case.
    void invalidateHiddenTimeDetection();
    // While a press on the shadow hides the popup.
    bool isHideForBorderPress() const;
    // After the anchor has moved in a way that the popup doesn't notice.
    void reAnchor();
    void reAnchorWithDelay();

    virtual QString title() const;
    virtual void setTitle(const QString& title);
    void setDefaultText(const QString& text) override;

    PopupDir popupDirection() const;
    // A distance of 0 slides the popup by its own extent.
    void setPopupDirection(PopupDir direction, bool animated = true, int moveDistance = 0, int duration = 0);
    void resetPopupDirection(PopupDir direction);
    AnchorAlign anchorAlign() const;
    // Whether it may turn to the other side of the anchor.
    bool directionAutoRevertable() const;
    void setDirectionAutoRevertable(bool revertable);
    bool arrowDisplay() const;
    void setArrowDisplay(bool display);
    // An icon that points down, in place of the painted arrow; it takes a size too.
    QIcon arrowIcon() const;
    void setArrowIcon(const QIcon& icon);
    QSize arrowSize() const;
    void setArrowSize(const QSize& size);
    int anchorSpacing() const;
    void setAnchorSpacing(int spacing);
    // A place on the screen instead of a widget; KDrawHelper::getInvalidPoint() returns to the widget.
    QPoint customAnchorPos() const;
    void setCustomAnchorPos(const QPoint& position);
    // The anchor offset is a point that the popup follows, also off the screen.
    bool anchorOffsetFocusMode() const;
    void setAnchorOffsetFocusMode(bool focus);
    bool anchorClickHideMode() const;
    void setAnchorClickHideMode(bool hide);
    bool respondToEscKey() const;
    void setRespondToEscKey(bool respond);
    // A tool window hides when the edge of the screen pushes it off its anchor.
    bool autoHiddenRestrictionMode() const;
    void setAutoHiddenRestrictionMode(bool hide);
    // A Qt::Popup hides some time after the mouse has left it and the anchor. False for other windows.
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

    // Between the panel's edge and its contents.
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
    // The place beside the anchor, where the popup goes unless it is only calculated. The offset counts the
    // other way round while the popup is on the other side.
    virtual QPoint moveWithAnchor(bool* restricted, bool mirrorOffset, bool force, bool calculateOnly);

    QPoint getAnchorPos() const;
    QPoint getArrowOffset() const;
    bool processScreenRestriction(QPoint& position, const QPoint& anchorPosition, bool force,
                                  bool calculateOnly);
    PopupDir dirByRevertCheck(const QPoint& position, bool* reverted) const;
    void doReAnchor(bool force, bool repaint);
    QRect getAnchorGlobalRect() const;
    QRect getAnchorLocalRect() const;
    // Of the window around the widget, with its frame.
    QRect getRelatedWindowGlobalRect(QWidget* widget) const;
    // The top left corner on the screen; null without a widget.
    QPoint getWidgetGlobalPos(const QWidget* widget) const;
    bool usingArrowIcon() const;

    void delayHideForHoverOnly();
    void assignPopupAnimation();
    void reJudgeContentWidget();
    // After a change of the title or the content.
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
