#include "services/icons/KOnlineIconSvgSupportInfoTask.h"

#include "services/icons/KOnlineIconCacheInfo.h"

#include <QFile>
#include <QXmlStreamReader>

namespace {

// Reads an attribute from the first element with that name which has it.
bool svgAttributeValue(const QString& text, const QString& elementName, const QString& name, QString& value)
{
    QXmlStreamReader reader(text);
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement || reader.name() != elementName ||
            !reader.attributes().hasAttribute(name))
            continue;
        value = reader.attributes().value(name).toString();
        return true;
    }
    return false;
}

} // namespace

KOnlineIconSvgSupportInfoTask::KOnlineIconSvgSupportInfoTask(const QString& cacheKey, const QString& filePath)
    : m_cacheKey(cacheKey)
    , m_filePath(filePath)
{}

void KOnlineIconSvgSupportInfoTask::doRun()
{
    QString text;
    QFile file(m_filePath);
    if (m_filePath.endsWith(".svg", Qt::CaseInsensitive) && file.open(QFile::ReadOnly))
        text = QString::fromUtf8(file.readAll());
    KOnlineIconCacheInfo info = loadCacheInfo(m_cacheKey);
    for (const char* const name : {"data-zq-color-scheme", "data-zq-polymorphism"}) {
        QString value;
        svgAttributeValue(text, "svg", name, value);
        info[name] = value.compare("true", Qt::CaseInsensitive) == 0;
    }
    saveCacheInfo(m_cacheKey, info);
}

#include "moc_KOnlineIconSvgSupportInfoTask.cpp"
