/*
 * Checks addresses and header text against fixed rules and keeps no state of its own. Schemes and
 * hosts are compared exactly, which is enough because QUrl stores both in lower case.
 */
#include "platform/download/HttpRules.h"

#include <QCoreApplication>

#include <algorithm>
#include <cstring>

namespace http {

namespace {

int portOf(const QUrl& url)
{
    // An https address without a port therefore equals one with port 443.
    return url.port(url.scheme() == "https" ? 443 : 80);
}

bool isPartOfToken(char letter)
{
    // strchr() also finds the terminating null of the list, so `letter` is tested first to keep
    // null bytes out of tokens.
    return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 'A' && letter <= 'Z') || (letter && std::strchr("!#$%&'*+-.^_`|~", letter));
}

} // namespace

bool canSend()
{
    return QCoreApplication::instance() && !QCoreApplication::closingDown();
}

bool isWebAddress(const QUrl& url)
{
    return url.isValid() && !url.host().isEmpty() && (url.scheme() == "http" || url.scheme() == "https");
}

bool isSameServer(const QUrl& one, const QUrl& other)
{
    return one.scheme() == other.scheme() && one.host() == other.host() && portOf(one) == portOf(other);
}

bool isToken(const QByteArray& text)
{
    return !text.isEmpty() && std::all_of(text.begin(), text.end(), isPartOfToken);
}

QByteArray headerValue(QByteArray text)
{
    // Each break becomes one space, so the length stays the same: "a\r\nb" turns into "a", two
    // spaces and "b".
    const auto isBreak = [](char letter) { return letter == '\r' || letter == '\n' || !letter; };
    std::replace_if(text.begin(), text.end(), isBreak, ' ');
    return text;
}

bool isForOneServer(const QByteArray& headerName)
{
    const QByteArray name = headerName.toLower();
    return name == "authorization" || name == "cookie" || name == "host";
}

} // namespace http
