#include "services/domains/ground/KxConfigHelper.h"

#include "platform/krt/kcmc.h"
#include "services/domains/ground/KxConfigLoader.h"

#include <QCoreApplication>
#include <QVariant>

KxConfigHelper::KxConfigHelper(QObject* parent)
    : QObject(parent)
    , m_loader(new KxConfigLoader(this))
{}

// Uses a property instead of a static variable, because add-ons that contain this code too must share the
// object.
KxConfigHelper* KxConfigHelper::instance()
{
    constexpr char property[] = "_CORVANE_CONFIGLOADER_HELPER_";
    QCoreApplication* const application = QCoreApplication::instance();
    if (!application)
        return nullptr;
    if (QObject* const known = application->property(property).value<QObject*>())
        return qobject_cast<KxConfigHelper*>(known);
    auto* const helper = new KxConfigHelper(application);
    application->setProperty(property, QVariant::fromValue<QObject*>(helper));
    return helper;
}

bool KxConfigHelper::isEnable() const
{
    return krt::kcmc::enable("KxConfigLoader");
}

bool KxConfigHelper::isConfig() const
{
    return m_loader->hasEntries() && isEnable();
}

void KxConfigHelper::initConfig()
{
    m_loader->fetchOnce();
}

QSharedPointer<KxGroundInfo> KxConfigHelper::queryConfigInfo(const QString& key)
{
    if (key.isEmpty())
        return {};
    m_loader->fetchOnce();
    return m_loader->entry(key);
}

bool KxConfigHelper::queryConfigInfo(QSharedPointer<KxGroundInfo>& info, const QString& key)
{
    info = queryConfigInfo(key);
    return !info.isNull();
}

#include "moc_KxConfigHelper.cpp"
