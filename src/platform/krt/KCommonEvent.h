#pragma once

#include "platform/Export.h"

#include <QEvent>

#include <tuple>

// An event of the suite, with a number that Qt doesn't use and any values. Values are passed unchanged. For
// pointers, the sender decides who owns the object.
class CORVANE_EXPORT KCommonEvent : public QEvent
{
public:
    explicit KCommonEvent(int type)
        : QEvent(Type(type))
    {}
};

template<typename... Values>
class CORVANE_EXPORT KEventArgs : public KCommonEvent
{
public:
    explicit KEventArgs(int type, Values... values)
        : KCommonEvent(type)
        , m_values(std::move(values)...)
    {}

    // Returns one of the values. The first has the number 0.
    template<std::size_t Number>
    const auto& value() const
    {
        return std::get<Number>(m_values);
    }

private:
    const std::tuple<Values...> m_values;
};

template<typename A>
using KEventArg1 = KEventArgs<A>;
template<typename A, typename B>
using KEventArg2 = KEventArgs<A, B>;
template<typename A, typename B, typename C>
using KEventArg3 = KEventArgs<A, B, C>;
template<typename A, typename B, typename C, typename D>
using KEventArg4 = KEventArgs<A, B, C, D>;
