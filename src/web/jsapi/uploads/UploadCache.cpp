#include "web/jsapi/uploads/UploadCache.h"

#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"

#include <QDir>

UploadCache::UploadCache(QObject* parent)
    : QObject(parent)
{
    // Keeps other programs from deleting the folder until this program ends. The lock's name depends on the
    // path, which links can change until its parent exists.
    platform::makeUserFolder(krt::dirs::diviveData());
    m_lock.share(folder());
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
            &UploadCache::checkRemoveUploadCache);
}

QString UploadCache::folder()
{
    return krt::dirs::diviveData() + "/TempUploadData";
}

void UploadCache::checkRemoveUploadCache()
{
    QDir prepared(folder());
    if (prepared.exists() && m_lock.claim(folder()))
        prepared.removeRecursively();
}
