/*
 * Ends logging when an object is destroyed, which the slot brings about with a temporary object
 * deleted by the event loop.
 */
#include "runtime/KxLogSaver.h"

#include "runtime/KxLoggerLite.h"

KxLogSaver::~KxLogSaver()
{
    KxLoggerLite::onAboutToQuit();
}

void KxLogSaver::onAboutToQuit()
{
    (new KxLogSaver)->deleteLater();
}

#include "moc_KxLogSaver.cpp"
