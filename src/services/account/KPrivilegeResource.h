#pragma once

#include "services/account/PrivilegeHandlers.h"

// Texts, icons and offers for what accounts may do, by name. What isn't there is empty. For the GUI thread.
namespace KPrivilegeResource {

CORVANE_EXPORT bool isSwitchOn(bool realTime = false);

CORVANE_EXPORT QString getCommonText(const QString& key);
CORVANE_EXPORT QIcon getCommonIcon(const QString& key, const QObject* context = nullptr);
CORVANE_EXPORT QPixmap getPixmap(const QString& key);
CORVANE_EXPORT _VipModeConfig getVipModeConfig(const QString& key);
// The file may be missing.
CORVANE_EXPORT QString getResourcePath(const QString& key, ResourceType type);
CORVANE_EXPORT bool reportTaskCenterInfo(const QString& token, const QString& platform,
                                         const QByteArray& data);

// True when the callback will follow.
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
