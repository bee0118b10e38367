/*
 * Keeps the state of a plug-in and answers questions about its properties, paths, record and
 * online data. m_mutex guards the state and the chosen storage, and paths are given out only while
 * the state is Loaded. The constructor ties the load lock and the download to the steps of
 * loading. getPluginContext() gathers the same properties into the object that the distributer
 * receives.
 */
#include "plugins/instance/KPluginPrivate.h"

#include "plugins/instance/KPluginAbilityProvider.h"
#include "plugins/instance/KPluginContext.h"
#include "plugins/instance/KPluginPoolStorage.h"
#include "plugins/instance/KPluginReport.h"
#include "plugins/instance/PluginFolders.h"

#include <QDir>
#include <QLibrary>

namespace {

// The fields of the record that are available as properties of the plug-in.
const std::pair<const char*, QString Attribute::*> RecordProperties[] = {
    {"name", &Attribute::name},
    {"version", &Attribute::version},
    {"desc", &Attribute::desc},
    {"mode", &Attribute::mode},
    {"type", &Attribute::type},
    {"downloadForbidden", &Attribute::download_forbidden},
    {"autorunForbidden", &Attribute::autorun_forbidden},
    {"hotUpgrade", &Attribute::hot_upgrade},
    {"host", &Attribute::host},
    {"url", &Attribute::url},
    {"autorunDelaySecs", &Attribute::autorun_delaysecs},
    {"size", &Attribute::size},
    {"fallbackVersion", &Attribute::fallback_version},
    {"featureList", &Attribute::feature_list},
    {"dependList", &Attribute::depend_list},
    {"remote_debug", &Attribute::remote_debug},
    {"browser_url", &Attribute::browser_url},
    {"apiNamespace", &Attribute::api_namespace},
    {"apiNamespaceList", &Attribute::api_namespace_list},
    {"authInfo", &Attribute::auth_info},
    {"featureListV2", &Attribute::feature_list_v2},
    {"dependListV2", &Attribute::depend_list_v2},
};

// Logs the reason and returns the empty string, so that each check can refuse in one statement.
// Callers see only that the path is empty.
QString refusedPath(const char* function, const char* why)
{
    logPluginWarning(QString("[KPluginPrivate::%1]: %2").arg(function, why));
    return {};
}

// Returns the path of a file in the plug-in's folder, or an empty string if the path leads out of the folder.
// The file must be a library if isLibraryWanted is true, and mustn't be one otherwise.
QString ownFile(const char* function, const QString& folder, const QString& relativePath,
                bool isLibraryWanted)
{
    if (relativePath.isEmpty())
        return refusedPath(function, "relativePath is empty");
    // localPath() and resourcePath() return an empty string in any state but Loaded, which is how
    // the state gets checked here.
    if (folder.isEmpty())
        return refusedPath(function, "state != loaded");
    // Two dots are refused anywhere in the text: "lib/a.so" passes, while "../a.so" and even
    // "a..b.txt" don't.
    if (relativePath.contains("..") || !QDir::isRelativePath(relativePath))
        return refusedPath(function, "relative path invalid");
    const QString path = QDir(folder).absoluteFilePath(relativePath);
    if (!QFileInfo(path).isFile())
        return refusedPath(function, "file not exists");
    // QLibrary::isLibrary() goes by the suffix and not by the contents, so an empty "a.so" is a
    // library too.
    if (QLibrary::isLibrary(path) != isLibraryWanted)
        return refusedPath(function, isLibraryWanted ? "is not a library" : "is not a resource");
    return QDir::cleanPath(path);
}

} // namespace

// The plug-in becomes the parent, so whoever deletes it in response to a signal deletes this
// object as well.
KPluginPrivate::KPluginPrivate(KPlugin* plugin, const Attribute& attribute, bool allowFallback)
    : QObject(plugin)
    , q(plugin)
    , running(plugin, attribute)
    , abilityDepender(this, attribute.depend_list_v2)
    , m_attribute(attribute)
    , m_allowFallback(allowFallback)
    , m_times(attribute.name, attribute.version)
    , m_download(plugin, attribute, m_times)
{
    // Continues a load that tryLoad() had to leave waiting for another program.
    connect(&m_loadLock, &KPluginLoadLock::locked, this, &KPluginPrivate::doPreLoad);
    connect(&m_download, &PluginDownload::finished, this, &KPluginPrivate::finishedDownload);
    connect(&m_download, &PluginDownload::progress, this, [this](qint64 total, qint64 received) {
        // A download that goes on after the plug-in was accepted reports no progress.
        if (state() == KPlugin::Loading)
            Q_EMIT q->loadProgress(total, received);
    });
}

