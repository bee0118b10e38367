/*
 * Drives a widget by the names of its signals and its load() function, so that it needs no common
 * base class.
 */
#include "apps/centre/KAppTargetWidgetLoader.h"

KAppTargetWidgetLoader::KAppTargetWidgetLoader(QObject* parent, QWidget* target)
    : KAppAbstractLoader(parent)
    , m_target(target)
{
    connect(target, SIGNAL(loadProgress(double)), this, SIGNAL(loadProgress(double)));
    connect(target, SIGNAL(loadFinished(bool)), this, SIGNAL(loadFinished(bool)));
}

void KAppTargetWidgetLoader::load(bool, bool)
{
    // Queued, so the caller returns before loading starts. Both flags are ignored.
    if (m_target)
        QMetaObject::invokeMethod(m_target, "load", Qt::QueuedConnection);
}

#include "moc_KAppTargetWidgetLoader.cpp"
