#pragma once

#include <QByteArray>
#include <QGenericArgument>
#include <QVariant>

namespace apache::thrift {
class TBase;
}

// The calls' messages by the names of their types, as generic arguments and slots write them. A new message
// gets its line in MessageTypes.cpp.
namespace vek::zarn {

// The message that the argument points at; null when there is none of that name.
const apache::thrift::TBase* messageIn(const QGenericArgument& argument);

// Under which name an answer's type is known.
const char* nameOf(const apache::thrift::TBase& answer);

// An answer as a slot takes it, which writes its type with or without the namespace.
class AnswerValue
{
public:
    // Empty, or invalid when there is no answer of that name.
    explicit AnswerValue(const QByteArray& typeName);

    bool isValid() const { return m_value.isValid(); }
    // Where to read the answer into, and its name without the namespace.
    apache::thrift::TBase* message();
    QByteArray name() const;
    QGenericArgument argument() const;

private:
    const QByteArray m_typeName;
    const struct AnswerType* const m_type;
    QVariant m_value;
};

} // namespace vek::zarn
