#include "Profile.h"

#include "Cookies.h"
#include "Page.h"
#include "PageOwner.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

#include "platform/UserFolder.h"
#include "platform/desktop/DesktopBus.h"
#include "platform/krt/i18n.h"

#include <QAccessible>
#include <QCoreApplication>
#include <QDir>
#include <QGuiApplication>
#include <QLibraryInfo>
#include <QOpenGLContext>
#include <QPointer>
#include <QScopeGuard>
#include <QScreen>
#include <QSet>
#include <QTimer>
#include <QWebEngineProfile>
#include <QWebEngineUrlScheme>

#include <map>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>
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
    // Never deleted, because some profiles exist until the program ends and then still use it.
    static auto& profiles = *new QSet<Profile*>;
    return profiles;
}

bool isEnginePrepared = false;

constexpr rlim_t EnoughFiles = 8192;

// In milliseconds. The next page is prepared after the current one has been painted, and deleted if it isn't
// used in ReadyTime.
constexpr int PaintingTime = 50;
constexpr int ReadyTime = 300000;

// The variable with the engine's switches, which the engine reads when its first profile is created.
constexpr char SwitchesName[] = "QTWEBENGINE_CHROMIUM_FLAGS";

QByteArrayList& addedSwitches()
{
    static QByteArrayList switches;
    return switches;
}

// Returns the language of the program's texts, which pages must have, too, if possible with the user's
// country for the form of dates. The engine only has texts for the languages that are named like one of its
// files.
QByteArray pageLanguage()
{
    const QLocale user;
    const QLocale texts(krt::i18n::uiLanguage(true));
    const QLocale both(texts.language(), texts.script(), user.country());
    const QLocale best = both.country() == user.country() ? both : texts;
    QStringList names{best.bcp47Name(), best.name()};
    // Most countries write English dates as in Britain, also those for which Qt has no English form.
    if (texts.language() == QLocale::English) {
        const bool isElsewhere = user.country() != QLocale::AnyCountry && user.country() != best.country();
        names.insert(isElsewhere ? 0 : names.size(), "en-GB");
    }
    // The engine has texts for "ar", but not for "ar-SA".
    const QLocale usual(texts.language(), texts.script(), QLocale::AnyCountry);
    names << texts.bcp47Name() << texts.name() << usual.bcp47Name() << usual.name();
    const QDir files(QLibraryInfo::location(QLibraryInfo::TranslationsPath) + "/qtwebengine_locales");
    for (QString& name : names) {
        if (files.exists(name.replace('_', '-') + ".pak"))
            return name.toLatin1();
    }
    return "en-US";
}

// Returns the switches with which the program was started. The engine ignores those among the arguments if
// the variable is set.
QByteArrayList startSwitches()
{
    if (qEnvironmentVariableIsSet(SwitchesName))
        return {qgetenv(SwitchesName)};
    QByteArrayList switches;
    for (const QString& argument : QCoreApplication::arguments()) {
        // The quotes keep blanks together, because the name of a document mustn't become a switch. "--type"
        // is for the engine's own processes.
        if (argument.startsWith("--") && !argument.startsWith("--type=") && !argument.contains('"'))
            switches << '"' + argument.toLocal8Bit() + '"';
    }
    return switches;
}

// Sets the variable. The last switch of a kind applies, so a developer can still set others.
void setSwitches()
{
    QByteArrayList switches = addedSwitches();
    switches << ResourceServer::instance().engineSwitch() << "--lang=" + pageLanguage();
    // Without this switch, pages are empty for screen readers.
    if (QAccessible::isActive() || platform::bus::isScreenReaderOn())
        switches << "--force-renderer-accessibility";
    qputenv(SwitchesName, (switches + startSwitches()).join(' '));
}

