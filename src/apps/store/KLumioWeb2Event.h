#pragma once

#include "platform/Export.h"

#include <QEvent>
#include <QVariantMap>

namespace lumio::web2 {

// An event of the host's user interface. Sent to the application object, where event filters can handle it.
class CORVANE_EXPORT KLumioWeb2Event : public QEvent
{
public:
    static constexpr int staticType() { return 2324; }

    explicit KLumioWeb2Event(QEvent::Type type, const QString& name = QString(), const QVariantMap& data = {})
        : QEvent(type)
        , name(name)
        , data(data)
    {}

    QString name;
    QVariantMap data;
};

} // namespace lumio::web2
