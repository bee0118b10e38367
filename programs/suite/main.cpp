// A program of the suite in small: it has the name that it was started by, does what the library does in
// every program, and shows what it was started with.

#include "../LocalServers.h"

#include "core/KCoreApplication.h"
#include "platform/krt/product.h"
#include "runtime/KThreadTiming.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QFileInfo>
#include <QTimer>

int main(int argc, char** argv)
{
    trustLocalServers();
    // From a program that wants this one to talk to the same servers.
    krt::product::setProgramValues(qgetenv("CORVANE_PRODUCT_VALUES"));
    const QString name = QFileInfo(QString::fromLocal8Bit(argv[0])).fileName();
    KCoreApplication application(argc, argv, name, "Divive", "6.0.0.0");
    corvane::startSkin();

    const QStringList arguments = QCoreApplication::arguments().mid(1);
    NuvoContentDlg dialog(nullptr, NuvoContentDlg::InformationIcon);
    dialog.setTitle(name);
    const QString text = arguments.isEmpty() ? "Started without arguments." : arguments.join('\n');
    dialog.setContent("<p>" + text.toHtmlEscaped().replace('\n', "<br>") + "</p>");
    // What waits until the program has started comes now.
    QTimer::singleShot(0, application.getThreadTiming(), &KThreadTiming::notifyThreadTiming);
    return dialog.exec() == QDialog::Accepted ? 0 : 1;
}
