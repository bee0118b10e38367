#include "plugins/lists/PluginListFile.h"

#include "platform/XmlText.h"
#include "platform/krt/KDES.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFields.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/KxLoggerLite.h"

#include <QFile>

#include <pugixml.hpp>

namespace pluginlist {

namespace {

Attribute defaultsOf(const pugi::xml_node& root)
{
    Attribute record;
    for (const AttributeField& field : AttributeFields) {
        if (field.sources & InRoot && root.attribute(field.rootName))
            record.*field.text = platform::xml::attribute(root, field.rootName);
    }
    return record;
}

// Returns the name that elements use for an attribute of the root element.
const char* elementName(const char* rootName)
{
    for (const AttributeField& field : AttributeFields) {
        if (qstrcmp(rootName, field.rootName) == 0)
            return field.name;
    }
    return rootName;
}

void reportUnusable(const Attribute& record)
{
    KxLoggerLite::writeWarning(
        "kpluginmgr",
        QString(" _parserPluginAttr::checkAttr failed name:%1,version:%2,host:%3,"
                "include_dictNum:%4,exclude_dictNum:%5")
            .arg(record.name, record.version, record.host, record.include_dictnum, record.exclude_dictnum));
}

} // namespace

QString applicationListPath(const QString& program)
{
    return corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, false, program) + "/plugin.plg";
}

QString listKey()
{
    return krt::kcmc::value("PluginListCipher", "Key");
}

bool readXml(const QString& path, const QString& key, pugi::xml_document& document)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return false;
    QByteArray text = file.readAll();
    return !text.isEmpty() && (key.isEmpty() || krt::KDES::decrypt(key, text)) &&
           platform::xml::read(text, document);
}

QList<Attribute> usableRecords(const pugi::xml_node& root, const KPluginDistInfo& installation,
                               bool ignoreHost)
{
    QList<Attribute> records;
    const Attribute defaults = defaultsOf(root);
    for (const pugi::xml_node element : root.children()) {
        if (!platform::xml::isTag(element, "plugin"))
            continue;
        Attribute record = defaults;
        parsePluginAttrElement(element, record);
        if (installation.isAttributeUsable(record, ignoreHost))
            records << record;
        else
            reportUnusable(record);
    }
    return records;
}

bool parsePluginElementKey(const pugi::xml_node& root, pugi::xml_node& element)
{
    if (!platform::xml::isTag(element, "plugin"))
        return false;
    for (const pugi::xml_attribute shared : root.attributes()) {
        const char* const name = elementName(shared.name());
        if (qstrcmp(name, "version") != 0 && !element.attribute(name))
            element.append_attribute(name).set_value(shared.value());
    }
    const auto text = [&element](const char* name) {
        return platform::xml::attribute(element, name).trimmed();
    };
    const QString url = resolveDynamicUrl(text("url"), text("name"), text("version"), QString());
    if (!element.attribute("url"))
        element.append_attribute("url");
    element.attribute("url").set_value(url.toUtf8().constData());
    return true;
}

} // namespace pluginlist
