#pragma once

#include "services/security/IKDigitalAssetsManager.h"

#include <QHash>

namespace kdam {

// The library's implementation of IKWebPluginsManager. Stores the web objects that wait for their security
// labels.
class KWebPluginsManager final : public IKWebPluginsManager
{
public:
    void setSecurityLabel(const QVariantMap& params, const QPointer<QObject>& webObject) override;
    QPointer<QObject> takeWebObject(const QString& uuid) override;

private:
    QString registerWebObject(const QPointer<QObject>& webObject);

    QHash<QString, QPointer<QObject>> m_webObjects;
};

} // namespace kdam
