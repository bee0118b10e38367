#pragma once

#include "platform/Export.h"

#include <QString>

// Information about secure documents: the company's suffixes for them, and whether they must be saved to its
// cloud.
class CORVANE_EXPORT KSecDocUtilsEx
{
public:
    // Returns the suffixes in the product file, for example "texts,notes;sheets;slides;forms".
    static QString GetCustomSuffixs();
    static QString GetCustomSuffixsDesc(const QString& suffix);

    // Returns a combination of bits. 0x02, 0x04, 0x10 and 0x20 are the four policies that force documents
    // into the company's cloud.
    static int GetForcedToCloudMode();
    // Sets the policy, 1 to 4, or 0 for none. It determines the mode.
    static void SetForcedToCloudCloudPolicy(int policy);
    static bool IsEnableSecDocCloudPolicy();
    static bool IsMBVersion();

    // Replaces the patterns in a file filter: with "*.abc", "Text (*.txt)|*.txt" becomes "Text
    // (*.abc)|*.abc".
    static QString ReplaceSuffix(const QString& filter, const QString& suffix);

    // The current policy, or -1 until it has been set.
    static int s_ForcedToCloudCloudPolicy;
};
