#include "web/jsapi/util/KxJSApiUtilPrivate.h"

#include "platform/download/HttpRequest.h"
#include "runtime/JsonHelper.h"
#include "services/domains/ServiceDomains.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/uploads/KxBusinessUploader.h"
#include "web/jsapi/uploads/KxTumboUploader.h"
#include "web/jsapi/uploads/UploadCache.h"

#include <json/json.h>

#include <QFileInfo>
#include <QJsonArray>
#include <QRandomGenerator>
#include <QSettings>
#include <QUrlQuery>

namespace {

// The files for the user's feedback on a document: the document's files, and images that were created for the
// feedback and are deleted after the upload.
struct Feedback
{
    struct File
    {
        QString path;
        bool isPicture;
    };
    QList<File> files;
    QVariantMap report;
};

Feedback preparedFeedback(const QString& documentId)
{
    QSettings prepared(UploadCache::folder() + "/path.cfg", QSettings::IniFormat);
    prepared.setIniCodec("UTF-8");
    Feedback feedback;
    // Without the group, QSettings would return the file's general values.
    if (!prepared.childGroups().contains(documentId))
        return feedback;
    prepared.beginGroup(documentId);
    for (const char* const key : {"documentPath", "picturePath"}) {
        for (const QString& path : prepared.value(key).toString().split(';', Qt::SkipEmptyParts))
            feedback.files << Feedback::File{path, QLatin1String(key) == "picturePath"};
    }
    feedback.report = {{"eventName", prepared.value("collInfoEvent")},
                       {"source", prepared.value("dialogName")}};
    return feedback;
}

// Returns the address at which the service provides an upload address for such a file.
QUrl questionFor(const QString& path)
{
    QString name;
    for (int digit = 0; digit < 16; ++digit)
        name += QString::number(QRandomGenerator::system()->bounded(10));
    QUrl url(corvane::domainUrl("stovrageturl"));
    QUrlQuery query;
    query.addQueryItem("filename", name + '.' + QFileInfo(path).suffix());
    url.setQuery(query);
    return url;
}

} // namespace

// The upload of one call. The page gets the result when the service has replied for all files.
struct KxJSApiUtilHandler::FeedbackUpload
{
    struct Target
    {
        QString url;
        bool isPicture;
    };
    KxWebViewJSContext context;
    QVariantMap report;
    QJsonArray keys;
    QMap<QString, Target> targets;
    int waiting = 0;
};

void KxJSApiUtilHandler::followUploads(const FileUploader* uploader)
{
    connect(uploader, &FileUploader::taskStart, this, [this](const QString& id) {
        d->transferPages[id] = d->uploadingPage;
        tellOfTransfer(id, "event.upload.start", {{"id", id}});
    });
    connect(uploader, &FileUploader::taskProgress, this, [this](const QString& id, double part) {
        tellOfTransfer(id, "event.upload.progress", {{"id", id}, {"progress", part}});
    });
    connect(uploader, &FileUploader::taskSuccess, this, [this](const QString& id, const QString& url) {
        tellOfTransfer(id, "event.upload.end", {{"id", id}, {"url", url}});
    });
    connect(uploader, &FileUploader::taskFailed, this,
            [this](const QString& id, const KDownloadErrorInfo& error) {
                tellOfFailure(id, "event.upload.error", error);
            });
}

KxTumboUploader* KxJSApiUtilHandler::getTumboUploader()
{
    if (!d->tumboUploader)
        followUploads(d->tumboUploader = new KxTumboUploader(this));
    return d->tumboUploader;
}

KxBusinessUploader* KxJSApiUtilHandler::getBusinessUploader()
{
    if (!d->businessUploader)
        followUploads(d->businessUploader = new KxBusinessUploader(this));
    return d->businessUploader;
}

// Returns the path of the page's file. If there is no such file, writes the failure into the context's result
// and returns an empty string.
QString KxJSApiUtilHandler::fileToUpload(KxWebViewJSContext& context, const char* noFile)
{
    const QString path = corvane::toNativePath(parseContextArgs(context, true)["path"].toString());
    d->uploadingPage = context.page();
    const bool isThere = QFileInfo::exists(path);
    if (isThere && !hasManyTransfers())
        return path;
    corvane::refuseCall(context, isThere ? "too many transfers" : noFile);
    return {};
}

void KxJSApiUtilHandler::uploadToTumbo(KxWebViewJSContext& context)
{
    const QString path = fileToUpload(context, "file does not exists");
    const QString bucket = parseContextArgs(context, false)["bucketName"].toString();
    if (!path.isEmpty())
        context.m_result["taskID"] = getTumboUploader()->upload(path, bucket, false).toStdString();
}

void KxJSApiUtilHandler::uploadToStovra(KxWebViewJSContext& context)
{
    const QString path = fileToUpload(context, "file does not exists or params is null");
    if (!path.isEmpty())
        context.m_result["taskID"] =
            getTumboUploader()->uploadSigned(path, parseContextArgs(context, false)).toStdString();
}

void KxJSApiUtilHandler::uploadByBusiness(KxWebViewJSContext& context)
{
    const QString path = fileToUpload(context, "file does not exists or params is null");
    if (!path.isEmpty())
        context.m_result["taskID"] =
            getBusinessUploader()->upload(path, parseContextArgs(context, false)).toStdString();
}

void KxJSApiUtilHandler::uploadFeedbackData(KxWebViewJSContext& context)
{
    const Feedback feedback = preparedFeedback(parseContextArgs(context, true)["docID"].toString());
    const auto upload = std::make_shared<FeedbackUpload>();
    upload->context = context;
    upload->report = feedback.report;
    for (const auto& [path, isPicture] : feedback.files) {
        const QUrl url = questionFor(path);
        if (!url.isValid() || url.isRelative())
            continue;
        ++upload->waiting;
        auto* const request = new platform::HttpRequest({url}, this);
        connect(request, &platform::HttpRequest::finished, this,
                [=, path = path, isPicture = isPicture](const platform::HttpAnswer& answer) {
                    request->deleteLater();
                    processGetUrlTask(*upload, path, isPicture, answer);
                });
        request->get();
    }
    if (upload->waiting == 0)
        context.m_result["data"] = Json::Value(Json::arrayValue);
}

void KxJSApiUtilHandler::processGetUrlTask(FeedbackUpload& upload, const QString& path, bool isPicture,
                                           const platform::HttpAnswer& answer)
{
    const QJsonObject reply = JsonHelper::convertByteArrayToQJson(answer.body);
    const QJsonObject data = reply["data"].toObject();
    if (answer.isGood() && reply["code"].toInt() == 200 && !data.isEmpty()) {
        upload.keys << data["key"].toString();
        upload.targets[path] = {data["url"].toString(), isPicture};
    }
    if (--upload.waiting > 0)
        return;
    upload.context.m_result["callstatus"] = answer.isGood() && !upload.keys.isEmpty() ? "ok" : "error";
    upload.context.m_result["data"] = JsonHelper::convertQJsonToJsonCpp(upload.keys);
    jsObject()->publishResult(upload.context);
    d->uploadingPage = upload.context.page();
    for (auto target = upload.targets.begin(); target != upload.targets.end(); ++target)
        getTumboUploader()->uploadToUrl(target.key(), target->url, target->isPicture, upload.report);
}
