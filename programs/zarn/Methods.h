#pragma once

#include "CloudLink_types.h"

#include "ipc/SerializeThriftArg.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/cloud/messages/MessageTypes.h"

#include <QMap>
#include <QStringList>

#include <functional>
#include <map>

// The methods of the cloud service, by name. Each call returns one result, immediately or later. Results can
// be returned on any thread.
class Methods
{
public:
    using Values = QMap<QString, QString>;
    using Finish = std::function<void(const vek::zarn::CallAnswer& answer)>;
    // Runs `work` on the main thread.
    using Post = std::function<void(std::function<void()> work)>;
    template<typename Result>
    using Answer = std::function<void(const Result& result)>;

    // The thread on which a method runs. With AnyThread, results arrive sooner, and several clients are
    // served at the same time.
    enum Thread { MainThread, AnyThread };

    // A method with strings as arguments, which runs on the main thread. The caller gets the result as a
    // KRpcResponse. A code other than 0 means that it has failed.
    using TextMethod = std::function<vek::zarn::ZarnIpcResult(const QStringList& texts)>;
    void add(const QString& name, TextMethod method);
    // A method like TextMethod that returns its result later.
    using LateTextMethod =
        std::function<void(const QStringList& texts, const Answer<vek::zarn::ZarnIpcResult>& answer)>;
    void addLater(const QString& name, LateTextMethod method);

    // Adds a method whose argument is a message or a std::string. The caller's slot receives the result.
    template<typename Argument, typename Result>
    void add(const QString& name, std::function<void(const Argument& argument, Answer<Result> answer)> method,
             Thread thread = MainThread)
    {
        m_messageMethods[name] = [=](const std::string& bytes, const Finish& finish, const Post& post) {
            Argument argument;
            if constexpr (std::is_same_v<Argument, std::string>)
                argument = bytes;
            else if (!readThriftArg(bytes, argument))
                return finish({});
            const auto answer = [finish](const Result& result) { finish(encoded(result)); };
            thread == AnyThread ? method(argument, answer) : post([=] { method(argument, answer); });
        };
    }

    // An operation that is called by "zarnIpcCall".
    using Operation = std::function<void(const Values& values, Answer<vek::zarn::ZarnIpcResult> answer)>;
    void addOperation(const QString& name, Operation operation, Thread thread = MainThread);

    // Calls a method. If it is unknown, the answer is empty. Thread-safe.
    void call(const std::string& method, const std::vector<std::string>& texts, const Finish& finish,
              const Post& post) const;
    void callWith(const std::string& method, const std::string& argument, const Finish& finish,
                  const Post& post) const;

private:
    using MessageMethod =
        std::function<void(const std::string& bytes, const Finish& finish, const Post& post)>;

    static vek::zarn::CallAnswer encoded(const apache::thrift::TBase& result);

    std::map<QString, LateTextMethod> m_textMethods;
    std::map<QString, MessageMethod> m_messageMethods;
    std::map<QString, std::pair<Operation, Thread>> m_operations;
};

// Returns a result. The code 0 means success.
vek::zarn::ZarnIpcResult result(int code, const Methods::Values& values = {});
