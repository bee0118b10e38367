#pragma once

#include "CloudCalls_types.h"
#include "DocumentCentre_types.h"

#include <QMetaType>

// The types that calls to the cloud service and the document centre transfer. To use them, link
// cloud-messages; outside this tree, its name is corvane::cloud-messages. Write the type of an argument
// without its namespace:
//     using namespace vek::zarn;
//     cloud->asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), this, "onAnswer");

// Makes the types available without their namespace, because slots and signals must be declared that way.
using vek::zarn::NotifyCompanyConfigChangedArg;
using vek::zarn::WelkinConfigResult;

Q_DECLARE_METATYPE(vek::zarn::CloudItem)
Q_DECLARE_METATYPE(vek::zarn::CloudItemResult)
Q_DECLARE_METATYPE(vek::zarn::DownloadCloudFileResult)
Q_DECLARE_METATYPE(vek::zarn::GetCloudFileInfoResult)
Q_DECLARE_METATYPE(vek::zarn::GetCloudItemByPathResult)
Q_DECLARE_METATYPE(vek::zarn::GetCompanyInfoListResult)
Q_DECLARE_METATYPE(vek::zarn::GetCorpSpecialResult)
Q_DECLARE_METATYPE(vek::zarn::GetFileIdByFilePathResult)
Q_DECLARE_METATYPE(vek::zarn::GetMultiAccountListResult)
Q_DECLARE_METATYPE(vek::zarn::GetNseIdPathResult)
Q_DECLARE_METATYPE(vek::zarn::GetSpreadControlResult)
Q_DECLARE_METATYPE(vek::zarn::GetVekDriveSpecialLocationResult)
Q_DECLARE_METATYPE(vek::zarn::GetWorkspaceStatusResult)
Q_DECLARE_METATYPE(vek::zarn::VerifyItemResult)
Q_DECLARE_METATYPE(vek::zarn::ZarnIpcResult)
Q_DECLARE_METATYPE(vek::zarn::WelkinConfigResult)
Q_DECLARE_METATYPE(vek::zarn::NotifyCompanyConfigChangedArg)
