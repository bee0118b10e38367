#pragma once

#include "platform/Export.h"

#include <QGenericArgument>
#include <QObject>

#include <array>
#include <memory>

// The types of requests. The add-on and its callers define the values; each group of requests has 512.
enum KOperationStrategyMsgType : qint32 {};

// A request: its group and type, and the variables for its result and arguments.
struct KOperationStrategyRequestContext
{
    qint32 group = 0;
    qint32 msg = 0;
    QGenericReturnArgument ret;
    // The request's arguments, which refer to variables of the caller.
    std::array<QGenericArgument, 10> args;
};

class KOperationStrategyModuleLoader;

// Sends requests to the add-on "koperationstrategy", which doesn't ship with the suite. Without it, all
// functions return false. The first request loads it. Thread-safe; the add-on is called on the caller's
// thread.
class CORVANE_EXPORT KOperationStrategyProxy : public QObject
{
public:
    using Argument = QGenericArgument;

    bool Invoke(KOperationStrategyMsgType type, Argument a0 = {}, Argument a1 = {}, Argument a2 = {},
                Argument a3 = {}, Argument a4 = {}, Argument a5 = {}, Argument a6 = {}, Argument a7 = {},
                Argument a8 = {}, Argument a9 = {});
    bool Invoke(KOperationStrategyMsgType type, QGenericReturnArgument result, Argument a0 = {},
                Argument a1 = {}, Argument a2 = {}, Argument a3 = {}, Argument a4 = {}, Argument a5 = {},
                Argument a6 = {}, Argument a7 = {}, Argument a8 = {}, Argument a9 = {});
    bool Query(KOperationStrategyMsgType type, Argument a0 = {}, Argument a1 = {}, Argument a2 = {},
               Argument a3 = {}, Argument a4 = {}, Argument a5 = {}, Argument a6 = {}, Argument a7 = {},
               Argument a8 = {}, Argument a9 = {});

protected:
    // Called by the application object only.
    explicit KOperationStrategyProxy(QObject* parent);
    ~KOperationStrategyProxy() override;

private:
    static bool isValidContext(const KOperationStrategyRequestContext& context);

    const std::unique_ptr<KOperationStrategyModuleLoader> m_module;
};
