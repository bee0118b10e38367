#include "services/remoteconfig/KHexfoldDataImpl.h"

#include "services/remoteconfig/TesselValues.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <algorithm>

KHexfoldDataImpl::KHexfoldDataImpl(qint64 id, const QString& name, qint64 effectiveTime, qint64 expireTime,
                                   const KTesselValueMap& values, bool isGroup)
{
    setData(id, name, effectiveTime, expireTime, values, isGroup);
}

bool KHexfoldDataImpl::isEffective() const
{
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    return now >= m_effectiveTime && now <= m_expireTime;
}

const KTesselData* KHexfoldDataImpl::find(qint64 id) const
{
    if (m_id == id)
        return this;
    for (const auto& child : m_children) {
        if (const KTesselData* const found = m_isGroup && child ? child->find(id) : nullptr)
            return found;
    }
    return nullptr;
}

void KHexfoldDataImpl::addChild(const QSharedPointer<KTesselData>& child)
{
    if (!child)
        return;
    m_children << child;
    m_effectiveCount += child->effectiveCount();
}

void KHexfoldDataImpl::setData(qint64 id, const QString& name, qint64 effectiveTime, qint64 expireTime,
                               const KTesselValueMap& values, bool isGroup)
{
    m_id = id;
    m_name = name;
    m_effectiveTime = effectiveTime;
    m_expireTime = expireTime;
    m_values = values;
    m_isGroup = isGroup;
    if (!isGroup && isEffective())
        m_effectiveCount = 1;
}

QString KHexfoldDataImpl::valuesToJsonString() const
{
    QJsonObject object;
    tesselValuesToJsonObject(m_values, &object);
    return QString::fromUtf8(QJsonDocument(object).toJson(QJsonDocument::Compact));
}

QJsonValue KHexfoldDataImpl::valuesToJsonValue() const
{
    QJsonObject object;
    tesselValuesToJsonObject(m_values, &object);
    return object;
}

QString KHexfoldDataImpl::childrenValuesToJsonString() const
{
    if (!m_isGroup)
        return {};
    QJsonArray array;
    for (const auto& child : m_children) {
        if (child && !child->isGroup())
            array << child->valuesToJsonValue();
    }
    return QString::fromUtf8(QJsonDocument(array).toJson(QJsonDocument::Compact));
}

bool isEqualTesselData(const KHexfoldDataImpl& first, const QSharedPointer<KTesselData>& second)
{
    if (!second || first.id() != second->id() || first.name() != second->name() ||
        first.isGroup() != second->isGroup() || first.isEffective() != second->isEffective() ||
        !isEqualTesselValues(first.values(), second->values()))
        return false;
    const auto areEqual = [](const auto& one, const auto& other) {
        return corvane::isEqualHexfoldDataImpl(one.template dynamicCast<KHexfoldDataImpl>(),
                                               other.template dynamicCast<KHexfoldDataImpl>());
    };
    return !first.isGroup() || std::equal(first.children().begin(), first.children().end(),
                                          second->children().begin(), second->children().end(), areEqual);
}

bool isTesselDataInEffect(const QSharedPointer<KTesselData>& data)
{
    if (!data || !data->isGroup())
        return data && data->isEffective();
    return std::all_of(data->children().begin(), data->children().end(), isTesselDataInEffect);
}

bool corvane::isEqualHexfoldDataImpl(const QSharedPointer<KHexfoldDataImpl>& first,
                                     const QSharedPointer<KHexfoldDataImpl>& second)
{
    return first && second ? isEqualTesselData(*first, second) : !first && !second;
}
