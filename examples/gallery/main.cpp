#include "GalleryApplication.h"
#include "GalleryServers.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "Pictures.h"

#include "core/DeviceInformation.h"
#include "core/KCCCommonSettings.h"
#include "platform/krt/product.h"
#include "servers/ProductFile.h"
#include "services/domains/KDomainMgr.h"
#include "ui/gestures/KxGestureSink.h"

#include <QCommandLineParser>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <numeric>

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

bool isGiven(const char* option, int argc, char** argv)
{
    return std::any_of(argv + 1, argv + argc, [=](const char* argument) {
        return QByteArray(argument) == option || QByteArray(argument).startsWith(QByteArray(option) + '=');
    });
}

// A gallery shows what there is, also what the product leaves to others to switch on. With the test servers,
// which images have too, all of its pages have data; other programs don't notice.
// "--product Support/Thing=true" is for values that a program reads only once.
void chooseProductValues(int argc, char** argv)
{
    QByteArray values =
        "[Support]\nGlobalInfoCollect=true\n[Value/SkipSetupPluginVerifier]\ngallery=greeting:dll\n";
    if (isGiven("--servers", argc, argv) || isGiven("--pictures", argc, argv))
        values += valuesForLocalServers();
    for (int number = 1; number + 1 < argc; ++number) {
        const QByteArray line = argv[number + 1];
        const int slash = line.indexOf('/');
        if (!std::strcmp(argv[number], "--product") && slash > 0)
            values += '[' + line.left(slash) + "]\n" + line.mid(slash + 1) + '\n';
    }
    krt::product::setProgramValues(values);
}

// As on a machine with a touch screen. The library asks once, and for this program only.
void chooseTouch(int argc, char** argv)
{
    if (!isGiven("--touch", argc, argv))
        return;
    constexpr char key[] = "touchSupportEnabled";
    KCCCommonSettings settings;
    const QVariant before = settings.value(key);
    settings.setValue(key, true);
    corvane::isTouchSupportEnabled();
    if (before.isValid())
        settings.setValue(key, before);
    else
        settings.remove(key);
}

// The pages of these names, or all where none is named.
std::vector<int> pagesToShow(const QStringList& names)
{
    std::vector<int> pages;
    for (const QString& name : names) {
        pages.push_back(pageIndex(name));
        if (pages.back() < 0) {
            std::fprintf(stderr, "gallery: there is no page \"%s\"\n", qUtf8Printable(name));
            std::exit(1);
        }
    }
    if (pages.empty()) {
        pages.resize(allPages().size());
        std::iota(pages.begin(), pages.end(), 0);
    }
    return pages;
}

} // namespace

int main(int argc, char** argv)
{
    chooseWindowSystem(argc, argv);
    chooseTouch(argc, argv);
    chooseProductValues(argc, argv);
    // For web views.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    GalleryApplication application(argc, argv);
    KxGestureSink::registerRecognizers();

    QCommandLineParser parser;
    parser.setApplicationDescription("Shows the widgets and services of the corvane library.");
    parser.addHelpOption();
    parser.addVersionOption();
    const QCommandLineOption pictures(
        "pictures", "Paint the pages in every skin into PNG files below <folder> and exit.", "folder");
    parser.addOption(pictures);
    parser.addOption({"servers", "Start the test servers, for this program alone."});
    parser.addOption({"product", "A line of the product file for this program alone.", "group/name=value"});
    parser.addOption({"touch", "Treat this machine as one with a touch screen."});
    parser.addPositionalArgument("page", "The page to open, such as \"buttons\". Pictures can be of several.",
                                 "[page...]");
    parser.process(application);
    const std::vector<int> pages = pagesToShow(parser.positionalArguments());

    setUpSkin(application, !parser.isSet(pictures));
    GalleryWindow window;
    if (parser.isSet(pictures))
        return takePictures(window, pages, parser.value(pictures)) ? 0 : 1;
    if (servers::isUsedInSuite())
        startLocalServers();
    application.getDomainMgr()->updateDomain(false, false);
    window.showPage(pages.front());
    window.show();
    application.startCloudService();
    return application.exec();
}
