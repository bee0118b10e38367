#pragma once

#include "platform/Export.h"

#include <QtGlobal>

#include <functional>
#include <map>

// What the pages of a web view ask for of camera, microphone and the like, until the view's host answers.
class CORVANE_EXPORT MediaRequests
{
public:
    // Off, nothing is granted; else the host is asked, or everything is.
    struct Policy
    {
        void allowAll(bool on)
        {
            isOn = true;
            allowsAll = on;
        }

        bool isOn = false;
        bool allowsAll = false;
    };
    using Answer = std::function<void(quint32 allowed)>;

    // The number by which the host answers; -1 when it needn't be asked.
    int add(const Policy& policy, quint32 permissions, Answer answer);
    // False when nobody waits for it. Only what was asked for is granted.
    bool answer(int id, bool allow, quint32 permissions);
    // Nobody waits any more.
    void clear() { m_requests.clear(); }

private:
    struct Request
    {
        quint32 permissions;
        Answer answer;
    };

    std::map<int, Request> m_requests;
    int m_lastId = -1;
};
