#pragma once

#include "platform/Export.h"

#include <QString>

// What programs ask about secure documents: the suffixes that a company has for them, and whether documents
// have to go to its cloud.
class CORVANE_EXPORT KSecDocUtilsEx
{
public:
    // "texts,notes;sheets;slides;forms", as the product names them.
    static QString GetCustomSuffixs();
    static QString GetCustomSuffixsDesc(const QString& suffix);

    // Bits; 0x02, 0x04, 0x10 and 0x20 are the four ways in which a company forces documents into its cloud.
    static int GetForcedToCloudMode();
    // The number of a way, 1 to 4, or 0 for none; the mode follows from it.
    static void SetForcedToCloudCloudPolicy(int policy);
    static bool IsEnableSecDocCloudPolicy();
    static bool IsMBVersion();

    // "Text (*.txt)|*.txt" with the pattern "*.abc": "Text (*.abc)|*.abc".
    static QString ReplaceSuffix(const QString& filter, const QString& suffix);

    // -1 as long as nobody has said it.
    static int s_ForcedToCloudCloudPolicy;
};
