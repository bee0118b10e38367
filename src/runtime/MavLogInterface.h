#pragma once

#include <cstdarg>

// The functions of the suite's log library, which KxLogLibrary finds by their names. Strings end with a zero
// and are valid only during the call. All functions are thread-safe.
//
// The levels are 0 Fixed (always written), 1 Fatal, 2 Error, 3 Warning and 4 Info.
#pragma GCC visibility push(default)
extern "C" {

// Sets the first part of the log file's name. Call before the first line is written, because it applies to
// the next file that is opened.
void explicitDefineLogName(const wchar_t* name);
// Sets where lines are written: 0 for the file, which is the default, 1 for the file and standard error.
void explicitDefineLogMode(int mode);
// Sets the highest level that is written.
void explicitDefineLogLevel(int level);
// Sets the name of the folder for logs in the user's state folder. Call before the folder is first used.
void explicitDefineProductNameForLogPath(const wchar_t* product);

// Returns the folder of the log files, or an empty string if its path isn't valid UTF-8. The string is valid
// until the process ends.
const wchar_t* getMavLogSavePath();
void onAboutToQuit();

bool canWrite(int level);
void writeMsg(const wchar_t* level, const wchar_t* tag, const wchar_t* message);
// Writes a line. The format is that of wprintf().
void writeMsgFmt(int level, const wchar_t* tag, const wchar_t* format, ...);
void writeMsgFmtW(int level, const char* file, int line, const char* function, const wchar_t* tag,
                  const wchar_t* format, va_list arguments);
}
#pragma GCC visibility pop
