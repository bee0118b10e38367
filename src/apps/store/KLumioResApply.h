#pragma once

#include "apps/store/KLumioResSDKBase.h"

#include <QVariantMap>

namespace lumio {

// What an apply add-on answers; all other numbers are failures of its own.
enum FunctionError : int { NoError = 0, NotAvailable = 6, NotReported = 17 };

} // namespace lumio

// What the two add-ons that put a resource of the store to use have in common.
class CORVANE_EXPORT KLumioResApply : public KLumioResSDKBase
{
    Q_OBJECT

public:
    // What the add-on says of one of its methods. False without the add-on.
    bool queryMethod(const QString& method, QStringList& list, bool& flag);

protected:
    bool loadLib(QString& errorDescription, QString& errorCode) override;

    using Query = bool (*)(const QString& method, QStringList& list, bool& flag);
    using Apply = lumio::FunctionError (*)(const QVariantMap& common, const QVariantMap& parameters,
                                           QVariantMap& result);
    Apply m_apply = nullptr;

private:
    Query m_query = nullptr;
};
