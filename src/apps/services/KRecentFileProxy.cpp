#include "apps/services/KRecentFileProxy.h"

KRecentFileProxy::KRecentFileProxy(QObject* parent)
    : QObject(parent)
{
    qRegisterMetaType<RecordInfoList>("RecordInfoList");
}

void KRecentFileProxy::loadRecentRecordsWithArgs(RecordType type, const QVariantMap&)
{
    loadRecentRecords(type);
}

#include "moc_KRecentFileProxy.cpp"
