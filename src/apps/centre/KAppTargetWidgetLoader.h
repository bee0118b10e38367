#pragma once

#include "apps/centre/KAppAbstractLoader.h"

#include <QPointer>
#include <QWidget>

// Lets an app's widget load its own content. The widget must have an invokable function load() and the
// signals loadProgress(double) and loadFinished(bool).
class CORVANE_EXPORT KAppTargetWidgetLoader : public KAppAbstractLoader
{
    Q_OBJECT

public:
    KAppTargetWidgetLoader(QObject* parent, QWidget* target);

    void load(bool force, bool localOnly) override;

private:
    const QPointer<QWidget> m_target;
};
