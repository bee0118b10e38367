#pragma once

#include "platform/krt/KCommonEvent.h"

class IKScrollReport;

// Sent before a movement. Accept it if you have set the record's values.
class KScrollPrepareEvent : public KEventArg2<IKScrollReport*, IKScrollReport*>
{
public:
    static constexpr int Number = 33400;

    KScrollPrepareEvent(IKScrollReport* record, IKScrollReport* scroller)
        : KEventArg2<IKScrollReport*, IKScrollReport*>(Number, record, scroller)
    {}

    IKScrollReport* record() const { return value<0>(); }
    IKScrollReport* scroller() const { return value<1>(); }
};

// Sent when the content moves.
class KScrollEvent : public KEventArg2<IKScrollReport*, IKScrollReport*>
{
public:
    static constexpr int Number = 33401;

    KScrollEvent(IKScrollReport* position, IKScrollReport* progress)
        : KEventArg2<IKScrollReport*, IKScrollReport*>(Number, position, progress)
    {}

    IKScrollReport* position() const { return value<0>(); }
    IKScrollReport* progress() const { return value<1>(); }
};
