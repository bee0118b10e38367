#pragma once

#include "apps/store/KLumioResApply.h"

// The same as KLumioResApplySDK with the smaller add-on, for programs that report only what fails.
class CORVANE_EXPORT KLumioResApplyLiteSDK : public KLumioResApply
{
    Q_OBJECT

public:
    // Fetches the add-on when it isn't there.
    static KLumioResApplyLiteSDK& getInstance();

    lumio::FunctionError lumioResApply(const QVariantMap& common, const QVariantMap& parameters,
                                       QVariantMap& result);

protected:
    KLumioResApplyLiteSDK();
};
