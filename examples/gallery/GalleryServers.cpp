/*
 * Runs the test servers inside this program and directs its services to them. A program can use
 * them from its start, through the product values that valuesForLocalServers() returns, or move to
 * them later with moveToLocalServers(), which downloads and applies a configuration of domains.
 * Both ways go through startLocalServers(), which can be called repeatedly.
 */
#include "GalleryServers.h"

#include "platform/download/KDownloadTask.h"
#include "platform/krt/dirs.h"
#include "plugins/instance/PluginFolders.h"
#include "servers/ProductFile.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"

#include <QCoreApplication>
#include <QFile>

servers::Servers& localServers()
{
    static servers::Servers all;
    return all;
}

// Tries in order: servers that already run, the usual port, and port 0, with which the system
// picks a free one. The first success ends the attempts.
bool startLocalServers()
{
    servers::Servers& all = localServers();
    const QString folder = servers::Servers::usualFolder();
    // Other programs may look for the servers at the port of an earlier start.
    const bool isStarted =
        all.isRunning() || all.start(servers::portInSuite(), folder) || all.start(0, folder);
    if (isStarted)
        all.trustCertificate();
    return isStarted;
}

// Set only by valuesForLocalServers(). A later move with moveToLocalServers() doesn't change it,
// so areLocalServersUsed() doesn't report such a move.
static bool hasTheirValues = false;

QByteArray valuesForLocalServers()
{
    hasTheirValues = startLocalServers();
    return hasTheirValues ? localServers().productText() : QByteArray();
}

bool areLocalServersUsed()
{
    return hasTheirValues || servers::isUsedInSuite();
}

// Call this after valuesForLocalServers(), whose result decides whether anything is removed.
void forgetOtherServers()
{
    if (!areLocalServersUsed())
        return;
    // The folders stay, because other programs watch them.
    QFile::remove(corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, false) + "/plugin.plg");
    QFile::remove(krt::dirs::localHalvaneHome() + "/apps/catalogue.json");
}

QObject* moveToLocalServers(QObject* context, const std::function<void(const QString& error)>& finished)
{
    if (!startLocalServers()) {
        // Here `finished` runs before this function returns, so the caller must be ready for it
        // before the call.
        finished(QCoreApplication::translate("Gallery", "The test servers couldn't be started: %1")
                     .arg(localServers().error()));
        return nullptr;
    }
    const QString url = localServers().url("/domains/");
    auto* const download = new KDownloadTask(context);
    download->attach(KDownloadMgr::defaultInstance()->createTask(KDownloadParams().setUrl(url)));
    // With `context` as the receiver, the connection ends when it is deleted, and `finished` isn't
    // called afterwards. The download is deleted later, not at once, because it is still emitting
    // this signal.
    QObject::connect(download, &KDownloadTask::onSuccess, context, [=] {
        download->deleteLater();
        QString copy;
        KDomainMgr* const domains = corvane::domainMgr();
        const bool isConfiguration =
            domains->setCustomDomain(url, QString::fromUtf8(download->getData()), copy);
        domains->removeCustomDomainCache(url); // the gallery's next start uses the product's own addresses
        finished(isConfiguration ? QString()
                                 : QCoreApplication::translate("Gallery", "The configuration isn't valid."));
    });
    QObject::connect(download, &KDownloadTask::onError, context,
                     [=](TASKID, const KDownloadErrorInfo& error) {
                         download->deleteLater();
                         finished(error.description);
                     });
    download->run();
    return download;
}
