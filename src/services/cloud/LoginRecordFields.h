#pragma once

#include "services/cloud/KZarnIpcLoginCache.h"

#include <QDataStream>

#include <string>
#include <type_traits>

// Calls `visit` with the name and value of each member of the record, for code that sends, compares or lists
// them.
template<typename Record, typename Visitor>
void visitLoginRecord(Record& record, Visitor&& visit)
{
    visit("isLogined", record.isLogined);
    visit("userID", record.userID);
    visit("userName", record.userName);
    visit("loginType", record.loginType);
    visit("cookie", record.cookie);
    visit("email", record.email);
    visit("phoneNumber", record.phoneNumber);
    visit("status", record.status);
    visit("firstName", record.firstName);
    visit("lastName", record.lastName);
    visit("country", record.country);
    visit("province", record.province);
    visit("city", record.city);
    visit("address", record.address);
    visit("postal", record.postal);
    visit("role", record.role);
    visit("jobID", record.jobID);
    visit("companyID", record.companyID);
    visit("regtime", record.regtime);
    visit("roamingMode", record.roamingMode);
    visit("vekKey", record.vekKey);
    visit("cachePath", record.cachePath);
    visit("syncFileRootPath", record.syncFileRootPath);
    visit("localSyncFolderPathList", record.localSyncFolderPathList);
    visit("vekDriveSyncPathList", record.vekDriveSyncPathList);
    visit("settingRootPath", record.settingRootPath);
    visit("userInfo", record.userInfo);
    visit("token", record.token);
    visit("encryptVekSid", record.encryptVekSid);
    visit("thumbnail", record.thumbnail);
    visit("isCompanyAccount", record.isCompanyAccount);
    visit("isPlusVerCompanyAccount", record.isPlusVerCompanyAccount);
    visit("isDocumentRoaming", record.isDocumentRoaming);
    visit("zarnUrl", record.zarnUrl);
    visit("vipUrl", record.vipUrl);
    visit("vekHomeUrl", record.vekHomeUrl);
    visit("zarnLanguages", record.zarnLanguages);
    visit("deviceStatus", record.deviceStatus);
    visit("isOnLine", record.isOnLine);
    visit("isMultiAccount", record.isMultiAccount);
    visit("isMultiUserId", record.isMultiUserId);
    visit("isCompanyAccountInMultiAccount", record.isCompanyAccountInMultiAccount);
}

// Calls `visit` with each member of the record, in the order in which the cloud service sends them.
template<typename Record, typename Visitor>
void visitRecord(Record& record, Visitor&& visit)
{
    if constexpr (std::is_same_v<std::remove_const_t<Record>, KZarnIpcLoginCache>) {
        visitLoginRecord(record, [&visit](const char*, auto& field) { visit(field); });
    } else if constexpr (std::is_same_v<std::remove_const_t<Record>, KCompanyInfoCache>) {
        for (auto* text :
             {&record.companyId, &record.companyName, &record.companyFolderName, &record.companyLogo,
              &record.companyDomain, &record.department, &record.job, &record.region, &record.coaId,
              &record.loginMode, &record.status, &record.statusText})
            visit(*text);
    } else {
        static_assert(std::is_same_v<std::remove_const_t<Record>, KdcLoginCache>);
        for (auto* text : {&record.userName, &record.userId, &record.email, &record.phoneNumber,
                           &record.companyId, &record.companyName, &record.cachePath,
                           &record.syncFileRootPath, &record.department, &record.region})
            visit(*text);
        visit(record.roles);
        for (auto* flag : {&record.isLogined, &record.isCompanyAccount, &record.isOnLine})
            visit(*flag);
    }
}

template<typename Record>
std::string bytesOf(const Record& record)
{
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    visitRecord(record, [&stream](const auto& field) { stream << field; });
    return bytes.toStdString();
}

template<typename Record>
Record recordFrom(const std::string& bytes)
{
    Record record;
    QDataStream stream(QByteArray::fromRawData(bytes.data(), int(bytes.size())));
    visitRecord(record, [&stream](auto& field) { stream >> field; });
    return stream.status() == QDataStream::Ok ? record : Record();
}
