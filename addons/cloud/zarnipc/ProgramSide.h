#pragma once

#include "CloudLink.h"
#include "EventObject.h"
#include "StatusManager.h"

#include "services/cloud/KRpcResponse.h"
#include "services/cloud/KZarnIpcLoginCache.h"

// This program's side of the cloud service: the link to its process, and the records of who is signed in,
// which follow it. GUI thread, except for calls.
class ProgramSide : public QObject
{
    Q_OBJECT

public:
    // Made on first use, and gone with release().
    static ProgramSide& instance();
    static void release();

    ProgramSide();

    // From now on the process is there, and comes back when it has ended.
    void followAccount();

    CloudLink& link() { return m_link; }
    EventObject& events() { return m_events; }
    StatusManager& status() { return m_status; }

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
