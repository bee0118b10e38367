#pragma once

#include "platform/Export.h"

#include <QString>

#include <functional>

class QObject;

// How the attempt to have an icon's file ended.
struct CORVANE_EXPORT IOnlineIconResult
{
    enum ErrorType {
        NoError = 0,
        NotOffered = 1,         // the detail is the server's status, "0" without an answer
        NotDownloaded = 2,      // the detail is the reason
        FileMissing = 3,        // the detail is the file's path, here and below
        FileNotReplaceable = 4, // the earlier file is still there
    };

    bool success = false; // the file is there
    int errorType = NoError;
    QString detail = {};

    bool isUnknownToServer() const { return errorType == NotOffered && detail == "404"; }
};

// Fetches the files of online icons into the folder where the icons look for them. GUI thread only.
class CORVANE_EXPORT IOnlineIconResLoader
{
public:
    using Callback = std::function<void(const QString& cacheKey, const IOnlineIconResult& result)>;

    virtual ~IOnlineIconResLoader() = default;
    // Calls back later, and again whenever the file is looked after again, as long as the receiver lives.
    virtual void load(const QString& names, QObject* receiver, const Callback& callback) = 0;
    // Whether the file is there and new enough not to ask the server.
    virtual bool isCacheValid(const QString& names) = 0;
    // The name of the file without its suffix. Several names between ";" have as many keys.
    virtual QString cacheKey(const QString& names) const = 0;
};
