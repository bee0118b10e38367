#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>

class QLibrary;
namespace cloudadapter {
class IKCloudAdapter;
}

// Gives access to other providers' cloud drives through an add-on, which the constructor loads. Owned by its
// creator.
class CORVANE_EXPORT KCloudAdapterProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCloudAdapterProxy(QObject* parent = nullptr);
    ~KCloudAdapterProxy() override;

    // Returns the add-on's object, which can change between calls, or null if there is none.
    cloudadapter::IKCloudAdapter* callHandler() const;

private:
    QSharedPointer<QLibrary> m_library;
    cloudadapter::IKCloudAdapter* (*m_getHandler)() = nullptr;
};
