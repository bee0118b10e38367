#include "web/jsapi/uploads/KxTumboUploadTask.h"

#include "core/UsageEvents.h"
#include "platform/download/KDownloadParams.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/RequestSigning.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QJsonObject>
#include <QMimeDatabase>
#include <QSettings>
#include <QUrl>

namespace {

// Allows everybody to read and write the uploaded file. Pages rely on it.
constexpr char OpenAccess[] = "public-read-write";

QString encoded(const QString& text)
{
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

QString base64(const QString& text)
{
    return QString::fromLatin1(text.toUtf8().toBase64());
}

QString fromBase64(const QVariant& text)
{
    return QString::fromUtf8(QByteArray::fromBase64(text.toString().toUtf8()));
}

void log(const char* function, const QString& text)
{
    KxLoggerLite::writeInfo("KxTumboUploadTask::" + QByteArray(function) + "==", text);
}

QString errorText(const KDownloadErrorInfo& error)
{
    return QStringLiteral("errcode:%1 httpcode:%2 desc: %3")
        .arg(QString::number(error.errorCode), QString::number(error.httpStatusCode), error.description);
}

// Deletes a prepared file, and its entry in "path.cfg" in the same folder.
void removeWithNote(const QString& filePath)
{
    const QFileInfo file(filePath);
    QSettings notes(file.path() + "/path.cfg", QSettings::IniFormat);
    notes.setIniCodec("UTF-8");
    const QString name = file.completeBaseName();
    if (notes.childGroups().contains(name))
        notes.remove(name);
    QFile::remove(filePath);
}

} // namespace

KxTumboUploadTask::KxTumboUploadTask(const QString& filePath, Way way)
    : FileUpload(filePath)
    , m_way(way)
{}

void KxTumboUploadTask::applyReportParams(const QVariantMap& parameters)
{
    m_reportEvent = parameters["eventName"].toString();
    m_reportSource = parameters["source"].toString();
}

QString KxTumboUploadTask::fileContentType() const
{
    const QMimeType type = QMimeDatabase().mimeTypeForFile(filePath(), QMimeDatabase::MatchExtension);
    return (type.isDefault() ? "application/unknown" : type.name()) + ";charset=UTF-8";
}

void KxTumboUploadTask::start()
{
    if (m_way == SignedByPage)
        startSignedUpload();
    else if (m_way == ToUrl)
        startUrlUpload(m_uploadUrl);
    else if (m_bucketName.isEmpty())
        fail("empty bucket");
    else
        requestUploadToken();
}

void KxTumboUploadTask::requestUploadToken()
{
    const QString name = taskId() + '.' + QFileInfo(filePath()).suffix();
    m_resource = '/' + m_bucketName + '/' + name;
    m_uploadUrl = krt::kcmc::value("ObjectStorage", "BucketUrl").replace("%1", encoded(m_bucketName)) + '/' +
                  encoded(name);
    m_date = vek::zarn::rpcRequestDate();
    const QString query = "method=PUT&date=" + encoded(m_date) + "&resource=" + encoded(base64(m_resource)) +
                          "&uri=" + encoded(base64(m_uploadUrl)) + "&type=" + encoded(fileContentType());
    KDownloadParams request;
    request.setUrl(krt::kcmc::value("ObjectStorage", "TokenUrl") + query).setHeader("x-vtz-acl", OpenAccess);
    ask(request, [this](const QJsonObject& answer) {
        const QString url = answer["data"].toObject()["url"].toString();
        const QString authorization = answer["object"].toString();
        if (answer.contains("object"))
            authorization.isEmpty() ? fail("empty token") : startTokenUpload(authorization);
        else if (!answer.contains("data"))
            fail("invalid json");
        else if (!url.isEmpty())
            startUrlUpload(url);
        else {
            log("onGetTokenSuccess", "url empty");
            fail("empty url");
        }
    });
}

// Uploads the file with the headers that the token service has signed.
void KxTumboUploadTask::startTokenUpload(const QString& authorization)
{
    KDownloadParams request;
    request.setHeader("Authorization", authorization)
        .setHeader("Content-Type", fileContentType())
        .setHeader("Date", m_date)
        .setHeader("Resource", m_resource)
        .setHeader("x-vtz-acl", OpenAccess);
    sendFile(request, m_uploadUrl);
}

void KxTumboUploadTask::startSignedUpload()
{
    const QVariantMap upload = m_parameters["upload"].toMap();
    const QVariantMap headers = upload["header"].toMap();
    m_uploadUrl = fromBase64(upload["url"]);
    KDownloadParams request;
    request.setHeader("Content-Type", fileContentType())
        .setHeader("Resource", fromBase64(headers["Resource"]));
    for (const char* const name : {"Authorization", "Date", "x-vtz-acl"})
        request.setHeader(name, headers[name].toString());
    // An empty header would be sent in addition to the right one, and servers refuse two.
    const QString host = headers["Host"].toString();
    if (!host.isEmpty())
        request.setHeader("Host", host);
    sendFile(request, m_uploadUrl);
}

void KxTumboUploadTask::startUrlUpload(const QString& url)
{
    const bool hasScheme = url.startsWith("http://") || url.startsWith("https://");
    m_uploadUrl = QUrl(hasScheme ? url : "https://" + url).toString(QUrl::FullyEncoded);
    KDownloadParams request;
    request.setHeader("Content-Type", "application/octet-stream")
        .setPriority(filePath().endsWith(".png") ? KDownloadParams::High : KDownloadParams::Normal);
    sendFile(request, m_uploadUrl);
}

void KxTumboUploadTask::onUploadSuccess(const QString& answer)
{
    checkRemoveFile();
    log("onUploadSuccess content=", QStringLiteral("content: %1 path: %2").arg(answer, filePath()));
    report(QString());
    Q_EMIT taskSuccess(taskId(), m_uploadUrl);
}

void KxTumboUploadTask::onUploadError(const KDownloadErrorInfo& error)
{
    checkRemoveFile();
    log("onUploadError", errorText(error) + " path: " + filePath());
    report(error.description);
    Q_EMIT taskFailed(taskId(), error);
}

void KxTumboUploadTask::onQuestionError(const KDownloadErrorInfo& error)
{
    log("onGetTokenError", errorText(error));
    Q_EMIT taskFailed(taskId(), error);
}

void KxTumboUploadTask::report(const QString& failure)
{
    if (m_reportEvent.isEmpty())
        return;
    corvane::UsageValues values{{"dialogname", m_reportSource},
                                {"funcname", "file_upload"},
                                {"result", failure.isNull() ? "success" : "failure"},
                                {"filetype", QFileInfo(filePath()).suffix()}};
    if (!failure.isNull())
        values.insert("failreason", failure);
    corvane::postUsageEvent(m_reportEvent, values);
}

void KxTumboUploadTask::checkRemoveFile()
{
    const bool isThere = QFile::exists(filePath());
    KxLoggerLite::writeInfo("KxTumboTask::checkRemoveFile==",
                            QStringLiteral("auto: %1 pathex: %2").arg(m_isRemoved).arg(isThere));
    if (m_isRemoved && isThere)
        QMetaObject::invokeMethod(
            qApp, [path = filePath()] { removeWithNote(path); }, Qt::QueuedConnection);
}
