#pragma once

#include "CompanyRules.h"
#include "Methods.h"
#include "Server.h"

#include "services/cloud/KZarnIpcLoginCache.h"

namespace kacctoutsdk {
class IAccount;
}

// The cloud service of this machine. Provides the signed-in user, whom the account client determines, and the
// user's files. Notifies all programs of changes, and ends when no program uses it any more.
class CloudService : public QObject
{
    Q_OBJECT

public:
    CloudService();

    // Returns false if the service is already running in another process.
    bool start();

    Methods methods;
    // Returns null if nobody is signed in.
    static kacctoutsdk::IAccount* account();
    static QString userId();

    // Runs a program's command, which begins with an address. Returns false if the command is unknown.
    bool run(const QStringList& command);
    // Runs the command line with which the process was started, after a delay: the program that waits for the
    // result isn't connected yet.
    void runFirst(const QString& commandLine);
    // Asks the user whether the suite may use another provider's drive.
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
    QString m_userId; // the user whose folders were prepared
    Server m_server;
    CompanyRules m_rules{*this};
};

// Adds the methods of one topic. Each topic has its own source file.
void addAccountMethods(CloudService& service);
void addCacheMethods(CloudService& service);
void addConfigurationMethods(CloudService& service);
void addRequestMethods(CloudService& service);
void addDriveMethods(CloudService& service);
void addDownloadMethods(CloudService& service);
void addOtherCloudMethods(CloudService& service);
