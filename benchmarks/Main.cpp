#include "platform/krt/settings.h"
#include "support/OwnHome.h"

#include <benchmark/benchmark.h>

#include <QApplication>

int main(int argc, char** argv)
{
    const support::OwnHome home;
    // What is measured is not to be the log; LoggerBenchmark writes past this switch.
    krt::KCommonSettings().setValue("disablemavlog", 1);

    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
        return 1;
    QApplication application(argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
