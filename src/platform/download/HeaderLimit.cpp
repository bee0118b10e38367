#include "platform/download/HeaderLimit.h"

#include <QEvent>
#include <QMetaMethod>

#include <private/qobject_p.h>

namespace {

using Headers = QList<QPair<QByteArray, QByteArray>>;

bool isQuickToRead(const Headers& headers)
{
    constexpr int MostCookies = 60; // Qt reads all cookies again for each cookie
    constexpr int MostBytes = 256 << 10;
    int bytes = 0;
    int cookies = 0;
    for (const auto& [name, value] : headers) {
        bytes += name.size() + value.size();
        cookies += name.toLower() == "set-cookie";
    }
    return cookies <= MostCookies && bytes <= MostBytes;
}

// Finds the headers of a reply in the call by which Qt's thread for the connection passes them on.
class HeaderLimit : public QObject
{
public:
    explicit HeaderLimit(QObject& reply)
        : QObject(&reply)
    {
        const QMetaObject* const type = reply.metaObject();
        for (int method = 0; method < type->methodCount(); ++method) {
            if (type->method(method).name() == "replyDownloadMetaData")
                m_method = method;
        }
        reply.installEventFilter(this);
    }

    bool eventFilter(QObject* reply, QEvent* event) override
    {
        const auto* const call =
            event->type() == QEvent::MetaCall ? dynamic_cast<QMetaCallEvent*>(event) : nullptr;
        if (!call || call->id() != m_method || isQuickToRead(*static_cast<const Headers*>(call->args()[1])))
            return false;
        QMetaObject::invokeMethod(reply, "abort");
        return true;
    }

private:
    int m_method = -1;
};

} // namespace

void platform::limitHeaders(QObject& reply)
{
    new HeaderLimit(reply);
}
