#pragma once

#include <QByteArray>
#include <QString>
#include <QVector>

// Creates updates: compares two versions and packs the differences.
namespace updates {

// Returns a patch from the old to the new data, in the BSDIFF40 format.
QByteArray makePatch(const QByteArray& oldData, const QByteArray& newData);

// Returns an ensemble patch from the old to the new data, for updates of plug-ins.
QByteArray makeEnsemblePatch(const QByteArray& oldData, const QByteArray& newData);

// Packs a patch in the BSDIFF40 format. Each three control numbers are the size of the next piece of
// `difference`, the size of the next piece of `extra`, and the step in the old data.
QByteArray packPatch(const QVector<qint64>& control, const QByteArray& difference, const QByteArray& extra,
                     qint64 newSize);

using PatchMaker = QByteArray (*)(const QByteArray& oldData, const QByteArray& newData);

// Fills a patch folder with its description, new files, and patches for changed files.
bool makeUpdate(const QString& oldFolder, const QString& newFolder, const QString& patchFolder,
                PatchMaker make = makePatch);

// Writes the description of a patch folder. Each line has the format "file|add|sub\name|<MD5>".
bool writeDescription(const QString& patchFolder, const QStringList& lines);

} // namespace updates
