#pragma once

#include "platform/Export.h"

#include <QObject>

#include <deque>
#include <functional>

class PageHttpAccess;

namespace corvane {

// The requests that the pages of another site have sent through the program. Only a few are sent at once, as
// in a browser: replies arrive even while the program is busy with earlier ones, and many would use up its
// memory. A request may never end, so each site needs a queue of its own.
class CORVANE_EXPORT PageRequestQueue : public QObject
{
public:
    // Calls send immediately, or when enough earlier requests have been deleted. send must return the
    // request that it has sent.
    // size is the length of the request.
    void add(int size, std::function<PageHttpAccess*()> send);
    // Returns whether so many requests are waiting that the page must not make others.
    bool isFull() const;

private:
    void sendNext();

    std::deque<std::pair<int, std::function<PageHttpAccess*()>>> m_waiting;
    qint64 m_waitingSize = 0;
    int m_sentCount = 0;
};

} // namespace corvane
