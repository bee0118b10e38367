#pragma once

#include "runtime/KRunnable.h"

#include <QString>

class KPluginPrivate;

// Compares the copy of a plug-in that is there with what the flow control has told of the package, on a
// worker thread, while other work there goes first.
class KxPluginCheckCurrStorage : public corvane::KRunnable
{
public:
    KxPluginCheckCurrStorage(KPluginPrivate* plugin, qint64 size, qint64 time, bool isDownloadAllowed,
                             const QString& url);

    // Calls the plug-in's doCheckCurrStorageplugin(size, time) and emits its signal
    // checkCurrStorageFinished(result, isDownloadAllowed, url).
    void run() override;

private:
    KPluginPrivate* const m_plugin;
    const qint64 m_size;
    const qint64 m_time;
    const bool m_isDownloadAllowed;
    const QString m_url;
};
