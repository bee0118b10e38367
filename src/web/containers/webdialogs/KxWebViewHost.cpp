#include "web/containers/webdialogs/KxWebViewHost.h"

#include "platform/AddressForLog.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/containers/KxWebViewContainer.h"

using platform::addressForLog;

namespace {

// The commands of the suite whose panes show online content.
constexpr char DefaultAppIds[] = "OnlinePictureMenu;OnlineWordArtMenu;OnlineSoundMenu;OnlineTextBoxMenu;"
                                 "OnlineHeaderFooterMenu;InsertOnlineSymbol";

constexpr char LogTag[] = "CefWebViewCloneManage";

QVariant readSetting(const char* name, const QVariant& defaultValue)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("kcef");
    return settings.value(name, defaultValue);
}

bool isCloningOn()
{
    static const bool isOn = [] {
        const bool value = readSetting("EnableKxWebViewHostClone", true).toBool();
        KxLoggerLite::writeInfo(LogTag,
                                QString("isEnableKxWebViewHostClone::enableFunc, enable=%1").arg(int(value)));
        return value;
    }();
    return isOn;
}

const QStringList& cloneableAppIds()
{
    static const QStringList ids = [] {
        const QString value = readSetting("CefWebViewHostCloneWhitList", DefaultAppIds).toString();
        KxLoggerLite::writeInfo(LogTag, "getKxWebViewHostCloneWhiteList, whiteList=" + value);
        return value.isEmpty() ? QStringList() : value.split(';');
    }();
    return ids;
}

bool mayClone(const QString& appId)
{
    return isCloningOn() && (cloneableAppIds().contains("all") || cloneableAppIds().contains(appId));
}

QString describe(KxWebViewContainer* container)
{
    if (!container)
        return "container=null";
    return QString("container url=%1, pointer address=%2")
        .arg(addressForLog(container->getMainFrameNavigateUrl()), QString::number(quintptr(container)));
}

// Returns the reason why the page can't be copied, or an empty string if it can.
QString faultOf(KxWebViewContainer* container)
{
    if (!container)
        return describe(container);
    const char* fault = container->getCefCoreType() == KxWebViewCore_None     ? "KXWEBVIEW_CEF_TYPE_NOCEF"
                        : container->getImplementationType() != KxWebView_Cef ? "KXWEBVIEW_IMPL_TYPE_CEF"
                        : container->getRenderProcessAbnormalTerminationStatus() != -1
                            ? "KXWEBVIEW_RENDER_PROCESS_DEFAULT"
                        : !container->isBrowserCreated() ? "browserNotCreated"
                                                         : nullptr;
    return fault ? describe(container) + ", error=" + fault : QString();
}

// Returns the kind of the URL. Only pages of the same kind can be copies of each other.
QString kindOf(const QUrl& url)
{
    const QString scheme = url.scheme().toLower();
    if (scheme.size() == 1) // a drive letter
        return "file";
    return scheme.isEmpty() || scheme == "http" || scheme == "https" ? "web" : scheme;
}

bool isCanClone(KxWebViewContainer* container, const QUrl& url, const QString& appId)
{
    if (!mayClone(appId))
        return false;
    const QString fault = faultOf(container);
    if (!fault.isEmpty()) {
        KxLoggerLite::writeInfo(
            LogTag, QString("isCanClone, error, reason=%1, url=%2").arg(fault, addressForLog(url)));
        return false;
    }
    const QUrl source = container->getMainFrameNavigateUrl();
    const bool mayOpen = corvane::mayOpenEachOther(container->getMainFrameLoadedUrl(), url);
    const char* reason = source.scheme().compare("vekweb", Qt::CaseInsensitive) == 0 ? "not support scheme"
                         : kindOf(source) != kindOf(url)                             ? "not match protocol"
                         : !mayOpen                                                  ? "not match site"
                                                                                     : nullptr;
    if (reason)
        KxLoggerLite::writeInfo(LogTag, QString("isCanClone, error, reason=%1, %2, url=%3, appid=%4")
                                            .arg(reason, describe(container), addressForLog(url), appId));
    return !reason;
}

} // namespace

KxWebViewHost* KxWebViewHost::instance()
{
    static KxWebViewHost host;
    return &host;
}

void KxWebViewHost::addInstance(const QString& group, KxWebViewContainer* container, const QString& from)
{
    const QString fault = faultOf(container);
    if (!fault.isEmpty()) {
        KxLoggerLite::writeInfo(LogTag,
                                QString("KxWebViewHost::addInstance, error add, group=%1, reason=%2, from=%3")
                                    .arg(group, fault, from));
        return;
    }
    QList<QPointer<KxWebViewContainer>>& containers = m_groups[group];
    if (containers.contains(container))
        return;
    containers << container;
    // The container may be in several groups and must be connected only once.
    disconnect(container, &KxWebViewContainer::renderProcAbnormalTerminate, this, nullptr);
    connect(container, &KxWebViewContainer::renderProcAbnormalTerminate, this,
            [=](int status) { onCefRenderProcAbnormalTerminate(container, status); });
    KxLoggerLite::writeInfo(
        LogTag,
        QString("KxWebViewHost::addInstance, group=%1, from=%2, %3").arg(group, from, describe(container)));
}

KxWebViewContainer* KxWebViewHost::peekInstance(const QString& group, const QUrl& url,
                                                const QString& appId) const
{
    const auto containers = m_groups.find(group);
    if (group.isEmpty() || containers == m_groups.end())
        return nullptr;
    for (const QPointer<KxWebViewContainer>& container : *containers) {
        if (!isCanClone(container, url, appId))
            continue;
        KxLoggerLite::writeInfo(
            LogTag, QString("KxWebViewHost::peekInstance, peek, group=%1, clone from %2, appid=%3, url=%4")
                        .arg(group, describe(container), appId, addressForLog(url)));
        return container;
    }
    KxLoggerLite::writeInfo(LogTag,
                            QString("KxWebViewHost::peekInstance, not peek, group=%1, appid=%2, url=%3")
                                .arg(group, appId, addressForLog(url)));
    return nullptr;
}

void KxWebViewHost::removeInstance(KxWebViewContainer* container, const QString& from)
{
    KxLoggerLite::writeInfo(
        LogTag, QString("KxWebViewHost::removeInstance, %1, from=%2").arg(describe(container), from));
    if (!container)
        return;
    for (auto group = m_groups.begin(); group != m_groups.end(); ++group) {
        const int removed = group->removeAll(container);
        KxLoggerLite::writeInfo(LogTag, QString("KxWebViewHost::removeInstance, group=%1, remove number=%2")
                                            .arg(group.key())
                                            .arg(removed));
    }
}

void KxWebViewHost::onCefRenderProcAbnormalTerminate(KxWebViewContainer* container, int status)
{
    KxLoggerLite::writeInfo(LogTag,
                            QString("KxWebViewHost::onCefRenderProcAbnormalTerminate, %1, abnormalValue=%2")
                                .arg(describe(container))
                                .arg(status));
    removeInstance(container, QString("onCefRenderProcAbnormalTerminate=%1").arg(status));
}

#include "moc_KxWebViewHost.cpp"
