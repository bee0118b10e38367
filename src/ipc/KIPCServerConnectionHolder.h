/*
 * Holds a shared reference to a connection. Setting another one or null releases it, which may
 * delete the connection on the calling thread.
 */
#pragma once

#include "platform/Export.h"

#include <memory>

class KIPCServerConnection;

// Keeps a connection alive while this object exists.
class CORVANE_EXPORT KIPCServerConnectionHolder
{
public:
    KIPCServerConnectionHolder() = default;
    virtual ~KIPCServerConnectionHolder();

    void setConnection(const std::shared_ptr<KIPCServerConnection>& connection) { m_connection = connection; }

private:
    std::shared_ptr<KIPCServerConnection> m_connection;
};
