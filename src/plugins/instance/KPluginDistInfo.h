#pragma once

#include "platform/Export.h"

#include <QString>

struct Attribute;

// The running program and its installation, for deciding which plug-ins are meant for them. Creating it is
// slow, so keep the object if you use it often. Thread-safe.
class CORVANE_EXPORT KPluginDistInfo
{
public:
    KPluginDistInfo();

    // Returns whether the plug-in's record is complete, has a safe name and version, isn't expired and
    // matches this installation. Unless ignoreHost is true, it must also match this program and its version.
    bool isAttributeUsable(const Attribute& attribute, bool ignoreHost) const;
    // Returns whether the plug-in's record is usable for the installation in `info`, or for the current one
    // if `info` is null.
    static bool isAttributeUsable(const Attribute& attribute, bool ignoreHost, const KPluginDistInfo* info);

    // Returns whether `auth`, a list of editions separated by ";", contains this installation's edition. An
    // empty list matches every edition.
    bool matchAnyDistribNumber(const QString& auth) const;

    QString distribNumber;
    QString version;
    QString appName;
};

// Returns whether `include` contains the number and `exclude` doesn't. The lists are separated by ";".
CORVANE_EXPORT bool matchDistribNumber(const QString& distribNumber, const QString& include,
                                       const QString& exclude);
