/*
 * Starts a timer with its first reference and stops it when the count is back at zero; surplus
 * releases leave it there.
 */
#include "ui/draw/morph/KReferencedTimer.h"

void KReferencedTimer::addReference()
{
    ++m_references;
    // Calling start() on an active QTimer would begin its interval again and delay the next tick.
    if (!isActive())
        start();
}

void KReferencedTimer::releaseReference()
{
    if (m_references > 0)
        --m_references;
    if (m_references == 0)
        stop();
}

#include "moc_KReferencedTimer.cpp"
