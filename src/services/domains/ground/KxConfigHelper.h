#pragma once

#include "platform/Export.h"
#include "services/domains/ground/KxGroundInfo.h"

#include <QObject>
#include <QSharedPointer>

class KxConfigLoader;

// The ground configuration: a small table of addresses and titles on a server, which the suite's modules find
// by name. The first query starts the download without waiting for it; queries return null until it has
// finished. Owned by the application object. GUI thread only.
class CORVANE_EXPORT KxConfigHelper : public QObject
{
    Q_OBJECT

public:
    // Returns null if there is no application object.
    static KxConfigHelper* instance();

    // Returns whether the product uses the table.
    bool isEnable() const;
    // Returns whether the product uses the table and it contains entries.
    bool isConfig() const;
    void initConfig();
    // Returns an entry of the table, or null if there is no such entry or the table isn't available yet.
    QSharedPointer<KxGroundInfo> queryConfigInfo(const QString& key);
    bool queryConfigInfo(QSharedPointer<KxGroundInfo>& info, const QString& key);

private:
    explicit KxConfigHelper(QObject* parent);

    KxConfigLoader* const m_loader;
};
