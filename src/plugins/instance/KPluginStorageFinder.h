#pragma once

#include "platform/Export.h"
#include "runtime/threads/KRunnable.h"

#include <QStringList>

// Finds the other downloaded versions of a plug-in. Doesn't check whether they are complete.
class CORVANE_EXPORT KPluginStorageFinder : public corvane::KRunnable
{
    Q_OBJECT

public:
    KPluginStorageFinder(const QString& name, const QString& version);

    // Searches in the calling thread.
    QStringList find() const;
    void run() override;

Q_SIGNALS:
    // Emitted once for each run.
    void availableVersions(const QStringList& versions);

private:
    const QString m_name;
    const QString m_version;
};
