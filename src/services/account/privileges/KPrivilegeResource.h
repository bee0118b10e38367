#pragma once

#include "services/account/privileges/PrivilegeHandlers.h"

// Provides texts, icons and offers for the functions that an account may use, by name. Unknown names have
// empty values. GUI thread only.
namespace KPrivilegeResource {

CORVANE_EXPORT bool isSwitchOn(bool realTime = false);

CORVANE_EXPORT QString getCommonText(const QString& key);
CORVANE_EXPORT QIcon getCommonIcon(const QString& key, const QObject* context = nullptr);
CORVANE_EXPORT QPixmap getPixmap(const QString& key);
CORVANE_EXPORT _VipModeConfig getVipModeConfig(const QString& key);
// Returns the path of a resource file, which doesn't necessarily exist.
CORVANE_EXPORT QString getResourcePath(const QString& key, ResourceType type);
CORVANE_EXPORT bool reportTaskCenterInfo(const QString& token, const QString& platform,
                                         const QByteArray& data);

// Requests the configuration of a place in the user interface. Returns whether the callback will be called.
CORVANE_EXPORT bool getOrRinConfigAsyncV2(const OrRinRequestInfo& request);
CORVANE_EXPORT bool getOrRinConfigAsync(
    const QString& adCode, const QString& from, QObject* receiver,
    std::function<void(OrRinStatus status, const QList<QJsonObject>& configurations)> callback,
    bool noCache = false, int timeOut = 0, const QVariantMap& filter = {}, bool needRetry = true);
CORVANE_EXPORT void getInsufficientOrRinConfig(const QString& adCode, const QString& from,
                                               const QVariantMap& extraData, bool noCache, int timeOut,
                                               const QVariantMap& filter, bool needRetry);
CORVANE_EXPORT void createOrRinInfoDialog(const QJsonObject& information);
CORVANE_EXPORT void afterClickOrRinInfo(const QJsonObject& information);
CORVANE_EXPORT void collectOrrinShow(const QString& adCode, const QMap<QString, QString>& values,
                                     ProbabiltyLevel level, const QString& polycode);
CORVANE_EXPORT void collectOrrinClicked(const QString& adCode, const QString& buttonName,
                                        const QMap<QString, QString>& values, const QString& polycode);
CORVANE_EXPORT IKOrrinService* GetOrrinService();
CORVANE_EXPORT QWidget* getCustomClientWidget(const QString& name);

} // namespace KPrivilegeResource
