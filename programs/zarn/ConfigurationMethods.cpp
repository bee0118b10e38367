/*
 * Reads and writes values that belong to the signed-in user. Online configurations are kept per
 * user under a key made from their name, and the content search status in the service's settings.
 * Each method is a plain function that returns its answer, and add() adapts it to the asynchronous
 * form that Methods expects. The user is looked up at every call, so nothing is remembered here
 * between calls.
 */
#include "CloudService.h"

#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"

#include <QJsonDocument>

// Methods for the values that the service stores for a user: the online configuration, and whether contents
// are searched.

using namespace vek::zarn;

namespace {

enum Code { Success, NotSignedIn, NoObject, NotStored };

QString keyOf(const std::string& configuration)
{
    return krt::kcc::pluginPerfix() + "kwelkinconfig/" + QString::fromStdString(configuration) +
           "/config_data";
}

krt::kcc::ReadOptions ofUser()
{
    return {1, CloudService::userId()};
}

// The user ID is optional and means the signed-in user if left out. If 42 is signed in, a request
// for 43 is refused. If nobody is, every request is refused, even one with an empty ID.
template<typename Argument>
bool isForUser(const Argument& argument)
{
    const auto wanted = argument.extraParam.find("user_id");
    const std::string userId = CloudService::userId().toStdString();
    return !userId.empty() && (wanted == argument.extraParam.end() || wanted->second == userId);
}

WelkinConfigResult answerWith(int code, const std::string& data = {})
{
    WelkinConfigResult answer;
    answer.code = code;
    // Data passed with another code is dropped, so setConfiguration() can pass the value without
    // checking whether it was stored.
    if (code == Success)
        answer.resultMap["config_data"] = data;
    return answer;
}

WelkinConfigResult configuration(const WelkinConfigGetDataArg& argument)
{
    if (!isForUser(argument))
        return answerWith(NotSignedIn);
    // A configuration that was never stored gives Success with empty data, not an error.
    const QVariant data = krt::kcc::flushRead(keyOf(argument.configKey), {}, ofUser());
    return answerWith(Success, data.toString().toStdString());
}

WelkinConfigResult setConfiguration(const WelkinConfigSetDataArg& argument)
{
    if (!isForUser(argument))
        return answerWith(NotSignedIn);
    // Arrays, plain values and broken JSON are refused: "[1]" gives NoObject. What is stored is
    // the caller's text itself, not a reformatted version.
    if (!QJsonDocument::fromJson(QByteArray::fromStdString(argument.configValue)).isObject())
        return answerWith(NoObject);
    const QString data = QString::fromStdString(argument.configValue);
    const bool isStored = krt::kcc::flushWrite(keyOf(argument.configKey), data, ofUser());
    return answerWith(isStored ? Success : NotStored, argument.configValue);
}

QString contentSearchKey()
{
    return QString("usercenter/%1/contentSearch").arg(CloudService::userId());
}

// Registers the functions for any thread, so they shouldn't keep shared data without protecting
// it.
template<typename Argument, typename Result>
void add(CloudService& service, const QString& name, Result (*method)(const Argument& argument))
{
    service.methods.add<Argument, Result>(
        name, [method](const Argument& argument, const auto& answer) { answer(method(argument)); },
        Methods::AnyThread);
}

ZarnIpcResult contentSearch(const GetContentSearchStatusArg&)
{
    if (CloudService::userId().isEmpty())
        return result(NotSignedIn);
    // For a user who has never chosen, the status is "0".
    return result(Success, {{"status", krt::KVEKCloudSettings().value(contentSearchKey(), 0).toString()}});
}

ZarnIpcResult setContentSearch(const ChangeContentSearchStatusArg& argument)
{
    if (CloudService::userId().isEmpty())
        return result(NotSignedIn);
    krt::KVEKCloudSettings().setValue(contentSearchKey(), argument.status);
    // Reads the setting back, so that the answer shows what is stored.
    return contentSearch({});
}

} // namespace

void addConfigurationMethods(CloudService& service)
{
    add(service, "getWelkinConfigData", configuration);
    add(service, "setWelkinConfigData", setConfiguration);
    add(service, "getContentSearchStatus", contentSearch);
    add(service, "changeContentSearchStatus", setContentSearch);
}
