/*
 * Creates, shares and closes the engine's profiles. Opening the first one prepares the engine,
 * since schemes must be registered before that. Named folders map to one shared profile each,
 * while an empty name gives a new one that keeps nothing on disk. A second list holds every living
 * profile without owning it, so that addScheme() and closeAll() reach those that only callers
 * hold.
 */
#include "Profile.h"

#include "Cookies.h"
#include "Page.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

#include <QDir>
#include <QLockFile>
#include <QOpenGLContext>
#include <QSet>
#include <QWebEngineProfile>
#include <QWebEngineUrlScheme>

#include <map>

#include <unistd.h>

namespace webengine {

namespace {

std::map<QString, std::shared_ptr<Profile>>& openProfiles()
{
    static std::map<QString, std::shared_ptr<Profile>> profiles;
    return profiles;
}

QSet<Profile*>& livingProfiles()
{
    // Those that last until the program ends still look here then.
    static auto& profiles = *new QSet<Profile*>;
    return profiles;
}

// Set by the first open(). From then on, a new scheme can no longer be registered with the engine,
// which addScheme() reports as Late.
bool isEnginePrepared = false;

// What has to be decided before the engine makes its first profile.
void prepareEngine()
{
    if (std::exchange(isEnginePrepared, true))
        return;
    registerSchemes();
    // Without one the engine would end the program when it draws its first page.
    QOpenGLContext context;
    if (!context.create())
        qputenv("QT_QUICK_BACKEND", "software");
}

// The engine's files can't be shared by processes: who comes later gets a folder beside the first one's.
std::unique_ptr<QLockFile> lockFolder(QString& folder)
{
    // If "/home/web" is in use, the next tries are "/home/web.2" and "/home/web.3". The caller's
    // folder is changed to the one that was taken.
    const QString first = folder;
    for (int number = 2;; ++number) {
        if (!QDir().mkpath(folder))
            return nullptr;
        auto lock = std::make_unique<QLockFile>(folder + "/in-use.lock");
        // With 0, a lock never expires by age, however long the program runs. QLockFile still
        // removes one whose process has ended.
        lock->setStaleLockTime(0);
        // Only a lock held by someone else leads to the next folder. Other errors, such as missing
        // write permission, would recur there and keep the loop going, so the folder is used
        // without a lock.
        if (lock->tryLock() || lock->error() != QLockFile::LockFailedError)
            return lock;
        folder = first + '.' + QString::number(number);
    }
}

} // namespace

struct Profile::Private
{
    std::unique_ptr<QLockFile> lock;
    std::unique_ptr<QWebEngineProfile> profile;
    std::unique_ptr<Cookies> cookies;
    std::unique_ptr<SchemeReplies> schemeReplies;
};

bool canStart()
{
    // The engine refuses to start its sandbox as root, so root needs one of the settings that turn
    // it off.
    return ::geteuid() != 0 || qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX") ||
           qgetenv("QTWEBENGINE_CHROMIUM_FLAGS").contains("--no-sandbox");
}

std::shared_ptr<Profile> Profile::open(const QString& folder)
{
    prepareEngine();
    // The absolute, cleaned path is the key, so "web" and "web/../web" give the same profile.
    const QString path = folder.isEmpty() ? QString() : QDir::cleanPath(QDir(folder).absolutePath());
    if (path.isEmpty())
        return std::shared_ptr<Profile>(new Profile(path));
    // The map keeps its share, so the profile lasts until closeAll() even if all callers let go.
    std::shared_ptr<Profile>& profile = openProfiles()[path];
    if (!profile)
        profile.reset(new Profile(path));
    return profile;
}

Profile::Scheme Profile::addScheme(const QString& name)
{
    if (!addOwnScheme(name))
        return Scheme::Refused;
    // Profiles made later install the scheme in their constructor.
    for (Profile* profile : std::as_const(livingProfiles()))
        profile->d->schemeReplies->install(*profile->d->profile);
    const bool isKnown = QWebEngineUrlScheme::schemeByName(name.toLatin1()) != QWebEngineUrlScheme();
    return isKnown || !isEnginePrepared ? Scheme::Full : Scheme::Late;
}

void Profile::closeAll()
{
    // Pages must go before the profile they use.
    Page::deleteAll();
    openProfiles().clear();
    // Someone may still have one of them, but the engine's part ends with the engine.
    for (Profile* profile : std::exchange(livingProfiles(), {}))
        profile->close();
    ResourceServer::end();
}

Profile::Profile(const QString& folder)
    : d(new Private)
{
    if (folder.isEmpty()) {
        d->profile = std::make_unique<QWebEngineProfile>();
    } else {
        QString path = folder;
        d->lock = lockFolder(path);
        d->profile = std::make_unique<QWebEngineProfile>("corvane");
        d->profile->setPersistentStoragePath(path + "/storage");
        d->profile->setCachePath(path + "/cache");
    }
    livingProfiles().insert(this);
    d->cookies = std::make_unique<Cookies>(d->profile->cookieStore());
    d->schemeReplies = std::make_unique<SchemeReplies>();
    d->schemeReplies->install(*d->profile);
}

Profile::~Profile()
{
    livingProfiles().remove(this);
    close();
}

void Profile::close()
{
    // The order matters: the cookies use the profile's store, the profile uses the scheme handler,
    // and the lock must hold until the engine has finished with the folder. A second call, from
    // the destructor after closeAll(), does nothing.
    d->cookies = nullptr;
    d->profile = nullptr;
    d->schemeReplies = nullptr;
    d->lock = nullptr;
}

QWebEngineProfile* Profile::engineProfile() const
{
    // Null after closeAll(), even for callers that still hold the Profile.
    return d->profile.get();
}

Cookies* Profile::cookies() const
{
    return d->cookies.get();
}

} // namespace webengine
