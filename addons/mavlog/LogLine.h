#pragma once

#include <string>

// Returns a line of the log, which ends with a newline:
//   2026-01-31 09:05:07.123 4711:4712 Warning KThemeLoader: no such skin
// Control characters in the arguments are escaped, so that no text can look like another line.
std::string logLine(const wchar_t* level, const wchar_t* tag, const wchar_t* message);

// Returns the text in UTF-8 without control characters. If it is longer than maximumCharacters, returns only
// its beginning with a note.
std::string plainText(const wchar_t* text, size_t maximumCharacters = 32 * 1024);

// Returns the ID of this process, even in a forked child. Takes no system call.
int processId();
