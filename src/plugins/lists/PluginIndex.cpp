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

} // namespace

QString storedText()
{
    const platform::Settings stored = settings();
    return stored.value("version").toString() == krt::info::version() ? stored.value("plgindex").toString()
                                                                      : QString();
}

void store(const QString& text)
{
    platform::Settings stored = settings();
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
