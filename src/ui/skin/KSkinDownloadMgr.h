#pragma once

#include "platform/Export.h"
#include "ui/skin/KCompendSkinInfo.h"
#include "ui/skin/KSkinTagInfo.h"

#include <QList>
#include <QObject>

#include <memory>

// Fetches skins that come as plug-ins, and knows which ones are on offer. The skin manager owns it; for the
// GUI thread.
class CORVANE_EXPORT KSkinDownloadMgr : public QObject
{
    Q_OBJECT

public:
    explicit KSkinDownloadMgr(QObject* parent = nullptr);
    ~KSkinDownloadMgr() override;

    // Returns the number that all signals of this download carry, or -1 if there is no such plug-in. The
    // download ends in one signal, from the event loop. After downloadFinished(), corvane::chooseSkin() shows
    // the skin.
    int downloadSkin(const QString& name);
    // Forgets the download: nothing more is told. The plug-in itself goes on loading.
    void cancelDownload(int id);

    // The folder of downloaded skins, and that of one of them; empty for a name that is no folder's.
    static const QString& getSkinDownloadPath();
    static QString getSkinNamePath(const QString& name);
    bool isFileMd5Equal(const QString& path, const QString& md5, bool recursive) const;
    bool isSkinMd5Equal(const QString& name, const QString& md5, bool recursive) const;

    // The skins that are listed. A list that was read completely, as ok says, is kept from then on.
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
    // The outcome is the signal that tells it.
    void endDownload(int id, void (KSkinDownloadMgr::*outcome)(int));

    struct Private;
    const std::unique_ptr<Private> d;
};
