#pragma once

#include <QObject>

#include <memory>

// Updates the downloaded plug-in lists: asks the servers for the current index, and downloads and unpacks the
// package if it differs from the local one. Only one program of the suite does this at a time. Owned by the
// plug-in manager. GUI thread only.
class PluginListRefresh : public QObject
{
    Q_OBJECT

public:
    explicit PluginListRefresh(QObject* parent = nullptr);
    ~PluginListRefresh() override;

    // Starts a refresh, after the current one if there is one. Does nothing if the product doesn't download
    // plug-ins.
    void start();
    // Stops the current refresh. finished() isn't emitted.
    void stop();

Q_SIGNALS:
    // Emitted once at the end of each refresh.
    void finished(bool hasNewLists);

private:
    void onUpdateIndexFile();
    void startDownloadIndexFile();
    void doDownloadIndexFile(const QString& prefix);
    void onDownloadIndexFileSuccess(const QByteArray& text);
    void onConfigFileLocked();
    void startDownloadPlgx();
    void tryPackage();
    void doDownloadPlgx(const QString& prefix);
    void unpack(bool isDownloaded);
    void onUnpackFinished(bool isUnpacked, bool isDownloaded);
    void end(bool hasNewLists);

    struct Private;
    const std::unique_ptr<Private> d;
};
