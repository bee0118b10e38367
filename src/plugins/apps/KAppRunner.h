#pragma once

#include "platform/Export.h"
#include "plugins/apps/AppTypes.h"

#include <QObject>

#include <memory>

class KAppContext;

// Starts apps by their ID. Implemented and owned by the app manager's add-on.
class CORVANE_EXPORT KAppRunner : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // Returns whether the app exists and is being started. Calls `finished`, unless it is null, with the
    // result. `mode` must be 0.
    virtual bool runApp(const QString& appId, const std::shared_ptr<KAppContext>& context,
                        const std::shared_ptr<AppMgr::RunFinished>& finished, int mode) = 0;
};