// Makes the settings that the engine needs before its first profile.
void prepareEngine()
{
    if (std::exchange(isEnginePrepared, true))
        return;
    registerSchemes();
    // The engine ends the program if it can't open a file, and desktops allow only 1024. A page can need
    // more.
    rlimit files = {};
    if (::getrlimit(RLIMIT_NOFILE, &files) == 0 && files.rlim_cur < EnoughFiles) {
        files.rlim_cur = qMin(files.rlim_max, EnoughFiles);
        ::setrlimit(RLIMIT_NOFILE, &files);
    }
    // Without OpenGL, the engine would end the program when it draws its first page. With fewer colours, as
    // remote desktops can have, its pages would be black.
    constexpr int FullDepth = 24;
    const QScreen* const screen = QGuiApplication::primaryScreen();
    QOpenGLContext context;
    if ((screen && screen->depth() < FullDepth) || !context.create())
        qputenv("QT_QUICK_BACKEND", "software");
    // The program can have started the engine itself, and the user's rules replace the server's.
    const bool isRunning = QWebEngineUrlScheme::schemeByName(PartScheme) == QWebEngineUrlScheme();
    if (isRunning || startSwitches().join(' ').contains("--host-resolver-rules"))
        ResourceServer::doWithoutSwitch();
    setSwitches();
}

constexpr int InUse = -2;

// Locks the folder for this process. Returns the lock, which is an open file, -1 if there can be none, or
// InUse if another process has it.
int lockFolder(const QString& folder)
{
    const QByteArray path = QFile::encodeName(folder + "/in-use.lock");
    const int file = ::open(path.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return file;
    ::close(file);
    return InUse;
}

// Moves data to the program's folder that earlier versions have stored. The last version had the same folders
// without the dot. Those before stored the data of all programs in folder itself and in numbered folders
// beside it, which only a program's first process takes. Returns false if another process still uses the
// data.
bool takeOldData(const QString& folder, const QString& programs, bool isFirstProcess)
{
    QString old = folder + '/' + QFileInfo(programs).fileName().mid(1);
    for (int number = 1; !QFile::exists(old + "/storage"); ++number) {
        old = number == 1 ? folder : folder + '.' + QString::number(number);
        if (!isFirstProcess || !QFile::exists(old))
            return true;
    }
    const int lock = lockFolder(old);
    if (lock == InUse)
        return false;
    QDir().rename(old + "/storage", programs + "/storage");
    // Only what the engine has stored there: the folder can also be another profile's.
    if (platform::makeUserFolder(programs + "/cache"))
        QDir().rename(old + "/cache/Cache", programs + "/cache/Cache");
    if (lock >= 0)
        ::close(lock);
    return true;
}

// Sets folder to the one inside it for this program, so that pages find there what they have stored in the
// same program. The engine's files can't be shared, so further processes have numbered folders. Returns the
// lock.
int openFolder(QString& folder)
{
    // With the dot, it can't be the folder of another profile.
    const QString first = folder + "/." + QFileInfo(QCoreApplication::applicationFilePath()).fileName();
    for (int number = 1;; ++number) {
        const QString programs = number == 1 ? first : first + '.' + QString::number(number);
        platform::makeUserFolder(programs);
        const int lock = lockFolder(programs);
        // Without "storage", the next process can still take the old data.
        if (lock != InUse &&
            (QFile::exists(programs + "/storage") || takeOldData(folder, programs, number == 1))) {
            folder = programs;
            return lock;
        }
        if (lock >= 0)
            ::close(lock);
    }
}

} // namespace

struct Profile::Private
{
    int lock = -1;
    std::unique_ptr<QWebEngineProfile> profile;
    std::unique_ptr<Cookies> cookies;
    std::unique_ptr<SchemeReplies> schemeReplies;
    bool isShared = false;
    QPointer<Page> readyPage;
    QTimer painting;
    QTimer ready;
};

bool canStart()
{
    return ::geteuid() != 0 || qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX") ||
           startSwitches().join(' ').contains("--no-sandbox");
}

