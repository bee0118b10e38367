#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.ini", which reads and changes INI files for the suite's own pages. A path is relative to
// a folder of the user's that all pages share, or begins with an environment variable.
class CORVANE_EXPORT KxJSApiIniFileHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    // Sets values in a group. Parameters: "path", "group" and "keys", an object with the values. Without a
    // group, they are the file's general values.
    virtual void setValues(KxWebViewJSContext& context);
    // Returns values of a group. Parameters: "path", "group" and "keys", an array of names. Result: "data",
    // an object with the values as strings, which are empty for missing ones.
    virtual void getValues(KxWebViewJSContext& context);
    // Removes values from a group. Parameters: "path", "group" and "keys", an array of names.
    virtual void removeValues(KxWebViewJSContext& context);
    // Removes groups with their values. Parameters: "path" and "groups", an array of names.
    virtual void removeGroups(KxWebViewJSContext& context);
    // Returns the names of all groups. Parameters: "path". Result: "data", an array.
    virtual void listGroups(KxWebViewJSContext& context);
    // Returns the names of a group's values. Parameters: "path" and "group". Result: "keys", an array.
    virtual void listKeys(KxWebViewJSContext& context);

private:
    static QString defaultPath();
    static QString handlePath(const QString& path);
};
