#pragma once

#include "platform/Export.h"

#include <QObject>

// Applies settings that the suite's servers push to programs. Such a message isn't signed and may change any of this user's
// settings: whoever receives messages has to know that this one comes from the suite's own servers.
class CORVANE_EXPORT KOnlineRegeditMgr : public QObject
{
public:
    static KOnlineRegeditMgr* instance();

    static bool isOnlineUpdateRegedit(const QString& message);
    // In the background. From any thread.
    void applyOnlineUpdateRegedit(const QString& message, const QString& messageId);

private:
    KOnlineRegeditMgr() = default;
};
