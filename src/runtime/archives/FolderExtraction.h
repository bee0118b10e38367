#pragma once

#include "runtime/archives/K7z.h"
#include "runtime/archives/SevenZipReader.h"

// Extracts an archive into a folder for K7z. Create an object for each extraction.
class FolderExtraction
{
public:
    FolderExtraction(const QString& archivePath, const QString& destination, const QString& innerFolder,
                     bool verify);

    bool run(QStringList* files);
    K7zError error() const { return m_error; }
    QString errorText() const { return m_errorText; }

private:
    bool extractEntry(SevenZipReader& reader, const QString& relativePath);
    bool writeFile(SevenZipReader& reader, const QString& path);
    bool verifyFile(const SevenZipReader::Entry& entry, const QString& path);
    bool fail(K7zError error, const QStringList& text);

    const QString m_archivePath;
    const QString m_destination;
    const bool m_verify;
    // The beginning of the names of the entries that are extracted.
    QString m_filter;
    // The room on the disk that may still be used, in bytes.
    qint64 m_room = 0;
    // The checksum of the last file that was written.
    quint32 m_checksum = 0;
    K7zError m_error{};
    QString m_errorText;
};
