// A sample program of the suite. It uses the name under which it was started, does what the library does in
// every program, and displays its arguments.

#include "../TestServerTrust.h"
#include "PageWindow.h"
#include "PdfExporter.h"

#include "apps/store/NuvoLumioCoreMgr.h"
#include "core/AddOnFunction.h"
#include "core/KCoreApplication.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "platform/krt/product.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/manager/KPluginManager.h"
#include "runtime/threads/KThreadTiming.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QFileInfo>
#include <QLibrary>
#include <QProcess>
#include <QTimer>

#include <cstdio>

namespace {

int exportPdf(const QString& pipeName)
{
    QApplication::setPalette(QPalette(Qt::white)); // paper is white in the dark skin, too
    const PdfExporter exporter(pipeName);
    return QApplication::exec();
}

// Prints for each program whether it can be started from this one, which may be in the sandbox.
int startPrograms(const QStringList& programs)
{
    for (const QString& program : programs) {
        QProcess process;
        process.start(program, {"--version"});
        const bool isStarted = process.waitForStarted();
        std::printf("%s: %s\n", qUtf8Printable(program),
                    isStarted ? "started" : qUtf8Printable(process.errorString()));
        process.waitForFinished();
    }
    return 0;
}

// Shows the template store until its last window is closed.
int openStore()
{
    const auto core = KLibraries::hold("./addons/klumiocore/" + krt::getLibFileName("klumiocore"));
    const auto start = corvane::functionOf<decltype(&StartLumioCore)>(core, "StartLumioCore");
    if (!start)
        return 1;
    start();
    QVariantMap wish{{"from", "suite"}};
    lumio::NuvoLumioCoreMgr::Instance()->openLumioResourceShop(wish);
    return QApplication::exec();
}

// Runs until somebody ends the program.
int runPlugins(const KCoreApplication& application, const QStringList& plugins)
{
    KPluginManager* const manager = application.getPluginMgr();
    const auto run = [=] {
        for (const QString& name : plugins)
            manager->runPlugin(name, {});
    };
    if (manager->isLoadFinished())
        run();
    else
        QObject::connect(manager, &KPluginManager::loadFinished, run);
    return QApplication::exec();
}

} // namespace

int main(int argc, char** argv)
{
    trustTestServers();
    // Set by a program that wants this one to use the same servers.
    krt::product::setProgramValues(qgetenv("CORVANE_PRODUCT_VALUES"));
    // Needed for web views.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    const QString name = QFileInfo(QString::fromLocal8Bit(argv[0])).fileName();
    KCoreApplication application(argc, argv, name, "Divive", "6.0.0.0");
    corvane::startSkin();

    const QStringList arguments = QCoreApplication::arguments().mid(1);
    const QVariantMap switches = KAppContext::stringToSwitchMap(arguments.join(' '));
    if (switches.value("action") == "exportpdf")
        return exportPdf(switches.value("pipename").toString());
    if (switches.value("action") == "startprograms")
        return startPrograms(switches.value("programs").toString().split(';'));
    // Starts the work that waits until the program has started.
    QTimer::singleShot(0, application.getThreadTiming(), &KThreadTiming::notifyThreadTiming);
    if (switches.value("action") == "store")
        return openStore();
    const QString page = browserPage(arguments);
    if (!page.isEmpty())
        return showBrowserPage(page);
    if (switches.value("action") == "runplugins")
        return runPlugins(application, switches.value("plugins").toString().split(';'));
    NuvoContentDlg dialog(nullptr, NuvoContentDlg::InformationIcon);
    dialog.setTitle(name);
    const QString text = arguments.isEmpty() ? "Started without arguments." : arguments.join('\n');
    dialog.setContent("<p>" + text.toHtmlEscaped().replace('\n', "<br>") + "</p>");
    return dialog.exec() == QDialog::Accepted ? 0 : 1;
}
