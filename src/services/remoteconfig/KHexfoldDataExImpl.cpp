#include "services/remoteconfig/KHexfoldDataExImpl.h"

#include "services/remoteconfig/KTesselData.h"

KHexfoldDataExImpl::KHexfoldDataExImpl(const QSharedPointer<KTesselData>& data, const QVariantMap& filters)
    : m_filters(filters)
    , m_data(data)
{}
