#include "ui/icons/KFileIconProvider.h"

#include "core/PathHelpers.h"
#include "platform/FileUse.h"
#include "platform/PerApplication.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "ui/icons/FileIconTypes.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileIconEngine.h"
#include "ui/icons/KFileIconProviderThread.h"

#include <QApplication>
#include <QDir>
#include <QFileIconProvider>
#include <QSet>
#include <QSettings>

namespace {

const QString ThemeFile = QStringLiteral("iconthemecfg.ini");

// Returns whether the file is on a network or another computer. Only checks the path and the list of mounted
// drives, because the file's own drive may not respond.
bool isNonLocalPath(const QFileInfo& info)
{
    return corvane::isNetworkAddress(info.filePath()) ||
           platform::isMountedFromElsewhere(info.absoluteFilePath());
}

// Returns the icon of the desktop's theme. If it has none, returns the library's for that suffix, or the one
// that every desktop has.
QIcon systemIcon(const QStringList& iconNames, const QString& suffix)
{
    for (const QString& name : iconNames) {
        if (QIcon::hasThemeIcon(name))
            return QIcon::fromTheme(name);
    }
    const bool isFolder = iconNames.contains("inode-directory");
    const QIcon own = isFolder ? QIcon() : KDrawHelper::loadFileIconBySuffix(suffix, false, true);
    if (!own.isNull())
        return own;
    return QFileIconProvider().icon(isFolder ? QFileIconProvider::Folder : QFileIconProvider::File);
}

// Returns the icon paths of a theme, keyed by file type. Relative paths start at the theme's folder.
QHash<QString, QString> iconsOfTheme(const QString& folder)
{
    QHash<QString, QString> icons;
    if (folder.isEmpty())
        return icons;
    QSettings theme(folder + '/' + ThemeFile, QSettings::IniFormat);
    theme.setIniCodec("UTF-8");
    theme.beginGroup("icons");
    for (const QString& key : theme.childKeys()) {
        const QString path = theme.value(key).toString();
        if (!path.isEmpty())
            icons[key] = QDir(folder).absoluteFilePath(path);
    }
    return icons;
}

QString defaultIconPath(int type)
{
    QString name = FileIconTypes::all()[size_t(type)].icon;
    if (type == FileIconTypes::Ofd && krt::kcmc::support("UseNonfinanceOFDIcon"))
        name += "_nonfinance";
    return ":/icons/" + name + ".ico";
}

} // namespace

struct KFileIconProvider::Private
{
    struct IconItem
    {
        QString path;
        QIcon icon;
    };

    // Returns a key for the icon that all files of a suffix share, or for a folder. Returns an empty string
    // if the file has its own icon.
    static QString sharedKey(const QFileInfo& info, bool isBySuffix)
    {
        if (!isBySuffix && info.isDir())
            return info.absoluteFilePath();
        const bool isOrdinary = isBySuffix || (!info.isSymLink() && !info.isExecutable());
        return isOrdinary && !info.suffix().isEmpty() ? "vek_" + info.suffix() : QString();
    }

    bool supportsOoxmlSuffixes = true;
    std::vector<IconItem> items; // indexed by type, empty until initIconItems() is called
    QString pendingThemeFolder;
    QHash<QString, QIcon> sharedIcons; // keyed by sharedKey()
    QHash<QString, QIcon> pathIcons;
    KFileIconProviderThread* thread = nullptr;
    QSet<QObject*> observers;
};

KFileIconProvider* KFileIconProvider::instance()
{
    return perApplication<KFileIconProvider>();
}

KFileIconProvider::KFileIconProvider(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    connect(qApp, &QCoreApplication::aboutToQuit, this, &KFileIconProvider::onAppAboutToQuit);
}

KFileIconProvider::~KFileIconProvider()
{
    onAppAboutToQuit();
}

void KFileIconProvider::onAppAboutToQuit()
{
    d->items.clear();
    if (d->thread)
        KFileIconProviderThread::stop(std::exchange(d->thread, nullptr));
}

void KFileIconProvider::initIconItems(const QString& themeFolder)
{
    const krt::PerfMethodSpan span("KFileIconProvider::initIconItems");
    d->items.resize(FileIconTypes::all().size());
    if (!themeFolder.isEmpty() && QFile::exists(themeFolder + '/' + ThemeFile))
        d->pendingThemeFolder = themeFolder;
    static const bool isDeferred =
        krt::KCommonSettings(QSettings::UserScope).value("dload_iconitem_paths", true).toBool();
    if (!isDeferred)
        loadIconItemPaths();
}

