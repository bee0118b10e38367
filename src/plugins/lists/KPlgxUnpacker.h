#pragma once

#include "platform/Export.h"
#include "runtime/threads/KAsyncTask.h"

#include <QMap>
#include <QString>

// Unpacks the lists of plug-ins of all applications from their signed package and puts them in the place of
// the earlier ones: all that are in order, or none when they can't be written.
class CORVANE_EXPORT KPlgxUnpacker : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    // The digest is the one that the index names, 32 lower-case hexadecimal digits.
    KPlgxUnpacker(const QString& packagePath, const QString& expectedMd5);

    void doRun() override;

Q_SIGNALS:
    // Once a run, from its thread; true when there are new lists.
    void unpackFinished(bool isUnpacked);

private:
    using Files = QMap<QString, QByteArray>;

    bool readPackage(Files& files) const;
    bool writeLists(const Files& files) const;

    const QString m_packagePath;
    const QString m_expectedMd5;
};
