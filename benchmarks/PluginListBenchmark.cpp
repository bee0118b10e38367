// A long list of plug-ins, read and ready to be asked, beside Qt reading the same document.

#include "Beside.h"
#include "platform/krt/info.h"
#include "platform/krt/krt.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/lists/KPluginListParser.h"

#include <benchmark/benchmark.h>

#include <QDomDocument>

namespace {

QByteArray listOfPlugins()
{
    krt::info::setVersion("6.0.0.0");
    QString list = "<plugins version=\"6.0.0.0\">\n";
    for (int i = 0; i < 500; ++i)
        list += QString("  <plugin name=\"plugin%1\" version=\"1.2.%1.4\" type=\"resource\" mode=\"manual\" "
                        "host=\"common;%2:6.0.0.0-\" size=\"123456\" desc=\"What it is for, in a few words\" "
                        "url=\"https://plugins.halvane.example/files/plugin%1/$plugin_version$.7z\"/>\n")
                    .arg(QString::number(i), krt::appName());
    return (list + "</plugins>\n").toUtf8();
}

void benchDocument(benchmark::State& state)
{
    const QByteArray text = listOfPlugins();
    for (auto _ : state) {
        QDomDocument document;
        document.setContent(text);
        benchmark::DoNotOptimize(document);
    }
}
BENCHMARK(benchDocument)->Name("PluginList/QDomDocument")->Unit(benchmark::kMillisecond);

void benchParser(benchmark::State& state)
{
    const QByteArray text = listOfPlugins();
    int count = 0;
    for (auto _ : state) {
        QDomDocument document;
        document.setContent(text);
        KPluginListParser parser;
        parser.doPaser(document.documentElement());
        count = parser.count();
    }
    if (count != 500)
        state.SkipWithError("the list wasn't understood");
}
BENCHMARK(benchParser)->Name("PluginList/corvane")->Unit(benchmark::kMillisecond);

const Beside besides[] = {
    {"Read a list of 500 plug-ins", "PluginList/corvane", "QDomDocument alone", "PluginList/QDomDocument"},
};

} // namespace
