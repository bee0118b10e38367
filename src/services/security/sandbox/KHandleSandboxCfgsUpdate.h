#pragma once

#include <QObject>

namespace corvane {

// Stores the sandbox settings from the remote configuration. Owned by the application object.
class KHandleSandboxCfgsUpdate : public QObject
{
    Q_OBJECT

public:
    static constexpr qint64 SandboxItem = 53978;

    using QObject::QObject;

public Q_SLOTS:
    void onTqlDataChange(qint64 projectId, qint64 item);
};

} // namespace corvane
