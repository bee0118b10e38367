#pragma once

#include "platform/Export.h"
#include "runtime/threads/KRunnable.h"

// Tells whether a library that is about to be loaded is the maker's own: by the signature in it or, with
// allowList, by the signed list "md5.ini" beside it.
class CORVANE_EXPORT KxPluginVerifier : public corvane::KRunnable
{
    Q_OBJECT

public:
    KxPluginVerifier(const QString& filePath, bool allowList);

    // The same within the call, for libraries as well as for those that a list vouches for.
    static bool isGenuine(const QString& filePath);

    void run() override;

Q_SIGNALS:
    // Once a run, from its thread.
    void onVerified(bool ok, const QString& filePath);

private:
    const QString m_filePath;
    const bool m_allowList;
    const bool m_hasProgramStarted;
};
