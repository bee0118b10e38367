#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class IOnlineIconMgr;

// Where the process finds its online icons. The application object owns it, as the icons hold pixmaps and
// connections.
class CORVANE_EXPORT KOnlineIconProxy : public QObject
{
    Q_OBJECT

public:
    // Made on the first call; null without an application object.
    static KOnlineIconProxy* instance();
    ~KOnlineIconProxy() override;

    IOnlineIconMgr& manager() const { return *m_manager; }

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KOnlineIconProxy(QObject* parent);

    const std::unique_ptr<IOnlineIconMgr> m_manager;
};
