#include "web/jsapi/uploads/UploadCache.h"

#include "platform/krt/dirs.h"

#include <QDir>

UploadCache::UploadCache(QObject* parent)
    : QObject(parent)
{
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
            &UploadCache::checkRemoveUploadCache);
}

QString UploadCache::folder()
{
    return krt::dirs::diviveData() + "/TempUploadData";
}

void UploadCache::use()
{
    m_lock.share(folder());
}

void UploadCache::checkRemoveUploadCache()
{
    QDir prepared(folder());
    if (prepared.exists() && m_lock.claim(folder()))
        prepared.removeRecursively();
}
