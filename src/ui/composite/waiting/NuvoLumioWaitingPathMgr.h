#pragma once

#include "ui/composite/waiting/KLumioWaitingPathsItf.h"

class KLumioWaitingPaths;

// Where every module registers the files that describe its skeletons, and asks for them. One a process; it
// lives as long as the application object. For the GUI thread.
class CORVANE_EXPORT NuvoLumioWaitingPathMgr : public QObject
{
    Q_OBJECT

public:
    using CFGType = KLumioWaitingPathsItf::CFGType;

    explicit NuvoLumioWaitingPathMgr(QObject* parent);
    ~NuvoLumioWaitingPathMgr() override;
    // Null without an application object.
    static NuvoLumioWaitingPathMgr* instance();

    // As KLumioWaitingPaths describes them.
    virtual void registerSkeletonCfg(const QString& path);
    virtual void registerAdaptiveSizeCfg(const QString& path);
    virtual QPainterPath getWaitingWidgetPath(const QString& name, const QRect& rect, QWidget* widget);
    virtual bool containWaitingPath(const QString& name, CFGType type);
    virtual KLumioLoadingWidgetParam getLumioLoadingWidgetParam(const QString& name);

private:
    KLumioWaitingPaths* const m_paths;
};
