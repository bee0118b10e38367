#pragma once

#include <QDebug>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRect>

#include <ostream>

namespace support {

template<typename Value>
void print(const Value& value, std::ostream& stream)
{
    QString text;
    QDebug(&text).nospace() << value;
    stream << text.toStdString();
}

} // namespace support

// Prints the value if a test fails. Without such a function beside its type, GoogleTest prints its bytes.
inline void PrintTo(const QString& value, std::ostream* stream)
{
    support::print(value, *stream);
}

inline void PrintTo(const QSize& value, std::ostream* stream)
{
    support::print(value, *stream);
}

inline void PrintTo(const QRect& value, std::ostream* stream)
{
    support::print(value, *stream);
}

inline void PrintTo(const QJsonValue& value, std::ostream* stream)
{
    support::print(value, *stream);
}

inline void PrintTo(const QJsonValueRef& value, std::ostream* stream)
{
    support::print(QJsonValue(value), *stream);
}

inline void PrintTo(const QJsonObject& value, std::ostream* stream)
{
    support::print(value, *stream);
}

inline void PrintTo(const QJsonArray& value, std::ostream* stream)
{
    support::print(value, *stream);
}

inline void PrintTo(const QJsonDocument& value, std::ostream* stream)
{
    support::print(value, *stream);
}
