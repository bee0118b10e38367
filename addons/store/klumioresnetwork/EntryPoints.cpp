/*
 * Exports the transfer functions under plain C names and passes each call to the application's
 * ResourceTransfers object. Requests arrive as JSON text, and the key that a started transfer
 * returns is what the caller uses to cancel it or ask about it. If there is no such object,
 * nothing is started and the output parameters keep their values.
 */
#include "ResourceTransfers.h"

#include "apps/store/KLumioResNetworkSDK.h"
#include "platform/PerApplication.h"

#include <QJsonDocument>

// The functions for apps/store/KLumioResNetworkSDK.h.

using namespace klumioresnetwork;

namespace {

// Text that isn't a JSON object gives an empty one, whose fields read as empty strings and zeros.
QJsonObject objectOf(const QString& json)
{
    return QJsonDocument::fromJson(json.toUtf8()).object();
}

} // namespace

extern "C" {

Q_DECL_EXPORT void StartDownload(const QString& json, const DownloadSuccess& success,
                                 const Progress& progress, const Failure& failure, QString* key)
{
    if (auto* const transfers = perApplication<ResourceTransfers>())
        *key = transfers->download(objectOf(json), success, progress, failure);
}

Q_DECL_EXPORT bool CancelDownload(const QString& key)
{
    auto* const transfers = perApplication<ResourceTransfers>();
    return transfers && transfers->cancel(key);
}

// Leaves the text unchanged if the key is unknown, for example because the transfer has ended.
Q_DECL_EXPORT void GetDownloadInfos(const QString& key, QString& text)
{
    const auto* const transfers = perApplication<ResourceTransfers>();
    const QJsonObject information = transfers ? transfers->information(key) : QJsonObject();
    if (!information.isEmpty())
        text = QString::fromUtf8(QJsonDocument(information).toJson(QJsonDocument::Compact));
}

Q_DECL_EXPORT void Upload(const QString& json, const QByteArray& data, const UploadSuccess& success,
                          const Progress& progress, const Failure& failure, QString* key)
{
    if (auto* const transfers = perApplication<ResourceTransfers>())
        *key = transfers->upload(objectOf(json), data, success, progress, failure);
}

Q_DECL_EXPORT void QuerySupportInterface(QJsonObject& object)
{
    object = {{"StartDownload", 1}, {"CancelDownload", 1}, {"GetDownloadInfos", 1}, {"Upload", 1}};
}
}
