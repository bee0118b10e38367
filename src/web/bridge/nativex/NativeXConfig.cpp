#include "web/bridge/nativex/NativeXConfig.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"

#include <QFile>
#include <QFileInfo>
#include <QSettings>

namespace {

QString folder()
{
    return QString(krt::dirs::halvaneHome() + "/vek/jsaddons/binary").replace('\\', '/');
}

QList<QByteArray> crashedLibraries()
{
    QFile file(nativeXCrashFile());
    return file.open(QFile::ReadOnly) ? file.readAll().split('\n') : QList<QByteArray>();
}

// The entry of one object in the configuration file.
class Entry
{
public:
    explicit Entry(QString name)
        : m_settings(folder() + "/VEKNativeX.conf", QSettings::IniFormat)
    {
        // Also needed for writing, because QSettings writes the whole file again.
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
    const bool hasCrashed =
        entry->value("crash").toBool() || crashedLibraries().contains(QFile::encodeName(path));
    return NativeXConfig{path, entry->value("inproc").toBool(), hasCrashed};
}

void forgetNativeXCrash(const QString& name)
{
    Entry entry(name);
    entry->setValue("crash", false);
    QList<QByteArray> crashed = crashedLibraries();
    if (crashed.removeAll(QFile::encodeName(entry->value("path").toString())) > 0)
        platform::writeWholeFile(nativeXCrashFile(), crashed.join('\n'));
}

QString nativeXCrashFile()
{
    return folder() + "/crashed";
}