std::shared_ptr<Profile> Profile::open(const QString& folder)
{
    // Browsers that this program starts would take over the engine's switches and ignore their own.
    const bool hasSwitches = qEnvironmentVariableIsSet(SwitchesName);
    const auto restore = qScopeGuard([hasSwitches, switches = qgetenv(SwitchesName)] {
        if (!hasSwitches)
            qunsetenv(SwitchesName);
        else if (switches != qgetenv(SwitchesName))
            qputenv(SwitchesName, switches);
    });
    prepareEngine();
    const QString path = folder.isEmpty() ? QString() : QDir::cleanPath(QDir(folder).absolutePath());
    if (path.isEmpty())
        return std::shared_ptr<Profile>(new Profile(path));
    std::shared_ptr<Profile>& profile = openProfiles()[path];
    if (!profile)
        profile.reset(new Profile(path));
    return profile;
}

void Profile::addSwitch(const QByteArray& name)
{
    addedSwitches() << name;
}

Profile::Scheme Profile::addScheme(const QString& name)
{
    if (!addOwnScheme(name))
        return Scheme::Refused;
    for (Profile* profile : std::as_const(livingProfiles()))
        profile->d->schemeReplies->install(*profile->d->profile);
    const bool isKnown = QWebEngineUrlScheme::schemeByName(name.toLatin1()) != QWebEngineUrlScheme();
    return isKnown || !isEnginePrepared ? Scheme::Full : Scheme::Late;
}

void Profile::closeAll()
{
    Page::deleteAll();
    openProfiles().clear();
    // Callers can still have profiles, but the engine's parts must be deleted before the engine ends.
    for (Profile* profile : std::exchange(livingProfiles(), {})) {
        // The end of a download can release the last caller.
        const std::shared_ptr<Profile> guard = profile->shared_from_this();
        profile->close();
    }
    ResourceServer::end();
}

Profile::Profile(const QString& folder)
    : d(new Private)
{
    if (folder.isEmpty()) {
        d->profile = std::make_unique<QWebEngineProfile>();
    } else {
        QString path = folder;
        d->lock = openFolder(path);
        d->profile = std::make_unique<QWebEngineProfile>("corvane");
        d->profile->setPersistentStoragePath(path + "/storage");
        d->profile->setCachePath(path + "/cache");
        d->isShared = true;
    }
    livingProfiles().insert(this);
    d->cookies = std::make_unique<Cookies>(d->profile->cookieStore());
    d->schemeReplies = std::make_unique<SchemeReplies>();
    d->schemeReplies->install(*d->profile);

    d->painting.setSingleShot(true);
    d->painting.setInterval(PaintingTime);
    QObject::connect(&d->painting, &QTimer::timeout, &d->painting, [this] { keepPageReady(); });
    d->ready.setSingleShot(true);
    d->ready.setInterval(ReadyTime);
    QObject::connect(&d->ready, &QTimer::timeout, &d->ready, [this] { delete d->readyPage; });
}

Profile::~Profile()
{
    livingProfiles().remove(this);
    close();
}

Page* Profile::makePage(PageOwner& owner)
{
    Page* page = std::exchange(d->readyPage, nullptr);
    if (page)
        page->setOwner(&owner);
    else
        page = new Page(shared_from_this(), &owner);
    // Profiles that aren't shared are deleted with their page.
    if (d->isShared)
        QObject::connect(page, &QWebEnginePage::loadFinished, &d->painting, qOverload<>(&QTimer::start));
    return page;
}

void Profile::keepPageReady()
{
    if (!d->readyPage) {
        d->readyPage = new Page(shared_from_this(), nullptr);
        // The engine starts a page's process only if the page runs something.
        d->readyPage->runJavaScript(QString());
    }
    d->ready.start();
}

void Profile::close()
{
    d->painting.stop();
    d->ready.stop();
    d->cookies = nullptr;
    d->profile = nullptr;
    d->schemeReplies = nullptr;
    if (d->lock >= 0)
        ::close(std::exchange(d->lock, -1));
}

QWebEngineProfile* Profile::engineProfile() const
{
    return d->profile.get();
}

Cookies* Profile::cookies() const
{
    return d->cookies.get();
}

} // namespace webengine
