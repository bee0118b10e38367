// A program for PluginChannelBenchmark.cpp. "ask" requests the list of plug-ins from the servers, "follow"
// waits until another program has downloaded it, and "watch FILE" waits for a file with the same list. The
// last two print the time at which they have the list, in microseconds.

#include "../programs/TestServerTrust.h"
#include "plugins/channel/KPluginChannelManager.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QFileSystemWatcher>
#include <QJsonDocument>

#include <chrono>
#include <cstdio>

namespace {

void tell(const char* text)
{
    std::puts(text);
    std::fflush(stdout);
}

void tellTime()
{
    using namespace std::chrono;
    const auto now = duration_cast<microseconds>(system_clock::now().time_since_epoch());
    tell(std::to_string(now.count()).c_str());
}

int ask()
{
    KPluginChannelManager channel;
    QObject::connect(&channel, &KPluginChannelManager::requestFinished, qApp,
                     [](qint64, bool succeeded) { QCoreApplication::exit(succeeded ? 0 : 1); });
    channel.init();
    channel.allowRequesting();
    return QCoreApplication::exec();
}

int follow()
{
    KPluginChannelManager channel;
    channel.init();
    QObject::connect(&channel, &KPluginChannelManager::dataChanged, qApp, tellTime);
    tell("ready");
    return QCoreApplication::exec();
}

int watch(const QString& path)
{
    QFileSystemWatcher watcher({QFileInfo(path).path()});
    QJsonDocument list;
    QObject::connect(&watcher, &QFileSystemWatcher::directoryChanged, qApp, [&] {
        QFile file(path);
        if (!file.open(QFile::ReadOnly))
            return;
        const QJsonDocument now = QJsonDocument::fromJson(file.readAll());
        if (now.isNull() || now == list)
            return;
        list = now;
        tellTime();
    });
    tell("ready");
    return QCoreApplication::exec();
}

} // namespace

int main(int argc, char** argv)
{
    trustTestServers();
    QCoreApplication application(argc, argv);
    const QString task = QCoreApplication::arguments().value(1);
    QCoreApplication::setApplicationName(task == "ask" ? "vekoffice" : "vek");
    if (task == "ask")
        return ask();
    return task == "follow" ? follow() : watch(QCoreApplication::arguments().value(2));
}
