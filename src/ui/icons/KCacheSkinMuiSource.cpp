#include "ui/icons/KCacheSkinMuiSource.h"

#include "platform/krt/i18n.h"

#include <QFileInfo>

bool KCacheSkinMuiSource::setSourceFiles(const QStringList& files)
{
    if (files.isEmpty())
        return false;
    m_files = files;
    const QString language = krt::i18n::language(1, true);
    QStringList parts;
    for (const QString& file : files) {
        const QDateTime time = QFileInfo(file).lastModified();
        m_modificationTimes.insert(file, time);
        parts << file << language << time.toString(Qt::ISODateWithMs);
    }
    m_sourceId = qHash(parts.join(QString()), 0);
    return true;
}

bool KCacheSkinMuiSource::hasChanged() const
{
    return std::any_of(m_files.begin(), m_files.end(), [this](const QString& file) {
        return QFileInfo(file).lastModified() != m_modificationTimes.value(file);
    });
}

uint KCacheSkinMuiSource::sourceId() const
{
    return m_sourceId;
}

void KCacheSkinMuiSource::recordUse(bool stored)
{
    ++m_useCount;
    if (stored)
        ++m_storeCount;
}
