#include "platform/SafeAddress.h"

#include <algorithm>

static bool isScheme(const QStringRef& text)
{
    return std::all_of(text.begin(), text.end(), [](QChar c) {
        return c.unicode() < 0x80 && (c.isLetterOrNumber() || c == '+' || c == '-' || c == '.');
    });
}

bool platform::hasEndlessHost(const QString& address)
{
    constexpr int LongestHost = 1000; // in characters; DNS allows 253
    // The host is behind the scheme, if there is one, and two slashes. In a longer text, a link is no
    // address.
    const int slashes = address.indexOf('/');
    const QStringRef scheme = address.leftRef(slashes);
    if (slashes < 0 || address.midRef(slashes, 2) != "//" ||
        (slashes > 0 && !(scheme.endsWith(':') && isScheme(scheme.chopped(1)))))
        return false;
    const auto start = address.begin() + slashes + 2;
    const auto end =
        std::find_if(start, address.end(), [](QChar c) { return c == '/' || c == '?' || c == '#'; });
    if (end - start <= LongestHost)
        return false;
    // Behind "xn--", ASCII characters stand for others.
    return std::any_of(start, end, [](QChar c) { return c == '%' || c.unicode() >= 0x80; }) ||
           address.midRef(slashes, int(end - address.begin()) - slashes)
               .contains(QLatin1String("xn--"), Qt::CaseInsensitive);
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
