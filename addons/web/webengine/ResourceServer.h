#pragma once

#include "Export.h"
#include "Resource.h"

#include <memory>

namespace webengine {

WEBENGINE_EXPORT bool isSameOrigin(const QUrl& first, const QUrl& second);

// The scheme for resources that a page can use like parts of its own origin, whichever servers the page
// trusts.
constexpr char PartScheme[] = "page-part";

// Serves this program's resources for http and https addresses to its pages, because the engine allows no
// other way. Each origin has its own loopback address, which is the same in all programs, so that pages keep
// their storage and are separated from each other. The engine connects to this process for all of them. Every
// path begins with a random ticket, so that other programs can't read the files.
class WEBENGINE_EXPORT ResourceServer
{
public:
    static ResourceServer& instance();
    // Deletes the server. The next call of instance() creates a new one.
    static void end();

    ~ResourceServer();

    // Returns the switch with which the engine must start to find this server.
    QByteArray engineSwitch();
    // Makes the server listen at the address of each origin. Call if the engine runs without the switch.
    static void doWithoutSwitch();
    // Returns the address at which pages find the resource from now on.
    QUrl offer(const QUrl& asked, const Resource& resource);
    // Returns the address from which this program itself can load what offer() has returned.
    static QUrl reachable(const QUrl& url);
    // Returns whether the address is one of this server's.
    bool has(const QUrl& url) const;
    // Finds the resource at an address of this server. Returns false if there is none.
    bool find(const QUrl& url, Resource& resource) const;
    // Returns the original address for an address of this server. Returns any other address unchanged.
    QUrl askedFor(const QUrl& url) const;

private:
    ResourceServer();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace webengine
