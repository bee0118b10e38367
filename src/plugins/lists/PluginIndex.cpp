#include "plugins/lists/PluginIndex.h"

#include "platform/Settings.h"
#include "platform/krt/info.h"
#include "plugins/lists/KIniParser.h"

namespace pluginindex {

namespace {

constexpr char Section[] = "pluginmgr";

platform::Settings settings()
{
    return platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\plugins\\plgindex");
}

// Programs of several versions run side by side, each with lists of its own.
QString ownKey()
{
    return "plgindex_" + krt::info::version();
}

} // namespace

QString storedText()
{
    const platform::Settings stored = settings();
    const QString own = stored.value(ownKey()).toString();
    if (!own.isEmpty())
        return own;
    return stored.value("version").toString() == krt::info::version() ? stored.value("plgindex").toString()
                                                                      : QString();
}

void store(const QString& text)
{
    platform::Settings stored = settings();
    stored.setValue(ownKey(), text);
    stored.setValue("plgindex", text);
    stored.setValue("version", krt::info::version());
}

int versionOf(const QString& text)
{
    return KIniParser(text).value(Section, "ver").toInt();
}

QString md5Of(const QString& text)
{
    return KIniParser(text).value(Section, "packedmd5").trimmed();
}

QString packageUrlOf(const QString& text)
{
    return KIniParser(text).value(Section, "packedurl").trimmed();
}

} // namespace pluginindex
