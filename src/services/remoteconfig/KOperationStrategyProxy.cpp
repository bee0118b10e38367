#include "services/remoteconfig/KOperationStrategyProxy.h"

#include "core/KCoreApplication.h"
#include "runtime/KxLoggerLite.h"
#include "runtime/threads/KThreadTiming.h"
#include "services/remoteconfig/KOperationStrategyModuleLoader.h"

#include <algorithm>

namespace {

constexpr int GroupSize = 512;

KOperationStrategyRequestContext request(KOperationStrategyMsgType type, QGenericReturnArgument result,
                                         const std::array<QGenericArgument, 10>& arguments)
{
    return {type / GroupSize, type, result, arguments};
}

} // namespace

KOperationStrategyProxy::KOperationStrategyProxy(QObject* parent)
    : QObject(parent)
    , m_module(std::make_unique<KOperationStrategyModuleLoader>())
{
    KThreadTiming* const timing =
        corvane::application() ? corvane::application()->getThreadTiming() : nullptr;
    if (timing)
        timing->registerStatesChanged(KThreadTiming::HostReady, m_module.get(),
                                      [this](auto) { m_module->OnThreadTimingEvent(); });
}

KOperationStrategyProxy::~KOperationStrategyProxy() = default;

// Returns whether every argument that has a type also has a value.
bool KOperationStrategyProxy::isValidContext(const KOperationStrategyRequestContext& context)
{
    const auto isValid = [](const QGenericArgument& argument) { return !argument.name() || argument.data(); };
    return isValid(context.ret) && std::all_of(context.args.begin(), context.args.end(), isValid);
}

bool KOperationStrategyProxy::Invoke(KOperationStrategyMsgType type, Argument a0, Argument a1, Argument a2,
                                     Argument a3, Argument a4, Argument a5, Argument a6, Argument a7,
                                     Argument a8, Argument a9)
{
    return Invoke(type, QGenericReturnArgument(), a0, a1, a2, a3, a4, a5, a6, a7, a8, a9);
}

bool KOperationStrategyProxy::Invoke(KOperationStrategyMsgType type, QGenericReturnArgument result,
                                     Argument a0, Argument a1, Argument a2, Argument a3, Argument a4,
                                     Argument a5, Argument a6, Argument a7, Argument a8, Argument a9)
{
    const auto context = request(type, result, {a0, a1, a2, a3, a4, a5, a6, a7, a8, a9});
    if (!isValidContext(context)) {
        KxLoggerLite::writeError("koperationstrategy_corvane", "Invalid arg context!");
        return false;
    }
    return m_module->call("Invoke", context);
}

bool KOperationStrategyProxy::Query(KOperationStrategyMsgType type, Argument a0, Argument a1, Argument a2,
                                    Argument a3, Argument a4, Argument a5, Argument a6, Argument a7,
                                    Argument a8, Argument a9)
{
    return m_module->call("Query", request(type, {}, {a0, a1, a2, a3, a4, a5, a6, a7, a8, a9}));
}
