#include "ui/skin/NuvoPluginSkinDownloadReplyContext.h"

#include "core/PluginFinder.h"
#include "ui/skin/KSkinDownloadMgr.h"

#include <utility>

NuvoPluginSkinDownloadReplyContext::NuvoPluginSkinDownloadReplyContext(int id, KSkinDownloadMgr* owner)
    : QObject(owner)
    , m_id(id)
    , m_owner(owner)
{}

bool NuvoPluginSkinDownloadReplyContext::start(const QString& name)
{
    return corvane::pluginFinder().download(
        name, this, [this](qint64 total, qint64 received) { downloadProgress(total, received); },
        [this](bool isLoaded) { isLoaded ? finished() : error(); });
}

void NuvoPluginSkinDownloadReplyContext::downloadProgress(qint64 total, qint64 received)
{
    if (m_hasEnded)
        return;
    const int percent = total > 0 ? int(100 * received / total) : 0;
    if (std::exchange(m_percent, percent) != percent && total > 0 && m_owner)
        Q_EMIT m_owner->progressChanged(m_id, percent);
}

void NuvoPluginSkinDownloadReplyContext::error()
{
    if (!std::exchange(m_hasEnded, true) && m_owner)
        m_owner->endDownload(m_id, &KSkinDownloadMgr::downloadFailed);
}

void NuvoPluginSkinDownloadReplyContext::finished()
{
    if (!std::exchange(m_hasEnded, true) && m_owner)
        m_owner->endDownload(m_id, &KSkinDownloadMgr::downloadFinished);
}

#include "moc_NuvoPluginSkinDownloadReplyContext.cpp"
