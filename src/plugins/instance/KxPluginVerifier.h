#pragma once

#include "platform/Export.h"
#include "runtime/threads/KRunnable.h"

// Verifies that a library is signed by the maker before it is loaded: by its own signature or, with
// allowList, by the signed list "md5.ini" beside it.
class CORVANE_EXPORT KxPluginVerifier : public corvane::KRunnable
{
    Q_OBJECT

public:
    KxPluginVerifier(const QString& filePath, bool allowList);

    // Returns whether the library has the maker's signature or is in a list with that signature. Runs in the
    // calling thread.
    static bool isGenuine(const QString& filePath);

    void run() override;

Q_SIGNALS:
    // Emitted once for each run, on the thread of the run.
    void onVerified(bool ok, const QString& filePath);

private:
    const QString m_filePath;
    const bool m_allowList;
    const bool m_hasProgramStarted;
};
