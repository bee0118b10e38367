#pragma once

#include "platform/Export.h"
#include "runtime/threads/KRunnable.h"

#include <QStringList>

// Finds which other versions of a plug-in have been downloaded. Whether they are still whole it doesn't ask.
class CORVANE_EXPORT KPluginStorageFinder : public corvane::KRunnable
{
    Q_OBJECT

public:
    KPluginStorageFinder(const QString& name, const QString& version);

    // In the calling thread.
    QStringList find() const;
    void run() override;

Q_SIGNALS:
    // Once a run.
    void availableVersions(const QStringList& versions);

private:
    const QString m_name;
    const QString m_version;
};
