#pragma once

#include "platform/Export.h"
#include "plugins/apps/AppTypes.h"

#include <QObject>

#include <memory>

class KAppContext;

// Starts apps by their id. The app manager's add-on implements and keeps it.
class CORVANE_EXPORT KAppRunner : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // Whether there is such an app and it is being started. The function, if any, hears the outcome. No mode
    // but 0 is known.
    virtual bool runApp(const QString& appId, const std::shared_ptr<KAppContext>& context,
                        const std::shared_ptr<AppMgr::RunFinished>& finished, int mode) = 0;
};
