/*
 * Connects account requests of programs with the account SDK and with the service's per-user
 * settings. addAccountMethods() registers the handlers, which ask for the SDK or the user at each
 * call, because either may be missing or change while the service runs. CloudService::run()
 * handles commands given as an address, whether they come through "cmdNotify" or from a command
 * line.
 */
#include "CloudService.h"

#include "core/Launching.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/messages/CommandAddress.h"
#include "ui/skin/SuiteSkin.h"

// Methods for signing in and out, and pages that know the signed-in user.

using namespace vek::zarn;

namespace {

// These numbers are what callers get as the result code, so their order matters: Success is 0 and
// NotSignedIn is 2.
enum Code { Success, Failed, NotSignedIn };

// Reads parameters such as "logintype:select|loginSrc:plix_____toolbar|appName:plix".
QVariantMap loginParameters(const QString& text, const QStringList& options)
{
    // These are defaults. The text is read last, so a part such as "src:abc" replaces "cloudsvr".
    QVariantMap parameters{{"src", "cloudsvr"}, {"triggerDotSwitch", options.contains("/triggerdot")}};
    for (const QString& option : options) {
        if (option.startsWith("adType="))
            parameters["adType"] = option.section('=', 1);
    }
    for (const QString& part : text.split('|', Qt::SkipEmptyParts)) {
        // A part without a name before a colon is taken whole as the login type: "select" gives
        // logintype "select", just as "logintype:select" does. Only the first colon separates, so
        // values may contain others.
        const int colon = part.indexOf(':');
        if (colon > 0)
            parameters[part.left(colon)] = part.mid(colon + 1);
        else
            parameters["logintype"] = part;
    }
    return parameters;
}

bool openSignedIn(const QString& url)
{
    kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
    // The SDK is tried first. If it is missing or can't open the page, the address is opened
    // without it.
    return (sdk && sdk->openUrl(url, nullptr, {})) || corvane::gotoUri(url);
}

ZarnIpcResult openFirst(const QStringList& texts)
{
    return result(!texts.isEmpty() && openSignedIn(texts.first()) ? Success : Failed);
}

} // namespace

bool CloudService::run(const QStringList& command)
{
    const CommandAddress address(command.value(0));
    kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
    const QString script = address.value("jsStr");
    // An "openWebsite" address with another script isn't handled here and ends in the false at the
    // bottom.
    if (address.type() == "openWebsite" && script.startsWith("logintype:")) {
        // Loaded only now, because the process usually needs no window.
        static KSkin* const skin = corvane::startSkin();
        Q_UNUSED(skin)
        return sdk && sdk->login(loginParameters(script, command.mid(1)));
    }
    // True means that the command is known. It says nothing about whether the user agreed.
    if (address.type() == "loginOtherCloud") {
        authorizeOtherCloud(address.value("source"));
        return true;
    }
    return false;
}

void addAccountMethods(CloudService& service)
{
    Methods& methods = service.methods;
    methods.add("cmdNotify", [&service](const QStringList& texts) {
        return result(service.run(texts) ? Success : Failed);
    });
    methods.add("Logout", [](const QStringList& texts) {
        kacctoutsdk::KAccountSdkProxy* const sdk = corvane::accountSdk();
        // A missing SDK and a failed logout give the same code as a missing user.
        return result(sdk && sdk->logout({{"source", texts.value(0)}}) ? Success : NotSignedIn);
    });
    methods.add("openRedirect", openFirst);
    methods.add("openVipAutoLoginUrl", openFirst);
    // Makes a handler that stores its first argument for the current user, for example under
    // "usercenter/42/jobID" for user 42. The key is kept as a pointer, so pass a string literal,
    // which outlives the handler. Programs are told the state after the value is stored.
    const auto keepAs = [&service](const char* key) {
        return [&service, key](const QStringList& texts) {
            const QString userId = CloudService::userId();
            if (userId.isEmpty())
                return result(NotSignedIn);
            krt::KVEKCloudSettings().setValue("usercenter/" + userId + '/' + key, texts.value(0));
            service.tellState();
            return result(Success);
        };
    };
    methods.add("uploadJobID", keepAs("jobID"));
    // Sets whether the user's documents are uploaded automatically.
    methods.add("changeRoamingMode", keepAs("roamingmode"));
    methods.add("getUserVipInfo", [](const QStringList&) {
        kacctoutsdk::IAccount* const account = CloudService::account();
        return account ? result(Success, {{"vipInfo", QString::fromUtf8(account->memberInfo().data)}})
                       : result(NotSignedIn);
    });
    methods.add("notifyUpdateVipInfos", [&service](const QStringList&) {
        service.tellMembership();
        return result(Success);
    });
}
