#include "plugins/lists/KPluginListParser.h"

#include "platform/XmlText.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/info.h"
#include "platform/krt/settings.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/IKPluginKeeper.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/lists/ChannelPluginList.h"
#include "plugins/lists/PluginListFile.h"
#include "plugins/lists/SetupPluginList.h"
#include "plugins/services/KPluginAttrQuerier.h"
#include "runtime/KxLoggerLite.h"

#include <QFile>
#include <QMap>

#include <pugixml.hpp>

#include <mutex>

namespace {

constexpr int ListIsUnreadable = 4; // for reports

constexpr char LogTag[] = "kpluginmgr";

void logStep(const char* function, const QString& step)
{
    KxLoggerLite::writeInfo(LogTag, QString("function: %1, info: %2").arg(function, step));
}

// Writes details for finding out why a plug-in is missing. Lists have hundreds of plug-ins, so message is
// called only if this log is enabled.
template<typename Message>
void logDetail(Message message)
{
    static const bool isOn = krt::KPluginsSettings().value("kpluginmgr/detailedLog").toString() == "true";
    if (isOn)
        KxLoggerLite::writeInfo(LogTag, message());
}

bool isSameVersion(const KPlugin* plugin, const Attribute& record)
{
    return plugin->getProp("version").toString() == record.version;
}

// Returns whether the existing object matches the record.
bool isSameInstalled(const KPlugin* plugin, const Attribute& record)
{
    return plugin && plugin->isSetupPlugin() && plugin->getProp("type").toString() == record.type &&
           plugin->getProp("mode").toString() == record.mode;
}

} // namespace

struct KPluginListParser::Private
{
    struct Element
    {
        std::shared_ptr<pugi::xml_document> list; // contains node
        pugi::xml_node node;
    };

    mutable std::mutex mutex; // guards the names
    QMap<QString, KPlugin*> plugins;
    QMap<QString, QString> namesByApi;
    // The newest version is the first.
    QMap<QString, QList<KPlugin*>> upgrades;
    // Plug-ins that the blacklist has replaced. Not deleted, because callers may still use them.
    QList<KPlugin*> replaced;
    QMap<QString, Element> elements;
    // The newest list, if its elements haven't been needed yet.
    std::shared_ptr<pugi::xml_document> unreadList;
    const KPluginDistInfo installation;
    ChannelPluginList channel;
    int indexVersion = 0;
    bool isListRead = false;
    bool isSetupListRead = false;
    bool isTerminated = false;
    KPluginAttrQuerier* querier = nullptr;
};

KPluginListParser::KPluginListParser(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    connect(&d->channel, &ChannelPluginList::listed, this, [this](const QList<Attribute>& records) {
        if (d->channel.isReady())
            doUpgradeParse(records);
        else
            doFirstTimeParse(records);
    });
    connect(&d->channel, &ChannelPluginList::ready, this, &KPluginListParser::initV2Finished);
    d->querier = new KPluginAttrQuerier(this);
}

KPluginListParser::~KPluginListParser()
{
    qDeleteAll(d->plugins);
    qDeleteAll(d->replaced);
    for (const QList<KPlugin*>& versions : qAsConst(d->upgrades))
        qDeleteAll(versions);
}

bool KPluginListParser::isPluginListReady()
{
    return verifyPluginListFileExist(pluginlist::applicationListPath());
}

bool KPluginListParser::verifyPluginListFileExist(const QString& path)
{
    if (QFile::exists(path))
        return true;
    KxLoggerLite::writeWarning(LogTag,
                               "KPluginListParser::verifyPluginListFileExist file is not exists: " + path);
    return false;
}

bool KPluginListParser::isHotUpgradeDisabled()
{
    return pluginSettings().value("DisableHotUpgrade").toString() == "1";
}

int KPluginListParser::initPluginList()
{
    const krt::PerfMethodSpan span("KPluginListParser::initPluginList");
    logStep("KPluginListParser::initPluginList", "start initPluginList");
    const QString path = pluginlist::applicationListPath();
    const int result = parserPluginListFile(path);
    if (result != ParsedFirst && result != ParsedUpgrades) {
        KxLoggerLite::writeError(LogTag,
                                 QString("KPluginListParser::initPluginList parse plugin list file error."
                                         "m_bInitParserPluginList:%1 retCurrent:%2 path:%3")
                                     .arg(int(d->isListRead))
                                     .arg(result)
                                     .arg(path));
        return result;
    }
    d->indexVersion = getIndexFileVersion();
    if (!std::exchange(d->isListRead, true)) {
        logStep("KPluginListParser::initPluginList", "end initPluginList");
        Q_EMIT parserPluginListSucc(path);
    }
    return result;
}

