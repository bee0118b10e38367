/*
 * Follows the focus of the application for a window's focus ring, remembers the current and the
 * previous widget, and tells their theme supports when the focus border changes.
 */
#include "ui/skin/KSkinUIFocusFrameObject.h"

#include "ui/skin/NuvoThemeSupports.h"

#include <QApplication>

namespace {

void tellFocusBorderState(const QWidget* widget, bool on)
{
    if (auto* const supports = NuvoThemeSupports::of(widget))
        Q_EMIT supports->focusBorderStateChanged(on);
}

} // namespace

// Starts with the present focus, because the signal only reports later changes.
KSkinUIFocusFrameObject::KSkinUIFocusFrameObject(QWidget* window)
    : KSkinUIStateFrameObject(window)
    , m_currentFocus(QApplication::focusWidget())
{
    if (qApp)
        connect(qApp, &QApplication::focusChanged, this, &KSkinUIFocusFrameObject::onAppFocusChanged);
}

KSkinUIFocusFrameObject::~KSkinUIFocusFrameObject() = default;

QWidget* KSkinUIFocusFrameObject::focusWidget() const
{
    return m_currentFocus;
}

QWidget* KSkinUIFocusFrameObject::previousFocusWidget() const
{
    return m_previousFocus;
}

// Without a current focus the answer is false, whatever was recorded.
bool KSkinUIFocusFrameObject::isPreviousFocusShown() const
{
    return m_currentFocus && m_isPreviousFocusShown;
}

void KSkinUIFocusFrameObject::notifyFocusBorderState(bool on)
{
    tellFocusBorderState(m_currentFocus, on);
}

void KSkinUIFocusFrameObject::onAppFocusChanged(QWidget* old, QWidget* now)
{
    m_previousFocus = old;
    m_currentFocus = now;
    if (!old)
        return;
    tellFocusBorderState(old, false);
    // Recorded at the moment of the change, because the old widget may be hidden, disabled or gone
    // by the time someone asks.
    m_isPreviousFocusShown = old->isVisible() && old->isEnabled() && !old->rect().isEmpty();
}

#include "moc_KSkinUIFocusFrameObject.cpp"
