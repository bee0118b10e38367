#pragma once

#include "CloudLink.h"
#include "EventObject.h"
#include "StatusManager.h"

#include "services/cloud/KRpcResponse.h"
#include "services/cloud/KZarnIpcLoginCache.h"

// The program's connection to the cloud service, and the records of the user who is signed in, which it keeps
// up to date. GUI thread only, except for calls.
class ProgramSide : public QObject
{
    Q_OBJECT

public:
    // Returns the object, which the first call creates and release() deletes.
    static ProgramSide& instance();
    static void release();

    ProgramSide();

    // Starts the process and follows the account. If the process ends, starts it again.
    void followAccount();

    CloudLink& link() { return m_link; }
    EventObject& events() { return m_events; }
    StatusManager& status() { return m_status; }

    // Returns whether somebody is signed in. Until the service has reported this, asks the account add-on.
    bool isLogined() const;

    bool hasState = false; // whether the service has reported the records below
    KZarnIpcLoginCache login;
    KZarnIpcLoginCache lastLogin;
    KCompanyInfoCache company;
    KRpcResponse loginInfo;

private:
    class Listener;

    void takeState(const vek::zarn::CloudState& state);
    void setLogin(const KZarnIpcLoginCache& record);
    void onDisconnected();
    void updateStatus();

    EventObject m_events;
    StatusManager m_status;
    bool m_isFollowing = false;
    CloudLink m_link;
};
