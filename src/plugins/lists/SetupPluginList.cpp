#include "plugins/lists/SetupPluginList.h"

#include "platform/XmlText.h"
#include "platform/krt/dirs.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/lists/PluginListFile.h"
#include "plugins/services/KSetupPluginAuthInfoParser.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QFileInfo>

#include <pugixml.hpp>

#include <mutex>

namespace {

const QString FromInstallation = "localsetup";

void warn(const QString& message)
{
    KxLoggerLite::writeWarning("kpluginmgr",
                               QLatin1String("KPluginListParser::fetchPluginAttrList") + message);
}

QString getSetupPluginCfgFilePath()
{
    return krt::dirs::frameworks() + "/setupplugincfg/" + krt::kcmc::value("SetupPluginCfgFile", "value");
}

Attribute recordOf(const pugi::xml_node& element)
{
    const auto text = [&element](const char* name) {
        return platform::xml::attribute(element, name).trimmed();
    };
    Attribute record;
    record.name = text("name");
    record.dirName = record.name;
    record.version = krt::info::version();
    record.type = text("type");
    record.mode = text("mode");
    record.host = QCoreApplication::applicationName();
    record.url = FromInstallation;
    record.entry = text("entry");
    record.params = platform::xml::attribute(element, "params");
    record.api_namespace = text("api_namespace");
    record.api_namespace_list = text("api_namespace_list");
    record.depend_list_v2 = text("depend_list_v2");
    record.auth_info = KSetupPluginAuthInfoParser::instance().getAuthInfo(record.name);
    return record;
}

void addForEachHost(const Attribute& record, const QStringList& hosts, QList<Attribute>& records)
{
    for (const QString& host : hosts) {
        records << record;
        records.last().name = host + '_' + record.name;
    }
}

QList<Attribute> section(const pugi::xml_node& root, const char* tag, bool isHostChecked)
{
    QList<Attribute> records;
    const pugi::xml_node plugins =
        root.find_node([tag](const pugi::xml_node& node) { return qstrcmp(node.name(), tag) == 0; });
    for (const pugi::xml_node element : plugins.children("plugin")) {
        const QStringList hosts = platform::xml::attribute(element, "host").trimmed().split(';');
        if (isHostChecked && !hosts.contains(QCoreApplication::applicationName()))
            continue;
        if (platform::xml::attribute(element, "multi_host_instance").trimmed() == "true")
            addForEachHost(recordOf(element), hosts, records);
        else
            records << recordOf(element);
    }
    return records;
}

// Returns whether this program uses the shell's plug-ins, because the shell has no window of its own.
bool showsDocumentsOfShell()
{
    const QString name = QCoreApplication::applicationName().toLower();
    return QStringList{"vek", "vorn", "plix", "pdf"}.contains(name) ||
           (name == "vekoffice" && QFileInfo(QCoreApplication::applicationFilePath())
                                       .fileName()
                                       .contains("ofd", Qt::CaseInsensitive));
}

// Reads an entry, which is "name:type".
bool readEntry(const QString& entry, Attribute& record)
{
    const QStringList parts = entry.split(':');
    if (parts.size() != 2)
        return false;
    record.name = parts[0];
    record.dirName = record.name;
    record.type = parts[1];
    record.host = krt::appName();
    record.url = FromInstallation;
    return true;
}

} // namespace

namespace setuplist {

QList<Attribute> fetchPluginAttrList()
{
    const QString path = getSetupPluginCfgFilePath();
    if (!QFileInfo(path).isFile()) {
        warn(" file not exsts,path:" + path);
        return {};
    }
    pugi::xml_document document;
    if (!pluginlist::readXml(path, QString(), document)) {
        warn(" read xml failed,path:" + path);
        return {};
    }
    const pugi::xml_node root = document.document_element();
    if (!platform::xml::isTag(root, "plugins")) {
        warn(QString(" tag not match ") + root.name());
        return {};
    }
    if (krt::product::isQuillShelllessMode()) {
        const QList<Attribute> components = section(root, "componentplugins", true);
        return showsDocumentsOfShell() ? components + section(root, "quillplugins", false) : components;
    }
    const bool isShell = QCoreApplication::applicationName().compare("vekoffice", Qt::CaseInsensitive) == 0;
    return section(root, isShell ? "quillplugins" : "componentplugins", true);
}

QList<Attribute> blacklistedPlugins()
{
    QList<Attribute> records;
    for (const QString& entry : readPluginsBlackList()) {
        Attribute record;
        if (!readEntry(entry, record))
            continue;
        record.mode = "manual";
        records << record;
    }
    return records;
}

QStringList blacklistedNames()
{
    QStringList names;
    for (const Attribute& record : blacklistedPlugins())
        names << record.name;
    return names;
}

QList<Attribute> productsOwnPlugins()
{
    QList<Attribute> records;
    const QStringList blacklist = readPluginsBlackList();
    for (const QString& entry : krt::kcmc::value("SkipSetupPluginVerifier", krt::appName()).split(',')) {
        Attribute record;
        if (blacklist.contains(entry, Qt::CaseInsensitive) || !readEntry(entry, record))
            continue;
        record.mode = "auto";
        records << record;
    }
    return records;
}

} // namespace setuplist

QStringList readPluginsBlackList()
{
    static std::mutex mutex;
    static QStringList blacklist;
    const std::lock_guard lock(mutex);
    if (!blacklist.isEmpty() || !krt::kcmc::support("PluginsBlackList"))
        return blacklist;
    const QVariant stored = pluginSettings("kpluginsblacklist").value(krt::appName());
    const QString text = stored.toString();
    blacklist = text.isEmpty() ? stored.toStringList() : text.split(',');
    return blacklist;
}
