#pragma once

#include "platform/KernelEvent.h"

#include <QString>
#include <QStringList>
#include <QVector>

#include <functional>

// The interface between the library and the add-on "rizuvovu".

// The sandbox's functions. Bits that this system doesn't support are ignored.
enum SandboxFlag : quint16 {
    SandboxRegHook = 1 << 0,
    SandboxMemoryHook = 1 << 1,
    SandboxNoFileCheck = 1 << 2,
    SandboxPeCheck = 1 << 3, // programs are verified before they start
    SandboxNewFileSuffixCheck = 1 << 4,
    SandboxNoComCheck = 1 << 5,
    SandboxVirtualFunctionHook = 1 << 6,
    SandboxWmiCreateProcessCheck = 1 << 7,
    SandboxNoProcessCheck = 1 << 8,
    SandboxProcessBlackList = 1 << 9,
    SandboxSelfStackCapture = 1 << 10,
    SandboxFileNameWithAdsData = 1 << 11,
};

// The sandbox's settings.
struct SandboxExecArgs
{
    quint16 flags = 0;
    QStringList blackProcessList; // names of programs that may not start
    QStringList peCheckWhiteList; // names of programs that aren't verified
};

// A message from the sandbox. Owned by the add-on, to which the library returns it after reading. `kind`
// determines the derived type.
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

// Reports that the sandbox has prevented something.
struct SandboxIntercept : SandboxMessage
{
    SandboxIntercept()
        : SandboxMessage(Intercept)
    {}
    QString apiName;
    QString target;
    QVector<quint64> stack; // code addresses, the innermost first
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

// Asks whether a program is unmodified since its installation.
struct SandboxFileIntegrity : SandboxMessage
{
    SandboxFileIntegrity()
        : SandboxMessage(FileIntegrity)
    {}
    QString path;
    std::function<void(bool isIntact)> answer; // releases the thread that waits for the answer
};

// The add-on's object, through which the library gets messages.
class ISandboxManager
{
public:
    // Sets whether the library receives messages and answers them.
    virtual void setBrokerEnabled(bool isEnabled) = 0;
    // Returns a handle that is signalled while there are messages.
    virtual platform::KernelHandle messageEvent() = 0;
    // Returns null if there is no message.
    virtual SandboxMessage* takeMessage() = 0;
    virtual void releaseMessage(SandboxMessage* message) = 0;
    // Returns whether the sandbox is still active and unmodified.
    virtual bool destructionOk() = 0;

protected:
    ~ISandboxManager() = default;
};

// The functions of the add-on.
extern "C" {
// Starts the sandbox in this process.
Q_DECL_EXPORT bool Exec(const SandboxExecArgs* arguments);
Q_DECL_EXPORT ISandboxManager* GetSandboxManager();
}
