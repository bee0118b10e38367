// Prints the time whenever another program has changed a switch. Is notified by the switches or by watching
// their file.

#include "platform/Settings.h"
#include "services/remoteconfig/KicSettings.h"

#include <QCoreApplication>
#include <QFileSystemWatcher>

#include <chrono>
#include <cstdio>
#include <cstring>

static void tellTime()
{
    std::printf("%lld\n",
                static_cast<long long>(std::chrono::steady_clock::now().time_since_epoch().count()));
    std::fflush(stdout);
}

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    if (argc > 1 && std::strcmp(argv[1], "file") == 0) {
        const QString path = platform::Settings::fileName(QSettings::UserScope);
        QFileSystemWatcher watcher({path});
        QObject::connect(&watcher, &QFileSystemWatcher::fileChanged, [&] {
            tellTime();
            // Writing replaces the file, which ends the watch.
            watcher.addPath(path);
        });
        tellTime();
        return application.exec();
    }
    KicSettings switches;
    switches.querySwitch("bench.switch", false);
    QObject::connect(&switches, &KicSettings::switchChange, tellTime);
    tellTime();
    return application.exec();
}
