#pragma once

#include "platform/Export.h"

#include <QGenericArgument>
#include <QObject>

#include <array>
#include <memory>

// What is asked; the add-on and those who ask it know the numbers. Each group has 512.
enum KOperationStrategyMsgType : qint32 {};

struct KOperationStrategyRequestContext
{
    qint32 group = 0;
    qint32 msg = 0;
    QGenericReturnArgument ret;
    // They point to variables of the caller.
    std::array<QGenericArgument, 10> args;
};

class KOperationStrategyModuleLoader;

// Asks the add-on "koperationstrategy", which doesn't come with the suite; without it everything is false. The first request
// loads it. From any thread; the add-on answers on the same one.
class CORVANE_EXPORT KOperationStrategyProxy : public QObject
{
public:
    using Argument = QGenericArgument;

    bool Invoke(KOperationStrategyMsgType type, Argument a0 = {}, Argument a1 = {}, Argument a2 = {}, Argument a3 = {},
                Argument a4 = {}, Argument a5 = {}, Argument a6 = {}, Argument a7 = {}, Argument a8 = {},
                Argument a9 = {});
    bool Invoke(KOperationStrategyMsgType type, QGenericReturnArgument result, Argument a0 = {}, Argument a1 = {},
                Argument a2 = {}, Argument a3 = {}, Argument a4 = {}, Argument a5 = {}, Argument a6 = {},
                Argument a7 = {}, Argument a8 = {}, Argument a9 = {});
    bool Query(KOperationStrategyMsgType type, Argument a0 = {}, Argument a1 = {}, Argument a2 = {}, Argument a3 = {},
               Argument a4 = {}, Argument a5 = {}, Argument a6 = {}, Argument a7 = {}, Argument a8 = {},
               Argument a9 = {});

protected:
    // The application object makes it.
    explicit KOperationStrategyProxy(QObject* parent);
    ~KOperationStrategyProxy() override;

private:
    static bool isValidContext(const KOperationStrategyRequestContext& context);

    const std::unique_ptr<KOperationStrategyModuleLoader> m_module;
};
