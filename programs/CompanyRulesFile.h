#pragma once

#include "core/DataFolders.h"

// Returns the path of a file with the rules of the signed-in user's company. It replaces the company's
// server, on which an administrator would define them. The cloud service reads the file and notifies all
// programs when it has changed:
//
//     {
//         "forbidScreenshots": true,
//         "upload": {"allow_custom": true, "default_upload": false},
//         "watermark": {"text": "Orrin Works", "opacity": 0.03, "dispersionLevel": 1},
//         "documentsAllowScreenshots": true
//     }
//
// If a value is missing, the company has no rule for it. If there is no file, nothing is changed.
inline QString companyRulesFile()
{
    return corvane::cloudFilesDir(true) + "/company/rules.json";
}
