/*
 * Extracts an archive in two ways. From a file into a folder, FolderExtraction does the work and
 * this code only passes on its result. From memory, the loop here takes the entries from
 * SevenZipReader and collects each file's content in the map.
 */
#include "runtime/archives/K7z.h"

#include "runtime/archives/FolderExtraction.h"

#include <QBuffer>

#include <limits>

K7z::K7z(QObject* parent)
    : QObject(parent)
{}

bool K7z::extractSync(const QString& archivePath, const QString& destination, const QString& innerFolder,
                      bool verify, K7zError* error, QString* errorText, QStringList* files)
{
    FolderExtraction extraction(archivePath, destination, innerFolder, verify);
    if (extraction.run(files))
        return true;
    // Both values are left untouched on success.
    if (error)
        *error = extraction.error();
    if (errorText)
        *errorText = extraction.errorText();
    return false;
}

bool K7z::extractSync(const QByteArray& archive, QMap<QString, QByteArray>* files)
{
    QBuffer buffer;
    buffer.setData(archive);
    buffer.open(QIODevice::ReadOnly);
    SevenZipReader reader(buffer);
    if (!files || !reader.open())
        return false;

    for (;;) {
        const SevenZipReader::Step step = reader.next();
        // After a failure, the files inserted so far stay in the map.
        if (step != SevenZipReader::Step::Entry)
            return step == SevenZipReader::Step::End;
        if (reader.entry().isFolder)
            continue;
        // Starts empty but not null, so that an empty file isn't stored as a null array.
        QByteArray content("");
        const auto append = [&content](const char* data, qint64 size) {
            // Limits a file to 1073741823 bytes, so that its size fits into an int. Subtracting
            // instead of adding keeps the test from overflowing.
            if (size > std::numeric_limits<int>::max() / 2 - content.size())
                return false;
            content.append(data, int(size));
            return true;
        };
        if (!reader.read(append))
            return false;
        // Reached only with complete content. If a name occurs twice, the later file replaces the
        // earlier one.
        files->insert(reader.entry().name, content);
    }
}

#include "moc_K7z.cpp"
