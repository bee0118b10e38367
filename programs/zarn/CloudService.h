#pragma once

#include "CompanyRules.h"
#include "Methods.h"
#include "Server.h"

#include "services/cloud/KZarnIpcLoginCache.h"

namespace kacctoutsdk {
class IAccount;
}

// The cloud service of this machine: who is signed in, as the account client says, and where that user's
// files are. It tells all programs what has changed, and ends when none is there any more.
class CloudService : public QObject
{
    Q_OBJECT

public:
    CloudService();

    // False when another process does it already.
    bool start();

    Methods methods;
    // Null when nobody is signed in.
    static kacctoutsdk::IAccount* account();
    static QString userId();

    // Does what a program's command asks for, whose first word is an address. Returns false if it's unknown.
    bool run(const QStringList& command);
    // Does what a program's command line asks for. A line without an address is for the suite's background
    // program.
    void runLine(const QString& commandLine);
    // The one that the process was started with: whoever waits for its outcome has yet to connect.
    void runFirst(const QString& commandLine);
    // Asks the person whether the suite may use the drive of another provider.
    void authorizeOtherCloud(const QString& source);
    void tellMembership();
    void tellState();
    vek::zarn::CloudClientCobClient& everybody() { return m_server.everybody(); }

private:
    void followAccount();
    void followUser();
    void prepareFolders(const KZarnIpcLoginCache& login);
    vek::zarn::CloudState state() const;

    KZarnIpcLoginCache m_lastLogin;
    QString m_userId; // whose folders are prepared
    Server m_server;
    CompanyRules m_rules{*this};
};

// One file a topic.
void addAccountMethods(CloudService& service);
void addCacheMethods(CloudService& service);
void addConfigurationMethods(CloudService& service);
void addRequestMethods(CloudService& service);
void addDriveMethods(CloudService& service);
void addDownloadMethods(CloudService& service);
void addOtherCloudMethods(CloudService& service);