int KPluginListParser::parserPluginListFile(const QString& path)
{
    const krt::PerfMethodSpan span("KPluginListParser::parserPluginListFile");
    logStep("KPluginListParser::parserPluginListFile", "start parserPluginListFile");
    if (!verifyPluginListFileExist(path)) {
        KxLoggerLite::writeWarning(
            LogTag, "KPluginListParser::parserPluginListFile verifyPluginListFileExist failed: " + path);
        return FileIsMissing;
    }
    auto list = std::make_unique<pugi::xml_document>();
    if (d->isTerminated || !pluginlist::readXml(path, pluginlist::listKey(), *list)) {
        KxLoggerLite::writeError(LogTag,
                                 "KPluginListParser::parserPluginListFile read xml error.path:" + path);
        KPluginReport::sendPluginsInfo(0, ListIsUnreadable, {path});
        return FileIsUnreadable;
    }
    return doParse(std::move(list));
}

int KPluginListParser::doPaser(const QByteArray& text)
{
    auto list = std::make_unique<pugi::xml_document>();
    if (!platform::xml::read(text, *list))
        list->reset(); // otherwise, it would contain the plug-ins before the error
    return doParse(std::move(list));
}

int KPluginListParser::doParse(std::unique_ptr<pugi::xml_document> list)
{
    const krt::PerfMethodSpan span("KPluginListParser::doPaser");
    const QString prefix = "KPluginListParser::doPaser";
    logStep("KPluginListParser::doPaser", "start doPaser");
    const pugi::xml_node root = list->document_element();
    if (!platform::xml::isTag(root, "plugins")) {
        KxLoggerLite::writeError(LogTag, prefix + " tagName:" + root.name());
        return IsNoList;
    }
    const auto text = [&root](const char* name) { return platform::xml::attribute(root, name).trimmed(); };
    const bool isDeveloperMode = text("dev_mode") == "true";
    KxLoggerLite::writeInfo(LogTag, prefix + QString(" isDevMode:%1").arg(int(isDeveloperMode)));
    if (!isDeveloperMode) {
        const QString product = text("version");
        if (product.compare(krt::info::version(), Qt::CaseInsensitive) != 0) {
            KxLoggerLite::writeError(
                LogTag,
                prefix + QString(" plgProductVersion:%1,krtVersion:%2").arg(product, krt::info::version()));
            return IsForOtherProduct;
        }
        const uint version = text("ver").toUInt();
        const uint indexVersion = uint(getIndexFileVersion());
        if (version != indexVersion) {
            KxLoggerLite::writeError(
                LogTag,
                prefix + QString(" plgVersion:%1,indexFileVersion:%2").arg(version).arg(indexVersion));
            return IsForOtherIndex;
        }
    }
    const QString included = text("include_dictnum");
    const QString excluded = text("exclude_dictnum");
    if (!matchDistribNumber(d->installation.distribNumber, included, excluded)) {
        KxLoggerLite::writeWarning(
            LogTag, prefix + QString(" include_dictNum:%1,exclude_dictNum:%2").arg(included, excluded));
        return IsForOtherInstallation;
    }

    if (d->isListRead && isHotUpgradeDisabled())
        return HotUpgradeIsOff;
    const QList<Attribute> records = pluginlist::usableRecords(root, d->installation);
    if (d->isListRead)
        doUpgradeParse(records);
    else
        doFirstTimeParse(records);
    d->unreadList = std::move(list);
    return d->isListRead ? ParsedUpgrades : ParsedFirst;
}

void KPluginListParser::doParsePluginElement(const std::shared_ptr<pugi::xml_document>& list) const
{
    const pugi::xml_node root = list->document_element();
    for (pugi::xml_node element : root.children()) {
        if (!pluginlist::parsePluginElementKey(root, element))
            continue;
        Attribute record;
        parsePluginAttrElement(element, record);
        if (d->installation.isAttributeUsable(record, true))
            d->elements.insert(record.name, {list, element});
    }
}

