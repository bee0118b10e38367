#include "core/KCoreApplication.h"

#include "core/JSCoreEvent.h"
#include "core/KCoreApplicationPrivate.h"
#include "core/KLibraries.h"
#include "platform/krt/KAppTranslators.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"

#include <QPointer>
#include <QThread>

#include <algorithm>
#include <vector>

namespace {

struct Observers
{
    std::atomic<QThread*> thread{nullptr};
    std::vector<TestNotifyRecv> callbacks;
};

Observers& observers()
{
    static Observers all;
    return all;
}

} // namespace

KCoreApplication* corvane::application()
{
    return qobject_cast<KCoreApplication*>(QCoreApplication::instance());
}

bool KCoreApplication::setAppUserModel(const KAppUserModelInfo&)
{
    return false;
}

QString KCoreApplication::productName() const
{
    return d->productName;
}

void KCoreApplication::setProductName(const QString& name)
{
    d->productName = name;
}

QString KCoreApplication::productVersion() const
{
    return applicationVersion();
}

void KCoreApplication::setProductVersion(const QString& version)
{
    setApplicationVersion(version);
}

bool KCoreApplication::setupTranslators(const QStringList& languages)
{
    const krt::PerfMethodSpan span("KCoreApplication::setupTranslators");
    return translator()->setup(languages, false);
}

krt::KAppTranslators* KCoreApplication::translator()
{
    if (!d->translator)
        d->translator = new krt::KAppTranslators(this);
    return d->translator;
}

QString KCoreApplication::currentLanguageStr() const
{
    return krt::i18n::language();
}

KCacheFileManager* KCoreApplication::getCacheFileManager() const
{
    return d->cacheFileManager;
}

KThreadTiming* KCoreApplication::getThreadTiming() const
{
    return d->threadTiming;
}

KAppIconLoader* KCoreApplication::getOnlineIconLoader() const
{
    return d->onlineIconLoader;
}

KLibraries* KCoreApplication::libraries() const
{
    return KLibraries::getInstance();
}

KHostSysInfoUtils* KCoreApplication::getHostSysInfoUtils() const
{
    return d->hostSysInfoUtils;
}

QString KCoreApplication::getDcAppId() const
{
    return {};
}

KCloudSvrProxy* KCoreApplication::cloudService()
{
    return nullptr;
}

KClientSvrProxy* KCoreApplication::clientService()
{
    return nullptr;
}

IKAppIdleSvr* KCoreApplication::idleSvr()
{
    return nullptr;
}

KRecentFileProxy* KCoreApplication::recentFileProxy()
{
    return nullptr;
}

IKSearchEngine* KCoreApplication::createSearchEngine(QObject*, bool)
{
    return nullptr;
}

KSearchHandlerMgr* KCoreApplication::searchHandlerMgr()
{
    return nullptr;
}

ITabBrowserManager* KCoreApplication::getTabBrowserManager()
{
    return nullptr;
}

QRect KCoreApplication::dpiAwareAutoSpeculatedRect(const QRect& rectangle, QWidget*, bool*)
{
    return rectangle;
}

QWidget* KCoreApplication::_getDialogParent()
{
    return activeWindow();
}

bool KCoreApplication::isInPreviewMode()
{
    static const bool preview = arguments().contains(QLatin1String("/Preview"), Qt::CaseInsensitive);
    return preview;
}

quint64 KCoreApplication::currentNativeDialog() const
{
    return d->currentNativeDialog;
}

void KCoreApplication::setCurrentNativeDialog(quint64 handle)
{
    d->currentNativeDialog = handle;
}

unsigned int KCoreApplication::getRecentFilesMaxCount() const
{
    return static_cast<unsigned int>(krt::kcmc::intValue("RecentFilesMaxCount", "value"));
}

void KCoreApplication::onSetupDnsHook() {}

void KCoreApplication::onCommitData(QSessionManager&) {}

void KCoreApplication::registerTestNotifyRecv(TestNotifyRecv callback)
{
    QThread* none = nullptr;
    observers().thread.compare_exchange_strong(none, QThread::currentThread());
    auto& callbacks = observers().callbacks;
    if (std::find(callbacks.begin(), callbacks.end(), callback) == callbacks.end())
        callbacks.push_back(callback);
}

void KCoreApplication::unregisterTestNotifyRecv(TestNotifyRecv callback)
{
    auto& callbacks = observers().callbacks;
    callbacks.erase(std::remove(callbacks.begin(), callbacks.end(), callback), callbacks.end());
}

bool KCoreApplication::notify(QObject* receiver, QEvent* event)
{
    if (observers().thread.load(std::memory_order_relaxed) != QThread::currentThread() ||
        observers().callbacks.empty())
        return QApplication::notify(receiver, event);

    const QPointer<QObject> alive(receiver);
    const bool spontaneous = event->spontaneous();
    bool handled = false;
    // Copied, because a callback may add or remove callbacks.
    for (TestNotifyRecv callback : std::vector(observers().callbacks))
        handled = callback(receiver, event, false, spontaneous) || handled;

    const bool answer = !handled && QApplication::notify(receiver, event);
    for (TestNotifyRecv callback : std::vector(observers().callbacks))
        callback(alive, event, true, spontaneous);
    return answer;
}

bool KCoreApplication::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Quit: {
        Q_EMIT beforeAppAboutToQuit();
        const bool isHandled = QApplication::event(event);
        // Ignored if a window stays open, for example because the user has cancelled.
        d->isQuitAnnounced = event->isAccepted();
        return isHandled;
    }
    case QEvent::OkRequest:
        return true;
    default:
        if (event->type() == JSCoreEvent::Number) {
            if (auto* const coreEvent = dynamic_cast<JSCoreEvent*>(event))
                return coreEvent->run();
        }
        return QApplication::event(event);
    }
}

#include "moc_KCoreApplication.cpp"
