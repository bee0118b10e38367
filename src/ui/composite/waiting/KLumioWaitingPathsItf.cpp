/*
 * Gives each query a neutral answer, so that a subclass needs to override only what it supports.
 */
#include "ui/composite/waiting/KLumioWaitingPathsItf.h"

KLumioWaitingPathsItf::~KLumioWaitingPathsItf() = default;

QPainterPath KLumioWaitingPathsItf::getWaitingWidgetPath(const QString&, const QRect&, QWidget*)
{
    return {};
}

KLumioPluginLoadTitleInfo KLumioWaitingPathsItf::getLumioPluginLoadTitleInfo(const QString&)
{
    return {};
}

// The result is an invalid QSize, which callers can tell from a real size of 0 by 0.
QSize KLumioWaitingPathsItf::getLumioWidgetAdaptiveSize(const QString&, const QSize&)
{
    return {};
}

bool KLumioWaitingPathsItf::containWaitingPath(const QString&, CFGType)
{
    return false;
}

KLumioLoadingWidgetParam KLumioWaitingPathsItf::getLumioLoadingWidgetParam(const QString&)
{
    return {};
}

#include "moc_KLumioWaitingPathsItf.cpp"
