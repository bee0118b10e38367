#include "services/security/KBlindWaterMarkLayer.h"

#include "platform/desktop/WindowPlacement.h"
#include "ui/windows/ShadowWindow.h"

#include <QEvent>
#include <QPainter>

KBlindWaterMarkLayer::KBlindWaterMarkLayer(QWidget* host)
    : QWidget(host)
    , m_host(*host)
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setAttribute(Qt::WA_InputMethodTransparent);
    setFocusPolicy(Qt::NoFocus);
    if (!platform::canCoverWindows()) {
        host->installEventFilter(this);
        for (QObject* const sibling : host->children())
            sibling->installEventFilter(this);
        return;
    }
    initShadowWindow(this);
    setWindowFlag(Qt::WindowTransparentForInput);
    const auto follow = [this](HostFollower::Change change) {
        if (change == HostFollower::Moved)
            syncPosition();
        else if (change == HostFollower::Activated)
            m_follower->followSoon(); // other windows of the host may now be above this one
        else if (change != HostFollower::Deactivated)
            updateVisibility();
    };
    m_follower = std::make_unique<HostFollower>(this, HostFollower::AboveHost, follow);
    m_follower->setHost(host);
    m_follower->setMouseRegion(QRegion());
}

KBlindWaterMarkLayer::~KBlindWaterMarkLayer() = default;

void KBlindWaterMarkLayer::setWaterMark(const QPixmap& waterMark)
{
    m_waterMark = waterMark;
    update();
}

void KBlindWaterMarkLayer::updateVisibility()
{
    const bool isSeen = m_host.isVisible() && !m_host.isMinimized() &&
                        (!m_follower || isVisible() || m_follower->prepareToShow(false));
    if (isSeen)
        syncPosition();
    setVisible(isSeen);
    // A window would otherwise cover those of other programs that the user has put in front.
    if (isSeen && (!m_follower || m_host.isActiveWindow()))
        raise();
}

void KBlindWaterMarkLayer::syncPosition()
{
    setGeometry(m_follower ? m_follower->hostGeometry() : m_host.rect());
}

bool KBlindWaterMarkLayer::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != &m_host) {
        // Only the widget that was raised gets this event.
        if (event->type() == QEvent::ZOrderChange && isVisible())
            raise();
        return false;
    }
    switch (event->type()) {
    case QEvent::ChildAdded:
        static_cast<QChildEvent*>(event)->child()->installEventFilter(this);
        break;
    case QEvent::Resize:
        syncPosition();
        break;
    case QEvent::Show:
    case QEvent::WindowStateChange: // Qt can leave out Show when a minimised window is restored
    case QEvent::ChildPolished:     // new widgets of the host are above this one
        QMetaObject::invokeMethod(this, &KBlindWaterMarkLayer::updateVisibility, Qt::QueuedConnection);
        break;
    default:
        break;
    }
    return false;
}

void KBlindWaterMarkLayer::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.drawTiledPixmap(rect(), m_waterMark);
}

#include "moc_KBlindWaterMarkLayer.cpp"
