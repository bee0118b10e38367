#pragma once

#include <string>

// One line of the log, ended by a newline:
//   2026-01-31 09:05:07.123 4711:4712 Warning KThemeLoader: no such skin
// Control characters in the three texts are written as escapes, so that no text can pretend to be a line of
// its own.
std::string logLine(const wchar_t* level, const wchar_t* tag, const wchar_t* message);

// The text as UTF-8, without control characters. Of a longer text than the bound only the start is taken,
// with a note.
std::string plainText(const wchar_t* text, size_t maximumCharacters = 32 * 1024);