int KPluginListParser::parsedIndexFileVersion() const
{
    return d->indexVersion;
}

KPlugin* KPluginListParser::create(const Attribute& record, bool allowFallback) const
{
    if (d->isTerminated)
        return nullptr;
    auto plugin = std::make_unique<KPlugin>(record, allowFallback);
    d->querier->watchPluginLoad(plugin.get());
    return plugin->init() ? plugin.release() : nullptr;
}

// Adds all plug-ins. If a name occurs more than once, the first one is used. Only a plug-in of the
// installation can be followed by newer versions.
void KPluginListParser::doFirstTimeParse(const QList<Attribute>& records)
{
    const krt::PerfMethodSpan span("KPluginListParser::doFirstTimeParse");
    logStep("KPluginListParser::doFirstTimeParse",
            QString("start doFirstTimeParse.size:%1").arg(records.size()));
    QList<Attribute> later;
    for (const Attribute& record : records) {
        if (const KPlugin* const known = getPlugin(record.name)) {
            logDetail(
                [&] { return QString(" same plugin,name:%1 version:%2").arg(record.name, record.version); });
            if (known->isSetupPlugin())
                later << record;
        } else if (KPlugin* const plugin = create(record, true)) {
            addPlugin2Cache(plugin);
        }
    }
    doUpgradeParse(later);
    logStep("KPluginListParser::doFirstTimeParse", "end doFirstTimeParse");
}

void KPluginListParser::doUpgradeParse(const QList<Attribute>& records)
{
    // Only the installed copies of blacklisted plug-ins are used.
    const QStringList blacklist = setuplist::blacklistedNames();
    for (const Attribute& record : records) {
        if (blacklist.contains(record.name))
            continue;
        const KPlugin* const current = getPlugin(record.name);
        const QList<KPlugin*> known = d->upgrades.value(record.name);
        if ((current && isSameVersion(current, record)) ||
            (!known.isEmpty() && isSameVersion(known.first(), record)))
            continue;
        KPlugin* const plugin = create(record, false);
        if (!plugin)
            continue;
        d->upgrades[record.name].prepend(plugin);
        KxLoggerLite::writeInfo(LogTag, QString("KPluginListParser::doUpgradeParse doParse %1, name:%2")
                                            .arg(known.isEmpty() ? "new" : "upgrade", record.name));
        Q_EMIT upgradePluginFinished(record.name, known.isEmpty());
    }
}

void KPluginListParser::addPlugin2Cache(KPlugin* plugin)
{
    const QString name = plugin->getProp("name").toString();
    const QString apiNamespace = plugin->getProp("apiNamespace").toString();
    logDetail([&] {
        return QString("KPluginListParser::addPlugin2Cache host:%1,name:%2,version:%3")
            .arg(plugin->getProp("host").toString(), name, plugin->getProp("version").toString());
    });
    {
        const std::lock_guard lock(d->mutex);
        KPlugin*& place = d->plugins[name];
        if (place)
            d->replaced << place;
        place = plugin;
        if (!apiNamespace.isEmpty())
            d->namesByApi.insert(apiNamespace, name);
    }
    IKPluginKeeper* const keeper = IKPluginKeeper::current();
    if (keeper && !apiNamespace.isEmpty())
        keeper->registerPluginApiToJs(apiNamespace, nullptr);
    const QString namespaces = plugin->getProp("apiNamespaceList").toString();
    if (!namespaces.isEmpty())
        Q_EMIT checkPluginApiNamespaceAttr(namespaces, name);
}

void KPluginListParser::initPluginListV2()
{
    if (!d->isTerminated)
        d->channel.start();
}

bool KPluginListParser::isPluginListV2Ready() const
{
    return d->channel.isReady();
}

void KPluginListParser::startChannelRequest()
{
    if (!d->isTerminated)
        d->channel.request();
}

void KPluginListParser::parselSetupPlugins()
{
    logStep("KPluginListParser::parselSetupPlugins", "start parselSetupPlugins");
    if (d->isSetupListRead) {
        KxLoggerLite::writeWarning(LogTag, "KPluginListParser::parselSetupPlugins setup cfg has loaded");
        return;
    }
    doFirstTimeParse(setuplist::fetchPluginAttrList());
    d->isSetupListRead = true;
}

