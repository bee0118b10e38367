#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariantMap>

#include <functional>

// The requests and results of KLumioResNetworkSDK. The add-on gets requests as JSON with the members' names.
namespace klumioresnetwork {

// Describes the program that sends the request.
struct CommonArgs
{
    QString component;
    QString rmsp;
    QString client_type;
    QString channel;
    QString sub_channel;
    QString pay_source;
    qint64 platform = 0;
    QString sn;
    qint64 mb_app = 0;
    QVariantMap queryItems;
    QVariantMap headers;
    qint32 tokenDownload = 0;
    qint32 timeout = 0;
    QString plgName;
    QString plgVer;
};

struct ResourceArgs
{
    QString id;
    QString rid;
    QString third_id;
    QString origin;
    QVariantMap extra;
    QString md5;
    QString downloadKey;
    QVariantMap templateCustomProps;
    qint64 resSize = 0;
    bool bServerAuth = false;
    QString resRespId;
    QStringList urls;
};

struct SaveArgs
{
    QString saveFilePath;
    QString installFilePath;
    bool bUnzip = false;
    bool bCheckMd5 = false;
    bool bCacheMd5Check = false;
    bool bForceStart = false;
    bool bReturnByteArray = false;
};

struct MethodInfo
{
    qint32 option = 0;
    qint32 priority = 0;
};

struct StatusInfo
{
    qint32 downloadstatus = 0;
    qint32 progress = 0;
};

struct DownloadArgs
{
    QString resourceKey;
    CommonArgs commonArgs;
    ResourceArgs resourceArgs;
    SaveArgs saveArgs;
    MethodInfo methodInfo;
    StatusInfo status;
};

struct UploadArgs
{
    struct SuccessInfo
    {
        QString filePath;
        QVariantMap headerMap;
    };

    QString resourceKey;
    CommonArgs commonArgs;
    ResourceArgs resourceArgs;
    MethodInfo methodInfo;
    QString uploadFilePath;
    SuccessInfo uploadSuccessInfo;
};

CORVANE_EXPORT QVariantMap toMap(const DownloadArgs& arguments);
CORVANE_EXPORT QVariantMap toMap(const UploadArgs& arguments);

struct DownloadSuccessInfo
{
    QString saveFilePath;
    QString installFilePath; // the folder that the resource was unpacked to
    QByteArray data;         // set if the caller requested it
};

struct DownloadFailInfo
{
    // The step that failed.
    enum Step : qint32 { Request = 1, Transfer = 2, Check = 3, Installation = 4, NotAvailable = 5 };

    qint32 errorCode = 0;
    qint32 httpStatusCode = 0;
    qint32 step = NotAvailable;
    QString description;
    QByteArray answer;
};

} // namespace klumioresnetwork

namespace klumioresupload {

struct UploadSuccessInfo
{
    qint32 httpStatusCode = 0;
    QByteArray answer;
};

} // namespace klumioresupload

// The callbacks for results. key identifies the request. They can be called on any thread.
namespace klumioresnetwork {

using DownloadSuccess = std::function<void(const QString& key, const DownloadSuccessInfo& information)>;
using UploadSuccess =
    std::function<void(const QString& key, const klumioresupload::UploadSuccessInfo& information)>;
using Progress = std::function<void(const QString& key, int percent)>;
using Failure = std::function<void(const QString& key, const DownloadFailInfo& information)>;

} // namespace klumioresnetwork
