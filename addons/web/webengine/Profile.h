#pragma once

#include "Export.h"

#include <QString>

#include <memory>

class QWebEngineProfile;

namespace webengine {

class Cookies;
class Page;
class PageOwner;

// Whether the engine works for this user. It would end the program where the system's administrator runs it
// without having switched its sandbox off.
WEBENGINE_EXPORT bool canStart();

// What pages with one cache folder share: cookies, cache and storage. Each folder is opened once and stays
// open until the engine ends.
class WEBENGINE_EXPORT Profile : public std::enable_shared_from_this<Profile>
{
public:
    // Without a folder nothing is kept, and every call gives a profile of its own.
    static std::shared_ptr<Profile> open(const QString& folder);
    // Requests of the scheme are for the owners of pages from now on.
    enum class Scheme {
        Refused, // it has another meaning
        Late,    // the engine runs: pages have fewer rights there than where it had known the scheme before
        Full
    };
    static Scheme addScheme(const QString& name);
    // With their pages.
    static void closeAll();

    ~Profile();
    Profile(const Profile&) = delete;
    Profile& operator=(const Profile&) = delete;

    // A page for that owner. After one page there is soon another, so the next one's process begins before it
    // is asked for.
    Page* makePage(PageOwner& owner);

    // Both are null when the engine has ended.
    QWebEngineProfile* engineProfile() const;
    Cookies* cookies() const;

private:
    explicit Profile(const QString& folder);
    void close();
    void keepPageReady();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace webengine
