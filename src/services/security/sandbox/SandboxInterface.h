#pragma once

#include "platform/KernelEvent.h"

#include <QString>
#include <QStringList>
#include <QVector>

#include <functional>

// What the library and the add-on "rizuvovu" say to each other. The add-on exports
//     bool Exec(const SandboxExecArgs*), which installs the sandbox in this process, and
//     ISandboxManager* GetSandboxManager().

// What the sandbox does. Bits that this system has no use for are ignored.
enum SandboxFlag : quint16 {
    SandboxRegHook = 1 << 0,
    SandboxMemoryHook = 1 << 1,
    SandboxNoFileCheck = 1 << 2,
    SandboxPeCheck = 1 << 3, // programs are checked before they start
    SandboxNewFileSuffixCheck = 1 << 4,
    SandboxNoComCheck = 1 << 5,
    SandboxVirtualFunctionHook = 1 << 6,
    SandboxWmiCreateProcessCheck = 1 << 7,
    SandboxNoProcessCheck = 1 << 8,
    SandboxProcessBlackList = 1 << 9,
    SandboxSelfStackCapture = 1 << 10,
    SandboxFileNameWithAdsData = 1 << 11,
};

struct SandboxExecArgs
{
    quint16 flags = 0;
    QStringList blackProcessList; // names of programs that mustn't start
    QStringList peCheckWhiteList; // names of programs that start unchecked
};

// The add-on owns messages; the library reads them and gives each one back. The kind says what it really is.
struct SandboxMessage
{
    enum Kind : quint32 { Intercept = 1, BrokerError, StackCapture, Process, FileIntegrity };

    quint32 kind;

protected:
    explicit SandboxMessage(quint32 messageKind)
        : kind(messageKind)
    {}
    ~SandboxMessage() = default;
};

// Something was kept from happening.
struct SandboxIntercept : SandboxMessage
{
    SandboxIntercept()
        : SandboxMessage(Intercept)
    {}
    QString apiName;
    QString target;
    QVector<quint64> stack; // addresses of code, the innermost first
    QString logVersion;
};

struct SandboxBrokerError : SandboxMessage
{
    SandboxBrokerError()
        : SandboxMessage(BrokerError)
    {}
    QString errorType;
    QString errorText;
};

struct SandboxStackCapture : SandboxMessage
{
    SandboxStackCapture()
        : SandboxMessage(StackCapture)
    {}
    QVector<quint64> systemStack;
    QVector<quint64> ownStack;
};

struct SandboxProcess : SandboxMessage
{
    SandboxProcess()
        : SandboxMessage(Process)
    {}
    QString path;
};

// Whether a program is as it was installed.
struct SandboxFileIntegrity : SandboxMessage
{
    SandboxFileIntegrity()
        : SandboxMessage(FileIntegrity)
    {}
    QString path;
    std::function<void(bool isIntact)> answer; // wakes whoever waits for it
};

class ISandboxManager
{
public:
    // Whether somebody takes messages and answers.
    virtual void setBrokerEnabled(bool isEnabled) = 0;
    // Signalled as long as messages wait.
    virtual platform::KernelHandle messageEvent() = 0;
    // Null when none waits.
    virtual SandboxMessage* takeMessage() = 0;
    virtual void releaseMessage(SandboxMessage* message) = 0;
    // Whether the sandbox is still as it was installed.
    virtual bool destructionOk() = 0;

protected:
    ~ISandboxManager() = default;
};
