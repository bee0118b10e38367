#pragma once

#include <sstream>
#include <string>

// Texts and numbers as one line for the log, each followed by a space.
template<typename... Pieces>
std::wstring logPieces(const Pieces&... pieces)
{
    std::wostringstream line;
    ((line << pieces << L' '), ...);
    return line.str();
}
