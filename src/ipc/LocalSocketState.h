#pragma once

enum class LocalSocketState {
    Unconnected = 0,
    Connecting = 2,
    Connected = 3,
    Closing = 6,
};

enum class LocalSocketError {
    ServerNotFoundError = 2,
    IoError = 9,
};

// Returns whether the error closes the connection. Other sockets use the same numbers and have more errors.
inline bool endsConnection(LocalSocketError error)
{
    const int code = int(error);
    return code == 1 || code == 7 || code == int(LocalSocketError::IoError);
}
