#include "ui/skin/KSkinUIStateFrameObject.h"

#include "ui/controls/NuvoFocusFrame.h"
#include "ui/draw/Scaling.h"
#include "ui/skin/KSkinUIControlMgr.h"

KSkinUIStateFrameObject::KSkinUIStateFrameObject(QWidget* window)
    : QObject(window)
    , m_window(window)
{}

KSkinUIStateFrameObject::~KSkinUIStateFrameObject() = default;

NuvoFocusFrame* KSkinUIStateFrameObject::ensureFrame()
{
    if (m_frame || !m_window)
        return m_frame;
    // Part of the window: window systems neither place nor stack a window of its own as a ring needs it.
    m_frame = new NuvoFocusFrame(m_window);
    connect(m_frame, &NuvoFocusFrame::refocusRequested, this, &KSkinUIStateFrameObject::reLocateRequested);
    connect(m_frame, &NuvoFocusFrame::windowReturned, this, [this](const QWidget* widget) {
        // A click may have brought the window back.
        const KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
        if (!controls || controls->isKeyboardInUse())
            Q_EMIT reLocateRequested(widget);
    });
    m_frame->setFadeAnimationDuration(0);
    m_frame->setBorderRadiusFactor(0.1);
    m_frame->setShrinkingGapFactor(0.1);
    m_frame->setBlurRadius(int(Scaling::dpiScaled(8)));
    return m_frame;
}

NuvoFocusFrame* KSkinUIStateFrameObject::frame() const
{
    return m_frame;
}

bool KSkinUIStateFrameObject::isAvailable() const
{
    return !m_window || (m_window->isVisible() && m_window->isEnabled() && m_window->isActiveWindow());
}

#include "moc_KSkinUIStateFrameObject.cpp"
