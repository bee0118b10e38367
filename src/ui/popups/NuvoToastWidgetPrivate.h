#pragma once

#include "core/kuiutil.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/Motion.h"
#include "ui/popups/NuvoToastWidget.h"

#include <QBoxLayout>
#include <QPointer>
#include <QTimer>

// Moves the focus to the toast's button when Tab is first pressed while the toast is visible.
class NuvoToastWidget::WayIn : public QObject
{
public:
    explicit WayIn(NuvoToastWidget* toast);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    NuvoToastWidget* const m_toast;
    bool m_isUsed = false;
};

// Private members of NuvoToastWidget, shared by its source files.
class NuvoToastWidget::Private
{
public:
    kuiutil::Flag opacityManaging;
    QTimer stayTimer;
    QTimer closeTimer;
    QPropertyAnimation opacityAnimation;
    QPropertyAnimation moveAnimation;
    Qt::Alignment alignment = Qt::AlignCenter;
    int showUpDuration = 1000;
    int stayDuration = 3000;
    int stayDurationWithCloseButton = 5000;
    int showOffDuration = 1000;
    bool hasOwnDurations = false; // whether durations for appearing and fading away were set
    bool isAnchorPreset = false;
    bool hidesItself = true;
    bool closesWithAnchor = false;
    bool staysUnderMouse = false;
    bool followsAnchor = true;
    QPointer<QWidget> operation; // the button or the link
    QPointer<QWidget> focusBefore;
    std::unique_ptr<WayIn> wayIn;
    QMargins themeMargins = Scaling::dpiScaledMargins(16, 8, 16, 8);
    QSize themeIconSize; // the size that the theme has set last
    QPoint fadeMoveOffset = Scaling::dpiScaledPoint(0, 60);
    MessageType messageType = MessageType_None;
    OpButtonType operationType = OpButtonType_PushButton;
    FadeType fadeType = FadeType_Linear;
};
