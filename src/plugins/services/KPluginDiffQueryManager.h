#pragma once

#include "platform/Export.h"
#include "plugins/instance/KPluginVersion.h"

#include <QObject>
#include <QPointer>
#include <QVariantMap>

#include <memory>

class KPlugin;
class KPluginDiffQueryer;

// Asks the service for patches. Combines the queries of all plug-ins within a few seconds into one request.
// Lives on the GUI thread; queries can be created and started from any thread.
class CORVANE_EXPORT KPluginDiffQueryManager : public QObject
{
    Q_OBJECT

public:
    // Returns null if the product or the user disables patches, and while the program quits.
    static KPluginDiffQueryManager* instance();
    static bool isSwitchOn();
    // Returns n if one of n queries is reported, or 0 if none is.
    static int readDiffQueryProbability();

    // Creates a query, which the manager owns. Returns null while the program quits.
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
