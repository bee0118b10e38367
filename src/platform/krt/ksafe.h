#pragma once

#include "platform/Export.h"

#include <QLibrary>
#include <QString>
#include <QStringList>

#include <map>

// Starts programs and opens what the user has clicked. Arguments are always passed as a list and never
// through a shell.
namespace krt::ksafe {

// Starts programs, and checks whether programs, addresses and files can be opened safely.
class CORVANE_EXPORT KProcess
{
public:
    // The result of a check. Programs have no signatures on this system, so the result for a program is
    // always BadSignature.
    enum SafeCheckType { BadSignature = 0, GoodSignature = 1, Url = 2, LocalFile = 3 };
    using SafeCheckNotify = void (*)(void* context, SafeCheckType type, bool result, const QString& detail);

    using Variables = std::map<QString, QString>;

    // Starts a program that isn't ended with this process. It gets this process's environment and, in
    // addition, `variables`. If `folder` is empty, it starts in the current folder. Returns false if it can't
    // be started.
    static bool StartDetach(const QString& program, const QStringList& arguments,
                            const QString& folder = QString(), qint64* processId = nullptr,
                            const Variables& variables = {});

    // Returns whether the file is executable and no other user of the machine can have changed it.
    static bool checkApplicationSafe(const QString& file);
    // Returns whether the address can be opened safely. Returns true for web and mail addresses, and for the
    // suite's own schemes if a program is installed for them. Returns false for addresses that could start
    // another program.
    static bool checkUrl(const QString& url);
    // Returns whether the file exists and isn't of a type that desktops run when it is opened.
    static bool checkLocalFileSafe(const QString& file);

    // Sets a function that is called with the result of every check, on the thread of the check. Returns a
    // handle, which is never null.
    static void* subscribeSafeCheckNotify(SafeCheckNotify notify, void* context);
    static void unsubscribeSafeCheckNotify(void* handle);
};

// Returns whether the file is a program for this or another system, a script that names its interpreter, or a
// desktop entry.
CORVANE_EXPORT bool checkPEFile(const QString& path);
// Returns whether a file that begins with this content is a program, script or desktop entry.
CORVANE_EXPORT bool checkPEFile(const QByteArray& content);

// A library of the suite. It is loaded by its full path, and never searched for elsewhere. It stays loaded
// until the process ends, so its functions stay valid.
class CORVANE_EXPORT KLibrary
{
public:
    // Returns whether only the system and this user can have written the library. For libraries whose path
    // was read from a file.
    static bool isSafe(const QString& path);

    // Loads one of the suite's libraries, for example "libgesture.so" for "gesture". Returns false if that
    // fails.
    bool loadFramework(const QString& baseName);
    // Loads another library, such as one in a plug-in's folder. Returns false if the path isn't absolute.
    bool load(const QString& path);
    bool isLoaded() const { return m_library.isLoaded(); }
    // Returns the path from which the library was loaded, or the last path that was tried.
    QString fileName() const { return m_library.fileName(); }
    QString errorString() const { return m_library.errorString(); }
    // Returns null if no library is loaded or it has no such function.
    QFunctionPointer resolve(const char* name);

private:
    QLibrary m_library;
};

// Returns the schemes of addresses that the suite's programs open, such as "mavvek:".
CORVANE_EXPORT const QStringList& suiteSchemes();

// Shows the folder in the file manager. If `select` is true, shows the folder that contains `path`, and
// selects `path`.
CORVANE_EXPORT bool exploreTo(const QString& path, bool select);

} // namespace krt::ksafe

namespace krt::kunsafe {

// Describes what the desktop opens or starts. Unused fields are empty.
struct ShellExecuteInfo
{
    // The action: "open" or an empty string to open or start something, or "runas" to start a program as the
    // administrator, after the user has agreed.
    QString verb;
    QString file;
    // The arguments in one string. Spaces separate them, and double quotes group them.
    QString parameters;
    QString folder;
    // Set by the call: the ID of the started program, or 0 if the desktop has opened a document.
    qint64 processId = 0;
    // Set by the call: the system's error number if it has failed.
    int error = 0;
};

// Starts a program, or opens a file or address with its application. Returns false and sets info.error if
// that fails. The caller must check whether it is safe.
CORVANE_EXPORT bool KShellExecuteExW(ShellExecuteInfo& info);

} // namespace krt::kunsafe
