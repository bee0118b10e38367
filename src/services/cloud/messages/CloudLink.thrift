// The protocol between the cloud service's process and its clients. Arguments and results are sent as
// serialised structs, because the connection needn't know their types.

include "CloudCalls.thrift"

namespace cpp vek.zarn

struct CallAnswer {
    // The type of the result. Empty if the method isn't known or has failed.
    1: string type;
    2: binary bytes;
}

// The users who are signed in, as records of KZarnIpcLoginCache.h.
struct CloudState {
    1: binary login;
    2: binary lastLogin;
    3: binary company;
    4: binary documentCentre;
}

service CloudProcess {
    CloudState state();
    // Calls a method with string arguments, like KCloudSvrProxy::asyncCall().
    CallAnswer call(1: string method, 2: list<string> texts);
    // Calls a method with its own struct as the argument.
    CallAnswer callWith(1: string method, 2: binary argument);
    oneway void runCommand(1: string commandLine);
}

// The notifications that the process sends to all its clients.
service CloudClient {
    oneway void stateChanged(1: CloudState state);
    oneway void happened(1: string event);
    oneway void broadcast(1: map<string, string> actions);
    oneway void syncFoldersReady();
    oneway void membershipChanged(1: bool isCompany, 2: map<string, string> values);
    oneway void companyConfigurationChanged(1: CloudCalls.NotifyCompanyConfigChangedArg change);
}
