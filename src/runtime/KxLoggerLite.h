#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <string>

// The log of the library and its programs: a level, the name of the component that speaks, a message. Call it
// from any thread; whether logging is on is decided once a process, on the first write.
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
    // Written whatever level the log library is set to.
    static std::wstring Fixed();

    // Writes a line whose tag is in UTF-8.
    static void writeInfo(const char* tag, const QString& message);
    // Writes a line whose tag is in UTF-8.
    static void writeWarning(const char* tag, const QString& message);
    // Writes a line whose tag is in UTF-8.
    static void writeError(const char* tag, const QString& message);
    static void writeInfo(const std::wstring& tag, const std::wstring& message);
    static void writeWarning(const std::wstring& tag, const std::wstring& message);
    static void writeError(const std::wstring& tag, const std::wstring& message);
    static void writeFatal(const std::wstring& tag, const std::wstring& message);
    static void writeMsg(const std::wstring& level, const std::wstring& tag, const std::wstring& message);

    // These three write whether or not logging is on.
    static void writeInfoV(const std::wstring& tag, const std::wstring& message);
    static void writeWarningV(const std::wstring& tag, const std::wstring& message);
    // The format is that of wprintf; levels by number as in runtime/MavLogInterface.h.
    static void writeLevelV(int level, const char* file, int line, const char* function, const wchar_t* tag,
                            const wchar_t* format, ...);

    // Qt's message handler while logging is on: critical and fatal messages are logged, all others dropped.
    static void msgHandler(QtMsgType type, const QMessageLogContext& context, const QString& message);

    // The folder of the log files; empty without a log library.
    static std::wstring getMavLogSavePath();
    static bool isLogInfoTypeEnable();
    static bool isUsedMavLogPlugin();
    // Has no effect: every line is written whatever the predicate says.
    static void setConstraint(const std::function<bool(const std::wstring& level, const std::wstring& tag,
                                                       const std::wstring& message)>& predicate);

public Q_SLOTS:
    static void onAboutToQuit();

private:
    static bool init();
};

extern "C" CORVANE_EXPORT void _mav_log_msg(const wchar_t* level, const wchar_t* tag, const wchar_t* message);
