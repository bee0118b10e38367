#pragma once

#include "CloudLink_types.h"

#include "ipc/SerializeThriftArg.h"
#include "services/cloud/messages/CloudMessages.h"
#include "services/cloud/messages/MessageTypes.h"

#include <QMap>
#include <QStringList>

#include <functional>
#include <map>

// What the cloud service can be asked, by the names of its methods. Each answers once, at once or later, from
// any thread.
class Methods
{
public:
    using Values = QMap<QString, QString>;
    using Finish = std::function<void(const vek::zarn::CallAnswer& answer)>;
    // Has something done on the main thread.
    using Post = std::function<void(std::function<void()> work)>;
    template<typename Result>
    using Answer = std::function<void(const Result& result)>;

    // Where a method runs. On any thread it answers sooner, and several clients at once.
    enum Thread { MainThread, AnyThread };

    // With texts, on the main thread. What it returns, the caller gets as a KRpcResponse; a code other than 0
    // is a failure.
    using TextMethod = std::function<vek::zarn::ZarnIpcResult(const QStringList& texts)>;
    void add(const QString& name, TextMethod method);
    // The same for one that answers when it can.
    using LateTextMethod =
        std::function<void(const QStringList& texts, const Answer<vek::zarn::ZarnIpcResult>& answer)>;
    void addLater(const QString& name, LateTextMethod method);

    // With a message, or a std::string alone: the caller's slot takes the result.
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

    // The operations that "zarnIpcCall" names.
    using Operation = std::function<void(const Values& values, Answer<vek::zarn::ZarnIpcResult> answer)>;
    void addOperation(const QString& name, Operation operation, Thread thread = MainThread);

    // From any thread. What nobody knows has an empty answer.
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

// 0 is success.
vek::zarn::ZarnIpcResult result(int code, const Methods::Values& values = {});
