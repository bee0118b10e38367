#pragma once

#include "CompanyRules.h"
#include "Methods.h"
#include "Server.h"

#include "services/cloud/KZarnIpcLoginCache.h"

namespace kacctoutsdk {
class IAccount;
}

// The cloud service of this computer. Provides the user who is signed in and the folders with the user's
// files, and notifies all programs of changes. Quits when no program is connected.
class CloudService : public QObject
{
    Q_OBJECT

public:
    CloudService();

    // Returns false if another process already provides the service.
    bool start();

    Methods methods;
    // Returns null if nobody is signed in.
    static kacctoutsdk::IAccount* account();
    static QString userId();

    // Does what a program's command asks for, whose first word is an address. Returns false if it's unknown.
    bool run(const QStringList& command);
    // Does what a program's command line asks for. A line without an address is for the suite's background
    // program.
    void runLine(const QString& commandLine);
    // Runs the command line with which this process was started. The program that waits for its result hasn't
    // connected yet.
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
    QString m_userId; // the user whose folders have been created
    Server m_server;
    CompanyRules m_rules{*this};
};

// Registers the methods in AccountMethods.cpp.
void addAccountMethods(CloudService& service);
void addCacheMethods(CloudService& service);
void addConfigurationMethods(CloudService& service);
void addRequestMethods(CloudService& service);
void addDriveMethods(CloudService& service);
void addDownloadMethods(CloudService& service);
void addOtherCloudMethods(CloudService& service);
