#pragma once

#include <QDir>
#include <QTemporaryDir>

namespace support {

// A home, settings, caches and a runtime folder of its own for a program, so that it never meets another
// one's files and locks, nor those of the person who runs it. Windows are painted without a display unless
// one is asked for.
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

        // Else programs on a display meet the person's message bus, or start one, which the address sanitiser
        // doesn't always survive: libdbus allocates between fork and exec.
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
