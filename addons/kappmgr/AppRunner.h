/*
 * Declares the runner of apps, which knows no catalogue or manager: it gets a function that turns
 * an app's ID into its object.
 */
#pragma once

#include "plugins/apps/KAppRunner.h"

#include <functional>

class KAppObj;

class AppRunner : public KAppRunner
{
    Q_OBJECT

public:
    AppRunner(std::function<KAppObj*(const QString&)> findApp, QObject* parent);

    bool runApp(const QString& appId, const std::shared_ptr<KAppContext>& context,
                const std::shared_ptr<AppMgr::RunFinished>& finished, int mode) override;

private:
    const std::function<KAppObj*(const QString&)> m_findApp;
};
