/*
 * Turns the cloud service's text messages about recent files into typed items and emits them, one
 * item per message.
 */
#include "GalleryCloud.h"

void GalleryCloud::start()
{
    setProperty("isStarted", true);
    // The connection is made by signature text and is unique, so repeated starts don't deliver a
    // message twice.
    if (QObject* const events = zarnEventObject())
        connect(events, SIGNAL(signal_notifyActionsMapDefault(QMap<QString, QString>)), this,
                SLOT(onActions(QMap<QString, QString>)), Qt::UniqueConnection);
}

void GalleryCloud::onActions(const QMap<QString, QString>& actions)
{
    if (actions["type"] != "recentFileState")
        return;
    vek::zarn::CloudItem item;
    item.fileId = actions["fileId"].toStdString();
    // A missing or non-numeric value becomes 0.
    item.status = actions["status"].toInt();
    item.progress = actions["progress"].toInt();
    item.folder = actions["folder"].toStdString();
    Q_EMIT notifyRecentFileStateChanged({item});
}

#include "moc_GalleryCloud.cpp"
