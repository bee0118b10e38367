/*
 * Builds a log line in UTF-8 from the local time, the process and thread ids, level, tag and
 * message. logLine() sends the three texts through plainText(), which escapes control characters,
 * so that a message with line breaks still takes one line. The ids are stored after the first use
 * and cleared in a forked child, which would otherwise write those of its parent.
 */
#include "LogLine.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <ctime>
#include <cwchar>

#include <pthread.h>
#include <unistd.h>

namespace {

// Stored, because reading them for each line would take two system calls.
std::atomic<int> knownProcess{0};
thread_local int knownThread = 0;

// Expects a valid character, which appendCharacter() checks. U+20AC takes the third branch and
// gives the bytes E2 82 AC.
void appendUtf8(std::string& line, char32_t character)
{
    const auto continuation = [character](int shift) { return char(0x80 | ((character >> shift) & 0x3F)); };
    if (character < 0x80)
        line += char(character);
    else if (character < 0x800)
        (line += char(0xC0 | (character >> 6))) += continuation(0);
    else if (character < 0x10000)
        ((line += char(0xE0 | (character >> 12))) += continuation(6)) += continuation(0);
    else
        (((line += char(0xF0 | (character >> 18))) += continuation(12)) += continuation(6)) +=
            continuation(0);
}

// Also returns true for characters at which some viewers break a line, and for those that change the writing
// direction.
bool needsEscape(char32_t character)
{
    return character < 0x20 || (character >= 0x7F && character < 0xA0) ||
           (character >= 0x2028 && character <= 0x202E) || (character >= 0x2066 && character <= 0x2069);
}

void appendCharacter(std::string& line, char32_t character)
{
    // Surrogates and numbers above 0x10FFFF have no UTF-8 form and are replaced by U+FFFD.
    const bool valid = character <= 0x10FFFF && !(character >= 0xD800 && character < 0xE000);
    if (!valid) {
        appendUtf8(line, 0xFFFD);
    } else if (character == '\n') {
        line += "\\n";
    } else if (character == '\r') {
        line += "\\r";
    } else if (character == '\t') {
        line += "\\t";
    } else if (needsEscape(character)) {
        char escape[16];
        std::snprintf(escape, sizeof escape, "\\u%04x", unsigned(character));
        line += escape;
    } else {
        appendUtf8(line, character);
    }
}

std::string prefix()
{
    timespec now;
    clock_gettime(CLOCK_REALTIME, &now);
    tm local;
    localtime_r(&now.tv_sec, &local);

    const int process = processId();
    if (!knownThread)
        knownThread = gettid();
    // strftime() would look for a new time zone each time.
    char text[80];
    // tm counts years from 1900 and months from 0. Nanoseconds are cut to milliseconds, so 7000000
    // is written as 007.
    std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d.%03ld %d:%d ", local.tm_year + 1900,
                  local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec,
                  now.tv_nsec / 1000000, process, knownThread);
    return text;
}

} // namespace

int processId()
{
    // Only the forking thread lives on in the child, so clearing its own knownThread is enough.
    const auto forget = [] { knownProcess = knownThread = 0; };
    // Registered once, at the first call. If that fails, the stored number can't be relied on
    // after a fork, and getpid() is called each time.
    static const bool isForgottenByChildren = pthread_atfork(nullptr, nullptr, forget) == 0;
    if (!knownProcess || !isForgottenByChildren)
        knownProcess = getpid();
    return knownProcess;
}

std::string plainText(const wchar_t* text, size_t maximumCharacters)
{
    const size_t length = std::wcslen(text);
    const size_t taken = std::min(length, maximumCharacters);
    std::string plain;
    plain.reserve(taken + 16);
    for (size_t i = 0; i < taken; ++i)
        appendCharacter(plain, char32_t(text[i]));
    // The limit counts characters of the input, not bytes. With a limit of 128, a text of 130 ends
    // with " [2 more characters]".
    if (taken < length)
        plain += " [" + std::to_string(length - taken) + " more characters]";
    return plain;
}

std::string logLine(const wchar_t* level, const wchar_t* tag, const wchar_t* message)
{
    return prefix() + plainText(level, 32) + ' ' + plainText(tag, 128) + ": " + plainText(message) + '\n';
}
