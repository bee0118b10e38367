#include "plugins/services/KPluginAttrQuerier.h"

#include "platform/PathInside.h"
#include "platform/XmlText.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KFallBackPoolStorage.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/lists/KPluginListParser.h"
#include "plugins/lists/PluginListFile.h"
#include "plugins/manager/PluginFiles.h"
#include "plugins/services/KAttrSharedMemory.h"
#include "plugins/services/KPluginInfoCollector.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QDir>

#include <pugixml.hpp>

namespace {

// The states of a plug-in that are published.
enum State { Loaded = 0, RunCompleted = 1, RunSucceeded = 2 };

struct Switches
{
    Switches()
    {
        const platform::Settings settings = pluginSettings("attributequery");
        isQueryOn = settings.value("queryEnable", true).toBool();
        isMemoryOn = isQueryOn && settings.value("memoryEnable", true).toBool();
        isLogOn = settings.value("logEnable", false).toBool();
    }

    bool isQueryOn;
    bool isMemoryOn;
    bool isLogOn;
};

const Switches& switches()
{
    static const Switches all;
    return all;
}

} // namespace

KPluginAttrQuerier::KPluginAttrQuerier(QObject* parent)
    : QObject(parent)
    , m_memory(new KAttrSharedMemory(this))
    , m_parser(qobject_cast<KPluginListParser*>(parent))
{
    if (QCoreApplication* const application = QCoreApplication::instance())
        connect(application, &QCoreApplication::aboutToQuit, this, &KPluginAttrQuerier::term);
    KPluginInfoCollectorImpl* const collector = KPluginInfoCollectorImpl::instance();
    if (!collector || !switches().isMemoryOn)
        return;
    connect(collector, &KPluginInfoCollectorImpl::publishPluginRunCompleted, this,
            &KPluginAttrQuerier::onPluginRunCompleted, Qt::QueuedConnection);
    connect(collector, &KPluginInfoCollectorImpl::publishPluginRunSucceed, this,
            &KPluginAttrQuerier::onPluginRunSucceed, Qt::QueuedConnection);
}

KPluginAttrQuerier::~KPluginAttrQuerier()
{
    term();
}

void KPluginAttrQuerier::log(const QString& message)
{
    if (switches().isLogOn)
        KxLoggerLite::writeInfo("KPluginAttrQuery", message);
}

bool KPluginAttrQuerier::getPluginAttribute(const QString& host, const QString& name, Attribute& attribute)
{
    // The names become parts of paths.
    if (!switches().isQueryOn || !platform::isPlainFileName(host) || !platform::isPlainFileName(name))
        return false;
    const auto found = [&](const char* where) {
        log(QString("getPluginAttribute,find %1,host=%2,name=%3").arg(where, host, name));
        return true;
    };
    if (switches().isMemoryOn && m_memory->getPluginAttrBySharedMemory(host, name, attribute))
        return found("succeed from shared memory");
    if (!m_lists.contains(host))
        loadHostPlgList(host);
    const auto list = m_lists.constFind(host);
    if (list != m_lists.constEnd() && list->contains(name)) {
        attribute = list->value(name);
        return found("from plg cach succeed");
    }
    return m_parser && m_parser->getChannelPluginAttr(host, name, &attribute) &&
           found("from new channel succeed");
}

bool KPluginAttrQuerier::getPluginAttrByHost(const QString& host, const QString& name, Attribute* attribute,
                                             QString* folder)
{
    if (!attribute || !getPluginAttribute(host, name, *attribute))
        return false;
    const QString path = folder ? versionStoragePath(name, attribute->version, false) : QString();
    if (!path.isEmpty() && QDir(path).exists())
        *folder = QDir(path).absolutePath();
    return true;
}

bool KPluginAttrQuerier::loadHostPlgList(const QString& host)
{
    pugi::xml_document document;
    if (!pluginlist::readXml(pluginlist::applicationListPath(host), pluginlist::listKey(), document))
        return false;
    const pugi::xml_node root = document.document_element();
    if (!platform::xml::isTag(root, "plugins"))
        return false;
    QMap<QString, Attribute> list;
    for (Attribute attribute : pluginlist::usableRecords(root, KPluginDistInfo(), true)) {
        if (checkPluginExistence(attribute))
            list.insert(attribute.name, attribute);
    }
    m_lists.insert(host, list);
    return true;
}

// Looks for a copy of the list's version, or else of the first version that can replace it.
bool KPluginAttrQuerier::checkPluginExistence(Attribute& attribute)
{
    const QString fallback = attribute.fallback_version.section(';', 0, 0);
    const QString who = QString("name=%1,version=%2,fallback_version=%3")
                            .arg(attribute.name, attribute.version, attribute.fallback_version);
    const QString folder = findFallbackVersionPath(attribute.name, {attribute.version, fallback});
    Attribute copy;
    const bool isThere = !folder.isEmpty() && readAttrPlgFile(folder, copy);
    if (isThere)
        attribute = copy;
    log(QString("checkPluginExistence %1.plugin desc:%2").arg(isThere ? "succeed" : "failed", who));
    return isThere;
}

void KPluginAttrQuerier::watchPluginLoad(KPlugin* plugin)
{
    if (plugin && switches().isMemoryOn)
        connect(plugin, &KPlugin::loadSuccess, this, &KPluginAttrQuerier::onPluginLoadedSucceed,
                Qt::UniqueConnection);
}

void KPluginAttrQuerier::onPluginLoadedSucceed()
{
    if (const auto* const plugin = qobject_cast<const KPlugin*>(sender()))
        postPluginAttr(*plugin, Loaded);
}

void KPluginAttrQuerier::onPluginRunCompleted(const QString& name)
{
    postPluginAttrByName(name, RunCompleted);
}

void KPluginAttrQuerier::onPluginRunSucceed(const QString& name)
{
    postPluginAttrByName(name, RunSucceeded);
}

void KPluginAttrQuerier::postPluginAttrByName(const QString& name, int state)
{
    if (const KPlugin* const plugin = findPlugin(name))
        postPluginAttr(*plugin, state);
}

void KPluginAttrQuerier::postPluginAttr(const KPlugin& plugin, int state)
{
    Attribute attribute;
    const bool isPosted = plugin.getLocalAttr(attribute) &&
                          KPluginDistInfo::isAttributeUsable(attribute, true, nullptr) &&
                          m_memory->writeToSharedMemory(attribute, state);
    log(QString("post plugin attr. result:%1,host:%2,name:%3,version:%4,state:%5")
            .arg(QString::number(isPosted), attribute.host, attribute.name, attribute.version,
                 QString::number(state)));
}

void KPluginAttrQuerier::term()
{
    log("KPluginAttrQuerier term.");
    m_memory->clear();
    for (auto& list : m_lists)
        list.clear();
}

#include "moc_KPluginAttrQuerier.cpp"
