#include "web/jsapi/uploads/KxBusinessUploadTask.h"

#include "core/BackgroundTasks.h"
#include "platform/download/KDownloadParams.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/JsonHelper.h"
#include "runtime/ciphers/Digests.h"
#include "runtime/threads/KAsyncTask.h"
#include "services/cloud/RequestSigning.h"

#include <json/json.h>

#include <QFileInfo>
#include <QJsonObject>
#include <QPointer>
#include <QUrl>

namespace {

// Calculates the file's checksum in the background, because it reads the whole file.
class DigestTask : public corvane::KAsyncTask
{
public:
    using Done = std::function<void(const QString& digest)>;

    DigestTask(const QString& path, const Done& done)
        : m_path(path.toStdWString())
        , m_done(done)
    {}
    void doRun() override { calcFileDigestHex(m_path.c_str(), m_digest); }
    void onRunComplete() override { m_done(QString::fromWCharArray(m_digest)); }

private:
    const std::wstring m_path;
    const Done m_done;
    wchar_t m_digest[33] = {};
};

QString settingsValue(const QString& name, const QString& usual)
{
    krt::KCommonSettings settings;
    settings.beginGroup("businessuploader");
    return settings.value(name, usual).toString();
}

} // namespace

KxBusinessUploadTask::KxBusinessUploadTask(const QString& filePath, const QVariantMap& parameters)
    : FileUpload(filePath)
    , m_parameters(parameters)
{}

void KxBusinessUploadTask::start()
{
    const QString key = m_parameters["upload"].toMap()["key"].toString();
    if (filePath().isEmpty())
        fail("file path is empty");
    else if (m_parameters["bucketname"].toString().isEmpty() || m_parameters["business"].toString().isEmpty())
        fail("bucketName or business is empty");
    else if (key.isEmpty())
        makeKey();
    else
        requestUploadUrl(key);
}

// Creates the file's key from its content, so that the same file is stored only once.
void KxBusinessUploadTask::makeKey()
{
    constexpr char Failure[] = "get file md5 errror"; // pages expect this text
    const QFileInfo file(filePath());
    if (!file.isFile() || !QFile(filePath()).open(QFile::ReadOnly))
        return fail(Failure);
    QString folder = m_parameters["upload"].toMap()["key_path"].toString();
    if (!folder.isEmpty() && !folder.endsWith('/') && !folder.endsWith('\\'))
        folder += '/';
    const QString suffix = file.suffix().isEmpty() ? QString() : '.' + file.suffix();
    const QPointer<KxBusinessUploadTask> self(this);
    const bool isRunning =
        corvane::runInBackground(new DigestTask(filePath(), [=, failure = QString(Failure)](const QString& digest) {
            if (self && digest.isEmpty())
                self->fail(failure);
            else if (self)
                self->requestUploadUrl(folder + digest + suffix);
        }));
    if (!isRunning)
        fail(Failure);
}

void KxBusinessUploadTask::requestUploadUrl(const QString& key)
{
    const QVariantMap upload = m_parameters["upload"].toMap();
    QVariantMap options{{"key", QString::fromLatin1(key.toUtf8().toBase64())}};
    for (const char* const number : {"expire_time", "downurl_type"}) {
        if (upload.contains(number))
            options[number] = upload[number].toInt();
    }
    if (upload.contains("upurl_is_inter"))
        options["upurl_is_inter"] = upload["upurl_is_inter"].toBool();
    if (upload.contains("store_type"))
        options["store_type"] = upload["store_type"].toString();
    const QByteArray body = QByteArray::fromStdString(JsonHelper::variantMapToJsonValue(options).toStyledString());

    const auto part = [this](const char* name) {
        return QString::fromLatin1(QUrl::toPercentEncoding(m_parameters[name].toString()));
    };
    const QString path = "/api/v1/" + part("bucketname") + '/' + part("business") + "/link";
    KDownloadParams request;
    setSignedHeaders(request, path, body);
    request.setUrl(krt::kcmc::value("BusinessUpload", "Url") + path)
        .setOperation(KDownloadParams::Post)
        .setUploadData(body);
    ask(request, [this, needsDownloadUrl = upload["downurl_type"].toInt() != 0](const QJsonObject& answer) {
        if (answer.isEmpty())
            return fail("invalid json");
        const QJsonObject data = answer["data"].toObject();
        const QString url = data["uploadurl"].toString();
        const QString message = answer["msg"].toString();
        const bool isRefused = answer["status_code"].toInt() != 0;
        m_downloadUrl = data["downloadurl"].toString();
        if (!isRefused && !url.isEmpty() && (!needsDownloadUrl || !m_downloadUrl.isEmpty()))
            startUpload(url);
        else
            fail(isRefused && !message.isEmpty() ? message : "getlink error");
    });
}

QString KxBusinessUploadTask::credential(const QString& name, const QString& usual) const
{
    return m_parameters.contains(name) ? m_parameters[name].toString() : usual;
}

void KxBusinessUploadTask::setSignedHeaders(KDownloadParams& request, const QString& path,
                                            const QByteArray& body) const
{
    static const QString usualAccessKey =
        settingsValue("accesskey", krt::kcmc::value("BusinessUpload", "AccessKey"));
    static const QString usualSecretKey =
        settingsValue("secretkey", krt::kcmc::value("BusinessUpload", "SecretKey"));
    static const QString usualClientType = settingsValue("clienttype", "vek-personal-pc");

    const QString type = "application/json";
    const QString date = vek::zarn::rpcRequestDate();
    const QString digest = QString::fromLatin1(
        QCryptographicHash::hash(body, QCryptographicHash::Md5).toHex().toBase64());
    const QString clientType = credential("clienttype", usualClientType);
    QStringList parts{"POST", path, date, digest, type, clientType};
    parts.removeAll(QString());
    const QByteArray signature =
        vek::zarn::rpcStoreSignature(credential("secretkey", usualSecretKey), parts);
    request.setHeader("Client-Chan", krt::product::distribNumber())
        .setHeader("Client-Ver", krt::info::version())
        .setHeader("Client-Lang", krt::i18n::language(1, true))
        .setHeader("Date", date)
        .setHeader("Content-Type", type)
        .setHeader("Content-Md5", digest)
        .setHeader("Client-Type", clientType)
        .setHeader("Authorization", "VEK:" + credential("accesskey", usualAccessKey) + ':' + signature);
}

void KxBusinessUploadTask::startUpload(const QString& url)
{
    KDownloadParams request;
    // The storage expects this spelling.
    request.setHeader("Content-Type", "application/ocet-stream").setHeader("x-amz-acl", "public-read");
    sendFile(request, url);
}

void KxBusinessUploadTask::onUploadSuccess(const QString&)
{
    Q_EMIT taskSuccess(taskId(), m_downloadUrl);
}
