#include "plugins/instance/KPluginLoadLock.h"

#include "platform/krt/KProcessLock.h"

#include <QBasicTimer>

namespace {

constexpr int RetryInterval = 500;

} // namespace

struct KPluginLoadLock::Private
{
    QString name;
    bool isOnce = false;
    bool isPossible = true;
    std::unique_ptr<IKProcessLockInstance> held;
    QBasicTimer timer; // active while waiting for the lock
};

KPluginLoadLock::KPluginLoadLock(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KPluginLoadLock::~KPluginLoadLock() = default;

bool KPluginLoadLock::lock(const QString& name)
{
    if (d->name.compare(name, Qt::CaseInsensitive) != 0)
        unlock();
    d->name = name;
    if (d->held)
        return true;
    std::unique_ptr<IKProcessLockInstance> lock(_XCreateKProcessLockInstance(name.toUtf8()));
    if (lock->lock(0)) {
        d->held = std::move(lock);
        d->timer.stop();
        return true;
    }
    d->isPossible = lock->isPossible();
    if (d->isOnce || !d->isPossible)
        d->timer.stop();
    else
        d->timer.start(RetryInterval, this);
    return false;
}

void KPluginLoadLock::timerEvent(QTimerEvent*)
{
    if (lock(d->name))
        Q_EMIT locked();
}

void KPluginLoadLock::unlock()
{
    d->held.reset();
    d->timer.stop();
}

bool KPluginLoadLock::isLocked() const
{
    return d->held != nullptr;
}

bool KPluginLoadLock::isPossible() const
{
    return d->isPossible;
}

void KPluginLoadLock::setOnceLock(bool isOnce)
{
    d->isOnce = isOnce;
}

#include "moc_KPluginLoadLock.cpp"
