#include "services/security/sandbox/SandboxReports.h"

#include "platform/Modules.h"
#include "platform/OperatingSystem.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "services/security/sandbox/SandboxCache.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QFileInfo>

namespace corvane {

namespace {

QString stackText(const QVector<quint64>& addresses)
{
    QString text;
    for (const quint64 address : addresses)
        text += "0x" + QString::number(address, 16) + ',';
    return text;
}

// Adds the target, shortened for the collector that accepts only short values.
void insertTarget(const QString& target, SandboxReports::Values& values)
{
    constexpr int longest = 100;
    const int length = KDcInfoCDetail::isFirebasePlatform() ? longest : std::max(1, target.size());
    values["api_target"] = target.left(length);
    for (int piece = 1; piece * length < target.size(); ++piece)
        values["api_target" + QString::number(piece)] = target.mid(piece * length, length);
}

} // namespace

SandboxReports::SandboxReports(Post post)
    : m_post(std::move(post))
{}

void SandboxReports::handle(SandboxMessage& message)
{
    switch (message.kind) {
    case SandboxMessage::Intercept:
        reportIntercept(static_cast<SandboxIntercept&>(message));
        break;
    case SandboxMessage::BrokerError: {
        const auto& error = static_cast<SandboxBrokerError&>(message);
        m_post("rizuvovu_broker", {{"error_type", error.errorType}, {"error_text", error.errorText}},
               KDcOneUserIn100);
        break;
    }
    case SandboxMessage::StackCapture:
        reportStackCapture(static_cast<SandboxStackCapture&>(message));
        break;
    case SandboxMessage::Process:
        m_post("rizuvovu_process", {{"path", static_cast<SandboxProcess&>(message).path}}, KDcOneUserIn100);
        break;
    case SandboxMessage::FileIntegrity:
        checkFileIntegrity(static_cast<SandboxFileIntegrity&>(message));
        break;
    default:
        break;
    }
}

void SandboxReports::reportIntercept(const SandboxIntercept& message)
{
    KxLoggerLite::writeInfo("rizuvovu",
                            QString("InterceptLog api:%1  target:%2").arg(message.apiName, message.target));
    const QString stack = stackText(message.stack);
    const auto known = m_intercepts.constFind(message.target);
    if (known != m_intercepts.constEnd() && *known == stack)
        return;
    m_intercepts[message.target] = stack;
    Values values{{"api_type", message.apiName}, {"log_version", message.logVersion}, {"api_stack", stack}};
    insertTarget(message.target, values);
    m_post("rizuvovu_intercept", values, KDcOneUserIn100);
    if (std::any_of(message.stack.begin(), message.stack.end(),
                    [this](quint64 address) { return address && !isKnownCode(address); }))
        refreshModules();
}

void SandboxReports::reportStackCapture(const SandboxStackCapture& message) const
{
    m_post("rizuvovu_stackcapture",
           {{"sys_verion", platform::operatingSystem().version},
            {"rtl_stack", stackText(message.systemStack)},
            {"cus_stack", stackText(message.ownStack)}},
           KDcEveryUser);
}

void SandboxReports::checkFileIntegrity(SandboxFileIntegrity& message) const
{
    const bool isIntact = krt::ksafe::KProcess::checkApplicationSafe(message.path);
    m_post("fileintegrity_check", {{"path", message.path}, {"result", isIntact ? "1" : "0"}},
           KDcOneUserIn100);
    message.answer(isIntact);
}

bool SandboxReports::isKnownCode(quint64 address) const
{
    return std::any_of(m_modules.begin(), m_modules.end(), [=](const ModuleRecord& module) {
        return address >= module.begin && address < module.end;
    });
}

void SandboxReports::refreshModules()
{
    static const bool isMoreWanted = readSandboxCache().collectMoreModuleInfo;
    const int before = m_modules.size();
    for (const platform::LoadedModule& module : platform::loadedModules()) {
        const QString name = QFileInfo(module.path).fileName();
        if (m_modules.contains(name))
            continue;
        const bool isIdentified = !module.buildId.isEmpty();
        ModuleRecord record{module.begin, module.end, {}, {}};
        if (isMoreWanted) {
            record.signature =
                isIdentified ? QString::fromLatin1(module.buildId.toHex().toUpper()) : "UNKNOW";
            record.symbolFile = isIdentified ? name : "UNKNOW";
        }
        m_modules.insert(name, record);
    }
    if (m_modules.size() != before)
        reportModules();
}

void SandboxReports::reportModules() const
{
    QString text;
    for (auto module = m_modules.begin(); module != m_modules.end(); ++module) {
        text +=
            module.key() + '(' + QString::number(module->begin, 16) + '-' + QString::number(module->end, 16);
        if (!module->signature.isEmpty() && !module->symbolFile.isEmpty())
            text += '-' + module->signature + '-' + module->symbolFile;
        text += "),";
    }
    m_post("rizuvovu_module", {{"module_text", text}}, KDcOneUserIn100);
}

} // namespace corvane
