#pragma once

#include "platform/Export.h"
#include "ui/skin/KCompendSkinInfo.h"
#include "ui/skin/KSkinTagInfo.h"

#include <QList>
#include <QObject>

#include <memory>

// Downloads skins that are provided by plug-ins, and lists the available ones. Owned by the skin manager. GUI
// thread only.
class CORVANE_EXPORT KSkinDownloadMgr : public QObject
{
    Q_OBJECT

public:
    explicit KSkinDownloadMgr(QObject* parent = nullptr);
    ~KSkinDownloadMgr() override;

    // Starts a download. Returns its ID, which the signals contain, or -1 if there is no such plug-in. The
    // event loop emits downloadFinished() or downloadFailed() once. After downloadFinished(),
    // corvane::chooseSkin() shows the skin.
    int downloadSkin(const QString& name);
    // Stops the download's signals. The plug-in itself continues to load.
    void cancelDownload(int id);

    // Returns the folder of downloaded skins.
    static const QString& getSkinDownloadPath();
    // Returns the folder of a downloaded skin, or an empty string if `name` isn't a valid folder name.
    static QString getSkinNamePath(const QString& name);
    bool isFileMd5Equal(const QString& path, const QString& md5, bool recursive) const;
    bool isSkinMd5Equal(const QString& name, const QString& md5, bool recursive) const;

    // Returns the listed skins. If the list could be read completely, sets `ok` and stores the list for later
    // calls.
    QList<KCompendSkinInfo> getPluginSkinCompendInfoList(bool& ok);
    bool getPluginSkinCompendInfo(const QString& name, KCompendSkinInfo& info, bool& ok);
    QList<KSkinTagInfo> getPluginSkinTagInfoList();

Q_SIGNALS:
    void downloadStarted(int id);
    void progressChanged(int id, int percent);
    void downloadFinished(int id);
    void downloadFailed(int id);

private:
    friend class NuvoPluginSkinDownloadReplyContext;
    // Ends the download and emits the signal outcome.
    void endDownload(int id, void (KSkinDownloadMgr::*outcome)(int));

    struct Private;
    const std::unique_ptr<Private> d;
};
