#include "platform/SafeAddress.h"

#include <algorithm>

bool platform::hasEndlessHost(const QString& address)
{
    constexpr int LongestHost = 1000; // in characters; DNS allows 253
    // The host is behind the scheme, if there is one, and two slashes.
    const int slashes = address.indexOf('/');
    if (slashes < 0 || address.midRef(slashes, 2) != "//" ||
        (slashes > 0 && address.indexOf(':') != slashes - 1))
        return false;
    const auto start = address.begin() + slashes + 2;
    const auto end =
        std::find_if(start, address.end(), [](QChar c) { return c == '/' || c == '?' || c == '#'; });
    return end - start > LongestHost &&
           std::any_of(start, end, [](QChar c) { return c == '%' || c.unicode() >= 0x80; });
}

QUrl platform::safeAddress(const QString& address)
{
    return hasEndlessHost(address) ? QUrl() : QUrl(address);
}

QUrl platform::safeUserInput(const QString& text)
{
    const QString address = text.trimmed();
    // Without a scheme, the text begins with the host.
    return hasEndlessHost(address) || hasEndlessHost("//" + address) ? QUrl() : QUrl::fromUserInput(text);
}
