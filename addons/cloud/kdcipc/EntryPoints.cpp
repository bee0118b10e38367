/*
 * Gives callers the document centre's functions by name, through one exported lookup over a
 * constant table. The entries forward to the single DocumentCentre and fetch it only when they
 * run, so building the table starts nothing. Asking whether the process is running doesn't create
 * the object either.
 */
#include "DocumentCentre.h"
#include "EntryPoint.h"

#include "services/cloud/AccountRecord.h"
#include "services/cloud/IpcExports.h"

// The functions that the client of the document centre finds by name.

using namespace corvane;

namespace {

DocumentCentre& centre()
{
    return DocumentCentre::instance();
}

// The lambdas capture nothing, so that they convert to the plain function types that the exports
// declare. The cache entries return addresses inside an object that is never deleted, so a caller
// that keeps one sees later updates.
const EntryPoint EntryPoints[] = {
    EntryPoint(kdcipc::instance, []() -> QObject* { return &centre(); }),
    EntryPoint(kdcipc::asyncCall,
               [](const QString& method, const std::string& bytes, QObject* receiver, const QString& member) {
                   return centre().link.callWith(method, bytes, {receiver, member});
               }),
    EntryPoint(kdcipc::zarnAsyncCall,
               [](const QString& method, const QStringList& texts, QObject* receiver, const QString& member) {
                   return centre().link.call(method, texts, {receiver, member});
               }),
    EntryPoint(kdcipc::zarnAsyncCallEx,
               [](const QString& method, const QGenericArgument& argument, QObject* receiver,
                  const QString& member) {
                   return centre().link.callWith(method, argument, {receiver, member});
               }),
    EntryPoint(kdcipc::loginCache, [] { return &centre().login; }),
    EntryPoint(kdcipc::companyCache, [] { return &centre().company; }),
    EntryPoint(kdcipc::checkIsLogined,
               [] { return centre().login.isLogined && !hasSignedOut(centre().login.userId); }),
    EntryPoint(kdcipc::checkIsRunning, [] { return CloudLink::isRunning(); }),
    EntryPoint(kdcipc::startProcess, [](const QString& commandLine) { centre().link.run(commandLine); }),
};

} // namespace

// Returns null for an unknown name. The caller must cast the pointer back to the export's function
// type before calling it.
extern "C" Q_DECL_EXPORT QFunctionPointer GetKdcIpcFuncAddr(const char* name)
{
    return findEntryPoint(EntryPoints, name);
}
