#pragma once

#include "platform/Export.h"
#include "services/domains/KxGroundInfo.h"

#include <QObject>
#include <QSharedPointer>

class KxConfigLoader;

// The ground configuration: addresses with titles that the suite's modules look up by name, from a small
// table on a server. The first question has it fetched, and nobody waits for it: answers come once it is
// there. Owned by the application object, on the GUI thread.
class CORVANE_EXPORT KxConfigHelper : public QObject
{
    Q_OBJECT

public:
    // Null without an application object.
    static KxConfigHelper* instance();

    // Whether the product uses the table.
    bool isEnable() const;
    // Whether there is anything in it, too.
    bool isConfig() const;
    void initConfig();
    // Null for what isn't known, or not yet.
    QSharedPointer<KxGroundInfo> queryConfigInfo(const QString& key);
    bool queryConfigInfo(QSharedPointer<KxGroundInfo>& info, const QString& key);

private:
    explicit KxConfigHelper(QObject* parent);

    KxConfigLoader* const m_loader;
};
