#pragma once

#include <QByteArray>
#include <QString>
#include <QVector>

// The other side of an update: finds what differs between two versions and packs it.
namespace updates {

// What turns the old data into the new, in the BSDIFF40 format.
QByteArray makePatch(const QByteArray& oldData, const QByteArray& newData);

// The same as an ensemble patch, for updates of plug-ins.
QByteArray makeEnsemblePatch(const QByteArray& oldData, const QByteArray& newData);

// The same from its parts: the control numbers in threes (bytes of the difference, bytes of the extra data,
// step in the old data), and what they take from.
QByteArray packPatch(const QVector<qint64>& control, const QByteArray& difference, const QByteArray& extra,
                     qint64 newSize);

using PatchMaker = QByteArray (*)(const QByteArray& oldData, const QByteArray& newData);

// Fills a patch folder: the description, whole files where they are new and patches where they changed.
bool makeUpdate(const QString& oldFolder, const QString& newFolder, const QString& patchFolder,
                PatchMaker make = makePatch);

// Writes a description of these lines, each as "file|add|sub\name|<MD5>".
bool writeDescription(const QString& patchFolder, const QStringList& lines);

} // namespace updates
