#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class IOnlineIconMgr;

// Gives access to the process's online icons. Owned by the application object, because icons use pixmaps and
// connections.
class CORVANE_EXPORT KOnlineIconProxy : public QObject
{
    Q_OBJECT

public:
    // Returns the only instance, which the first call creates, or null if there is no application object.
    static KOnlineIconProxy* instance();
    ~KOnlineIconProxy() override;

    IOnlineIconMgr& manager() const { return *m_manager; }

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KOnlineIconProxy(QObject* parent);

    const std::unique_ptr<IOnlineIconMgr> m_manager;
};
