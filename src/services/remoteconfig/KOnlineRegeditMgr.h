#pragma once

#include "platform/Export.h"

#include <QObject>

// Applies settings that the suite's servers send to programs. These messages aren't signed and can change any
// of the user's settings, so the caller must make sure that they come from the suite's own servers.
class CORVANE_EXPORT KOnlineRegeditMgr : public QObject
{
public:
    static KOnlineRegeditMgr* instance();

    static bool isOnlineUpdateRegedit(const QString& message);
    // Applies the settings in the background. Thread-safe.
    void applyOnlineUpdateRegedit(const QString& message, const QString& messageId);

private:
    KOnlineRegeditMgr() = default;
};
