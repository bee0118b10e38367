#pragma once

#include "platform/Export.h"
#include "services/remoteconfig/KTesselDataEx.h"

// The library's implementation of KTesselDataEx.
class CORVANE_EXPORT KHexfoldDataExImpl final : public KTesselDataEx
{
public:
    KHexfoldDataExImpl(const QSharedPointer<KTesselData>& data, const QVariantMap& filters);

    QString version() const override { return m_filters.value("version").toString(); }
    qint64 userId() const override { return m_filters.value("user_id").toString().toInt(); }
    QString distribNumber() const override { return m_filters.value("distrib_number").toString(); }
    QSharedPointer<KTesselData> data() const override { return m_data; }
    const QVariantMap& filters() const override { return m_filters; }

private:
    const QVariantMap m_filters;
    const QSharedPointer<KTesselData> m_data;
};
