// The functions for the stored index of the plug-in lists.

#include "platform/Settings.h"
#include "platform/krt/info.h"
#include "plugins/lists/KIniParser.h"
#include "plugins/lists/KPluginListParser.h"

namespace {

platform::Settings settings()
{
    return platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\plugins\\plgindex");
}

// Returns the settings key for this version of the product, because several versions with their own lists can
// run at the same time.
QString ownKey()
{
    return "plgindex_" + krt::info::version();
}

QString valueOf(const QString& content, const char* key)
{
    const QString text = content.isEmpty() ? KPluginListParser::getIndexFileContent() : content;
    return KIniParser(text).value("pluginmgr", key).trimmed();
}

} // namespace

QString KPluginListParser::getIndexFileContent()
{
    const platform::Settings stored = settings();
    const QString own = stored.value(ownKey()).toString();
    if (!own.isEmpty())
        return own;
    return stored.value("version").toString() == krt::info::version() ? stored.value("plgindex").toString()
                                                                      : QString();
}

void KPluginListParser::saveIndexFileContent(const QString& content)
{
    platform::Settings stored = settings();
    stored.setValue(ownKey(), content);
    stored.setValue("plgindex", content);
    stored.setValue("version", krt::info::version());
}

int KPluginListParser::getIndexFileVersion(const QString& content)
{
    return valueOf(content, "ver").toInt();
}

QString KPluginListParser::getIndexFileMd5(const QString& content)
{
    return valueOf(content, "packedmd5");
}
