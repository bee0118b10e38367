#include "core/KCopilotProxy.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "runtime/KxLoggerLite.h"

#include <QCoreApplication>
#include <QLibrary>

namespace {

// The differences between the two add-ons.
struct AddOn
{
    const char* nameEnding;
    const char* create;
    const char* destroy;
    const char* logFunction;
    const char* missingLibrary;
    const char* missingFactory;
    const char* destroyLogTag;
};

constexpr AddOn ManagerAddOn = {
    "copilot",         "CreateCopilotManager", "DestoryCopilotManager", "KCopilotProxy::getCopilotManager",
    "copilotDll NULL", "ICopilot NULL",        "CopilotProxy"};
constexpr AddOn EntryManagerAddOn = {"copilotentry",
                                     "CreateCopilotEntryManager",
                                     "DestoryCopilotEntryManager",
                                     "KCopilotProxy::getCopilotEntryManager",
                                     "copilotEntryDll NULL",
                                     "ICopilotEntry NULL",
                                     "CopilotProxyEntry"};

bool isTestCopilot()
{
    static const bool isTest = [] {
        krt::KPluginsSettings settings;
        settings.beginGroup(QStringLiteral("kbasewebapi"));
        return settings.value(QStringLiteral("testCopilot"), QStringLiteral("false")).toString() ==
               QLatin1String("true");
    }();
    return isTest;
}

QString libraryPath(const AddOn& addOn)
{
    const QString name = isTestCopilot() ? QStringLiteral("ktestcopilot")
                                         : QLatin1Char('k') + QCoreApplication::applicationName() +
                                               QLatin1String(addOn.nameEnding);
    return QStringLiteral("./addons/%1/%2").arg(name, krt::getLibFileName(name));
}

void log(const AddOn& addOn, const char* tag, const char* information)
{
    KxLoggerLite::writeInfo(tag, QString("function: %1, info: %2").arg(addOn.logFunction, information));
}

// A manager and its library, which must exist longer. The registry releases its libraries before the
// application object deletes its children.
template<typename Create, typename Destroy>
class Loaded
{
    using Manager = std::invoke_result_t<Create>;

public:
    ~Loaded()
    {
        if (m_destroy)
            m_destroy(&m_manager);
    }

    Manager get(const AddOn& addOn)
    {
        if (!m_manager)
            load(addOn);
        return m_manager;
    }

private:
    void load(const AddOn& addOn)
    {
        KLibraries* libraries = KLibraries::getInstance();
        if (!libraries)
            return;
        const QString path = libraryPath(addOn);
        if (!libraries->load(path, QString()))
            return log(addOn, "CopilotProxy", "load fail");
        m_library = libraries->itemref(path);
        if (!m_library)
            return log(addOn, "CopilotProxy", addOn.missingLibrary);

        const auto create = corvane::functionOf<Create>(m_library, addOn.create);
        if (!create)
            return log(addOn, "CopilotProxy", addOn.missingFactory);
        m_manager = create();
        if (!m_manager)
            return;
        m_destroy = corvane::functionOf<Destroy>(m_library, addOn.destroy);
        if (!m_destroy)
            log(addOn, addOn.destroyLogTag, "DestroyCopilot NULL");
    }

    QSharedPointer<QLibrary> m_library;
    Manager m_manager = nullptr;
    Destroy m_destroy = nullptr;
};

} // namespace

struct KCopilotProxy::Private
{
    Loaded<decltype(&CreateCopilotManager), decltype(&DestoryCopilotManager)> manager;
    Loaded<decltype(&CreateCopilotEntryManager), decltype(&DestoryCopilotEntryManager)> entryManager;
};

KCopilotProxy::KCopilotProxy(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KCopilotProxy::~KCopilotProxy() = default;

KCopilotManager* KCopilotProxy::loadCopilotManager()
{
    return d->manager.get(ManagerAddOn);
}

KCopilotEntryManager* KCopilotProxy::loadCopilotEntryManager()
{
    return d->entryManager.get(EntryManagerAddOn);
}

#include "moc_KCopilotProxy.cpp"
