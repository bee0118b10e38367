#pragma once

#include "platform/Export.h"
#include "plugins/instance/Attribute.h"
#include "runtime/threads/KRunnable.h"

// Checks whether a folder contains a complete, unmodified copy of one version of a plug-in.
class CORVANE_EXPORT KPluginStorageChecker : public corvane::KRunnable
{
    Q_OBJECT

public:
    enum Result {
        STORAGE_CHECK_NONE,
        STORAGE_CHECK_DIR_NOT_EXISTS,
        STORAGE_CHECK_GET_ATTR_FAILED,
        STORAGE_CHECK_NAME_MISMATCH,
        STORAGE_CHECK_VERSION_MISMATCH,
        STORAGE_CHECK_TIME_INVALID,
        STORAGE_CHECK_MODIFIED,
    };
    Q_ENUM(Result)

    KPluginStorageChecker(const QString& name, const QString& version, const QString& path);

    // Checks the folder on the calling thread. If something is wrong, writes it to the log.
    Result check();
    void run() override;

Q_SIGNALS:
    // Emitted once for each run. `code` is a Result.
    void checkResult(const QString& version, bool ok, int code);

private:
    Result compare();

    const QString m_name;
    const QString m_version;
    const QString m_path;
    Attribute m_localAttr;
};
