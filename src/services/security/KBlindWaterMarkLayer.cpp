#include "services/security/KBlindWaterMarkLayer.h"

#include "platform/desktop/WindowPlacement.h"

#include <QEvent>
#include <QPainter>

KBlindWaterMarkLayer::KBlindWaterMarkLayer(QWidget* host)
    : QWidget(host)
    , m_host(*host)
    , m_isWindow(platform::canCoverWindows())
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setAttribute(Qt::WA_InputMethodTransparent);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setFocusPolicy(Qt::NoFocus);
    if (m_isWindow) {
        setWindowFlags(Qt::Tool | Qt::FramelessWindowHint | Qt::WindowTransparentForInput |
                       Qt::WindowDoesNotAcceptFocus);
        create();
        platform::leaveWindowList(*windowHandle());
    }
    host->installEventFilter(this);
}

void KBlindWaterMarkLayer::setWaterMark(const QPixmap& waterMark)
{
    m_waterMark = waterMark;
    update();
}

void KBlindWaterMarkLayer::updateVisibility()
{
    const bool isSeen = m_host.isVisible() && !m_host.isMinimized();
    if (isSeen)
        syncPosition();
    setVisible(isSeen);
    if (isSeen)
        raise();
}

void KBlindWaterMarkLayer::syncPosition()
{
    setGeometry(QRect(m_isWindow ? m_host.mapToGlobal(QPoint()) : QPoint(), m_host.size()));
}

bool KBlindWaterMarkLayer::eventFilter(QObject*, QEvent* event)
{
    switch (event->type()) {
    case QEvent::Move:
    case QEvent::Resize:
        syncPosition();
        break;
    case QEvent::Show:
    case QEvent::Hide:
    case QEvent::WindowStateChange:
    // Others of its windows, and widgets that are new in it, come to lie above.
    case QEvent::WindowActivate:
    case QEvent::ChildPolished:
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
