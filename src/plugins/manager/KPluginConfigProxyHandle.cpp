#include "plugins/manager/KPluginConfigProxyHandle.h"

#include "core/KLibraries.h"
#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "platform/krt/installation.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/krt.h"
#include "plugins/instance/PluginSettings.h"
#include "plugins/manager/PluginConfigAddOn.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/ciphers/KOpensslAesEncrypt.h"

#include <QFileInfo>
#include <QLibrary>

namespace {

constexpr char AddOn[] = "kpluginconfigcenter64";
constexpr char Place[] = "HKEY_CURRENT_USER\\Software\\halvane\\Divive\\6.0\\plugins\\";

void log(const QString& message)
{
    static const bool isOn = pluginSettings().value("logEnable").toString() == "true";
    if (isOn)
        KxLoggerLite::writeInfo("kpluginmgr", "KPluginConfigProxy::" + message);
}

// Returns the folder that the add-on's installer has stored, in encrypted form.
QByteArray storedFolder()
{
    return platform::Settings(QString(Place) + "kpluginconfigentry").value("dllPath").toString().toLatin1();
}

// Returns the folder that the add-on's installer has stored, or an empty string if it can't be read.
QString registeredFolder()
{
    const QByteArray text = storedFolder();
    const auto key = [](const char* name) { return krt::kcmc::value("PluginConfigCentre", name).toLatin1(); };
    QByteArray folder;
    if (text.isEmpty() ||
        !KOpensslAesEncrypt::aesOplDecryptCBCMode(key("Key"), key("InitialisationVector"), text, folder))
        return {};
    return QString::fromUtf8(folder);
}

// Loads the add-on from a path in the settings. Any program can write to them, so the path and the library
// are checked.
QSharedPointer<QLibrary> holdRegistered(const QString& path)
{
    if (!QFileInfo(path).isFile())
        log(QString("checkPathValidity, dllPath:%1 is not exists.").arg(path));
    else if (!krt::dirs::inBlackDownloadDir(path) && !krt::dirs::inPluginDownloadDir(path))
        log(QString("checkPathValidity, dllPath:%1 is not safe.").arg(path));
    else if (const auto library = KLibraries::holdFile(path))
        return library;
    else
        log(QString("checkPathValidity, dllFile:%1 is not valid.").arg(path));
    return nullptr;
}

QSharedPointer<QLibrary> holdAddOn()
{
    const QString file = krt::getLibFileName(AddOn);
    const QString folder = registeredFolder();
    const auto registered = folder.isEmpty() ? nullptr : holdRegistered(folder + file);
    return registered ? registered
                      : KLibraries::holdFile(krt::dirs::frameworks("addons/kpluginconfigcenter/" + file));
}

} // namespace

// The add-on's functions. Strings that they return belong to the add-on and must be released.
struct KPluginConfigProxyHandle::Functions
{
    QSharedPointer<QLibrary> library;
    decltype(&::releaseString) releaseString = nullptr;
    decltype(&::isPluginConfiged) isPluginConfiged = nullptr;
    decltype(&::getPluginPath) getPluginPath = nullptr;
    decltype(&::hasPlugin) hasPlugin = nullptr;
    decltype(&::getPluginResourcePath) getPluginResourcePath = nullptr;

    QString take(wchar_t* text) const
    {
        const QString copy = text ? QString::fromWCharArray(text) : QString();
        if (text && releaseString)
            releaseString(&text);
        return copy;
    }
};

KPluginConfigProxyHandle& KPluginConfigProxyHandle::instance()
{
    static auto* const handle = new KPluginConfigProxyHandle;
    return *handle;
}

const KPluginConfigProxyHandle::Functions* KPluginConfigProxyHandle::functions()
{
    if (const Functions* const loaded = m_functions)
        return loaded;
    const std::lock_guard lock(m_mutex);
    if (m_functions)
        return m_functions;
    const QSharedPointer<QLibrary> library = holdAddOn();
    if (!library) {
        log("loadDll, dll is load failed.");
        return nullptr;
    }
    auto* const found = new Functions{library};
    const auto resolve = [&library](auto& function, const char* name) {
        function = reinterpret_cast<std::remove_reference_t<decltype(function)>>(library->resolve(name));
        if (!function)
            log(QString("%1, load interface failed.").arg(name));
    };
    resolve(found->releaseString, "releaseString");
    resolve(found->isPluginConfiged, "isPluginConfiged");
    resolve(found->getPluginPath, "getPluginPath");
    resolve(found->hasPlugin, "hasPlugin");
    resolve(found->getPluginResourcePath, "getPluginResourcePath");
    m_functions = found;
    return found;
}

QString KPluginConfigProxyHandle::getPluginPath(const std::string& host, const std::string& name, bool flag)
{
    const Functions* const addOn = functions();
    wchar_t* path = nullptr;
    if (addOn && addOn->getPluginPath)
        addOn->getPluginPath(host.c_str(), name.c_str(), flag, &path);
    return addOn ? addOn->take(path) : QString();
}

QString KPluginConfigProxyHandle::getPluginResourcePath(const std::string& host, const std::string& name)
{
    const Functions* const addOn = functions();
    wchar_t* path = nullptr;
    if (addOn && addOn->getPluginResourcePath)
        addOn->getPluginResourcePath(host.c_str(), name.c_str(), &path);
    return addOn ? addOn->take(path) : QString();
}

bool KPluginConfigProxyHandle::hasPlugin(const std::string& host, const std::string& name, bool flag,
                                         QString& path)
{
    path.clear();
    const Functions* const addOn = functions();
    if (!addOn || !addOn->hasPlugin)
        return false;
    wchar_t* answer = nullptr;
    const bool isThere = addOn->hasPlugin(host.c_str(), name.c_str(), flag, &answer);
    path = addOn->take(answer);
    return isThere;
}

bool KPluginConfigProxyHandle::isPluginConfiged(const std::string& host, const std::string& name, bool flag)
{
    const Functions* const addOn = functions();
    return addOn && addOn->isPluginConfiged && addOn->isPluginConfiged(host.c_str(), name.c_str(), flag);
}

// Programs of the suite's own installation read the setting only once.
bool KPluginConfigProxyHandle::isUseOld()
{
    const auto read = [] {
        return platform::Settings(QString(Place) + "kpluginmgr").value("useOld").toString() == "true";
    };
    static const bool wasOld = read();
    const bool isOld = read();
    // An installed program ignores changes. Whether it is installed is determined last, because that takes
    // many system calls.
    return isOld != wasOld && krt::isInstalledProgram() ? wasOld : isOld;
}

bool KPluginConfigProxyHandle::isReplaced()
{
    return !storedFolder().isEmpty();
}
