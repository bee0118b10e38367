#include "ui/skin/KSkinDownloadMgr.h"

#include "platform/krt/PerfSpan.h"
#include "ui/skin/NuvoPluginSkinDownloadReplyContext.h"
#include "ui/skin/PluginSkinLists.h"
#include "ui/skin/VuviziSkinUtil.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/SkinNames.h"

#include <QHash>

struct KSkinDownloadMgr::Private
{
    QHash<int, INuvoSkinDownloadReplyContext*> downloads; // children of the manager
    QList<KCompendSkinInfo> skins;
    bool areSkinsRead = false;
    QList<KSkinTagInfo> tags;
    bool areTagsRead = false;
};

KSkinDownloadMgr::KSkinDownloadMgr(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KSkinDownloadMgr::~KSkinDownloadMgr() = default;

int KSkinDownloadMgr::downloadSkin(const QString& name)
{
    static int lastId = 0;
    auto context = std::make_unique<NuvoPluginSkinDownloadReplyContext>(lastId + 1, this);
    if (!context->start(name))
        return -1;
    const int id = ++lastId;
    d->downloads.insert(id, context.release());
    Q_EMIT downloadStarted(id);
    return id;
}

void KSkinDownloadMgr::cancelDownload(int id)
{
    INuvoSkinDownloadReplyContext* const context = d->downloads.take(id);
    if (!context)
        return;
    context->cancel();
    context->release();
}

void KSkinDownloadMgr::endDownload(int id, void (KSkinDownloadMgr::*outcome)(int))
{
    if (INuvoSkinDownloadReplyContext* const context = d->downloads.take(id))
        context->release();
    Q_EMIT(this->*outcome)(id);
}

const QString& KSkinDownloadMgr::getSkinDownloadPath()
{
    static const QString folder = corvane::downloadedSkinsFolder();
    return folder;
}

QString KSkinDownloadMgr::getSkinNamePath(const QString& name)
{
    return corvane::downloadedSkinFolder(name);
}

bool KSkinDownloadMgr::isFileMd5Equal(const QString& path, const QString& md5, bool recursive) const
{
    return VuviziSkinUtil::getInstance().isFileMd5Equal(path, md5, recursive);
}

bool KSkinDownloadMgr::isSkinMd5Equal(const QString& name, const QString& md5, bool recursive) const
{
    const QString folder = getSkinNamePath(name);
    return !folder.isEmpty() && isFileMd5Equal(folder, md5, recursive);
}

QList<KCompendSkinInfo> KSkinDownloadMgr::getPluginSkinCompendInfoList(bool& ok)
{
    const krt::PerfMethodSpan span("KSkinDownloadMgr::getPluginSkinCompendInfoList");
    if (!d->areSkinsRead)
        d->skins = NuvoSkin::isSkinCenterV1() ? BuildPluginSkinInfoData_QE(d->areSkinsRead)
                                              : BuildPluginSkinInfoData(d->areSkinsRead);
    ok = d->areSkinsRead;
    return d->skins;
}

bool KSkinDownloadMgr::getPluginSkinCompendInfo(const QString& name, KCompendSkinInfo& info, bool& ok)
{
    const krt::PerfMethodSpan span("KSkinDownloadMgr::getPluginSkinCompendInfo");
    const QList<KCompendSkinInfo> skins = getPluginSkinCompendInfoList(ok);
    const auto found = std::find_if(skins.begin(), skins.end(),
                                    [&name](const KCompendSkinInfo& skin) { return skin.name == name; });
    if (found == skins.end())
        return false;
    info = *found;
    return true;
}

QList<KSkinTagInfo> KSkinDownloadMgr::getPluginSkinTagInfoList()
{
    if (!d->areTagsRead)
        d->tags = BuildPluginSkinTagInfoData();
    d->areTagsRead = true;
    return d->tags;
}

#include "moc_KSkinDownloadMgr.cpp"
