// What the document centre is asked.

namespace cpp kdc

// Any operation by its name: the method "asyncCall".
struct KdcIpcArg {
    1: required string method;
    2: required list<string> argList;
    3: required map<string, string> argMap;
}
