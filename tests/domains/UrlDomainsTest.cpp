/*
 * Two tables of examples for the functions that compare and shorten hosts. The first shows which
 * part of a URL's host becomes the cookie domain, the second when a host counts as belonging to a
 * domain.
 */
#include "services/domains/UrlDomains.h"

#include <gmock/gmock.h>

TEST(UrlDomains, CookieDomainIsTheRegisteredPartOrTheAddress)
{
    // Hosts of two or three labels give the last two, those of four or five the last three:
    // x.a.b.example.com becomes b.example.com. Single names and IP addresses stay whole, without
    // the port. A URL without a scheme gives nothing.
    const std::pair<const char*, const char*> domains[] = {
        {"https://www.example.com/path", "example.com"},
        {"https://a.b.example.com", "b.example.com"},
        {"https://x.a.b.example.com:8080", "b.example.com"},
        {"https://example.com", "example.com"},
        {"http://machine/x", "machine"},
        {"http://192.168.0.10:80", "192.168.0.10"},
        {"http://[2001:db8::1]/x", "[2001:db8::1]"},
        {"www.example.com", ""},
        {"", ""},
    };
    for (const auto& [url, domain] : domains)
        EXPECT_EQ(corvane::getDomainFromUrl(url), domain) << url;
}

TEST(UrlDomains, OnlyHostsOfTheDomainMatchIt)
{
    // A host must equal the domain or end with a dot and the domain, in any case of letters.
    // Paths, queries and user names are not part of it, and an empty domain matches nothing.
    const struct
    {
        const char* url;
        const char* domain;
        bool matches;
    } cases[] = {
        {"https://example.com/x", "example.com", true},
        {"https://pay.example.com", "example.com", true},
        {"https://pay.example.com", "EXAMPLE.com", true},
        {"pay.example.com/x", "example.com", true},
        {"https://myexample.com", "example.com", false},
        {"https://example.com.attacker.org", "example.com", false},
        {"https://attacker.org/example.com", "example.com", false},
        {"https://attacker.org?.example.com", "example.com", false},
        {"https://example.com@attacker.org", "example.com", false},
        {"https://attacker.org\\.example.com", "example.com", false},
        {"https:///x", "example.com", false},
        {"https://attacker.org.", "", false},
        {"", "example.com", false},
    };
    for (const auto& row : cases)
        EXPECT_EQ(corvane::isTopDomainMatched(row.url, row.domain), row.matches) << row.url;
}
