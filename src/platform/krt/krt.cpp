/*
 * Keeps the program's identity and the functions to call at its end, each in an object with its
 * own mutex. init() stores the identity and passes the version on, and the getters read under the
 * lock. clear() and the process's exit empty the same list of functions, so whichever comes first
 * calls them.
 */
#include "platform/krt/krt.h"

#include "platform/krt/info.h"
#include "platform/krt/product.h"

#include <QCoreApplication>
#include <QFileInfo>

#include <cstdlib>
#include <mutex>
#include <vector>

namespace krt {

namespace {

struct Identity
{
    std::mutex mutex;
    bool isInitialised = false;
    QString maker;
    QString product;
    QString application;
};

Identity& identity()
{
    static auto* instance = new Identity;
    return *instance;
}

struct ExitFunctions
{
    std::mutex mutex;
    std::vector<std::function<void()>> functions;
};

ExitFunctions& exitFunctions()
{
    // Never destroyed, because the list is still needed while the process's static objects are
    // being destroyed.
    static auto* instance = new ExitFunctions;
    return *instance;
}

void runExitFunctions()
{
    // Takes one function at a time from the end, so one that is registered during the loop is
    // called next.
    for (;;) {
        std::function<void()> function;
        {
            std::lock_guard lock(exitFunctions().mutex);
            if (exitFunctions().functions.empty())
                return;
            function = std::move(exitFunctions().functions.back());
            exitFunctions().functions.pop_back();
        }
        // Called without the lock, because the function may register another one.
        function();
    }
}

QString read(QString Identity::*field)
{
    std::lock_guard lock(identity().mutex);
    return identity().*field;
}

} // namespace

bool init(const QString& maker, const QString& product, const QString& version, const QString& application)
{
    {
        std::lock_guard lock(identity().mutex);
        if (identity().isInitialised)
            return false;
        identity().isInitialised = true;
        identity().maker = maker;
        identity().product = product;
        identity().application = application;
    }
    // Not reached by a second call, which therefore leaves the version unchanged, too.
    info::setVersion(version);
    return true;
}

void clear()
{
    // Comes before the lock, because a function may call appName() or maker(), which need the same
    // mutex.
    runExitFunctions();
    std::lock_guard lock(identity().mutex);
    // The strings stay, so appName() returns the old name until the next init().
    identity().isInitialised = false;
}

QString appName()
{
    const QString name = read(&Identity::application);
    // The link leads to the running executable, and section() keeps what follows the last slash:
    // "/opt/suite/writer" gives "writer".
    return name.isEmpty() ? QFileInfo("/proc/self/exe").symLinkTarget().section('/', -1) : name;
}

QString maker()
{
    return read(&Identity::maker);
}

QString productName()
{
    return read(&Identity::product);
}

int componentType()
{
    static const int type = product::value("Product", "ComponentType").toInt();
    return type;
}

bool isVldTurnedOn()
{
    return false;
}

QString getLibFileName(const QString& baseName)
{
    return "lib" + baseName + ".so";
}

void KAtExit::registerAtExit(std::function<void()> function)
{
    // The static variable hooks the exit once, at the first registration, however many follow.
    static const bool isHooked = std::atexit(runExitFunctions) == 0;
    Q_UNUSED(isHooked)
    std::lock_guard lock(exitFunctions().mutex);
    exitFunctions().functions.push_back(std::move(function));
}

} // namespace krt
