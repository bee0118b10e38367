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

// Chooses a platform without a display for images and for the help text. Must be called before the
// application object is created.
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
    // Without a display, Qt assumes 100 dots per inch, at which icons are blurred.
    if (qEnvironmentVariableIsEmpty("QT_FONT_DPI"))
        qputenv("QT_FONT_DPI", "96");
}

bool isGiven(const char* option, int argc, char** argv)
{
    return std::any_of(argv + 1, argv + argc, [=](const char* argument) {
        return QByteArray(argument) == option || QByteArray(argument).startsWith(QByteArray(option) + '=');
    });
}

// Sets the product values of this program. Features that are off in the product are on here, and with the
// test servers, which images use too, every page has data. Other programs aren't affected. The option
// --product sets values that a program reads only once, such as "--product Support/Thing=true".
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

// Makes this program behave as on a computer with a touch screen. The library reads the setting only once.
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

// Returns the pages with these names, or all pages if names is empty.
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
    // Required by web views.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    GalleryApplication application(argc, argv);
    forgetOtherServers();
    KxGestureSink::registerRecognizers();

    QCommandLineParser parser;
    parser.setApplicationDescription("Shows the widgets and services of the corvane library.");
    parser.addHelpOption();
    parser.addVersionOption();
    const QCommandLineOption pictures(
        "pictures", "Save images of the pages in every skin to <folder> and exit.", "folder");
    parser.addOption(pictures);
    parser.addOption({"servers", "Use test servers, in this program only."});
    parser.addOption({"product", "Set a product value, in this program only.", "group/name=value"});
    parser.addOption({"touch", "Behave as on a computer with a touch screen."});
    parser.addPositionalArgument("page", "The page to open, such as \"buttons\". Images can be of several.",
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
