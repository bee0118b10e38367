/*
 * Gives callers the cloud service's functions by name, through one exported lookup over a constant
 * table. Most entries forward to the single ProgramSide: calls go to its link, records are
 * returned as pointers to its fields, and status requests go to its StatusManager. Command lines
 * are divided between the link and the suite's background program.
 */
#include "EntryPoint.h"
#include "ProgramSide.h"

#include "platform/CommandLine.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/IpcExports.h"
#include "services/cloud/messages/CommandAddress.h"
#include "services/domains/ServiceDomains.h"

#include <QUrl>

// The functions that the client of the cloud service finds by name.

using namespace corvane;

namespace {

// Creates the object if there is none, also after zarnipc::free. The new object has no reported
// state and doesn't follow the account until zarnipc::initAccount is called again.
ProgramSide& side()
{
    return ProgramSide::instance();
}

// Without the account add-on's object, no sign-in is due.
bool isSignInDue()
{
    kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    return sdk && sdk->isNeedAutoLogin();
}

// Keeps only the host of the service's URL, without scheme, port and path. The result is empty if
// the URL can't be parsed.
QString hostOf(const QString& service)
{
    return QUrl(domainUrl(service)).host();
}

// Runs a program's command line. A line without an address is for the suite's background program, whose
// folder only the programs know.
void run(const QString& commandLine)
{
    // An empty line belongs here too: it asks the link only to have the process running.
    if (commandLine.isEmpty() || CommandAddress::isAddress(commandLine)) {
        side().link().run(commandLine);
        return;
    }
    const QString program = krt::dirs::backgroundHostExePath();
    // If the folder is unknown, the start isn't attempted, and the same warning covers both
    // failures. The caller isn't told, because the export returns nothing.
    if (program.isEmpty() ||
        !krt::ksafe::KProcess::StartDetach(program, platform::splitCommandLine(commandLine)))
        KxLoggerLite::writeWarning("cloud service", "the background program can't be started");
}

// Pointers to records point into the ProgramSide, so they end with zarnipc::free and must be
// fetched again. The login cache is null until the service has reported, while the other records
// are returned even when still empty. zarnipc::checkAutoLogin looks only at the account add-on,
// whereas zarnipc::isNeedAutoLogin is also false when somebody is signed in already.
const EntryPoint EntryPoints[] = {
    EntryPoint(zarnipc::init, [](bool) { side(); }),
    EntryPoint(zarnipc::initAccount,
               [] {
                   // The result says only that following has begun, not that the process is
                   // running.
                   side().followAccount();
                   return true;
               }),
    EntryPoint(zarnipc::free, [] { ProgramSide::release(); }),
    EntryPoint(zarnipc::eventObject, []() -> QObject* { return &side().events(); }),
    EntryPoint(zarnipc::asyncCall,
               [](const QString& method, const QStringList& texts, QObject* receiver, const QString& member) {
                   return side().link().call(method, texts, {receiver, member});
               }),
    EntryPoint(zarnipc::asyncCallEx,
               [](const QString& method, const QGenericArgument& argument, QObject* receiver,
                  const QString& member) {
                   return side().link().callWith(method, argument, {receiver, member});
               }),
    EntryPoint(zarnipc::cancelCall, [](const QString& callId) { return side().link().cancel(callId); }),
    EntryPoint(zarnipc::checkAutoLogin, isSignInDue),
    EntryPoint(zarnipc::checkLogined, [] { return side().isLogined(); }),
    EntryPoint(zarnipc::checkRunning, [] { return CloudLink::isRunning(); }),
    EntryPoint(zarnipc::isNeedAutoLogin, [] { return !side().isLogined() && isSignInDue(); }),
    EntryPoint(zarnipc::loginCache, [] { return side().hasState ? &side().login : nullptr; }),
    EntryPoint(zarnipc::lastLoginCache, [] { return &side().lastLogin; }),
    EntryPoint(zarnipc::companyCache, [] { return &side().company; }),
    EntryPoint(zarnipc::responseLoginInfo, [] { return &side().loginInfo; }),
    EntryPoint(zarnipc::coopHostName, [] { return hostOf("docteamrest"); }),
    EntryPoint(zarnipc::coopLoginHostName, [] { return hostOf("account"); }),
    // Never waits for the process, whatever the flag is.
    EntryPoint(zarnipc::startProcess, [](const QString& commandLine, bool) { run(commandLine); }),
    EntryPoint(zarnipc::updateLoginStatus, [] { side().link().askForState(); }),
    EntryPoint(zarnipc::statusMgrInit, [](QObject*) { return true; }),
    EntryPoint(zarnipc::statusMgr, []() -> QObject* { return &side().status(); }),
    EntryPoint(zarnipc::requestStatusInfo,
               [](const QString& name, const QPointer<QObject>& receiver, const QString& member, int,
                  const QVariantMap&) { return side().status().request(name, receiver, member); }),
};

} // namespace

// Returns null for an unknown name, so callers must check before they cast the pointer and call
// it.
extern "C" Q_DECL_EXPORT QFunctionPointer getZarnIpcFunc(const char* name)
{
    return findEntryPoint(EntryPoints, name);
}