bool KFileIconProvider::hasIconItems() const
{
    return !d->items.empty();
}

// Sets the icon paths that aren't set yet. The theme's precede the default ones.
void KFileIconProvider::loadIconItemPaths()
{
    if (d->items.empty() || (d->pendingThemeFolder.isEmpty() && !d->items.front().path.isEmpty()))
        return;
    const QHash<QString, QString> own = iconsOfTheme(std::exchange(d->pendingThemeFolder, {}));
    for (size_t type = 0; type < d->items.size(); ++type) {
        QString& path = d->items[type].path;
        if (path.isEmpty())
            path = own.value(FileIconTypes::all()[type].themeKey, defaultIconPath(int(type)));
    }
}

void KFileIconProvider::setSupportSaveAsOoxmlExt(bool isSupported)
{
    d->supportsOoxmlSuffixes = isSupported;
}

int KFileIconProvider::convertSuffix(const QString& suffix) const
{
    if (suffix == "orvox" || suffix == "orvotx") {
        const auto type = suffix == "orvox" ? FileIconTypes::Orvo : FileIconTypes::Orvot;
        return d->supportsOoxmlSuffixes ? type : FileIconTypes::None;
    }
    return FileIconTypes::typeOf(suffix);
}

QIcon KFileIconProvider::typeIcon(int type)
{
    if (type == FileIconTypes::None || d->items.empty())
        return QIcon();
    loadIconItemPaths();
    Private::IconItem& item = d->items[size_t(type)];
    if (item.icon.isNull())
        item.icon = QIcon(new KFileIconEngine(item.path));
    return item.icon;
}

QIcon KFileIconProvider::icon(const QFileInfo& info, bool typeOnly, bool nonLocal)
{
    const QIcon own = typeIcon(convertSuffix(info.suffix().toLower()));
    if (!own.isNull() || typeOnly)
        return own;
    return nonLocal || !isNonLocalPath(info) ? getFileIcon(info) : KDrawHelper::loadIcon("FileMiss");
}

QIcon KFileIconProvider::getFileIcon(const QFileInfo& info)
{
    const QString key = Private::sharedKey(info, false);
    if (d->sharedIcons.contains(key))
        return d->sharedIcons.value(key);
    const QIcon icon = systemIcon(KFileIconProviderThread::iconNames(info, false), info.suffix());
    if (!key.isEmpty())
        d->sharedIcons.insert(key, icon);
    return icon;
}

bool KFileIconProvider::getIconAsync(QObject* observer, const QFileInfo& info, bool isBySuffix, QIcon& answer)
{
    const bool isElsewhere = isNonLocalPath(info);
    const QIcon own = isElsewhere ? QIcon() : typeIcon(convertSuffix(info.suffix().toLower()));
    const QString key = Private::sharedKey(info, isBySuffix || isElsewhere);
    if (!own.isNull())
        answer = own;
    else if (d->sharedIcons.contains(key))
        answer = d->sharedIcons.value(key);
    else if (d->pathIcons.contains(info.absoluteFilePath()))
        answer = d->pathIcons.value(info.absoluteFilePath());
    else {
        if (!d->thread) {
            d->thread = new KFileIconProviderThread;
            connect(d->thread, &KFileIconProviderThread::iconGot, this, &KFileIconProvider::onIconGot);
            d->thread->start();
        }
        if (observer)
            d->observers.insert(observer);
        // A new QFileInfo, because copies share cached data between threads.
        d->thread->enqueue({observer, QFileInfo(info.absoluteFilePath()), isBySuffix || isElsewhere});
        return false;
    }
    return true;
}

void KFileIconProvider::onIconGot(const KFileIconProviderTask& task, const QStringList& iconNames)
{
    const QIcon icon = systemIcon(iconNames, task.fileInfo.suffix());
    // Stored even if the icon is null, because lists request it again after this notification, and would
    // otherwise do so endlessly.
    if (task.isBySuffix && !task.fileInfo.suffix().isEmpty())
        d->sharedIcons.insert("vek_" + task.fileInfo.suffix(), icon);
    else
        d->pathIcons.insert(task.fileInfo.absoluteFilePath(), icon);
    if (task.observer && d->observers.remove(task.observer))
        QMetaObject::invokeMethod(task.observer, "onIconGot", Qt::DirectConnection, Q_ARG(QIcon, icon));
}

#include "moc_KFileIconProvider.cpp"