// Defined where KPluginAbilityProvider is complete, which std::unique_ptr needs to delete it.
KPluginPrivate::~KPluginPrivate() = default;

// Takes the mutex, so methods that already hold it read m_state directly.
KPlugin::State KPluginPrivate::state() const
{
    const std::lock_guard lock(m_mutex);
    return m_state;
}

bool KPluginPrivate::init()
{
    const std::lock_guard lock(m_mutex);
    // A second call fails, but cancel() and term() set the state back to Uninit, after which it
    // succeeds again.
    if (m_state != KPlugin::Uninit)
        return false;
    m_state = KPlugin::Initialized;
    return true;
}

// The location in the attribute counts only with Option_Default. With Option_OnlyLocal, for
// example, a plug-in listed as "online" is treated as one with files.
bool KPluginPrivate::isOnlinePlugin() const
{
    return m_options == KPlugin::Option_Online ||
           (m_options == KPlugin::Option_Default &&
            m_attribute.location.compare(QLatin1String("online"), Qt::CaseInsensitive) == 0);
}

void KPluginPrivate::setLoadScene(uint callSource, uint downloadReason)
{
    // The values belong to the load that is running or done, and its log and report use them.
    const KPlugin::State now = state();
    if (now == KPlugin::Loading || now == KPlugin::Loaded) {
        logPluginWarning(
            QString("KPluginPrivate::setLoadScene: %1_%2").arg(m_attribute.name, m_attribute.version));
        return;
    }
    m_callSource = callSource;
    m_downloadReason = downloadReason;
}

// Looks in the record first, then among the computed values, then among the properties set at run
// time, so the earlier ones win if names are equal. An unknown name gives an invalid QVariant.
QVariant KPluginPrivate::prop(const char* name) const
{
    for (const auto& [property, field] : RecordProperties) {
        if (qstrcmp(name, property) == 0)
            return m_attribute.*field;
    }
    // Functions instead of values, so that only the requested one is computed. hasHistoryVersion,
    // for one, reads records from the disk.
    const std::pair<const char*, std::function<QVariant()>> made[] = {
        {"diffVersion", [this] { return m_download.diffVersion; }},
        {"data", [this] { return m_download.data; }},
        {"hasHistoryVersion",
         [this] { return findOtherLocalVersion(m_attribute.name, m_attribute.version); }},
        {"currentUrl", [this] { return m_download.currentUrl; }},
        {"currentUrlSize", [this] { return m_download.currentUrlSize; }},
        {"touchByManual", [this] { return touchByManual(); }},
        {"hasOldPlugin", [this] { return m_hasOldPlugin; }},
        {"useDiffUpdate", [this] { return m_download.useDiffUpdate(); }},
        {"customDistSrc", [this] { return m_download.customDistSrc(); }},
    };
    for (const auto& [property, value] : made) {
        if (qstrcmp(name, property) == 0)
            return value();
    }
    return property(name);
}

bool KPluginPrivate::setProp(const char* name, const QVariant& value)
{
    if (qstrcmp(name, "currentUrl") == 0) {
        m_download.currentUrl = value.toString();
        return true;
    }
    if (qstrcmp(name, "currentUrlSize") == 0) {
        m_download.currentUrlSize = value.toString();
        return true;
    }
    // The plug-in's own properties can't be changed.
    const bool isOwn = prop(name).isValid() && !dynamicPropertyNames().contains(name);
    // "version" is ignored even if its field is empty, because a QVariant with an empty string is
    // still valid. A property added at run time, such as "dependQuery", may be set again.
    if (!isOwn)
        setProperty(name, value);
    // True is returned only for the two download values above. False therefore doesn't mean that
    // the value was dropped, just as QObject::setProperty() returns false for dynamic properties.
    return false;
}

QString KPluginPrivate::localPath() const
{
    // The mutex also covers the call to the storage, which may run its check and change its own
    // fields.
    const std::lock_guard lock(m_mutex);
    if (m_state == KPlugin::Loaded)
        return m_storage ? m_storage->localPath() : QString();
    return refusedPath(
        "localPath", qPrintable(QString("plugin:%1,version:%2").arg(m_attribute.name, m_attribute.version)));
}

