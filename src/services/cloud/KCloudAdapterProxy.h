#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>

class QLibrary;
namespace cloudadapter {
class IKCloudAdapter;
}

// Other makers' cloud drives, through the add-on that knows them; loaded when this is made. Whoever makes it
// owns it.
class CORVANE_EXPORT KCloudAdapterProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCloudAdapterProxy(QObject* parent = nullptr);
    ~KCloudAdapterProxy() override;

    // Asks the add-on anew each time. Null where there is none.
    cloudadapter::IKCloudAdapter* callHandler() const;

private:
    QSharedPointer<QLibrary> m_library;
    cloudadapter::IKCloudAdapter* (*m_getHandler)() = nullptr;
};
