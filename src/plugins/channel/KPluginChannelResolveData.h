#pragma once

#include "plugins/channel/KPluginChannelData.h"
#include "plugins/channel/KPluginChannelSettings.h"

class KPluginChannelError;

// What a server has answered.
struct KPluginChannelResponse
{
    bool isEncrypted = false;
    QByteArray body = {};
    QByteArray key = {};
    QByteArray iv = {};
};

struct KPluginChannelProbeResult
{
    // The server has nothing newer than what it was asked with.
    static constexpr int NothingNew = 1110;

    qint64 code = 0;
    QString msg = {};
    qint64 ver = 0;
    QString url = {};
    QString md5 = {};
    QString patchUrl = {};
    QString patchMd5 = {};
};

// Makes of the servers' answers what the channel works with. What fails says why in the error record.
class CORVANE_EXPORT KPluginChannelResolveData
{
public:
    explicit KPluginChannelResolveData(const ChannelSettingsPointer& settings)
        : m_settings(settings)
    {}

    // A result whose code is NothingNew has no more than that.
    bool resolveProbeData(const KPluginChannelResponse& response, KPluginChannelProbeResult& result,
                          KPluginChannelError& error) const;
    // This user's instances, the one that counts most first.
    bool resolveRequestData(const KPluginChannelResponse& response, QList<qint64>& ids,
                            KPluginChannelError& error) const;
    static QByteArray buildIdsRequest(const QVariantMap& filters);
    // Of each plug-in, the first of this user's instances that names a program is what the program has.
    static bool resolveData(const QByteArray& document, const QList<qint64>& ids, KPluginChannelData& data,
                            KPluginChannelError& error);

private:
    void logRequestError(const char* function, qint64 code, const QString& msg) const;

    const ChannelSettingsPointer m_settings;
};
