#pragma once

#include "platform/Export.h"

#include <QObject>

#include <deque>
#include <functional>

class PageHttpAccess;

namespace corvane {

// The queue of requests that the pages of one other site send through the program. As in a browser, only a
// few are sent at the same time, because many replies could use up the program's memory. Each site needs its
// own queue, because a request may never end.
class CORVANE_EXPORT PageRequestQueue : public QObject
{
public:
    // Calls `send` immediately, or when enough earlier requests have been deleted. `send` must return the
    // request that it has sent. `size` is the length of the request.
    void add(int size, std::function<PageHttpAccess*()> send);
    // Returns whether the requests are too many or too long for the page to make another one.
    bool isFull() const;

private:
    void sendNext();

    std::deque<std::pair<int, std::function<PageHttpAccess*()>>> m_waiting;
    qint64 m_size = 0; // of all requests that haven't ended
    int m_sentCount = 0;
};

} // namespace corvane
