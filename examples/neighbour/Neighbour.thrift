// The functions with which two processes call each other.

namespace cpp neighbour

service Neighbour {
    i32 countWords(1: string text);
    // Calls the client to get its name before it replies.
    string greet();
    // Notifies all clients.
    oneway void tellEveryone(1: string text);
}

service Caller {
    string name();
    oneway void hear(1: string text);
}
