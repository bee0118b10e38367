#pragma once

#include "platform/Export.h"

#include <QLibrary>
#include <QString>
#include <QStringList>

#include <map>

// Starting programs and opening what people click on. Arguments are always a list and never go through a
// shell.
namespace krt::ksafe {

class CORVANE_EXPORT KProcess
{
public:
    // Programs carry no signature here, so a program's check always counts as one with a bad signature.
    enum SafeCheckType { BadSignature = 0, GoodSignature = 1, Url = 2, LocalFile = 3 };
    using SafeCheckNotify = void (*)(void* context, SafeCheckType type, bool result, const QString& detail);

    using Variables = std::map<QString, QString>;

    // Starts the program so that it outlives this process. It inherits the environment and gets the variables
    // besides; an empty folder keeps the current one.
    static bool StartDetach(const QString& program, const QStringList& arguments,
                            const QString& folder = QString(), qint64* processId = nullptr,
                            const Variables& variables = {});

    // A program is safe to start when it is an executable file that no other user of the machine can have
    // changed.
    static bool checkApplicationSafe(const QString& file);
    // Web and mail addresses may be opened, and the suite's own where a program is installed for them;
    // everything that could start another program may not.
    static bool checkUrl(const QString& url);
    // A file may be opened when it exists and isn't one that desktops run when it is opened.
    static bool checkLocalFileSafe(const QString& file);

    // The function is told the outcome of every check, on the thread that checks. The handle is never null.
    static void* subscribeSafeCheckNotify(SafeCheckNotify notify, void* context);
    static void unsubscribeSafeCheckNotify(void* handle);
};

// Whether a file, or what is to become one, is a program: of this system, of another, or a script that names
// what runs it.
CORVANE_EXPORT bool checkPEFile(const QString& path);
CORVANE_EXPORT bool checkPEFile(const QByteArray& content);

// A library of the suite, loaded by its full path and never searched for elsewhere. Once loaded it stays for
// the life of the process, and so does what was resolved in it.
class CORVANE_EXPORT KLibrary
{
public:
    // Whether nobody but the system and this user can have written what is loaded from there. For libraries
    // that a file names and not the suite itself.
    static bool isSafe(const QString& path);

    // By its base name: "gesture" is "libgesture.so" among the suite's libraries.
    bool loadFramework(const QString& baseName);
    // A library elsewhere, such as in a plug-in's folder. False for a path that isn't absolute.
    bool load(const QString& path);
    bool isLoaded() const { return m_library.isLoaded(); }
    // Where it was looked for last, and what was wrong.
    QString fileName() const { return m_library.fileName(); }
    QString errorString() const { return m_library.errorString(); }
    // Null when nothing is loaded or the library has no such function.
    QFunctionPointer resolve(const char* name);

private:
    QLibrary m_library;
};

// The schemes of addresses that the suite's own programs answer: "mavvek:" and others.
CORVANE_EXPORT const QStringList& suiteSchemes();

// Shows the folder in the file manager; with select, the folder around the path, with the path selected.
CORVANE_EXPORT bool exploreTo(const QString& path, bool select);

} // namespace krt::ksafe

namespace krt::kunsafe {

// What the desktop is to open or start. Empty fields are left out.
struct ShellExecuteInfo
{
    // "open" when empty; "runas" starts the program with administrator rights, after asking the user.
    QString verb;
    QString file;
    // One line, split at blanks; double quotes group.
    QString parameters;
    QString folder;
    // Out: the started program's id, 0 when the desktop opened a document.
    qint64 processId = 0;
    // Out: the system's error number when it failed.
    int error = 0;
};

// Starts a program, or opens anything else with its application. Checks nothing: callers check first.
CORVANE_EXPORT bool KShellExecuteExW(ShellExecuteInfo& info);

} // namespace krt::kunsafe
