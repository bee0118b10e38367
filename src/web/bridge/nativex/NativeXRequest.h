#pragma once

#include <QtGlobal>

// The requests to the host process of native libraries. Each comment names the values that follow the
// request, then the reply. A request that fails has no reply. Objects are numbers other than 0. They are
// never reused, not even by the next process, because a page can still have an object whose process has
// ended.
enum class NativeXRequest : qint32 {
    ObjectType = 1,     // object; reply: the key of its type, or 0 if there is no such object
    ObjectIdentity = 2, // object; reply: the object's identity, a number
    // Type key, any value. Reply: for each member its name, kind (see IJSPropertyList), scopes, ID, 0, type
    // and number of parameters; then for each parameter its type, name and need (see IJSMember).
    Members = 3,
    // Object, member's ID, SdkVEKJSObjectType::Access, client's process ID, arguments. Reply: the result,
    // or VT_EMPTY for none. Objects in both are VT_BYREF with their numbers.
    Call = 4,
    Release = 5, // object, 0; the reply is ignored
    Create = 6,  // library's path, client's process ID; reply: the new object, or 0
};
