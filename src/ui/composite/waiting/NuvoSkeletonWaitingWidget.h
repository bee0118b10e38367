#pragma once

#include "ui/composite/waiting/NuvoSkeletonWaitingWidgetBase.h"

// A skeleton that a module has registered with NuvoLumioWaitingPathMgr. Without a name, it looks like a list
// below a heading.
class CORVANE_EXPORT NuvoSkeletonWaitingWidget : public NuvoSkeletonWaitingWidgetBase
{
    Q_OBJECT

public:
    explicit NuvoSkeletonWaitingWidget(QWidget* parent, const QString& name = QString());
    ~NuvoSkeletonWaitingWidget() override;

protected:
    void setupSkeletonShape() override;
};
