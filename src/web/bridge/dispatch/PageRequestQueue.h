#pragma once

#include "platform/Export.h"

#include <QObject>

#include <deque>
#include <functional>

class PageHttpAccess;

namespace corvane {

// The requests that a page of another site has sent through the program. Only a few are sent at once, as in a
// browser: replies arrive even while the program is busy with earlier ones, and many would use up its memory.
class CORVANE_EXPORT PageRequestQueue : public QObject
{
public:
    // Calls send immediately, or when enough earlier requests have been deleted. send must return the
    // request that it has sent.
    void add(std::function<PageHttpAccess*()> send);
    // Returns whether so many requests are waiting that the page must not make others.
    bool isFull() const;
    // Drops the requests that haven't been sent.
    void clear();

private:
    void sendNext();

    std::deque<std::function<PageHttpAccess*()>> m_waiting;
    int m_sentCount = 0;
};

} // namespace corvane
