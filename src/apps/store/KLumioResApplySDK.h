#pragma once

#include "apps/store/KLumioResApply.h"

// Puts a resource of the store to use, such as a template, and reports each time how that went.
//
//     QVariantMap result;
//     KLumioResApplySDK::getInstance().lumioResApply({{"appId", "vek"}, {"type", "template"}},
//                                                    {{"id", id}, {"resourcePath", path}}, result);
class CORVANE_EXPORT KLumioResApplySDK : public KLumioResApply
{
    Q_OBJECT

public:
    // Fetches the add-on when it isn't there.
    static KLumioResApplySDK& getInstance();

    using KLumioResApply::queryMethod;
    bool queryMethod(const QString& method, bool& flag);
    lumio::FunctionError lumioResApply(const QVariantMap& common, const QVariantMap& parameters);
    // The result has "is_ok" besides what the add-on says.
    lumio::FunctionError lumioResApply(const QVariantMap& common, const QVariantMap& parameters,
                                       QVariantMap& result);

protected:
    KLumioResApplySDK();
};
