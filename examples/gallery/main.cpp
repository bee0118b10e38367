#include "GalleryWindow.h"
#include "Host.h"
#include "Pictures.h"

#include "core/KCoreApplication.h"

#include <QCommandLineParser>

namespace {

// Pictures and help need no display; that has to be settled before the application object exists.
void chooseWindowSystem(int argc, char** argv)
{
    const QStringList plain = {"--pictures", "--help", "-h", "--version", "-v"};
    const bool needsNone = std::any_of(argv + 1, argv + argc, [&plain](const char* argument) {
        return plain.contains(QString::fromLocal8Bit(argument).section('=', 0, 0));
    });
    if (!needsNone)
        return;
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    // Without a display Qt takes 100 dots an inch, at which no icon is sharp.
    if (qEnvironmentVariableIsEmpty("QT_FONT_DPI"))
        qputenv("QT_FONT_DPI", "96");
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
