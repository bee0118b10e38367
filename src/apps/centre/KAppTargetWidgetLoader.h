#pragma once

#include "apps/centre/KAppAbstractLoader.h"

#include <QPointer>
#include <QWidget>

// Tells an app's widget to load its own content, and passes on the widget's progress. The widget must have an
// invokable function load() and the signals loadProgress(double) and loadFinished(bool).
class CORVANE_EXPORT KAppTargetWidgetLoader : public KAppAbstractLoader
{
    Q_OBJECT

public:
    KAppTargetWidgetLoader(QObject* parent, QWidget* target);

    void load(bool force, bool localOnly) override;

private:
    const QPointer<QWidget> m_target;
};
