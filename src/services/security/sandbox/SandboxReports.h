#pragma once

#include "platform/Export.h"
#include "services/security/sandbox/SandboxInterface.h"
#include "services/telemetry/KDcProbability.h"

#include <QHash>
#include <QMap>

namespace corvane {

// Converts the sandbox's messages to usage events and log lines, and answers its questions. Use on the thread
// that receives the messages.
class CORVANE_TEST_EXPORT SandboxReports
{
public:
    using Values = QHash<QString, QString>;
    using Post = std::function<void(const QString& event, const Values& values, KDcProbability probability)>;

    explicit SandboxReports(Post post);

    void handle(SandboxMessage& message);

private:
    struct ModuleRecord
    {
        quint64 begin;
        quint64 end;
        QString signature;
        QString symbolFile;
    };

    void reportIntercept(const SandboxIntercept& message);
    void reportStackCapture(const SandboxStackCapture& message) const;
    void checkFileIntegrity(SandboxFileIntegrity& message) const;
    bool isKnownCode(quint64 address) const;
    void refreshModules();
    void reportModules() const;

    const Post m_post;
    QHash<QString, QString> m_intercepts;  // the stack that was reported last, keyed by target
    QMap<QString, ModuleRecord> m_modules; // keyed by name; unloaded modules are kept
};

} // namespace corvane
