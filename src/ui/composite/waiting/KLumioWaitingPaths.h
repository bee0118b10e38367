#pragma once

#include "ui/composite/waiting/KLumioWaitingPathsItf.h"

#include <memory>

class KLumioWaitingPathDirector;

// The skeletons that two XML files describe, one entry for each kind of page. A file is read when a name is
// asked for that isn't known yet. Where a widget shows a skeleton until a plug-in's page is there, this
// reports how long that took.
class CORVANE_EXPORT KLumioWaitingPaths : public KLumioWaitingPathsItf
{
    Q_OBJECT

public:
    explicit KLumioWaitingPaths(QObject* parent = nullptr);
    ~KLumioWaitingPaths() override;

    // A later file takes the place of an earlier one, whose names stay if it has been read.
    Q_INVOKABLE void registerSkeletonCfg(const QString& path);
    Q_INVOKABLE void registerAdaptiveSizeCfg(const QString& path);

    // Both files may use the same name; its entry of the given kind comes first.
    bool containWaitingPath(const QString& name, CFGType type) override;
    // From now until the widget is hidden its waiting time is measured.
    QPainterPath getWaitingWidgetPath(const QString& name, const QRect& rect, QWidget* widget) override;
    KLumioLoadingWidgetParam getLumioLoadingWidgetParam(const QString& name) override;
    KLumioPluginLoadTitleInfo getLumioPluginLoadTitleInfo(const QString& name) override;
    // Invalid when the name has no size for such a screen.
    QSize getLumioWidgetAdaptiveSize(const QString& name, const QSize& screen) override;

    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    virtual void sendPluginLoadInfo(const QString& time, const QString& name, bool success);
    virtual void _setupXml(const QString& path, CFGType type);

private:
    QSharedPointer<KLumioWaitingPathDirector> find(const QString& name, CFGType type);

    class Private;
    const std::unique_ptr<Private> d;
};
