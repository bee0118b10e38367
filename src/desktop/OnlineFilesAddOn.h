#pragma once

#include "desktop/KOnlineFileInfoStruct.h"

// The functions of the add-on "konlinefileconfig".
extern "C" {
Q_DECL_EXPORT void InitOnlineFileConfig();
Q_DECL_EXPORT void SetResPath(QString folder);
// Returns the file types that are opened online, keyed by suffix.
Q_DECL_EXPORT QMap<QString, KOnlineFileInfoStruct> GetOnlineFileInfo();
Q_DECL_EXPORT void UninitOnlineFileConfig();
}
