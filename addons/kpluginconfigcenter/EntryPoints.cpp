// Functions that find plug-ins for all applications of the suite. They return the newest complete copy that
// was downloaded for the application, else the one that was installed with the suite. Names are in UTF-8. The
// caller must release returned strings. Thread-safe.

#include "platform/PathInside.h"
#include "platform/krt/info.h"
#include "platform/krt/krt.h"
#include "platform/krt/pluginconfig.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPluginDistInfo.h"
#include "plugins/instance/KPluginVersion.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/lists/PluginListFile.h"
#include "plugins/lists/SetupPluginList.h"
#include "plugins/manager/PluginConfigAddOn.h"

#include <pugixml.hpp>

#include <algorithm>
#include <cwchar>

#define ENTRY extern "C" __attribute__((visibility("default")))

namespace {

KPluginDistInfo installationFor(const char* host)
{
    KPluginDistInfo installation;
    if (host && *host)
        installation.appName = QString::fromUtf8(host);
    return installation;
}

QString downloadedFolder(const QString& name, const char* host)
{
    std::vector<KPluginVersion> versions;
    for (const QString& version : downloadedVersions(name))
        versions.emplace_back(version);
    std::sort(versions.rbegin(), versions.rend());
    const KPluginDistInfo installation = installationFor(host);
    for (const KPluginVersion& version : versions) {
        const QString folder = versionStoragePath(name, version.toString(), false);
        Attribute record;
        if (readAttrPlgFile(folder, record) && record.abandon.isEmpty() &&
            installation.isAttributeUsable(record, false) && isUntouchedCopy(folder, record))
            return folder;
    }
    return {};
}

// Returns whether only the installed copy of the plug-in may be used. Each program knows only its own list.
bool isBlacklisted(const char* host, const QString& name)
{
    return installationFor(host).appName == krt::appName() && setuplist::blacklistedNames().contains(name);
}

QString findFolder(const char* host, const char* plugin, bool isForResources)
{
    const QString name = QString::fromUtf8(plugin);
    if (!platform::isPlainFileName(name))
        return {};
    const QString downloaded = isBlacklisted(host, name) ? QString() : downloadedFolder(name, host);
    if (!downloaded.isEmpty())
        return downloaded;
    return isForResources ? krt::pluginconfig::getPluginResourcePath(name)
                          : krt::pluginconfig::getPluginPath(name);
}

bool isListed(const char* host, const char* plugin)
{
    if (isBlacklisted(host, QString::fromUtf8(plugin)))
        return false;
    const KPluginDistInfo installation = installationFor(host);
    const QString list =
        corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, false, installation.appName) +
        "/plugin.plg";
    pugi::xml_document document;
    if (!pluginlist::readXml(list, pluginlist::listKey(), document))
        return false;
    const QList<Attribute> records = pluginlist::usableRecords(document.document_element(), installation);
    return std::any_of(
        records.begin(), records.end(),
        [name = QString::fromUtf8(plugin)](const Attribute& record) { return record.name == name; });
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
    return !findFolder(host, plugin, false).isEmpty() || isListed(host, plugin);
}

// Does nothing, because no data is stored between calls.
ENTRY void dcUninit() {}
