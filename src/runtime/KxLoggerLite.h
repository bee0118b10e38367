#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <string>

// Writes to the log of the library and its programs. Each line has a level, the name of a component and a
// message. Thread-safe. The first call decides whether logging is on.
//   KxLoggerLite::writeWarning("KThemeLoader", "no such skin: " + path);
class CORVANE_EXPORT KxLoggerLite : public QObject
{
    Q_OBJECT

public:
    KxLoggerLite() = default;

    static std::wstring Info();
    static std::wstring Warning();
    static std::wstring Error();
    static std::wstring Fatal();
    // Returns the level of lines that are always written.
    static std::wstring Fixed();

    // Writes a line. `tag` is the component's name in UTF-8.
    static void writeInfo(const char* tag, const QString& message);
    // Writes a line. `tag` is the component's name in UTF-8.
    static void writeWarning(const char* tag, const QString& message);
    // Writes a line. `tag` is the component's name in UTF-8.
    static void writeError(const char* tag, const QString& message);
    static void writeInfo(const std::wstring& tag, const std::wstring& message);
    static void writeWarning(const std::wstring& tag, const std::wstring& message);
    static void writeError(const std::wstring& tag, const std::wstring& message);
    static void writeFatal(const std::wstring& tag, const std::wstring& message);
    static void writeMsg(const std::wstring& level, const std::wstring& tag, const std::wstring& message);

    // Writes a line even if logging is off.
    static void writeInfoV(const std::wstring& tag, const std::wstring& message);
    // Writes a line even if logging is off.
    static void writeWarningV(const std::wstring& tag, const std::wstring& message);
    // Writes a line even if logging is off. The format is that of wprintf(). The levels are listed in
    // runtime/MavLogInterface.h.
    static void writeLevelV(int level, const char* file, int line, const char* function, const wchar_t* tag,
                            const wchar_t* format, ...);

    // Qt's message handler while logging is on. Logs critical and fatal messages, also prints fatal ones to
    // stderr, and drops all others.
    static void msgHandler(QtMsgType type, const QMessageLogContext& context, const QString& message);

    // Returns the folder of the log files, or an empty string without a log library.
    static std::wstring getMavLogSavePath();
    // Returns whether the log viewer's switch for messages of the level Info is on.
    static bool isLogInfoTypeEnable();
    static bool isUsedMavLogPlugin();
    // Does nothing. All lines are written, whatever the predicate returns.
    static void setConstraint(const std::function<bool(const std::wstring& level, const std::wstring& tag,
                                                       const std::wstring& message)>& predicate);

public Q_SLOTS:
    static void onAboutToQuit();

private:
    static bool init();
};

extern "C" CORVANE_EXPORT void _mav_log_msg(const wchar_t* level, const wchar_t* tag, const wchar_t* message);
