#pragma once

#include "Export.h"

#include <QString>

#include <memory>

class QWebEngineProfile;

namespace webengine {

class Cookies;

// Whether the engine works for this user. It would end the program where the system's administrator runs it
// without having switched its sandbox off.
WEBENGINE_EXPORT bool canStart();

// What pages with one cache folder share: cookies, cache and storage. Each folder is opened once and stays
// open until the engine ends.
class WEBENGINE_EXPORT Profile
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

    // Both are null when the engine has ended.
    QWebEngineProfile* engineProfile() const;
    Cookies* cookies() const;

private:
    explicit Profile(const QString& folder);
    void close();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace webengine
