#pragma once

#include "Export.h"
#include "Resource.h"

#include <memory>

namespace webengine {

bool isSameOrigin(const QUrl& first, const QUrl& second);

// The scheme under which a page gets the same answers as parts of its own, whatever servers it trusts.
constexpr char PartScheme[] = "page-part";

// Serves pages what this program has under http and https addresses, since the engine lets nobody else answer
// those. Each origin has a loopback address of its own, which stays the same from run to run as far as it is
// free, so that pages keep their storage and see nothing of each other. Every path begins with a random
// ticket, without which other programs could read the files.
class WEBENGINE_EXPORT ResourceServer
{
public:
    static ResourceServer& instance();
    // The next one starts afresh.
    static void end();

    ~ResourceServer();

    // Where the answer to that address is from now on.
    QUrl offer(const QUrl& asked, const Resource& resource);
    // Whether it is such an address.
    bool has(const QUrl& url) const;
    // False when nothing is there.
    bool find(const QUrl& url, Resource& resource) const;
    // The address that was asked for when there is an answer from here under this one, or would be if it were
    // offered; all others as they are.
    QUrl askedFor(const QUrl& url) const;

private:
    ResourceServer();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace webengine
