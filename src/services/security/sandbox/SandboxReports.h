#pragma once

#include "platform/Export.h"
#include "services/security/sandbox/SandboxInterface.h"
#include "services/telemetry/KDcProbability.h"

#include <QHash>
#include <QMap>

namespace corvane {

// Turns what the sandbox tells into usage events and lines of the log, and answers what it asks. Belongs to
// the thread that takes the messages.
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
    QHash<QString, QString> m_intercepts;  // the stack that was reported last, by target
    QMap<QString, ModuleRecord> m_modules; // by name; those that have gone stay
};

} // namespace corvane