QString KPluginPrivate::resourcePath() const
{
    const std::lock_guard lock(m_mutex);
    if (m_state == KPlugin::Loaded)
        return m_storage ? m_storage->resourcePath() : QString();
    return refusedPath(
        "resourcePath",
        qPrintable(QString("plugin:%1,version:%2").arg(m_attribute.name, m_attribute.version)));
}

QString KPluginPrivate::frameworkFilePath(const QString& relativePath) const
{
    return ownFile("frameworkFilePath", localPath(), relativePath, true);
}

QString KPluginPrivate::resourceFilePath(const QString& relativePath) const
{
    return ownFile("resourceFilePath", resourcePath(), relativePath, false);
}

bool KPluginPrivate::getLocalAttr(Attribute& attribute) const
{
    const std::lock_guard lock(m_mutex);
    // Works in any state once a copy has been chosen. isValid() must be called before
    // localAttribute(), as it triggers the check that reads the record. On failure, `attribute` is
    // left as it was.
    if (!m_storage || !m_storage->isValid())
        return false;
    attribute = m_storage->localAttribute();
    return true;
}

KPluginAbilityProvider* KPluginPrivate::abilityProvider()
{
    // Fetched before the mutex is taken, because localPath() takes it too.
    const QString folder = localPath();
    const std::lock_guard lock(m_mutex);
    // Created at the first call in the Loaded state and then kept, so a later call returns it in
    // any state. Before that, the result is null. The provider stays owned by this object.
    if (!m_abilityProvider && !folder.isEmpty())
        m_abilityProvider = std::make_unique<KPluginAbilityProvider>(m_attribute.name, folder);
    return m_abilityProvider.get();
}

QMap<QString, QByteArray> KPluginPrivate::getOnlineData() const
{
    // Without a task from the distributer, the plug-in's own download has the data.
    if (!m_pluginTask)
        return m_download.onlineFiles;
    QVariant data;
    if (!QMetaObject::invokeMethod(m_pluginTask, "getOnlineQVariantData", Qt::DirectConnection,
                                   Q_RETURN_ARG(QVariant, data)))
        logPluginWarning("KPluginPrivate::getOnlineData m_pluginTask invoke failed");
    // If the call failed, the QVariant is invalid and can't be converted, so the own download's
    // files are returned then too.
    return data.canConvert<QMap<QString, QByteArray>>() ? data.value<QMap<QString, QByteArray>>()
                                                        : m_download.onlineFiles;
}

QByteArray KPluginPrivate::getOnlineData(const QString& key) const
{
    // A key that doesn't exist gives an empty array.
    return getOnlineData().value(key);
}

QStringList KPluginPrivate::getOnlineDataKey() const
{
    return getOnlineData().keys();
}

KPluginContext* KPluginPrivate::getPluginContext()
{
    // One context serves all calls, but its values are set anew each time, because options,
    // storage and properties may differ between loads.
    if (!m_context)
        m_context = new KPluginContext(this);
    m_context->setNotDownloadRemote(m_options & KPlugin::Option_NotDownloadRemote);
    m_context->setTouchByManual(touchByManual());
    m_context->setOnlinePlugin(isOnlinePlugin());
    m_context->setPluginAttr(m_attribute);
    m_context->setHasOldPlugin(m_hasOldPlugin);
    m_context->setUseDiffUpdate(m_download.useDiffUpdate());
    m_context->setPluginSpecifyFlowControl(m_download.pluginSpecifyFlowControl());
    for (const auto& [name, field] : RecordProperties)
        m_context->setProperty(name, m_attribute.*field);
    for (const char* name :
         {"diffVersion", "data", "hasHistoryVersion", "currentUrl", "currentUrlSize", "customDistSrc"})
        m_context->setProperty(name, prop(name));
    // Set last, so that a property added at run time replaces one of the same name.
    for (const QByteArray& name : dynamicPropertyNames())
        m_context->setProperty(name, property(name));
    // Before a copy has been chosen there is no folder to pass on.
    if (m_storage) {
        const QString workingPath = m_storage->workingPath();
        // A folder that doesn't contain the plug-in's name is reported but still passed on.
        if (!workingPath.contains(m_attribute.name))
            KPluginReport::reportStorageMatchError(m_attribute, workingPath);
        m_context->setUpgradePath(workingPath);
        // Taken from the storage that setCopy() stored last, so it must be set before the
        // distributer is asked.
        m_context->setNeedUpgrade(m_storage->isInvalid());
    }
    return m_context;
}

#include "moc_KPluginPrivate.cpp"
