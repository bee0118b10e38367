#pragma once

#include <QDir>
#include <QTemporaryDir>

namespace support {

// Gives a program its own home, settings, caches and runtime folder, so that it doesn't use the files and
// locks of other tests or of the user. Windows are painted without a display unless the test requests
// one.
class OwnHome
{
public:
    OwnHome()
    {
        set("HOME", "");
        set("XDG_CONFIG_HOME", "/config");
        set("XDG_CONFIG_DIRS", "/config-machine");
        set("XDG_DATA_HOME", "/data");
        set("XDG_STATE_HOME", "/state");
        set("XDG_CACHE_HOME", "/cache");
        set("TMPDIR", "/tmp");
        const QString runtime = set("XDG_RUNTIME_DIR", "/run");
        QFile::setPermissions(runtime, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);

        // Otherwise, programs on a display use the user's message bus, or start one. The address sanitiser
        // doesn't always survive that, because libdbus allocates memory between fork and exec.
        qputenv("DBUS_SESSION_BUS_ADDRESS", "disabled:");

        if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
            qputenv("QT_QPA_PLATFORM", "offscreen");
        if (!qEnvironmentVariableIsSet("QT_FONT_DPI"))
            qputenv("QT_FONT_DPI", "96");
    }

private:
    QString set(const char* variable, const QString& folder) const
    {
        const QString path = m_home.path() + folder;
        QDir().mkpath(path);
        qputenv(variable, QFile::encodeName(path));
        return path;
    }

    QTemporaryDir m_home;
};

} // namespace support
