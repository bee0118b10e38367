#pragma once

#include "plugins/channel/KPluginChannelData.h"
#include "plugins/channel/KPluginChannelSettings.h"

class KPluginChannelError;

// A server's response.
struct KPluginChannelResponse
{
    bool isEncrypted = false;
    QByteArray body = {};
    QByteArray key = {};
    QByteArray iv = {};
};

struct KPluginChannelProbeResult
{
    // The code of a response when the server has no newer data.
    static constexpr int NothingNew = 1110;

    qint64 code = 0;
    QString msg = {};
    qint64 ver = 0;
    QString url = {};
    QString md5 = {};
    QString patchUrl = {};
    QString patchMd5 = {};
};

// Decodes the servers' responses. If that fails, the functions return false and describe the problem in
// error.
class CORVANE_EXPORT KPluginChannelResolveData
{
public:
    explicit KPluginChannelResolveData(const ChannelSettingsPointer& settings)
        : m_settings(settings)
    {}

    // Reads the response to a probe. If the result's code is NothingNew, its other members are empty.
    bool resolveProbeData(const KPluginChannelResponse& response, KPluginChannelProbeResult& result,
                          KPluginChannelError& error) const;
    // Reads the IDs of this user's instances, in descending order of priority.
    bool resolveRequestData(const KPluginChannelResponse& response, QList<qint64>& ids,
                            KPluginChannelError& error) const;
    static QByteArray buildIdsRequest(const QVariantMap& filters);
    // Determines the plug-ins of each program. A program gets, for each plug-in, the first of this user's
    // instances that names the program.
    static bool resolveData(const QByteArray& document, const QList<qint64>& ids, KPluginChannelData& data,
                            KPluginChannelError& error);

private:
    void logRequestError(const char* function, qint64 code, const QString& msg) const;

    const ChannelSettingsPointer m_settings;
};
