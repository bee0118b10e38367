#pragma once

#include "core/DataFolders.h"

// Returns the path of the file with the rules of the user's company, which replaces the settings of an
// administrator on the company's server. The cloud service reads it and notifies all programs of changes:
//
//     {
//         "forbidScreenshots": true,
//         "upload": {"allow_custom": true, "default_upload": false},
//         "watermark": {"text": "Orrin Works", "opacity": 0.03, "dispersionLevel": 1},
//         "documentsAllowScreenshots": true
//     }
//
// Rules that aren't in the file don't apply. Without a file, nothing changes.
inline QString companyRulesFile()
{
    return corvane::cloudFilesDir(true) + "/company/rules.json";
}
