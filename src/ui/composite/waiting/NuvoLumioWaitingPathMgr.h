#pragma once

#include "ui/composite/waiting/KLumioWaitingPathsItf.h"

class KLumioWaitingPaths;

// The registry of the files that describe skeletons, for all modules. There is one per process, which exists
// while the application object does. GUI thread only.
class CORVANE_EXPORT NuvoLumioWaitingPathMgr : public QObject
{
    Q_OBJECT

public:
    using CFGType = KLumioWaitingPathsItf::CFGType;

    explicit NuvoLumioWaitingPathMgr(QObject* parent);
    ~NuvoLumioWaitingPathMgr() override;
    // Returns null if there is no application object.
    static NuvoLumioWaitingPathMgr* instance();

    // See KLumioWaitingPaths::registerSkeletonCfg().
    virtual void registerSkeletonCfg(const QString& path);
    virtual void registerAdaptiveSizeCfg(const QString& path);
    virtual QPainterPath getWaitingWidgetPath(const QString& name, const QRect& rect, QWidget* widget);
    virtual bool containWaitingPath(const QString& name, CFGType type);
    virtual KLumioLoadingWidgetParam getLumioLoadingWidgetParam(const QString& name);

private:
    KLumioWaitingPaths* const m_paths;
};
