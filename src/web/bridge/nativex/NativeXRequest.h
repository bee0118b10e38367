#pragma once

#include <QtGlobal>

// What a request to the process that hosts native libraries begins with, what follows it, and the answer. No
// answer at all means that it failed. Objects are numbers, other than 0, that are never used again, not even
// by the next process: a page may still have one whose process has ended.
enum class NativeXRequest : qint32 {
    ObjectType = 1,     // object: the key of its type, 0 when there is no such object
    ObjectIdentity = 2, // object: a number of its own
    // The key of a type: any value, then for each member its name, kind (see IJSPropertyList), scopes, id, 0,
    // type and number of parameters, and for each parameter its type, name and need (see IJSMember).
    Members = 3,
    // Object, member's id, SdkVEKJSObjectType::Access, client's process id, arguments: the result, VT_EMPTY
    // for none. Objects among both are VT_BYREF with their numbers.
    Call = 4,
    Release = 5, // object, 0: nothing that counts
    Create = 6,  // library's path, client's process id: the new object, 0 when there is none
};
