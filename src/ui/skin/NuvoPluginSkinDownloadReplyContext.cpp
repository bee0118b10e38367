#include "ui/skin/NuvoPluginSkinDownloadReplyContext.h"

#include "plugins/instance/KPlugin.h"
#include "ui/skin/KSkinDownloadMgr.h"

#include <utility>

// Everything is reported by the event loop, because the plug-in may be loaded or fail before load() returns,
// and the caller must get the download's ID first.
NuvoPluginSkinDownloadReplyContext::NuvoPluginSkinDownloadReplyContext(int id, KPlugin* plugin,
                                                                       KSkinDownloadMgr* owner)
    : QObject(owner)
    , m_id(id)
    , m_owner(owner)
{
    using Context = NuvoPluginSkinDownloadReplyContext;
    connect(plugin, &KPlugin::loadProgress, this, &Context::downloadProgress, Qt::QueuedConnection);
    connect(plugin, &KPlugin::loadSuccess, this, &Context::finished, Qt::QueuedConnection);
    connect(plugin, &KPlugin::loadFailed, this, &Context::error, Qt::QueuedConnection);
    connect(plugin, &KPlugin::loadCanceled, this, &Context::error, Qt::QueuedConnection);
    const KPlugin::State state = plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    if (state == KPlugin::Loaded)
        QMetaObject::invokeMethod(this, &Context::finished, Qt::QueuedConnection);
    else if (state == KPlugin::Invalid)
        QMetaObject::invokeMethod(this, &Context::error, Qt::QueuedConnection);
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
