#pragma once

#include <sstream>
#include <string>

// Returns the pieces as one line for the log, each followed by a space.
template<typename... Pieces>
std::wstring logPieces(const Pieces&... pieces)
{
    std::wostringstream line;
    ((line << pieces << L' '), ...);
    return line.str();
}
