#include "core/KRawInputService.h"

#include "platform/desktop/KeyboardWatch.h"

#include <QCoreApplication>

#include <algorithm>
#include <mutex>
#include <vector>

namespace corvane {

struct KRawInputService::Private
{
    struct Entry
    {
        KSavingApp::AppType type;
        uint rules;
    };

    std::vector<Entry> copyOfApps()
    {
        const std::lock_guard lock(mutex);
        return apps;
    }

    std::mutex mutex;
    std::vector<Entry> apps;
    std::unique_ptr<platform::KeyboardWatch> watch; // on the service's thread
};

KRawInputService& KRawInputService::instance()
{
    static KRawInputService service;
    return service;
}

KRawInputService::KRawInputService()
    : d(std::make_unique<Private>())
{
    // The connection to the desktop ends with the application.
    if (QCoreApplication* application = QCoreApplication::instance())
        connect(application, &QObject::destroyed, this, [this] { d->watch.reset(); });
}

KRawInputService::~KRawInputService() = default;

void KRawInputService::addSavingApp(uint rules, KSavingApp::AppType type)
{
    {
        const std::lock_guard lock(d->mutex);
        d->apps.push_back({type, rules});
    }
    QMetaObject::invokeMethod(this, &KRawInputService::updateWatch);
}

void KRawInputService::removeSavingApp(KSavingApp::AppType type)
{
    {
        const std::lock_guard lock(d->mutex);
        const auto isOfType = [type](const Private::Entry& entry) { return entry.type == type; };
        d->apps.erase(std::remove_if(d->apps.begin(), d->apps.end(), isOfType), d->apps.end());
    }
    QMetaObject::invokeMethod(this, &KRawInputService::updateWatch);
}

void KRawInputService::updateWatch()
{
    if (d->copyOfApps().empty()) {
        d->watch.reset();
        return;
    }
    if (d->watch)
        return;
    d->watch =
        std::make_unique<platform::KeyboardWatch>([this](platform::KeyboardWatch::Key key, bool isPressed) {
            for (const Private::Entry& app : d->copyOfApps()) {
                const bool concerns = (app.rules & F5 && key == platform::KeyboardWatch::Key::F5) ||
                                      (app.rules & EveryPress && isPressed);
                if (concerns)
                    QMetaObject::invokeMethod(
                        this, [this, type = app.type] { Q_EMIT keyEvent(type); }, Qt::QueuedConnection);
            }
        });
}

} // namespace corvane

#include "moc_KRawInputService.cpp"
