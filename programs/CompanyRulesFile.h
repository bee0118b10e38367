#pragma once

#include "core/DataFolders.h"

// What the company of whoever is signed in on this machine wants of its people, as an administrator would say
// it on the company's server. The cloud service reads the file and tells all programs when it has changed:
//
//     {
//         "forbidScreenshots": true,
//         "upload": {"allow_custom": true, "default_upload": false},
//         "watermark": {"text": "Orrin Works", "opacity": 0.03, "dispersionLevel": 1},
//         "documentsAllowScreenshots": true
//     }
//
// What isn't in it, the company doesn't care about; without a file everything stays as it is.
inline QString companyRulesFile()
{
    return corvane::cloudFilesDir(true) + "/company/rules.json";
}
