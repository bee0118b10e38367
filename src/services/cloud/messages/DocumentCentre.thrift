// The arguments of the document centre's methods.

namespace cpp kdc

// The argument of "asyncCall", which calls any operation by its name.
struct KdcIpcArg {
    1: required string method;
    2: required list<string> argList;
    3: required map<string, string> argMap;
}
