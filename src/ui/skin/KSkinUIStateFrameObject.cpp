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
    // A child of the window, because window systems don't place and stack a separate window in the way that a
    // ring needs.
    m_frame = new NuvoFocusFrame(m_window);
    connect(m_frame, &NuvoFocusFrame::refocusRequested, this, &KSkinUIStateFrameObject::reLocateRequested);
    connect(m_frame, &NuvoFocusFrame::windowReturned, this, [this](const QWidget* widget) {
        // The window may have been activated by a click.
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
