#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPluginVersion.h"

#include <QObject>
#include <QPointer>
#include <QVariantMap>

#include <memory>

class KPlugin;
class KPluginDiffQueryer;

// Asks the service for patches, for all plug-ins that want one within a few seconds in one question. It lives
// on the GUI thread; questions may be made and started from any thread.
class CORVANE_EXPORT KPluginDiffQueryManager : public QObject
{
    Q_OBJECT

public:
    // Null when the product or the user doesn't want it, and once the program quits.
    static KPluginDiffQueryManager* instance();
    static bool isSwitchOn();
    // One in so many questions is reported; 0: none.
    static int readDiffQueryProbability();

    // Null when the program quits. The manager owns it.
    KPluginDiffQueryer* newQuery(const KPlugin* plugin);
    void start(KPluginDiffQueryer* query);
    void stopAll();

private:
    explicit KPluginDiffQueryManager(QObject* parent);
    ~KPluginDiffQueryManager() override;
    void packAndSend();
    void answer(const QList<QPointer<KPluginDiffQueryer>>& batch, const QByteArray& reply);

    struct Private;
    const std::unique_ptr<Private> d;
};
