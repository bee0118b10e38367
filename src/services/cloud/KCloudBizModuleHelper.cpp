#include "services/cloud/KCloudBizModuleHelper.h"

#include "core/KLibraries.h"
#include "services/cloud/IpcExports.h"

#include <QLibrary>

namespace {

QFunctionPointer moduleFunction(const char* name)
{
    static const QSharedPointer<QLibrary> module = KLibraries::hold("kcloudbizmodule");
    return module ? module->resolve(name) : nullptr;
}

template<typename Signature>
using Export = corvane::IpcExport<moduleFunction, Signature>;

} // namespace

QString KCloudBizModuleHelper::uploadLocalFile(const QString& first, const QString& second, QObject* receiver,
                                               const QString& fourth, const QString& fifth)
{
    constexpr Export<QString(const QString&, const QString&, QObject*, const QString&, const QString&)>
        upload{"UploadLocalFile"};
    return upload(first, second, receiver, fourth, fifth);
}

QString KCloudBizModuleHelper::shareFileMakeLinks(const QString& first, QObject* receiver,
                                                  const QString& member, bool fourth, QString fifth,
                                                  qint64 sixth, QString seventh, int eighth, QString ninth,
                                                  bool tenth)
{
    constexpr Export<QString(const QString&, bool, QString, qint64, QString, int, QString, bool, QObject*,
                             const QString&)>
        makeLinks{"ShareFileMakeLinks"};
    return makeLinks(first, fourth, fifth, sixth, seventh, eighth, ninth, tenth, receiver, member);
}

QString KCloudBizModuleHelper::execExtensionFunc(const QString& name, const QVariantMap& parameters,
                                                 QObject* receiver, const QString& member)
{
    constexpr Export<QString(const QString&, const QVariantMap&, QObject*, const QString&)> execute{
        "ExecExtensionFunc"};
    return execute(name, parameters, receiver, member);
}

void corvane::KZarnIpcHelper::kipcBroadcast(const QString& commandLine)
{
    zarnipc::startProcess(commandLine, false);
}
