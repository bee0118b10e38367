#include "ui/theme/KIconColorLoader.h"

#include "platform/krt/PerfSpan.h"
#include "ui/theme/KDrawHelperColorStrings.h"

#include <pugixml.hpp>

KIconColorLoader::KIconColorLoader(QObject* parent)
    : QObject(parent)
{}

KIconColorLoader::~KIconColorLoader() = default;

void KIconColorLoader::setupXml(const pugi::xml_node& iconSet)
{
    const krt::PerfMethodSpan span("KIconColorLoader::setupXml");
    for (const pugi::xml_node color : iconSet.children("color")) {
        QList<QColor> colors;
        const QString value = QString::fromUtf8(color.attribute("value").value());
        for (const QString& entry : value.split(QLatin1Char(';')))
            colors.append(KDrawHelper::colorFromNameAndAlpha(entry));
        for (const pugi::xml_node item : color.children("subItem"))
            m_colors.insert(QString::fromUtf8(item.attribute("name").value()), colors);
    }
}

void KIconColorLoader::reset()
{
    m_colors.clear();
}

QList<QColor> KIconColorLoader::iconColors(const QString& name) const
{
    return m_colors.value(name);
}

#include "moc_KIconColorLoader.cpp"
