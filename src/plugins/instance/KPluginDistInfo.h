#pragma once

#include "platform/Export.h"

#include <QString>

struct Attribute;

// The running program and its installation, as far as plug-ins are made for some and not for others. Made
// once by whoever asks often; any thread may ask.
class CORVANE_EXPORT KPluginDistInfo
{
public:
    KPluginDistInfo();

    // Whether the plug-in is complete, safe to keep under its name and version, not expired and meant for
    // this installation, and, unless the host is ignored, for this program and its version.
    bool isAttributeUsable(const Attribute& attribute, bool ignoreHost) const;
    static bool isAttributeUsable(const Attribute& attribute, bool ignoreHost, const KPluginDistInfo* info);

    // Whether the list of editions, separated by ";", has this installation's one. An empty list has all.
    bool matchAnyDistribNumber(const QString& auth) const;

    QString distribNumber;
    QString version;
    QString appName;
};

// Both lists are separated by ";". A number that is excluded doesn't match, included or not.
CORVANE_EXPORT bool matchDistribNumber(const QString& distribNumber, const QString& include,
                                       const QString& exclude);
