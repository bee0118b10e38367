#include "platform/download/HeaderLimit.h"

#include <QEvent>
#include <QMetaMethod>

#include <private/qobject_p.h>

#include <algorithm>

namespace {

using Headers = QList<QPair<QByteArray, QByteArray>>;

// The limits are far above what servers send, and as high as those of browsers. Qt compares each header with
// all others, and reads all cookies again for each cookie. In the host of an address or of a cookie, it
// compares the characters outside ASCII, which can be written with a percent sign.
constexpr int MostHeaders = 250;
constexpr int MostCookies = 60;
constexpr int MostBytes = 256 << 10;
constexpr int MostUnusualBytes = 16 << 10;

// Returns whether a cookie's date has too many colons. Qt searches the rest of the date for the time at each.
bool hasEndlessDate(const QByteArray& cookie)
{
    constexpr int MostColons = 5; // dates have up to three
    const QByteArrayList parts = QByteArray(cookie).replace('\n', ';').split(';');
    return std::any_of(parts.begin(), parts.end(), [](const QByteArray& part) {
        return part.count(':') > MostColons && part.left(part.indexOf('=')).trimmed().toLower() == "expires";
    });
}

bool isQuickToRead(const Headers& headers)
{
    int bytes = 0;
    int unusualBytes = 0;
    int cookies = 0;
    for (const auto& [name, value] : headers) {
        const bool isCookie = name.toLower() == "set-cookie";
        cookies += isCookie;
        if (isCookie && hasEndlessDate(value))
            return false;
        bytes += name.size() + value.size();
        // An address can have any number of other characters behind "xn--".
        unusualBytes += value.toLower().contains("xn--")
                            ? value.size()
                            : int(std::count_if(value.begin(), value.end(),
                                                [](char c) { return c == '%' || uchar(c) >= 0x80; }));
    }
    return headers.size() <= MostHeaders && cookies <= MostCookies && bytes <= MostBytes &&
           unusualBytes <= MostUnusualBytes;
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
