#pragma once

#include "ui/composite/waiting/KLumioWaitingPathsItf.h"

#include <memory>

class KLumioWaitingPathDirector;

// The skeletons that are described in two XML files, with an entry for each type of page. A file is read when
// an unknown name is requested. If a widget shows a skeleton while a plug-in loads, this class reports how
// long that took.
class CORVANE_EXPORT KLumioWaitingPaths : public KLumioWaitingPathsItf
{
    Q_OBJECT

public:
    explicit KLumioWaitingPaths(QObject* parent = nullptr);
    ~KLumioWaitingPaths() override;

    // Sets the file that describes the skeletons. Entries that were read from an earlier file remain.
    Q_INVOKABLE void registerSkeletonCfg(const QString& path);
    Q_INVOKABLE void registerAdaptiveSizeCfg(const QString& path);

    // Returns whether the name exists. If both files contain it, the entry of the given type has priority.
    bool containWaitingPath(const QString& name, CFGType type) override;
    // Returns the outline, and measures the waiting time until the widget is hidden.
    QPainterPath getWaitingWidgetPath(const QString& name, const QRect& rect, QWidget* widget) override;
    KLumioLoadingWidgetParam getLumioLoadingWidgetParam(const QString& name) override;
    KLumioPluginLoadTitleInfo getLumioPluginLoadTitleInfo(const QString& name) override;
    // Returns the widget's size for a screen of the given size, or an invalid one if the entry has none.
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
