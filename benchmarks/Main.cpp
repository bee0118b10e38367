#include "Table.h"
#include "platform/krt/settings.h"
#include "support/OwnHome.h"

#include <benchmark/benchmark.h>

#include <QApplication>

#include <cstring>

// Drops messages of Qt's platform plug-ins, which would appear between the lines of the table.
void dropRemarks(QtMsgType type, const QMessageLogContext&, const QString& message)
{
    if (type == QtCriticalMsg || type == QtFatalMsg)
        std::fprintf(stderr, "%s\n", qUtf8Printable(message));
}

int main(int argc, char** argv)
{
    qInstallMessageHandler(dropRemarks);
    const bool isTable = std::none_of(argv, argv + argc, [](const char* argument) {
        return std::strstr(argument, "--benchmark_format") == argument;
    });
    const support::OwnHome home;
    // Without this, the log would be measured too. LoggerBenchmark.cpp ignores the setting.
    krt::KCommonSettings().setValue("disablemavlog", 1);

    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
        return 1;
    QApplication application(argc, argv);
    Table table;
    benchmark::RunSpecifiedBenchmarks(isTable ? &table : nullptr);
}
