// What two processes can say to each other.

namespace cpp neighbour

service Neighbour {
    i32 countWords(1: string text);
    // Asks the caller for its name first.
    string greet();
    // All callers hear it.
    oneway void tellEveryone(1: string text);
}

service Caller {
    string name();
    oneway void hear(1: string text);
}
