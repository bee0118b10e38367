/*
 * Takes messages as wide strings, drops those above the chosen level and passes the rest as
 * finished lines to the log file, and to stderr if echoing is on. writeMsgFmt() leads to
 * writeMsgFmtW(), which formats the text and calls writeMsg(). Level and echo are atomic, so they
 * can change while other threads write. Name and product should be set before the first line,
 * which fixes the path.
 */
#include "runtime/MavLogInterface.h"

#include "LogFile.h"
#include "LogLine.h"

#include <algorithm>
#include <atomic>
#include <codecvt>
#include <cstdio>
#include <cstring>
#include <cwchar>
#include <iterator>
#include <locale>
#include <string>

namespace {

// The index is the number of the level, so the order must not change.
constexpr const wchar_t* LevelNames[] = {L"Fixed", L"Fatal", L"Error", L"Warning", L"Info"};
constexpr int LastLevel = int(std::size(LevelNames)) - 1;

std::atomic<int> highestLevel{LastLevel};
std::atomic<bool> echoes{false};

// Returns the number of a level. Lines with an unknown level are always written.
int levelOf(const wchar_t* name)
{
    // Compares exactly: "error" in lower case is unknown and therefore gets 0.
    const auto same = [name](const wchar_t* known) { return std::wcscmp(known, name) == 0; };
    const auto found = std::find_if(std::begin(LevelNames), std::end(LevelNames), same);
    return found == std::end(LevelNames) ? 0 : int(found - std::begin(LevelNames));
}

std::wstring formatted(const wchar_t* format, va_list arguments)
{
    // vswprintf() doesn't return how much space it needs.
    constexpr size_t Maximum = 64 * 1024;
    // Tries 256, 1024, 4096, 16384 and 65536 characters. A negative result can also mean text that
    // can't be converted, so the limit ends the loop, and the bare format is logged instead.
    for (std::wstring text(256, L'\0');; text.resize(text.size() * 4)) {
        va_list copy;
        // Each attempt uses up its argument list, so it needs a fresh copy.
        va_copy(copy, arguments);
        const int length = std::vswprintf(text.data(), text.size(), format, copy);
        va_end(copy);
        if (length >= 0) {
            text.resize(size_t(length));
            return text;
        }
        if (text.size() >= Maximum)
            return format;
    }
}

} // namespace

void explicitDefineLogName(const wchar_t* name)
{
    LogFile::instance().setName(plainText(name));
}

void explicitDefineLogMode(int mode)
{
    echoes = mode == 1;
}

void explicitDefineLogLevel(int level)
{
    highestLevel = level;
}

void explicitDefineProductNameForLogPath(const wchar_t* product)
{
    LogFile::instance().setProduct(plainText(product));
}

// The text is never freed, so callers can keep the pointer. The first call also fixes the folder,
// and a later product name doesn't change it.
const wchar_t* getMavLogSavePath()
{
    // std::filesystem::path::wstring() throws an exception for letters outside ASCII.
    static const auto* path = new std::wstring(
        std::wstring_convert<std::codecvt_utf8<wchar_t>>("", L"").from_bytes(LogFile::instance().folder()));
    return path->c_str();
}

void onAboutToQuit()
{
    // Nothing must be flushed, because each line was written immediately. Further lines may follow.
}

bool canWrite(int level)
{
    // With a highest level of 2, Error is written but Warning (3) isn't. Level 0 and below pass
    // even if the highest level is negative.
    return level <= 0 || level <= highestLevel;
}

void writeMsg(const wchar_t* level, const wchar_t* tag, const wchar_t* message)
{
    if (!canWrite(levelOf(level)))
        return;
    const std::string line = logLine(level, tag, message);
    LogFile::instance().write(line);
    if (echoes)
        std::fwrite(line.data(), 1, line.size(), stderr);
}

void writeMsgFmt(int level, const wchar_t* tag, const wchar_t* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    writeMsgFmtW(level, "", 0, "", tag, format, arguments);
    va_end(arguments);
}

void writeMsgFmtW(int level, const char* file, int line, const char* function, const wchar_t* tag,
                  const wchar_t* format, va_list arguments)
{
    // Checked here as well as in writeMsg(), which saves the formatting of dropped messages.
    if (!canWrite(level))
        return;
    std::wstring message = formatted(format, arguments);
    const auto append = [&message](const char* text) { message.append(text, text + std::strlen(text)); };
    // Empty names, as writeMsgFmt() passes them, are left out. Otherwise "failed" becomes "failed
    // in run at a.cpp:12".
    if (*function) {
        message += L" in ";
        append(function);
    }
    if (*file) {
        message += L" at ";
        append(file);
        message += L':' + std::to_wstring(line);
    }
    // Keeps the index inside the array: -3 gives Fixed, and a number above 4 gives Info.
    writeMsg(LevelNames[std::clamp(level, 0, LastLevel)], tag, message.c_str());
}
