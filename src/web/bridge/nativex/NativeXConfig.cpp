#include "web/bridge/nativex/NativeXConfig.h"

#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"

#include <QFileInfo>
#include <QSettings>

namespace {

// One object's entry in the file.
class Entry
{
public:
    explicit Entry(QString name)
        : m_settings(
              QString(krt::dirs::halvaneHome() + "/vek/jsaddons/binary/VEKNativeX.conf").replace('\\', '/'),
              QSettings::IniFormat)
    {
        // Also for writing, which writes all there is anew.
        m_settings.setIniCodec("UTF-8");
        m_settings.beginGroup(QFileInfo(name.replace('\\', '/')).baseName());
    }

    QSettings* operator->() { return &m_settings; }

private:
    QSettings m_settings;
};

} // namespace

std::optional<NativeXConfig> readNativeXConfig(const QString& name)
{
    Entry entry(name);
    const QString path = entry->value("path").toString();
    if (entry->group().isEmpty() || !krt::ksafe::KProcess::checkLocalFileSafe(path) ||
        !krt::ksafe::KLibrary::isSafe(path))
        return {};
    return NativeXConfig{path, entry->value("inproc").toBool(), entry->value("crash").toBool()};
}

void forgetNativeXCrash(const QString& name)
{
    Entry(name)->setValue("crash", false);
}
