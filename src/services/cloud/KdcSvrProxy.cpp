#include "services/cloud/KdcSvrProxy.h"

#include "ipc/SerializeThriftArg.h"
#include "platform/LibraryFunction.h"
#include "platform/Settings.h"
#include "platform/krt/kcmc.h"
#include "services/cloud/IpcExports.h"
#include "services/cloud/messages/CloudMessages.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QMetaMethod>

#include <atomic>

using namespace corvane;

namespace {

// The company's rule for users who aren't signed in.
enum LoginMode { NotSet = -1, NoLogin, LoginReminder, MandatoryLogin };

LoginMode readV7LoginMode()
{
    const platform::Settings settings(QSettings::UserScope, "Halvane", "Divive/6.0/configs");
    const QByteArray text = settings.value("V7LoginMode").toString().toUtf8();
    const QJsonObject modes = QJsonDocument::fromJson(text).object();
    constexpr std::pair<const char*, LoginMode> names[] = {{"mandatory_login_control", MandatoryLogin},
                                                           {"login_reminder_only", LoginReminder},
                                                           {"no_control", NoLogin}};
    for (const auto& [name, mode] : names) {
        if (modes[name].toBool())
            return mode;
    }
    return NotSet;
}

QString defaultLoginMode()
{
    return krt::kcmc::value("V7LoginMode", "value");
}

std::string bytesOfMessage(const apache::thrift::TBase* message)
{
    static const LibraryFunction<decltype(serializeThriftArg)> serialize{"libcorvane-channels.so.6",
                                                                         "serializeThriftArg"};
    return serialize(message);
}

} // namespace

struct KdcSvrProxy::Private
{
    explicit Private(KdcSvrProxy& proxy)
        : q(proxy)
    {}

    // Returns whether the add-on is loaded and complete. The first call loads it.
    bool isLoaded();

    KdcSvrProxy& q;
    bool isAsked = false;
    bool hasAll = false;
    std::atomic<bool> isVisitorMode = false;
};

bool KdcSvrProxy::Private::isLoaded()
{
    if (isAsked)
        return hasAll;
    isAsked = true;
    if (!kdcIpcFunction("KdcIpcInstance"))
        return false;
    hasAll = kdcipc::asyncCall.isThere() && kdcipc::zarnAsyncCall.isThere() &&
             kdcipc::zarnAsyncCallEx.isThere() && kdcipc::loginCache.isThere() &&
             kdcipc::companyCache.isThere() && kdcipc::checkIsLogined.isThere() &&
             kdcipc::checkIsRunning.isThere() && kdcipc::startProcess.isThere();
    if (hasAll)
        connect(kdcipc::instance(), SIGNAL(signalLoginStatusChanged()), &q, SLOT(getVisitorMode()));
    q.getVisitorMode();
    return hasAll;
}

KdcSvrProxy::KdcSvrProxy(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(*this))
{}

KdcSvrProxy::~KdcSvrProxy() = default;

// Loads the add-on, which reports sign-ins, when the signal is first connected. Loaded later, because it
// emits the signal itself.
void KdcSvrProxy::connectNotify(const QMetaMethod& signal)
{
    if (!d->isAsked && signal == QMetaMethod::fromSignal(&KdcSvrProxy::sigVisitorModeChange))
        QMetaObject::invokeMethod(
            this, [this] { d->isLoaded(); }, Qt::QueuedConnection);
}

QObject* KdcSvrProxy::kdcIpcInstance()
{
    return d->isLoaded() ? kdcipc::instance() : nullptr;
}

QString KdcSvrProxy::kdcAsyncCall(const QString& method, const apache::thrift::TBase* argument,
                                  QObject* receiver, const QString& member)
{
    return d->isLoaded() ? kdcipc::asyncCall(method, bytesOfMessage(argument), receiver, member) : QString();
}

QString KdcSvrProxy::cmdNotify(const QString& command)
{
    return asyncCall("cmdNotify", command.split(' '), nullptr, {});
}

QString KdcSvrProxy::asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                               const QString& member)
{
    if (!d->isLoaded())
        return {};
    kdc::KdcIpcArg call;
    call.method = method.toStdString();
    for (const QString& argument : arguments)
        call.argList.push_back(argument.toStdString());
    return kdcAsyncCall("asyncCall", &call, receiver, member);
}

QString KdcSvrProxy::zarnAsyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                                   const QString& member)
{
    return d->isLoaded() ? kdcipc::zarnAsyncCall(method, arguments, receiver, member) : QString();
}

QString KdcSvrProxy::zarnAsyncCallEx(const QString& method, const QGenericArgument& argument,
                                     QObject* receiver, const QString& member)
{
    return d->isLoaded() ? kdcipc::zarnAsyncCallEx(method, argument, receiver, member) : QString();
}

bool KdcSvrProxy::isLogined()
{
    return d->isLoaded() && kdcipc::checkIsLogined();
}

bool KdcSvrProxy::isVisitorMode()
{
    d->isLoaded();
    return d->isVisitorMode;
}

bool KdcSvrProxy::isLoginModeConfigured()
{
    return readV7LoginMode() != NotSet || defaultLoginMode() != "none";
}

bool KdcSvrProxy::isDocCenterRunning()
{
    return d->isLoaded() && kdcipc::checkIsRunning();
}

void KdcSvrProxy::startDocCenterProcess(const QString& commandLine)
{
    if (d->isLoaded())
        kdcipc::startProcess(commandLine);
}

void KdcSvrProxy::getLoginCache(KdcLoginCache* record)
{
    if (record && d->isLoaded())
        *record = *kdcipc::loginCache();
}

void KdcSvrProxy::getCompanyCache(KCompanyInfoCache* record)
{
    if (record && d->isLoaded())
        *record = *kdcipc::companyCache();
}

void KdcSvrProxy::getVisitorMode()
{
    const LoginMode mode = readV7LoginMode();
    d->isVisitorMode =
        !isLogined() && (mode == MandatoryLogin || (mode == NotSet && defaultLoginMode() == "forcedLogin"));
    Q_EMIT sigVisitorModeChange();
}

#include "moc_KdcSvrProxy.cpp"
