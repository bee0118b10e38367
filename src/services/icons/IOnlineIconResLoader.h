#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>

class QObject;

// The result of loading an icon's file.
struct CORVANE_EXPORT IOnlineIconResult
{
    enum ErrorType {
        NoError = 0,
        NotOffered = 1,         // the detail is the server's HTTP status, or "0" without a response
        NotDownloaded = 2,      // the detail is the reason
        FileMissing = 3,        // the detail is the file's path, as for the next value
        FileNotReplaceable = 4, // the earlier file still exists
    };

    bool success = false; // whether the file is available
    int errorType = NoError;
    QString detail = {};

    bool isUnknownToServer() const { return errorType == NotOffered && detail == "404"; }
};

// Downloads the files of online icons into the folder from which icons are painted. GUI thread only.
class CORVANE_EXPORT IOnlineIconResLoader
{
public:
    using Callback = std::function<void(const QString& cacheKey, const IOnlineIconResult& result)>;

    virtual ~IOnlineIconResLoader() = default;
    // Loads the files. `callback` is called later, and again after each new check of a file, until `receiver`
    // is deleted.
    virtual void load(const QString& names, QObject* receiver, const Callback& callback) = 0;
    // Returns whether the files exist and are new enough to be used without asking the server.
    virtual bool isCacheValid(const QString& names) = 0;
    // Returns the file's name without its suffix. For several names, separated by ";", returns one key for
    // each.
    virtual QString cacheKey(const QString& names) const = 0;
};
