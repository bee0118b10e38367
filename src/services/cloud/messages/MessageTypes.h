#pragma once

#include <QByteArray>
#include <QGenericArgument>
#include <QVariant>

namespace apache::thrift {
class TBase;
}

// Finds messages by the names of their types, as in generic arguments and slots. Add new messages to
// MessageTypes.cpp.
namespace vek::zarn {

// Returns the message that `argument` contains, or null if its type isn't known.
const apache::thrift::TBase* messageIn(const QGenericArgument& argument);

// Returns the type name of a result.
const char* nameOf(const apache::thrift::TBase& answer);

// A result that can be passed to a slot, whose parameter type can be written with or without the namespace.
class AnswerValue
{
public:
    // Creates an empty message of the type. isValid() returns false if the type isn't known.
    explicit AnswerValue(const QByteArray& typeName);

    bool isValid() const { return m_value.isValid(); }
    // Returns the message, into which the result is to be read.
    apache::thrift::TBase* message();
    // Returns the type's name without the namespace.
    QByteArray name() const;
    QGenericArgument argument() const;

private:
    const QByteArray m_typeName;
    const struct AnswerType* const m_type;
    QVariant m_value;
};

} // namespace vek::zarn
