#include <gmock/gmock.h>

#include <QDir>
#include <QTemporaryDir>

// Every run gets a home, settings, caches and a runtime folder of its own, so that tests never meet each other's
// files and locks, nor those of the person who runs them.
static void moveInto(const QString& home)
{
    const auto set = [&home](const char* variable, const QString& folder) {
        const QString path = home + folder;
        QDir().mkpath(path);
        qputenv(variable, QFile::encodeName(path));
        return path;
    };
    set("HOME", "");
    set("XDG_CONFIG_HOME", "/config");
    set("XDG_CONFIG_DIRS", "/config-machine");
    set("XDG_DATA_HOME", "/data");
    set("XDG_STATE_HOME", "/state");
    set("XDG_CACHE_HOME", "/cache");
    set("TMPDIR", "/tmp");
    const QString runtime = set("XDG_RUNTIME_DIR", "/run");
    QFile::setPermissions(runtime, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
}

int main(int argc, char** argv)
{
    QTemporaryDir home;
    moveInto(home.path());
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    if (!qEnvironmentVariableIsSet("QT_FONT_DPI"))
        qputenv("QT_FONT_DPI", "96");
    ::testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
