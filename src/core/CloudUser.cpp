#include "core/CloudUser.h"

#include "platform/krt/settings.h"

QString corvane::cloudUserId()
{
    return krt::KVEKCloudSettings().value("userinfo/userid").toString();
}

quint64 corvane::cloudUserNumber()
{
    return cloudUserId().toULongLong();
}

QString corvane::cloudCompanyId()
{
    const QString id = krt::KVEKCloudSettings().value("userinfo/companyid").toString();
    return id.isEmpty() ? "0" : id;
}
