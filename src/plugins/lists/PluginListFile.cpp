#include "plugins/lists/PluginListFile.h"

#include "platform/krt/KDES.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/KxLoggerLite.h"

#include <QDateTime>
#include <QDomDocument>
#include <QFile>

namespace pluginlist {

namespace {

// What the root of a list can say for all its plug-ins. Two names differ from those of the elements.
struct Default
{
    const char* name;
    QString Attribute::*field;
};
constexpr Default Defaults[] = {
    {"name", &Attribute::name},
    {"type", &Attribute::type},
    {"mode", &Attribute::mode},
    {"host", &Attribute::host},
    {"url", &Attribute::url},
    {"url_diff", &Attribute::url_diff},
    {"desc", &Attribute::desc},
    {"expired", &Attribute::expired},
    {"entry", &Attribute::entry},
    {"params", &Attribute::params},
    {"tag", &Attribute::tag},
    {"include_dictNum", &Attribute::include_dictnum},
    {"exclude_dictNum", &Attribute::exclude_dictnum},
    {"time", &Attribute::time},
    {"abandon", &Attribute::abandon},
    {"auth", &Attribute::auth},
    {"location", &Attribute::location},
    {"download_forbidden", &Attribute::download_forbidden},
    {"autorun_forbidden", &Attribute::autorun_forbidden},
    {"hot_upgrade", &Attribute::hot_upgrade},
    {"check_filelist", &Attribute::check_filelist},
    {"p2p_predownload", &Attribute::p2p_predownload},
    {"predownload", &Attribute::predownload},
    {"flow_control", &Attribute::flow_control},
    {"flow_control_failed_action", &Attribute::flow_control_failed_action},
    {"has_dynamic_url", &Attribute::dynamic_url},
    {"last_url", &Attribute::last_url},
    {"autorun_delaysecs", &Attribute::autorun_delaysecs},
    {"size", &Attribute::size},
    {"fallback_version", &Attribute::fallback_version},
    {"diff_list", &Attribute::diff_list},
    {"feature_list", &Attribute::feature_list},
    {"depend_list", &Attribute::depend_list},
};

Attribute defaultsOf(const QDomElement& root)
{
    Attribute record;
    for (const Default& attribute : Defaults) {
        if (root.hasAttribute(attribute.name))
            record.*attribute.field = root.attribute(attribute.name);
    }
    return record;
}

void reportUnusable(const Attribute& record)
{
    KxLoggerLite::writeWarning(
        L"kpluginmgr",
        QString(" _parserPluginAttr::checkAttr failed name:%1,version:%2,host:%3,"
                "include_dictNum:%4,exclude_dictNum:%5")
            .arg(record.name, record.version, record.host, record.include_dictnum, record.exclude_dictnum)
            .toStdWString());
}

bool isExpired(const QString& time)
{
    if (time.isEmpty())
        return false;
    const QDateTime end = QDateTime::fromString(time, "yyyy-MM-dd hh:mm:ss");
    return end.isValid() && end < QDateTime::currentDateTime();
}

} // namespace

QString applicationListPath()
{
    return corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, false) + "/plugin.plg";
}

QString listKey()
{
    return krt::kcmc::value("PluginListCipher", "Key");
}

bool readXml(const QString& path, const QString& key, QDomDocument& document)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return false;
    QByteArray text = file.readAll();
    return !text.isEmpty() && (key.isEmpty() || krt::KDES::decrypt(key, text)) && document.setContent(text);
}

QList<Attribute> usableRecords(const QDomElement& root, const KPluginDistInfo& installation)
{
    QList<Attribute> records;
    const Attribute defaults = defaultsOf(root);
    for (QDomElement element = root.firstChildElement(); !element.isNull();
         element = element.nextSiblingElement()) {
        if (!isTag(element, "plugin"))
            continue;
        Attribute record = defaults;
        parsePluginAttrElement(element, record);
        if (installation.isAttributeUsable(record, false))
            records << record;
        else
            reportUnusable(record);
    }
    return records;
}

bool parsePluginElementKey(const QDomElement& root, QDomElement& element)
{
    if (!isTag(element, "plugin"))
        return false;
    const QDomNamedNodeMap shared = root.attributes();
    for (int i = 0; i < shared.count(); ++i) {
        const QDomAttr attribute = shared.item(i).toAttr();
        if (attribute.name() != "version" && !element.hasAttribute(attribute.name()))
            element.setAttribute(attribute.name(), attribute.value());
    }
    element.setAttribute("url", resolveDynamicUrl(element.attribute("url").trimmed(),
                                                  element.attribute("name").trimmed(),
                                                  element.attribute("version").trimmed(), QString()));
    return true;
}

bool isElementUsable(const QDomElement& element, const KPluginDistInfo& installation)
{
    for (const char* name : {"name", "version", "type", "host"}) {
        if (element.attribute(name).isEmpty())
            return false;
    }
    return !isExpired(element.attribute("expired")) &&
           matchDistribNumber(installation.distribNumber, element.attribute("include_dictnum"),
                              element.attribute("exclude_dictnum")) &&
           installation.matchAnyDistribNumber(element.attribute("auth"));
}

bool isTag(const QDomElement& element, const char* tag)
{
    return element.tagName().trimmed().compare(QLatin1String(tag), Qt::CaseInsensitive) == 0;
}

} // namespace pluginlist
