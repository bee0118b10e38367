// How the cloud service's process and its clients speak to each other. What is asked and answered travels as the bytes of
// a struct, since neither the link nor who passes it on needs to know what is in it.

include "CloudCalls.thrift"

namespace cpp vek.zarn

struct CallAnswer {
    // The answer's type; nothing where the method is unknown or has failed.
    1: string type;
    2: binary bytes;
}

// Who is signed in, as records of KZarnIpcLoginCache.h.
struct CloudState {
    1: binary login;
    2: binary lastLogin;
    3: binary company;
    4: binary documentCentre;
}

service CloudProcess {
    CloudState state();
    // With texts, as KCloudSvrProxy::asyncCall has them.
    CallAnswer call(1: string method, 2: list<string> texts);
    // With the method's own struct.
    CallAnswer callWith(1: string method, 2: binary argument);
    oneway void runCommand(1: string commandLine);
}

// What the process tells all of its clients.
service CloudClient {
    oneway void stateChanged(1: CloudState state);
    oneway void happened(1: string event);
    oneway void broadcast(1: map<string, string> actions);
    oneway void syncFoldersReady();
    oneway void membershipChanged(1: bool isCompany, 2: map<string, string> values);
    oneway void companyConfigurationChanged(1: CloudCalls.NotifyCompanyConfigChangedArg change);
}
