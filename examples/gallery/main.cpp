#include "GalleryWindow.h"
#include "Host.h"
#include "Pictures.h"

#include "core/KCoreApplication.h"

#include <QCommandLineParser>

#include <cstring>

namespace {

// Pictures can be taken where there is no display; that has to be settled before the application object
// exists.
void chooseWindowSystem(int argc, char** argv)
{
    const bool pictures = std::any_of(argv, argv + argc, [](const char* argument) {
        return std::strncmp(argument, "--pictures", 10) == 0;
    });
    if (pictures && qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
}

} // namespace

int main(int argc, char** argv)
{
    chooseWindowSystem(argc, argv);
    KCoreApplication application(argc, argv, "gallery", "Divive", "6.0.0");

    QCommandLineParser parser;
    parser.setApplicationDescription("Shows the widgets and services of the corvane library.");
    parser.addHelpOption();
    parser.addVersionOption();
    const QCommandLineOption pictures(
        "pictures", "Paint every page in every skin into PNG files below <folder> and exit.", "folder");
    parser.addOption(pictures);
    parser.process(application);

    setUpSkin(application, !parser.isSet(pictures));
    GalleryWindow window;
    if (parser.isSet(pictures))
        return takePictures(window, parser.value(pictures)) ? 0 : 1;
    window.show();
    return application.exec();
}
