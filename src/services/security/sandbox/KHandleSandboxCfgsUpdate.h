#pragma once

#include <QObject>

namespace corvane {

// Keeps what the remote configuration says of the sandbox. The application object owns it.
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
