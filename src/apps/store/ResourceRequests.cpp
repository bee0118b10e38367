#include "apps/store/ResourceRequests.h"

namespace klumioresnetwork {

namespace {

QVariantMap toMap(const CommonArgs& arguments)
{
    return {{"component", arguments.component},
            {"rmsp", arguments.rmsp},
            {"client_type", arguments.client_type},
            {"channel", arguments.channel},
            {"sub_channel", arguments.sub_channel},
            {"pay_source", arguments.pay_source},
            {"platform", arguments.platform},
            {"sn", arguments.sn},
            {"mb_app", arguments.mb_app},
            {"queryItems", arguments.queryItems},
            {"headers", arguments.headers},
            {"tokenDownload", arguments.tokenDownload},
            {"timeout", arguments.timeout},
            {"plgName", arguments.plgName},
            {"plgVer", arguments.plgVer}};
}

QVariantMap toMap(const ResourceArgs& arguments)
{
    return {{"id", arguments.id},
            {"rid", arguments.rid},
            {"third_id", arguments.third_id},
            {"origin", arguments.origin},
            {"extra", arguments.extra},
            {"md5", arguments.md5},
            {"downloadKey", arguments.downloadKey},
            {"templateCustomProps", arguments.templateCustomProps},
            {"resSize", arguments.resSize},
            {"bServerAuth", arguments.bServerAuth},
            {"resRespId", arguments.resRespId},
            {"urls", arguments.urls}};
}

QVariantMap toMap(const SaveArgs& arguments)
{
    return {{"saveFilePath", arguments.saveFilePath},
            {"installFilePath", arguments.installFilePath},
            {"bUnzip", arguments.bUnzip},
            {"bCheckMd5", arguments.bCheckMd5},
            {"bCacheMd5Check", arguments.bCacheMd5Check},
            {"bForceStart", arguments.bForceStart},
            {"bReturnByteArray", arguments.bReturnByteArray}};
}

QVariantMap toMap(const MethodInfo& information)
{
    return {{"option", information.option}, {"priority", information.priority}};
}

} // namespace

QVariantMap toMap(const DownloadArgs& arguments)
{
    return {{"resourceKey", arguments.resourceKey},
            {"commonArgs", toMap(arguments.commonArgs)},
            {"resourceArgs", toMap(arguments.resourceArgs)},
            {"saveArgs", toMap(arguments.saveArgs)},
            {"methodInfo", toMap(arguments.methodInfo)},
            {"status", QVariantMap{{"downloadstatus", arguments.status.downloadstatus},
                                   {"progress", arguments.status.progress}}}};
}

QVariantMap toMap(const UploadArgs& arguments)
{
    return {{"resourceKey", arguments.resourceKey},
            {"commonArgs", toMap(arguments.commonArgs)},
            {"resourceArgs", toMap(arguments.resourceArgs)},
            {"methodInfo", toMap(arguments.methodInfo)},
            {"uploadFilePath", arguments.uploadFilePath},
            {"uploadSuccessInfo", QVariantMap{{"filePath", arguments.uploadSuccessInfo.filePath},
                                              {"headerMap", arguments.uploadSuccessInfo.headerMap}}}};
}

} // namespace klumioresnetwork
