/*
 * Turns a settings change into a Qt signal: the notifier wakes the event loop when the change's
 * handle is readable, and changed() is emitted only if take() confirms it.
 */
#include "platform/SettingsWatcher.h"

#include "platform/SettingsChange.h"

#include <QSocketNotifier>

namespace platform {

struct SettingsWatcher::Private
{
    Private(const Settings& place, QObject* owner)
        : change(place)
        , notifier(change.handle(), QSocketNotifier::Read, owner) // moves to another thread with its owner
    {}

    // Declared before the notifier, which uses its handle and so must be destroyed first.
    SettingsChange change;
    QSocketNotifier notifier;
};

SettingsWatcher::SettingsWatcher(const Settings& place, QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(place, this))
{
    connect(&d->notifier, &QSocketNotifier::activated, this, [this] {
        if (d->change.take())
            Q_EMIT changed();
    });
}

SettingsWatcher::~SettingsWatcher() = default;

} // namespace platform

#include "moc_SettingsWatcher.cpp"
