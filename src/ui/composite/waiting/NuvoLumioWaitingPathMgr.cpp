/*
 * Gives access to a single KLumioWaitingPaths object through instance(). Registered paths and
 * loaded entries are therefore shared by all callers of that instance, and each method just
 * forwards to it.
 */
#include "ui/composite/waiting/NuvoLumioWaitingPathMgr.h"

#include "platform/PerApplication.h"
#include "ui/composite/waiting/KLumioWaitingPaths.h"

// The parent relationship makes Qt delete m_paths together with this object, so the destructor has
// nothing to do.
NuvoLumioWaitingPathMgr::NuvoLumioWaitingPathMgr(QObject* parent)
    : QObject(parent)
    , m_paths(new KLumioWaitingPaths(this))
{}

NuvoLumioWaitingPathMgr::~NuvoLumioWaitingPathMgr() = default;

NuvoLumioWaitingPathMgr* NuvoLumioWaitingPathMgr::instance()
{
    return perApplication<NuvoLumioWaitingPathMgr>();
}

// Nothing is read yet, so a wrong path shows only as names that aren't found later.
void NuvoLumioWaitingPathMgr::registerSkeletonCfg(const QString& path)
{
    m_paths->registerSkeletonCfg(path);
}

void NuvoLumioWaitingPathMgr::registerAdaptiveSizeCfg(const QString& path)
{
    m_paths->registerAdaptiveSizeCfg(path);
}

QPainterPath NuvoLumioWaitingPathMgr::getWaitingWidgetPath(const QString& name, const QRect& rect,
                                                           QWidget* widget)
{
    return m_paths->getWaitingWidgetPath(name, rect, widget);
}

bool NuvoLumioWaitingPathMgr::containWaitingPath(const QString& name, CFGType type)
{
    return m_paths->containWaitingPath(name, type);
}

KLumioLoadingWidgetParam NuvoLumioWaitingPathMgr::getLumioLoadingWidgetParam(const QString& name)
{
    return m_paths->getLumioLoadingWidgetParam(name);
}

#include "moc_NuvoLumioWaitingPathMgr.cpp"
