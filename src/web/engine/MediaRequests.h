#pragma once

#include "platform/Export.h"

#include <QtGlobal>

#include <functional>
#include <map>

// The requests of a web view's pages for the camera, microphone and screen that the host hasn't answered yet.
class CORVANE_EXPORT MediaRequests
{
public:
    // The rule for answering requests. If isOn is false, they are refused; otherwise the host is asked or all
    // are granted.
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

    // Adds a request and returns its ID. If the host needn't be asked, answers it and returns -1.
    int add(const Policy& policy, quint32 permissions, Answer answer);
    // Answers the request. Grants only permissions that were requested. Returns false if it isn't pending.
    bool answer(int id, bool allow, quint32 permissions);
    // Discards all pending requests without an answer.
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
