#pragma once

#include "plugins/instance/Attribute.h"

#include <QByteArray>
#include <QMap>

// The name of a file in installed copies. It identifies the package that the copy was installed from, if the
// service assigns the package's address.
constexpr char PluginOriginFileName[] = "__origin";

// A downloaded package of a plug-in, and the folder that it is installed in.
struct PluginPackage
{
    // When to replace an existing copy. A program that uses the copy meanwhile could read both old and new
    // files.
    enum Replacing {
        Immediately, // the copy can't be used
        IfUnused,    // a load waits for the package; if another program uses the copy, at a later load
        AtNextLoad,
    };

    Attribute attribute;   // the plug-in's record in the list
    QString workingPath;   // the folder of this version
    QString url;           // where the package came from
    QString diffVersion;   // the version that the package patches, or empty if the package is complete
    bool isOnline = false; // whether the files are stored in memory only, like the package
    QByteArray data;       // the package of an online plug-in
    qint64 size = 0;       // the expected size in bytes, or 0 if it isn't known
    QByteArray origin;     // the package's ID from the service that assigns its address, or empty
    Replacing replacing = Immediately;

    // Returns the path that the package is downloaded to.
    QString path() const;
};

// The result of installPluginPackage().
struct PluginPackageResult
{
    // The reason of a failure. The numbers are used in reports.
    enum Problem {
        None = 0, // no problem, or one without a number
        NotProven = 1,
        NoPackage = 2,
        NotUnpacked = 3,
        NotRecorded = 4,
        HiddenPatch = 6, // the package is listed as complete but contains a patch
    };

    bool ok = false;
    QString message = {};
    QMap<QString, QByteArray> onlineFiles = {};
    Problem problem = None;
    QStringList details = {};    // details of the problem for reports
    QStringList patchCodes = {}; // the error codes of a failed patch
};

// Verifies the package, then unpacks it or applies it as a patch. Writes the record beside the copy last,
// because a copy without a record isn't used. Deletes the package if it can't be verified. This can take
// long, so call it in the background.
PluginPackageResult installPluginPackage(const PluginPackage& package);

// Replaces the copy in the folder with the newer one that installPluginPackage() has left for a later load,
// unless a program uses the copy. Call while the lock for loading the plug-in is held.
void putNextCopyInPlace(const QString& folder);

// Deletes the newer copy that installPluginPackage() has left in the folder for a later load, unless a
// program is putting it in place. This can take long, so call it in the background.
void removeNextCopy(const QString& folder);
