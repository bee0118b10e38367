#pragma once

#include "plugins/instance/Attribute.h"

#include <QByteArray>
#include <QMap>

// What becomes of a package once it has been downloaded. All of it may take long and runs in the background.

// The file beside a copy from a dynamic address that tells which package it was.
constexpr char PluginOriginFileName[] = "__origin";

// One package and where it belongs.
struct PluginPackage
{
    Attribute attribute;   // of the list
    QString workingPath;   // the folder of this version
    QString url;           // where the package came from
    QString diffVersion;   // the version that it patches; empty: it is whole
    bool isOnline = false; // its files stay in memory, like the package
    QByteArray data;       // of an online plug-in
    qint64 size = 0;       // that it must have, or 0
    QByteArray origin;     // which package of a dynamic address it is, as the service told, or empty

    // Where it is downloaded to.
    QString path() const;
};

struct PluginPackageResult
{
    // The numbers are those of the reports.
    enum Problem {
        None = 0, // that has a number
        NotProven = 1,
        NoPackage = 2,
        NotUnpacked = 3,
        NotRecorded = 4,
        HiddenPatch = 6, // in a package that says that it is whole
    };

    bool ok = false;
    QString message = {};
    QMap<QString, QByteArray> onlineFiles = {};
    Problem problem = None;
    QStringList details = {};    // of the problem
    QStringList patchCodes = {}; // how a patch has failed
};

// Proves the package, unpacks or patches it, and writes the record beside the copy last: until then there is
// no copy. A package that proves nothing is deleted.
PluginPackageResult installPluginPackage(const PluginPackage& package);
