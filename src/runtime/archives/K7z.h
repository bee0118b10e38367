#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QObject>
#include <QStringList>

// The reason why an extraction has failed. The error text contains the values in the comments.
enum K7zError {
    K7zOpenArchiveError = 1,  // archive path; system error code
    K7zReadArchiveError = 2,  // archive path; decoder's result code
    K7zDecodeError = 3,       // entry name; decoder's result code
    K7zCreateFolderError = 4, // destination path or entry name
    K7zOpenFileError = 5,     // entry name; error code
    K7zWriteFileError = 6,    // entry name; bytes written; bytes decoded
    K7zReopenFileError = 7,   // entry name; error code
    K7zFileSizeError = 8,     // entry name; size on disk; recorded size
    K7zChecksumError = 9,     // entry name
    K7zOutsideError = 10,     // name of an entry that would leave the destination
    K7zTooLargeError = 11,    // name of an entry that would fill the disk; recorded size
};

// Extracts 7z archives from a file into a folder, or from memory into memory. Thread-safe. Archives that were
// packed with more than four literal context bits (the setting "lc" of LZMA) can't be read.
class CORVANE_EXPORT K7z : public QObject
{
    Q_OBJECT

public:
    explicit K7z(QObject* parent = nullptr);

    // Extracts the files in innerFolder, which begins with "/"; "/" stands for the whole archive. If `verify`
    // is true, reads each written file again and compares it. If a file fails, stops, but doesn't delete the
    // files that are already written. `files` receives the paths of the written files, relative to
    // `destination`. Pointers can be null.
    static bool extractSync(const QString& archivePath, const QString& destination,
                            const QString& innerFolder, bool verify, K7zError* error, QString* errorText,
                            QStringList* files);

    // Extracts all files into the map, keyed by their names in the archive. Other entries of the map are left
    // unchanged.
    static bool extractSync(const QByteArray& archive, QMap<QString, QByteArray>* files);
};
