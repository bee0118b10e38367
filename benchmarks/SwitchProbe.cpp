// Prints the time whenever it hears that another program has flipped a switch: by its switches, or by the
// file that these are in.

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
            // Writers replace the file.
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
