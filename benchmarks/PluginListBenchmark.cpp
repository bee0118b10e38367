// Reads a long list of plug-ins until it can be used, compared with QDomDocument reading the same file.

#include "Beside.h"
#include "platform/krt/KDES.h"
#include "platform/krt/info.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/lists/KPluginListParser.h"
#include "plugins/lists/PluginListFile.h"

#include <benchmark/benchmark.h>

#include <QDomDocument>
#include <QFile>
#include <QTemporaryDir>

namespace {

// Makes a list of 500 entries that differ in name, version and address: number 7 is "plugin7" with
// version 1.2.7.4. benchParser expects the same number of entries.
QByteArray listOfPlugins()
{
    // The program's version is set to the one from which the entries' host ranges start.
    krt::info::setVersion("6.0.0.0");
    QString list = "<plugins version=\"6.0.0.0\">\n";
    for (int i = 0; i < 500; ++i)
        list += QString("  <plugin name=\"plugin%1\" version=\"1.2.%1.4\" type=\"resource\" mode=\"manual\" "
                        "host=\"common;%2:6.0.0.0-\" size=\"123456\" desc=\"What it is for, in a few words\" "
                        "url=\"https://plugins.halvane.example/files/plugin%1/$plugin_version$.7z\"/>\n")
                    .arg(QString::number(i), krt::appName());
    return (list + "</plugins>\n").toUtf8();
}

// An encrypted list, as programs get it.
class ListFile
{
public:
    ListFile()
    {
        QByteArray text = listOfPlugins();
        // Encrypts the text in place. This happens before the timed loops, as each benchmark makes
        // its list first.
        krt::KDES::encrypt(pluginlist::listKey(), text);
        QFile file(path());
        file.open(QFile::WriteOnly);
        file.write(text);
    }
    QString path() const { return m_folder.filePath("plugin.plg"); }

private:
    const QTemporaryDir m_folder;
};

void benchDocument(benchmark::State& state)
{
    // The temporary folder is deleted together with this object, so it must outlive the loop.
    const ListFile list;
    for (auto _ : state) {
        // Reading and decrypting are repeated in each round, because the parser also starts from
        // the encrypted file.
        QFile file(list.path());
        file.open(QFile::ReadOnly);
        QByteArray text = file.readAll();
        krt::KDES::decrypt(pluginlist::listKey(), text);
        QDomDocument document;
        if (!document.setContent(text))
            state.SkipWithError("the list wasn't understood");
    }
}
BENCHMARK(benchDocument)->Name("PluginList/QDomDocument")->Unit(benchmark::kMillisecond);

void benchParser(benchmark::State& state)
{
    const ListFile list;
    int count = 0;
    for (auto _ : state) {
        // A new parser in each round starts without entries from the round before.
        KPluginListParser parser;
        parser.parserPluginListFile(list.path());
        count = parser.count();
    }
    // A parser that skipped entries would look fast, so the count is checked. This is done after
    // the loop, for the last round.
    if (count != 500)
        state.SkipWithError("the list wasn't understood");
}
BENCHMARK(benchParser)->Name("PluginList/corvane")->Unit(benchmark::kMillisecond);

const Beside besides[] = {
    {"Read a list of 500 plug-ins", "PluginList/corvane", "QDomDocument alone", "PluginList/QDomDocument"},
};

} // namespace
