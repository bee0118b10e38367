#include "ui/theme/KResourceMgr.h"

#include <QResource>

KResourceMgr::KResourceMgr(QObject* parent)
    : QObject(parent)
{}

KResourceMgr::~KResourceMgr()
{
    unRegisterResource();
}

void KResourceMgr::registerResource(const QStringList& packFiles)
{
    if (packFiles.isEmpty())
        return;
    for (const QString& file : packFiles)
        QResource::registerResource(file);
    m_packFiles = packFiles;
}

void KResourceMgr::unRegisterResource()
{
    for (const QString& file : qAsConst(m_packFiles))
        QResource::unregisterResource(file);
}

#include "moc_KResourceMgr.cpp"
