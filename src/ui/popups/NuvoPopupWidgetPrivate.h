#pragma once

#include "core/kuiutil.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/Motion.h"
#include "ui/popups/NuvoPopupWidget.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QBoxLayout>
#include <QElapsedTimer>
#include <QTimer>

// The width of the painted arrow in design pixels.
constexpr int PopupArrowWidth = 14;
constexpr int PopupArrowHeight = 8;

// Private members of NuvoPopupWidget, shared by its source files.
class NuvoPopupWidget::Private
{
public:
    explicit Private(NuvoPopupWidget* popup)
        : q(popup)
    {}

    bool isHorizontal() const { return direction == PD_ToLeft || direction == PD_ToRight; }
    bool hasCustomAnchor() const { return customAnchor != KDrawHelper::getInvalidPoint(); }

    QPoint toGlobal(const QPoint& position) const
    {
        return q->isWindow() ? position : q->parentWidget()->mapToGlobal(position);
    }
    QPoint fromGlobal(const QPoint& position) const
    {
        return q->isWindow() ? position : q->parentWidget()->mapFromGlobal(position);
    }

    void watchAnchor();
    void unwatchAnchor();
    // Returns the margins inside the panel plus those for the shadow.
    QMargins layoutMargins() const { return contentsMargins + q->shadowMarginsHint(); }

    NuvoPopupWidget* const q;
    kuiutil::Flag popupCalled;
    kuiutil::Flag opacityAnimating;
    QElapsedTimer sinceHiding;
    QTimer hideTimer;
    QTimer showTimer;
    QPropertyAnimation moveAnimation;
    QPropertyAnimation opacityAnimation;
    PopupDir direction = PD_Null;
    PopupDir presetDirection = PD_Null;
    AnchorAlign align = A_HeadingAlign;
    QMargins contentsMargins = Scaling::dpiScaledMargins(8, 8, 8, 8);
    QPoint customAnchor = KDrawHelper::getInvalidPoint();
    QPointer<QWidget> watchedParent;
    int hoverHideDelay = 200;
    int animationDuration = 300;
    int animationDistance = 0;
    QSize fittedSize;    // which the content has determined last
    QRect anchoredPlace; // to which the anchor has moved the popup last
    int anchorSpacing = scaled(4);
    bool isAnimated = false;
    bool isPopupEnabled = true;
    bool isInnerAnchored = false;
    bool isOffsetFocused = false;
    bool hidesOnAnchorClick = false;
    bool isRevertable = false;
    bool hasArrow = false;
    bool isArrowVisible = false;
    bool isHoverOnly = false;
    bool hidesOffAnchor = false;
    bool reanchorsAfterMove = false;
    bool isAnchorPreset = false;
    bool isBorderPressed = false;
    bool hasOwnMargins = false;
    bool respondsToEscape = false;
    bool isEscapePressed = false;   // whether Escape was pressed in the popup, not in a list that it closed
    bool isShowingAtAnchor = false; // whether popup() has found an anchor, which may be deleted since
    QPointer<NuvoLabel> title;
    bool hasTitleRow = false;
    QIcon arrowIcon;
    QSize arrowSize;
};
