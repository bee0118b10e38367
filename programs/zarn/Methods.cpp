/*
 * Finds the method that a client calls by name and passes its result back in serialized form.
 * Three maps hold the methods by kind of argument: strings, messages and named values. The maps
 * have no lock, so registration has to end before calls arrive on other threads. A call that can't
 * be matched or read finishes at once with an empty answer, so the client isn't left waiting.
 */
#include "Methods.h"

using namespace vek::zarn;

namespace {

template<typename Method>
const Method* find(const std::map<QString, Method>& methods, const std::string& name)
{
    // Posted work keeps the returned pointer into the map, so the entry and its owner have to
    // exist until that work has run.
    const auto method = methods.find(QString::fromStdString(name));
    return method == methods.end() ? nullptr : &method->second;
}

QStringList toTexts(const std::vector<std::string>& texts)
{
    QStringList list;
    for (const std::string& text : texts)
        list << QString::fromStdString(text);
    return list;
}

} // namespace

void Methods::add(const QString& name, TextMethod method)
{
    // Wraps the method as one that answers immediately, so call() needs one map for both kinds.
    addLater(name, [method](const QStringList& texts, const auto& answer) { answer(method(texts)); });
}

void Methods::addLater(const QString& name, LateTextMethod method)
{
    m_textMethods[name] = std::move(method);
}

void Methods::addOperation(const QString& name, Operation operation, Thread thread)
{
    m_operations[name] = {std::move(operation), thread};
}

CallAnswer Methods::encoded(const apache::thrift::TBase& result)
{
    CallAnswer answer;
    answer.type = nameOf(result);
    answer.bytes = serializeThriftArg(&result);
    return answer;
}

void Methods::call(const std::string& method, const std::vector<std::string>& texts, const Finish& finish,
                   const Post& post) const
{
    const LateTextMethod* const found = find(m_textMethods, method);
    if (!found)
        return finish({});
    // The work gets copies of the texts and the callback, because the caller's references can be
    // gone when it runs.
    post([=] {
        (*found)(toTexts(texts), [finish](const ZarnIpcResult& result) { finish(encoded(result)); });
    });
}

void Methods::callWith(const std::string& method, const std::string& argument, const Finish& finish,
                       const Post& post) const
{
    if (method == "asyncCall") {
        // Clients of the document centre send strings in a message.
        kdc::KdcIpcArg arguments;
        // An unreadable message falls through to the empty answer at the end, as an unknown
        // operation does below.
        if (readThriftArg(argument, arguments))
            return call(arguments.method, arguments.argList, finish, post);
    } else if (method == "zarnIpcCall") {
        ZarnIpcArg arguments;
        const bool isWhole = readThriftArg(argument, arguments);
        if (const auto* const found = isWhole ? find(m_operations, arguments.method) : nullptr) {
            Values values;
            for (const auto& [key, value] : arguments.argMap)
                values.insert(QString::fromStdString(key), QString::fromStdString(value));
            const auto answer = [finish](const ZarnIpcResult& result) { finish(encoded(result)); };
            if (found->second == AnyThread)
                return found->first(values, answer);
            return post([=] { found->first(values, answer); });
        }
    } else if (const MessageMethod* const found = find(m_messageMethods, method)) {
        return (*found)(argument, finish, post);
    }
    finish({});
}

ZarnIpcResult result(int code, const Methods::Values& values)
{
    ZarnIpcResult result;
    result.code = code;
    for (auto value = values.begin(); value != values.end(); ++value)
        result.resultMap.emplace(value.key().toStdString(), value.value().toStdString());
    return result;
}
