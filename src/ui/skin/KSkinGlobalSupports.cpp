#include "ui/skin/KSkinGlobalSupports.h"

#include "platform/Broadcast.h"
#include "ui/theme/NuvoSkin.h"

#include <map>

struct KSkinGlobalSupports::Private
{
    std::map<int, std::unique_ptr<platform::Broadcast>> broadcasts;
};

namespace {

QString nameOf(int type)
{
    return type == KSkinGlobalSupports::SkinChange ? QStringLiteral("VEK_SkinGlobalEvent_SkinChange")
                                                   : QString();
}

} // namespace

KSkinGlobalSupports::KSkinGlobalSupports(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KSkinGlobalSupports::~KSkinGlobalSupports() = default;

bool KSkinGlobalSupports::add(int type)
{
    if (contains(type))
        return false;
    const QString name = nameOf(type);
    if (name.isEmpty()) {
        NuvoSkin::writeLog(QString("KSkinGlobalSupports::add global event type: %1, invalid").arg(name));
        return false;
    }
    auto broadcast = std::make_unique<platform::Broadcast>(name);
    if (!broadcast->isOpen()) {
        NuvoSkin::writeLog(QString("KSkinGlobalSupports::add global event type: %1, failed").arg(name));
        return false;
    }
    connect(broadcast.get(), &platform::Broadcast::received, this,
            [this, type](bool fromSelf) { onEventActived(type, fromSelf); });
    d->broadcasts[type] = std::move(broadcast);
    NuvoSkin::writeLog(QString("KSkinGlobalSupports::add global event type:%1, success").arg(name));
    return true;
}

bool KSkinGlobalSupports::remove(int type)
{
    const auto found = d->broadcasts.find(type);
    if (found == d->broadcasts.end())
        return false;
    // This function may be called by a notification of the listener.
    found->second->disconnect(this);
    found->second.release()->deleteLater();
    d->broadcasts.erase(found);
    return true;
}

bool KSkinGlobalSupports::contains(int type) const
{
    return d->broadcasts.count(type) > 0;
}

bool KSkinGlobalSupports::activate(int type)
{
    const auto found = d->broadcasts.find(type);
    if (found == d->broadcasts.end())
        return false;
    const bool isSent = found->second->send();
    NuvoSkin::writeLog(QString(isSent ? "KSkinGlobalSupports::activate setEvent: %1"
                                      : "KSkinGlobalSupports::activate setEvent: %1, failed")
                           .arg(type));
    return isSent;
}

void KSkinGlobalSupports::onEventActived(int type, bool fromSelf)
{
    NuvoSkin::writeLog(QString("KSkinGlobalSupports::onEventActived event: %1").arg(type));
    Q_EMIT eventSignal(type, fromSelf);
}

#include "moc_KSkinGlobalSupports.cpp"
