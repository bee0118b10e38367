#pragma once

#include <cstdarg>

// The ten entry points of the suite's log library, as it exports them and as KxLogLibrary looks them up by
// name. Texts end with a NUL and are valid during the call only. Every function may be called from any
// thread.
//
// Levels by number, the gravest first: 0 Fixed (always written), 1 Fatal, 2 Error, 3 Warning, 4 Info.
#pragma GCC visibility push(default)
extern "C" {

// The first part of the log file's name. Counts for the next file that is opened, so call it before the first
// write.
void explicitDefineLogName(const wchar_t* name);
// 0 writes to the file (the default), 1 to standard error as well.
void explicitDefineLogMode(int mode);
// Levels with a higher number are no longer written.
void explicitDefineLogLevel(int level);
// The folder inside the user's state folder in which the logs stand. Counts until the folder was first used.
void explicitDefineProductNameForLogPath(const wchar_t* product);

// The folder of the log files; the text stays valid until the process ends.
const wchar_t* getMavLogSavePath();
void onAboutToQuit();

bool canWrite(int level);
void writeMsg(const wchar_t* level, const wchar_t* tag, const wchar_t* message);
// The format is that of wprintf.
void writeMsgFmt(int level, const wchar_t* tag, const wchar_t* format, ...);
void writeMsgFmtW(int level, const char* file, int line, const char* function, const wchar_t* tag,
                  const wchar_t* format, va_list arguments);
}
#pragma GCC visibility pop
