#include "App.h"

#include "apps/centre/AppWindow.h"
#include "platform/LibraryFunction.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/manager/KPluginManager.h"

#include <QCoreApplication>
#include <QDir>
#include <QWidget>

namespace {

const QString Frame = QStringLiteral("KAppProxyFrameWidget");

// Returns the appearance of an app's window, unless the catalogue defines another one.
QVariantMap usualFrame()
{
    return {
        {"enableDrag", true}, {"widgetSize", QVariantList{800, 600}}, {"windowAttrs", QStringList{"Window"}}};
}

} // namespace

App::App(const QString& appId, QObject* parent)
    : KAppObj(parent)
    , m_appId(appId)
{}

void App::describe(const QJsonObject& record)
{
    m_record = record;
    const QJsonObject icons = record["icons"].toObject();
    const auto iconName = [&](const char* place) {
        const QString name = "app_" + m_appId + (icons.contains(place) ? QString("_") + place : QString());
        const QString url = icons.contains(place) ? icons[place].toString() : record["icon"].toString();
        const KAppMgr* const apps = KAppMgr::getInstance();
        if (apps && !url.isEmpty())
            apps->addIconUrl(name, url);
        return name;
    };
    m_info = {iconName("appcenter"), iconName("star"), iconName("quickaccess"), iconName("default"),
              iconName("market")};
}

QString App::pluginName() const
{
    return m_record["plugin"].toString(m_appId);
}

void App::load(bool force, bool localOnly)
{
    if (m_isLoading)
        return;
    if (m_record.isEmpty()) {
        Q_EMIT loadFailed();
        return;
    }
    if (!m_loader || m_isCanceled) {
        m_loader = std::make_unique<KPluginDependLoader>(this, pluginName());
        m_loader->setCallSource(KPlugin::Call_Appframework, KPlugin::UserClick);
        connect(m_loader.get(), &KPluginDependLoader::dependLoadSuccess, this, &App::onLoaded);
        connect(m_loader.get(), &KPluginDependLoader::dependLoadFailed, this, &App::onFailed);
        connect(m_loader.get(), &KPluginDependLoader::dependLoadProgress, this, &App::loadProgress);
    }
    m_isCanceled = false;
    m_isLoading = true;
    const auto option = localOnly ? KPlugin::Option_OnlyLocal : KPlugin::Option_Default;
    if (force)
        m_loader->loadByIgnoreFlowControl(option);
    else
        m_loader->loadByAcceptFlowControl(option);
}

bool App::cancelLoad()
{
    if (!m_isLoading)
        return false;
    m_isLoading = false;
    m_isCanceled = true;
    disconnect(m_loader.get(), nullptr, this, nullptr);
    m_loader->cancel();
    Q_EMIT loadCanceled();
    return true;
}

void App::onLoaded()
{
    if (!std::exchange(m_isLoading, false))
        return;
    Q_EMIT downloaded();
    Q_EMIT loadSuccess();
}

void App::onFailed()
{
    if (std::exchange(m_isLoading, false))
        Q_EMIT loadFailed();
}

bool App::isLoaded()
{
    return m_loader && !m_isCanceled && m_loader->isLoaded();
}

bool App::isDownloaded()
{
    return isLoaded() || KPluginDependLoader(nullptr, pluginName()).checkPluginIsInLocal();
}

bool App::isValid()
{
    return !m_record.isEmpty() && KPluginDependLoader(nullptr, pluginName()).isPluginConfiged();
}

QVariant App::getProp(const char* name, const QVariant& defaultValue) const
{
    const QJsonValue value = m_record[QLatin1String(name)];
    return value.isUndefined() ? defaultValue : value.toVariant();
}

QString App::appFilePath() const
{
    const QDir folder(m_loader ? m_loader->getOriginPluginDirPath() : QString());
    const QString file =
        m_loader && m_loader->isLoaded() ? folder.entryList(QDir::Files).value(0) : QString();
    return file.isEmpty() ? QString() : folder.absoluteFilePath(file);
}

bool App::run(const KAppContext& context)
{
    // The window waits for the lists of plug-ins, which may contain the app's one.
    const KPluginManager* const plugins = KPluginManager::getInstance();
    if (m_record.isEmpty() ||
        (!isValid() && (!plugins || plugins->isForbidden() || plugins->isLoadFinished())))
        return false;
    QWidget* const parent = qobject_cast<QWidget*>(context.host);
    QVariantMap description = usualFrame();
    const QVariantMap wanted = m_record["frame"].toObject().toVariantMap();
    // A window that a page opens stays open when the page is closed. Modal windows need their parent.
    if (parent && !parent->isWindow() && !parent->window()->isModal() && !wanted.contains("modal"))
        description.insert("nullParent", true);
    for (auto property = wanted.begin(); property != wanted.end(); ++property)
        description[property.key()] = *property;
    description.insert("type", Frame);
    description.insert("appId", m_appId);
    description.insert("windowTitle", getProp("name", m_appId));
    description.insert("windowIcon", m_info.defaultIcon);
    description.insert("widgetAttrs", QVariantMap{{"WA_DeleteOnClose", true}});
    static const LibraryFunction<decltype(corvane_createAppWindow)> create{FeaturesLibrary,
                                                                           "corvane_createAppWindow"};
    QWidget* const window = create(description, parent, context);
    if (!window)
        return false;
    // Qt deletes windows without a parent only after the app's library has been unloaded.
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, window, &QObject::deleteLater);
    window->show();
    return true;
}

#include "moc_App.cpp"
