/*
 * Declares the queries that turn a skeleton's name into an outline, a look, title data or a widget
 * size, all virtual with defaults.
 */
#pragma once

#include "platform/Export.h"
#include "ui/composite/waiting/KLumioLoadingWidgetParam.h"
#include "ui/composite/waiting/KLumioWaitingPathBase.h"

class QWidget;

// The interface for skeletons, which are identified by name. This base class has no skeletons.
class CORVANE_EXPORT KLumioWaitingPathsItf : public QObject
{
    Q_OBJECT

public:
    // KLumioWaitingPaths uses these values as indexes into an array of two, so they must remain 0
    // and 1.
    enum CFGType { Skeleton, AdaptiveSize };
    Q_ENUM(CFGType)

    using QObject::QObject;
    ~KLumioWaitingPathsItf() override;

    // KLumioWaitingPaths returns an empty path if the widget is null.
    virtual QPainterPath getWaitingWidgetPath(const QString& name, const QRect& rect, QWidget* widget);
    virtual KLumioPluginLoadTitleInfo getLumioPluginLoadTitleInfo(const QString& name);
    virtual QSize getLumioWidgetAdaptiveSize(const QString& name, const QSize& screen);
    virtual bool containWaitingPath(const QString& name, CFGType type);
    virtual KLumioLoadingWidgetParam getLumioLoadingWidgetParam(const QString& name);
};
