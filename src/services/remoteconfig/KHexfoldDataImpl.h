#pragma once

#include "platform/Export.h"
#include "services/remoteconfig/KTesselData.h"

// The library's implementation of modules and groups.
class CORVANE_EXPORT KHexfoldDataImpl final : public KTesselData
{
public:
    // The largest number of modules and groups that a returned group can contain, on all levels together.
    // Without this limit, a group that contains the same groups several times on each level could take
    // forever.
    static constexpr int MostParts = 10000;

    KHexfoldDataImpl(qint64 id, const QString& name, qint64 effectiveTime, qint64 expireTime,
                     const KTesselValueMap& values, bool isGroup);

    bool isValid() const override { return m_id > 0; }
    qint64 id() const override { return m_id; }
    const Children& children() const override { return m_children; }
    bool isGroup() const override { return m_isGroup; }
    const KTesselValueMap& values() const override { return m_values; }
    bool isEffective() const override;
    const KTesselData* find(qint64 id) const override;
    void addChild(const QSharedPointer<KTesselData>& child) override;
    void setData(qint64 id, const QString& name, qint64 effectiveTime, qint64 expireTime,
                 const KTesselValueMap& values, bool isGroup) override;
    void setValues(const KTesselValueMap& values) override { m_values = values; }
    qint64 effectiveCount() const override { return m_effectiveCount; }
    const QString& name() const override { return m_name; }
    QString valuesToJsonString() const override;
    QJsonValue valuesToJsonValue() const override;
    QString childrenValuesToJsonString() const override;

private:
    bool m_isGroup = false;
    qint64 m_id = 0;
    QString m_name;
    qint64 m_effectiveTime = 0;
    qint64 m_expireTime = 0;
    KTesselValueMap m_values;
    qint64 m_effectiveCount = 0;
    Children m_children;
};

// Returns whether the two have the same IDs, names, kinds, values and children, and whether they agree about
// being in effect.
bool isEqualTesselData(const KHexfoldDataImpl& first, const QSharedPointer<KTesselData>& second);
// Returns whether a module is in effect, or whether all modules in a group are.
CORVANE_EXPORT bool isTesselDataInEffect(const QSharedPointer<KTesselData>& data);

namespace corvane {

CORVANE_EXPORT bool isEqualHexfoldDataImpl(const QSharedPointer<KHexfoldDataImpl>& first,
                                           const QSharedPointer<KHexfoldDataImpl>& second);

} // namespace corvane
