#pragma once

#include <QObject>

#include <memory>

// Keeps the downloaded lists of plug-ins current: asks the servers which ones are, and fetches and unpacks
// the package when they aren't the ones here. Programs of the suite do this one after the other. The plug-in
// manager owns it, on the GUI thread.
class PluginListRefresh : public QObject
{
    Q_OBJECT

public:
    explicit PluginListRefresh(QObject* parent = nullptr);
    ~PluginListRefresh() override;

    // While one refresh runs, another one waits for its end. Where the product has no plug-ins from the net
    // nothing happens.
    void start();
    // Ends what runs. Nothing follows any more.
    void stop();

Q_SIGNALS:
    // Every refresh ends in this, once.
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
