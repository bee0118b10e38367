#pragma once

#include "platform/Export.h"
#include "runtime/threads/KAsyncTask.h"

#include <QMap>
#include <QString>

// Unpacks the signed package with the plug-in lists of all programs. Replaces the existing lists with all
// valid ones in the package, or leaves all of them unchanged if the new ones can't be written.
class CORVANE_EXPORT KPlgxUnpacker : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    // expectedMd5 is the digest in the index: 32 lower-case hexadecimal digits. If the index isn't empty, it
    // is stored immediately after the new lists, so that they fit together if the program ends.
    KPlgxUnpacker(const QString& packagePath, const QString& expectedMd5, const QString& index = QString());

    void doRun() override;

Q_SIGNALS:
    // Emitted once for each run, on the thread of the run. isUnpacked is true if there are new lists.
    void unpackFinished(bool isUnpacked);

private:
    using Files = QMap<QString, QByteArray>;

    bool readPackage(Files& files) const;
    bool writeLists(const Files& files) const;

    const QString m_packagePath;
    const QString m_expectedMd5;
    const QString m_index;
};
