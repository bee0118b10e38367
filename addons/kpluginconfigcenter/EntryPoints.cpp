// Functions that find plug-ins for all applications of the suite. They return the copy that KPlugin would
// load: that of the listed version, else of the first one that may replace it, else the installed one. Names
// are in UTF-8. The caller must release returned strings. Thread-safe.

#include "platform/PathInside.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelSecondCache.h"
#include "plugins/channel/KPluginChannelSettings.h"
#include "plugins/instance/KFallBackPoolStorage.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/lists/PluginListFile.h"
#include "plugins/lists/SetupPluginList.h"
#include "plugins/manager/PluginConfigAddOn.h"

#include <pugixml.hpp>

#include <cwchar>
#include <mutex>

#define ENTRY extern "C" __attribute__((visibility("default")))

namespace {

KPluginDistInfo programOf(const char* host)
{
    KPluginDistInfo program;
    if (host && *host)
        program.appName = QString::fromUtf8(host);
    return program;
}

// The versions of each plug-in: the listed one, then those that may replace it.
using Versions = QHash<QString, QStringList>;

// Reads the lists for a program. The channel's records have precedence.
Versions readLists(const KPluginDistInfo& program, const QString& list,
                   const KPluginChannelSecondCache& channel)
{
    Versions listed;
    const auto add = [&listed](const QString& name, const QString& version, const QString& older) {
        if (!listed.contains(name))
            listed.insert(name, QStringList(version) + older.split(';', Qt::SkipEmptyParts));
    };
    KPluginChannelData data;
    KPluginChannelError ignored;
    if (krt::kcmc::support("PluginChannelV2Protocol") && KPluginChannelSettings().isEnable())
        channel.read(data, ignored);
    const QMap<QString, qint64> instances = data.hosts.value(program.appName);
    for (auto instance = instances.begin(); instance != instances.end(); ++instance) {
        const QVariantMap record = data.configs.value(*instance);
        if (!record.isEmpty())
            add(instance.key(), record["version"].toString(), record["fallback_version"].toString());
    }
    pugi::xml_document document;
    if (pluginlist::readXml(list, pluginlist::listKey(), document)) {
        for (const Attribute& record : pluginlist::usableRecords(document.document_element(), program))
            add(record.name, record.version, record.fallback_version);
    }
    return listed;
}

// Returns the versions that the lists for this version of the suite name for the program. Reads the lists
// again only if they have changed, because that takes some milliseconds.
QStringList listedVersions(const KPluginDistInfo& program, const QString& name)
{
    struct Known
    {
        std::pair<QDateTime, QDateTime> times;
        Versions versions;
    };
    static std::mutex mutex;
    static auto* const byProgram = new QHash<QString, Known>;
    const QString list = pluginlist::applicationListPath(program.appName);
    const KPluginChannelSecondCache channel(
        corvane::getPluginDirPath(corvane::PluginFolder_ChannelList, false));
    const std::pair times(QFileInfo(list).lastModified(), channel.lastModified());
    const std::lock_guard lock(mutex);
    Known& known = (*byProgram)[program.appName];
    if (known.times != times)
        known = {times, readLists(program, list, channel)};
    return known.versions.value(name);
}

// Returns the copy that KPlugin would load, or an empty string if that is the installed one. If there is no
// such copy, returns the newest one that was downloaded for the host.
QString downloadedFolder(const char* host, const QString& name)
{
    const KPluginDistInfo program = programOf(host);
    const QString listed = findFallbackVersionPath(name, listedVersions(program, name));
    return listed.isEmpty() && !krt::pluginconfig::isPluginConfiged(name) ? findNewestCopy(name, program)
                                                                          : listed;
}

// Returns whether only the installed copy of the plug-in may be used. Each program knows only its own list.
bool isBlacklisted(const char* host, const QString& name)
{
    return programOf(host).appName == krt::appName() && setuplist::blacklistedNames().contains(name);
}

QString findFolder(const char* host, const char* plugin, bool isForResources)
{
    const QString name = QString::fromUtf8(plugin);
    if (!platform::isPlainFileName(name))
        return {};
    const QString downloaded = isBlacklisted(host, name) ? QString() : downloadedFolder(host, name);
    if (!downloaded.isEmpty())
        return downloaded;
    return isForResources ? krt::pluginconfig::getPluginResourcePath(name)
                          : krt::pluginconfig::getPluginPath(name);
}

void give(const QString& text, wchar_t** answer)
{
    if (answer)
        *answer = text.isEmpty() ? nullptr : wcsdup(text.toStdWString().c_str());
}

} // namespace

// Returns the version of the product to which these functions belong.
ENTRY void getPluginConfigVersion(wchar_t** text)
{
    give(krt::info::version(), text);
}

ENTRY void releaseString(wchar_t** text)
{
    if (!text)
        return;
    free(*text);
    *text = nullptr;
}

ENTRY void getPluginPath(const char* host, const char* plugin, bool, wchar_t** path)
{
    give(findFolder(host, plugin, false), path);
}

ENTRY void getPluginResourcePath(const char* host, const char* plugin, wchar_t** path)
{
    give(findFolder(host, plugin, true), path);
}

ENTRY bool hasPlugin(const char* host, const char* plugin, bool, wchar_t** path)
{
    const QString folder = findFolder(host, plugin, false);
    give(folder, path);
    return !folder.isEmpty();
}

// Returns whether the plug-in exists, also if the application must download it first.
ENTRY bool isPluginConfiged(const char* host, const char* plugin, bool)
{
    const QString name = QString::fromUtf8(plugin);
    return !findFolder(host, plugin, false).isEmpty() ||
           (!isBlacklisted(host, name) && !listedVersions(programOf(host), name).isEmpty());
}

// Does nothing, because other threads may still use the lists.
ENTRY void dcUninit() {}
