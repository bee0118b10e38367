#pragma once

#include "ui/skin/INuvoSkinDownloadReplyContext.h"

#include <QObject>
#include <QPointer>

class KSkinDownloadMgr;

// Loads the plug-in of a skin and reports the progress to the download manager, its parent.
class NuvoPluginSkinDownloadReplyContext : public QObject, public INuvoSkinDownloadReplyContext
{
    Q_OBJECT

public:
    NuvoPluginSkinDownloadReplyContext(int id, KSkinDownloadMgr* owner);

    // Starts to load the plug-in. Returns false if the lists of plug-ins don't contain it or haven't been
    // read. Nothing is reported before this function returns.
    bool start(const QString& name);
    // Stops all reports, including pending ones.
    void cancel() override { m_hasEnded = true; }
    int progress() override { return m_percent; }
    void release() override { deleteLater(); }

public Q_SLOTS:
    void downloadProgress(qint64 total, qint64 received);
    void error();
    void finished();

private:
    const int m_id;
    int m_percent = 0;
    const QPointer<KSkinDownloadMgr> m_owner;
    bool m_hasEnded = false;
};
