#pragma once

#include "apps/store/KLumioResApply.h"

// Applies a resource of the store, such as a template, and reports each result.
//
//     QVariantMap result;
//     KLumioResApplySDK::getInstance().lumioResApply({{"appId", "vek"}, {"type", "template"}},
//                                                    {{"id", id}, {"resourcePath", path}}, result);
class CORVANE_EXPORT KLumioResApplySDK : public KLumioResApply
{
    Q_OBJECT

public:
    // Returns the only instance. Downloads the add-on if it isn't installed.
    static KLumioResApplySDK& getInstance();

    using KLumioResApply::queryMethod;
    bool queryMethod(const QString& method, bool& flag);
    lumio::FunctionError lumioResApply(const QVariantMap& common, const QVariantMap& parameters);
    // Applies a resource. `result` gets the add-on's values and "is_ok".
    lumio::FunctionError lumioResApply(const QVariantMap& common, const QVariantMap& parameters,
                                       QVariantMap& result);

protected:
    KLumioResApplySDK();
};
