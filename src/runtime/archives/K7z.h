#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QMap>
#include <QObject>
#include <QStringList>

// Why an extraction into a folder ended; what stands behind each value is the error text.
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

// Unpacks 7z archives, from a file into a folder or from memory into memory. Any thread may call it.
class CORVANE_EXPORT K7z : public QObject
{
    Q_OBJECT

public:
    explicit K7z(QObject* parent = nullptr);

    // Unpacks what lies below the inner folder, which begins with "/"; "/" alone is the whole archive. With
    // verify, each written file is read again and compared. The first failure ends the run; files written
    // before it stay. The list receives the paths of the written files, relative to the destination. Pointers
    // may be null.
    static bool extractSync(const QString& archivePath, const QString& destination,
                            const QString& innerFolder, bool verify, K7zError* error, QString* errorText,
                            QStringList* files);

    // Stores the content of each file under its name in the archive; what the map held under other names
    // stays.
    static bool extractSync(const QByteArray& archive, QMap<QString, QByteArray>* files);
};
