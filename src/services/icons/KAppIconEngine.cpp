#include "services/icons/KAppIconEngine.h"

#include "services/icons/KAppIconConfig.h"
#include "ui/icons/PictureKind.h"

#include <QApplication>
#include <QCryptographicHash>
#include <QFile>
#include <QWidget>

namespace {

// Returns the substitute for an icon. The part of its name before the first "_" determines the kind.
QString defaultIconName(const QString& iconName)
{
    static const QStringList kinds = {"app", "appcmd", "rec", "nav", "category", "se", "taskpane"};
    const QString kind = iconName.contains('_') ? iconName.section('_', 0, 0) : QString();
    return (kinds.contains(kind) ? kind : "common") + "_default";
}

QString fileNameOf(const QString& url)
{
    return QCryptographicHash::hash(url.toUtf8(), QCryptographicHash::Md5).toHex();
}

// Returns the type according to the content, because all cached images have the same suffix.
IconType typeOf(const KIconEngine::IconFiles& files)
{
    const bool isDrawn = std::all_of(files.begin(), files.end(), [](const auto& next) {
        QFile file(next.first);
        return file.open(QFile::ReadOnly) && pictureKind(file.readAll()) == PictureKind::Svg;
    });
    return isDrawn ? IconTypeSvg : IconTypePng;
}

void updateActiveWindows()
{
    for (QWidget* window : {QApplication::activeWindow(), QApplication::activePopupWidget()}) {
        if (window)
            window->update();
    }
}

} // namespace

KAppIconEngine::KAppIconEngine(const QString& iconName, const Urls& urls, bool isOnline)
    : KIconEngine(iconName)
    , m_urls(urls)
    , m_isOnline(isOnline)
{}

KAppIconEngine::~KAppIconEngine() = default;

QIconEngine* KAppIconEngine::clone() const
{
    KAppIconEngine* const copy = copyForBinding();
    if (isLoaded())
        copy->load();
    return copy;
}

KAppIconEngine* KAppIconEngine::copyForBinding() const
{
    auto* const copy = new KAppIconEngine(iconName(), m_urls, m_isOnline);
    copy->setSearchDirs(searchDirs());
    copy->setShippedIconColors(m_shippedIconColors);
    return copy;
}

void KAppIconEngine::loadIcon()
{
    addFiles(findFiles());
    if (!std::exchange(m_hasModels, true))
        startModels();
}

// Downloaded images replace the icon that ships with the suite.
KIconEngine::IconFiles KAppIconEngine::findFiles()
{
    IconFiles files = m_onlineFiles;
    if (files.isEmpty()) {
        for (auto url = m_urls.cbegin(); url != m_urls.cend(); ++url) {
            const QString path = KAppIconConfig::cacheFilePath(fileNameOf(url.key()));
            if (QFile::exists(path))
                files.append({path, IconMixedMode(*url)});
        }
    }
    setSkinColors(files.isEmpty() ? m_shippedIconColors : StyleColorMap());
    if (!files.isEmpty()) {
        setType(typeOf(files));
        return files;
    }
    findPaths(iconName(), files);
    if (files.isEmpty() && m_isOnline)
        findPaths(defaultIconName(iconName()), files);
    m_localPath = files.isEmpty() ? QString() : files.first().first;
    return files;
}

void KAppIconEngine::startModels()
{
    for (const QString& url : m_urls.keys()) {
        auto* const model = new KAppIconConfig(fileNameOf(url), m_localPath, url, this);
        m_modelUrls[model] = url;
        m_pendingModels.insert(model);
        connect(model, &KConfigModel::dataFilePathFinished, this, &KAppIconEngine::onDataFilePathReady);
        model->loadData(LoadMode::CacheFirst);
    }
}

// The first image is shown immediately, the others when all are available.
void KAppIconEngine::onDataFilePathReady()
{
    auto* const model = qobject_cast<KAppIconConfig*>(sender());
    if (!model)
        return;
    const QString url = m_modelUrls.value(model);
    // If the server doesn't respond, the model uses the icon that ships with the suite.
    const QString path = KAppIconConfig::cacheFilePath(fileNameOf(url));
    const bool isFetched = model->getDataFilePath() == path;
    Q_EMIT sigOnlineIconLoadFinished(iconName(), isFetched ? path : QString());
    // Called again when the image has been written.
    const bool isComing = model->status() & KConfigModel::NotCached;
    if (isComing || !m_pendingModels.remove(model))
        return;
    if (isFetched)
        m_onlineFiles.append({path, IconMixedMode(m_urls.value(url))});
    if (m_onlineFiles.isEmpty() || (m_showsOnlineFiles && !m_pendingModels.isEmpty()))
        return;
    const bool isFirst = !std::exchange(m_showsOnlineFiles, true);
    resetDeviceDependentResources();
    if (isFirst)
        Q_EMIT onlineLoadFinished(iconName());
    updateActiveWindows();
}

#include "moc_KAppIconEngine.cpp"
