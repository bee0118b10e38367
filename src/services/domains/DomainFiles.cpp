#include "services/domains/DomainFiles.h"

#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"

#include <QCryptographicHash>

namespace {

QString cacheFile(const QString& identity)
{
    const QByteArray digest = QCryptographicHash::hash(identity.toUtf8(), QCryptographicHash::Md5);
    return QString("%1/domain/domain_%2.cfg").arg(krt::dirs::diviveHome(), QString(digest.toHex()));
}

} // namespace

QString domainCacheFile(const QStringList& urls)
{
    return urls.isEmpty() ? QString() : cacheFile(urls.join(QString()));
}

QString builtInDomainFile()
{
    const QString key = krt::kcmc::value("DomainCfgLocal", "resKey");
    return ":/domain/" + (key.isEmpty() ? QString("domain_cn") : key);
}

QStringList customDomainFiles()
{
    QStringList files;
    const QString names = krt::kcmc::value("DomainCfgLocalCustomPath", "url").replace('\\', '/');
    for (const QString& name : names.split(',', Qt::SkipEmptyParts)) {
        bool exists = false;
        const QString file = krt::dirs::frameworks(name, &exists);
        if (exists)
            files << file;
    }
    return files;
}

bool areCustomDomainFilesEncrypted()
{
    return !krt::kcmc::support("DomainCfgLocalCustomNoCrypt");
}

QString customDomainCacheFile(const QStringList& customFiles)
{
    return cacheFile(customFiles.join(QString()) + (areCustomDomainFilesEncrypted() ? "_1" : "_0"));
}
