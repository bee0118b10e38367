/*
 * Forwards downloads and uploads to the functions of the add-on, with the arguments turned into
 * JSON text. getInstance() starts the loading, loadLib() fills m_exports, and each request checks
 * its own pointer first, so the object can be used before the library is there. Until then
 * requests go to fail(), and queries return empty or false values.
 */
#include "apps/store/KLumioResNetworkSDK.h"

#include "runtime/JsonHelper.h"

using namespace klumioresnetwork;

// Never deleted, because its add-on stays loaded until the process ends.
KLumioResNetworkSDK& KLumioResNetworkSDK::getInstance()
{
    static auto* const sdk = new KLumioResNetworkSDK;
    sdk->tryInit();
    return *sdk;
}

KLumioResNetworkSDK::KLumioResNetworkSDK()
{
    setPluginName("klumioresnetwork");
}

bool KLumioResNetworkSDK::loadLib(QString& errorDescription, QString& errorCode)
{
    if (!loadFile("KLumioResNetworkSDK::loadLib path not exist %1", errorDescription, errorCode))
        return false;
    // The cast takes its type from the member, and nothing compares it with the library, so the
    // declarations in the header must match the add-on's functions. A name that isn't found leaves
    // null.
    const auto find = [this](auto& function, const char* name) {
        function = reinterpret_cast<std::remove_reference_t<decltype(function)>>(resolve(name));
    };
    find(m_exports.StartDownload, "StartDownload");
    find(m_exports.CancelDownload, "CancelDownload");
    find(m_exports.GetDownloadInfos, "GetDownloadInfos");
    find(m_exports.Upload, "Upload");
    find(m_exports.QuerySupportInterface, "QuerySupportInterface");
    return true;
}

void KLumioResNetworkSDK::fail(const Failure& failure)
{
    // In this object's own thread the callback runs at once, before the request has returned its
    // empty key. From another thread it is queued to this object's thread, so the lambda needs its
    // own copy.
    if (failure)
        QMetaObject::invokeMethod(this, [failure] { failure(QString(), DownloadFailInfo()); });
}

QString KLumioResNetworkSDK::startDownload(const DownloadArgs& arguments, const DownloadSuccess& success,
                                           const Progress& progress, const Failure& failure)
{
    QString key;
    if (m_exports.StartDownload)
        m_exports.StartDownload(JsonHelper::variantMapSerialize(toMap(arguments)), success, progress, failure,
                                &key);
    else
        fail(failure);
    return key;
}

bool KLumioResNetworkSDK::cancelDownload(const QString& key)
{
    // False can also mean that the add-on isn't loaded.
    return m_exports.CancelDownload && m_exports.CancelDownload(key);
}

QString KLumioResNetworkSDK::getDownloadInfos(const QString& key)
{
    QString text;
    if (m_exports.GetDownloadInfos)
        m_exports.GetDownloadInfos(key, text);
    return text;
}

QString KLumioResNetworkSDK::upload(const UploadArgs& arguments, const QByteArray& data,
                                    const UploadSuccess& success, const Progress& progress,
                                    const Failure& failure)
{
    QString key;
    if (m_exports.Upload)
        m_exports.Upload(JsonHelper::variantMapSerialize(toMap(arguments)), data, success, progress, failure,
                         &key);
    else
        fail(failure);
    return key;
}

QJsonObject KLumioResNetworkSDK::querySupportInterface()
{
    QJsonObject object;
    if (m_exports.QuerySupportInterface)
        m_exports.QuerySupportInterface(object);
    return object;
}

#include "moc_KLumioResNetworkSDK.cpp"
