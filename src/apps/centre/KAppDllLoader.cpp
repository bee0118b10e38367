/*
 * Adds a step to an app's load: when the app is there, its library is loaded from the app's
 * folder, and only then is the result reported. A missing name, a missing file or a failed load
 * all end in loadFinished(false).
 */
#include "apps/centre/KAppDllLoader.h"

#include "core/KLibraries.h"
#include "platform/PathInside.h"
#include "plugins/apps/KAppObj.h"
#include "runtime/KxLoggerLite.h"

#include <QFileInfo>
#include <QLibrary>

bool KAppDllLoader::loadEntryLib()
{
    // Dropped first, so that isFinished() doesn't stay true because of an earlier library when
    // this attempt fails.
    m_library.reset();
    const QString name = app() ? app()->getProp("entryDll", {}).toString() : QString();
    if (name.isEmpty()) {
        KxLoggerLite::writeInfo("corvane", "loadEntryLib name is empty, appid is " + appId());
        return false;
    }
    const QString folder = QFileInfo(app()->appFilePath()).absolutePath();
    // The name is from a server, so it may not lead out of the folder.
    const QString path = platform::pathInside(folder, name);
    if (path.isEmpty() || !QFileInfo(path).isFile()) {
        KxLoggerLite::writeInfo(
            "corvane",
            QString("loadEntryLib path %1 not exist, appid is %2").arg(folder + '/' + name, appId()));
        return false;
    }
    m_library = KLibraries::holdFile(path);
    if (m_library)
        KLibraries::keepForEver(m_library);
    return m_library;
}

void KAppDllLoader::onAppLoadSuccess()
{
    // Continues after the app's own share of the progress, which ends at 0.95.
    Q_EMIT loadProgress(0.97);
    const bool isLoaded = loadEntryLib();
    Q_EMIT loadProgress(1);
    Q_EMIT loadFinished(isLoaded);
}

#include "moc_KAppDllLoader.cpp"
