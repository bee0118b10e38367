#pragma once

#include "apps/store/KLumioResApply.h"

// Applies a resource of the store like KLumioResApplySDK, but with a smaller add-on. Reports failures only.
class CORVANE_EXPORT KLumioResApplyLiteSDK : public KLumioResApply
{
    Q_OBJECT

public:
    // Returns the only instance. Downloads the add-on if it isn't installed.
    static KLumioResApplyLiteSDK& getInstance();

    lumio::FunctionError lumioResApply(const QVariantMap& common, const QVariantMap& parameters,
                                       QVariantMap& result);

protected:
    KLumioResApplyLiteSDK();
};