bool KPluginListParser::isSetupPlgLoadFinished() const
{
    return d->isSetupListRead;
}

// Adds installed plug-ins. Existing objects are kept when the lists are loaded again, because programs use
// them.
void KPluginListParser::takeInstalled(const QList<Attribute>& records)
{
    for (const Attribute& record : records) {
        if (isSameInstalled(getPlugin(record.name), record))
            continue;
        if (KPlugin* const plugin = create(record, true))
            addPlugin2Cache(plugin);
    }
}

void KPluginListParser::loadPluginsBlackList()
{
    if (readPluginsBlackList().isEmpty())
        return;
    takeInstalled(setuplist::blacklistedPlugins());
    Q_EMIT parserPluginListSucc("loadPluginsBlackList");
}

void KPluginListParser::loadSetUpPlugins()
{
    takeInstalled(setuplist::productsOwnPlugins());
    Q_EMIT parserPluginListSucc("loadSetUpPlugins");
}

KPlugin* KPluginListParser::getPlugin(const QString& name) const
{
    const std::lock_guard lock(d->mutex);
    return d->plugins.value(name);
}

KPlugin* KPluginListParser::getPluginByApiNamespace(const QString& apiNamespace) const
{
    const std::lock_guard lock(d->mutex);
    return d->namesByApi.contains(apiNamespace) ? d->plugins.value(d->namesByApi[apiNamespace]) : nullptr;
}

KPlugin* KPluginListParser::getUpgradedPlugin(const QString& name) const
{
    return d->upgrades.value(name).value(0);
}

bool KPluginListParser::getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                                            QString* folder) const
{
    return d->querier->getPluginAttrByHost(host, name, attribute, folder);
}

bool KPluginListParser::getChannelPluginAttr(const QString& host, const QString& name, Attribute* attribute)
{
    return attribute && d->channel.getChannelPluginAttr(host, name, *attribute);
}

QList<Attribute> KPluginListParser::getChannelPluginAttrList(const QString& host, const QStringList& names)
{
    return d->channel.getChannelPluginAttrList(host, names);
}

KPlugin* KPluginListParser::getPluginByIdx(int index) const
{
    return index >= 0 && index < d->plugins.size() ? *(d->plugins.cbegin() + index) : nullptr;
}

int KPluginListParser::count() const
{
    return d->plugins.size();
}

bool KPluginListParser::queryPluginCurrentAttr(const QString& name, const QString& key, QString* value) const
{
    const QString prefix = "KPluginListParser::queryPluginCurrentAttr";
    if (!value || name.isEmpty() || key.isEmpty()) {
        KxLoggerLite::writeInfo(LogTag, prefix + " invalid params.");
        return false;
    }
    if (const auto list = std::exchange(d->unreadList, {}))
        doParsePluginElement(list);
    const auto element = d->elements.constFind(name);
    const bool isListed = element != d->elements.cend();
    if (isListed) {
        *value = platform::xml::attribute(element->node, key.toUtf8().constData());
    } else if (!d->channel.getData(name, key, *value)) {
        KxLoggerLite::writeInfo(LogTag, prefix + " new channel failed too,name:" + name);
        return false;
    }
    if (key == "mode" && value->isEmpty())
        *value = "manual";
    KxLoggerLite::writeInfo(LogTag, QString("%1 succeed to query attr by %2,name:%3")
                                        .arg(prefix, isListed ? "plg" : "new channel", name));
    return true;
}

void KPluginListParser::term()
{
    const krt::PerfMethodSpan span("KPluginListParser::term");
    d->isTerminated = true;
    d->channel.stop();
    QList<KPlugin*> all = d->plugins.values() + d->replaced;
    for (const QList<KPlugin*>& versions : qAsConst(d->upgrades))
        all += versions;
    // Running plug-ins may have windows, which must close before the program's last objects are deleted.
    for (KPlugin* plugin : qAsConst(all))
        Q_EMIT plugin->beforeQuit();
    for (KPlugin* plugin : qAsConst(all))
        plugin->term();
}

#include "moc_KPluginListParser.cpp"
