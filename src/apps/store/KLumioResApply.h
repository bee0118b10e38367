#pragma once

#include "apps/store/KLumioResSDKBase.h"

#include <QVariantMap>

namespace lumio {

// The results of an add-on that applies resources. All other values are the add-on's own errors.
enum FunctionError : int { NoError = 0, NotAvailable = 6, NotReported = 17 };

} // namespace lumio

// The functions of the two add-ons that apply a resource of the store.
extern "C" {
// Returns whether resources of this kind can be applied, and which parameters they need.
Q_DECL_EXPORT bool QueryMethod(const QString& method, QStringList& list, bool& flag);
// Returns a lumio::FunctionError.
Q_DECL_EXPORT int LumioresApply(const QVariantMap& common, const QVariantMap& parameters,
                                QVariantMap& result);
}

// The base class for the two add-ons that apply a resource of the store.
class CORVANE_EXPORT KLumioResApply : public KLumioResSDKBase
{
    Q_OBJECT

public:
    // Reads the add-on's information about one of its methods. Returns false if there is no add-on.
    bool queryMethod(const QString& method, QStringList& list, bool& flag);

protected:
    bool loadLib(QString& errorDescription, QString& errorCode) override;

    decltype(&LumioresApply) m_apply = nullptr;

private:
    decltype(&QueryMethod) m_query = nullptr;
};
