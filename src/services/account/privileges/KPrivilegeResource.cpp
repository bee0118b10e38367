#include "services/account/privileges/KPrivilegeResource.h"

#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

#include <QPixmap>

namespace KPrivilegeResource {

namespace {

void warn(const QString& message, const char* function)
{
    KxLoggerLite::writeWarning("kprivilegeresource", message.arg(function));
}

IKCommonHandler* getCommonHandler()
{
    IKHandlerGetter* const getter = krt::privResHandlerGetter();
    IKCommonHandler* const handler = getter ? getter->commonHandler() : nullptr;
    if (!handler)
        warn("[%1] get common handler failed!", "`anonymous-namespace'::getCommonHandler");
    return handler;
}

IKOrrinHandler* getOrrinHandler()
{
    IKHandlerGetter* const getter = krt::privResHandlerGetter();
    IKOrrinHandler* const handler = getter ? getter->orrinHandler() : nullptr;
    if (!handler)
        warn("[%1] get orrinhandler failed!", "`anonymous-namespace'::getOrrinHandler");
    return handler;
}

} // namespace

bool isSwitchOn(bool)
{
    return krt::kcmc::support("PrivilegeResPack");
}

QString getCommonText(const QString& key)
{
    IKCommonHandler* const handler = getCommonHandler();
    return handler ? handler->text(key) : QString();
}

QIcon getCommonIcon(const QString& key, const QObject* context)
{
    IKCommonHandler* const handler = getCommonHandler();
    return handler ? handler->icon(key, context) : QIcon();
}

QPixmap getPixmap(const QString& key)
{
    IKCommonHandler* const handler = getCommonHandler();
    return handler ? handler->pixmap(key) : QPixmap();
}

_VipModeConfig getVipModeConfig(const QString& key)
{
    _VipModeConfig config;
    if (IKCommonHandler* const handler = getCommonHandler())
        handler->fillVipModeConfig(key, config);
    return config;
}

QString getResourcePath(const QString& key, ResourceType type)
{
    IKCommonHandler* const handler = getCommonHandler();
    return handler ? handler->resourcePath(key, type) : QString();
}

bool reportTaskCenterInfo(const QString& token, const QString& platform, const QByteArray& data)
{
    IKCommonHandler* const handler = getCommonHandler();
    return handler && handler->reportTaskCenterInfo(token, platform, data);
}

bool getOrRinConfigAsyncV2(const OrRinRequestInfo& request)
{
    IKOrrinHandler* const handler = getOrrinHandler();
    return handler && handler->requestConfig(request);
}

bool getOrRinConfigAsync(const QString& adCode, const QString& from, QObject* receiver,
                         std::function<void(OrRinStatus, const QList<QJsonObject>&)> callback, bool noCache,
                         int timeOut, const QVariantMap& filter, bool needRetry)
{
    OrRinRequestInfo request;
    request.adCode = adCode;
    request.from = from;
    request.receiver = receiver;
    request.callback = std::move(callback);
    request.noCache = noCache;
    request.needRetry = needRetry;
    request.timeOut = timeOut;
    request.filter = filter;
    return getOrRinConfigAsyncV2(request);
}

void getInsufficientOrRinConfig(const QString& adCode, const QString& from, const QVariantMap& extraData,
                                bool noCache, int timeOut, const QVariantMap& filter, bool needRetry)
{
    if (IKOrrinHandler* const handler = getOrrinHandler())
        handler->requestInsufficientConfig(adCode, from, extraData, noCache, timeOut, filter, needRetry);
}

void createOrRinInfoDialog(const QJsonObject& information)
{
    if (IKOrrinHandler* const handler = getOrrinHandler())
        handler->createInfoDialog(information);
}

void afterClickOrRinInfo(const QJsonObject& information)
{
    if (IKOrrinHandler* const handler = getOrrinHandler())
        handler->afterClickInfo(information);
}

void collectOrrinShow(const QString& adCode, const QMap<QString, QString>& values, ProbabiltyLevel level,
                      const QString& polycode)
{
    if (IKOrrinHandler* const handler = getOrrinHandler())
        handler->collectShow(adCode, values, level, polycode);
}

void collectOrrinClicked(const QString& adCode, const QString& buttonName,
                         const QMap<QString, QString>& values, const QString& polycode)
{
    if (IKOrrinHandler* const handler = getOrrinHandler())
        handler->collectClicked(adCode, buttonName, values, polycode);
}

IKOrrinService* GetOrrinService()
{
    IKOrrinHandler* const handler = getOrrinHandler();
    return handler ? handler->service() : nullptr;
}

QWidget* getCustomClientWidget(const QString& name)
{
    IKOrrinHandler* const handler = getOrrinHandler();
    return handler ? handler->customClientWidget(name) : nullptr;
}

} // namespace KPrivilegeResource
