#pragma once

#include "Export.h"

#include <QByteArray>
#include <QString>

#include <memory>

class QWebEngineProfile;

namespace webengine {

class Cookies;
class Page;
class PageOwner;

// Returns whether the engine can start for this user. For root, it would end the program unless its sandbox
// is switched off.
WEBENGINE_EXPORT bool canStart();

// The data that all pages with the same cache folder share: cookies, cache and storage. Each folder is opened
// once and stays open until the engine ends.
class WEBENGINE_EXPORT Profile : public std::enable_shared_from_this<Profile>
{
public:
    // Returns the profile of the folder. If `folder` is empty, returns a new profile that stores nothing on
    // disk.
    static std::shared_ptr<Profile> open(const QString& folder);
    // Adds a switch with which the engine starts. Call before the first open().
    static void addSwitch(const QByteArray& name);
    // The result of addScheme().
    enum class Scheme {
        Refused, // the scheme has another meaning
        Late,    // the engine already runs, so pages with the scheme have fewer rights
        Full
    };
    // Registers a scheme, whose requests are handled by the owners of pages from now on.
    static Scheme addScheme(const QString& name);
    // Closes all profiles and deletes their pages.
    static void closeAll();

    ~Profile();
    Profile(const Profile&) = delete;
    Profile& operator=(const Profile&) = delete;

    // Creates a page for the owner. Also prepares another page in advance, because a program that opens one
    // page often opens another.
    Page* makePage(PageOwner& owner);

    // Returns the engine's profile, or null after the engine has ended.
    QWebEngineProfile* engineProfile() const;
    // Returns the profile's cookies, or null after the engine has ended.
    Cookies* cookies() const;

private:
    explicit Profile(const QString& folder);
    void close();
    void keepPageReady();

    struct Private;
    std::unique_ptr<Private> d;
};

} // namespace webengine
