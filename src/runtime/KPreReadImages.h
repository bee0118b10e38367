#pragma once

#include "platform/Export.h"

#include <QSet>
#include <QString>
#include <QVector>

#include <optional>

// A range of bytes in a file. end is the first byte that isn't included.
struct KPrereadRange
{
    qint64 first;
    qint64 end;
};

// The base of KPreReadImages. Finds the files to read.
class CORVANE_EXPORT KPreReadImagesBase
{
public:
    explicit KPreReadImagesBase(const QString& installationFolder);
    virtual ~KPreReadImagesBase();

    // Sets `path` to the path of a file in the installation. Returns false if the file needn't be read.
    virtual bool resolveDivivePath(const QString& name, QString& path);

protected:
    const QString m_installationFolder;
};

// Reads the files that a program of the suite will soon need into the system's file cache. The settings
// contain a list of them: items such as "solibcorvane.so" or "pmbw:=0~65536", separated by ";". Each item
// consists of a letter for the run ("s" or "p"), a letter for the folder, the file's name and, unless the
// whole file is read, the ranges.
class CORVANE_EXPORT KPreReadImages : public KPreReadImagesBase
{
public:
    KPreReadImages(const QString& component, bool isSynchronous, const QString& installationFolder,
                   const QString& registryKey);

    // Reads the files. Returns false without reading them if the last run was less than 20 minutes ago and
    // the system hasn't been restarted since.
    bool run();

    bool resolveDivivePath(const QString& name, QString& path) override;

    // Reads one file, or only the given ranges of it, at most once every 20 minutes.
    static void recordPrereadTime(const wchar_t* path, const QVector<KPrereadRange>* ranges = nullptr);

private:
    struct Item
    {
        QString path;
        QVector<KPrereadRange> ranges;
    };

    static void preread(const QVector<Item>& items);
    QVector<Item> collectItems();
    void addItem(const QString& text, QVector<Item>& items);
    std::optional<QString> resolve(QChar folder, const QString& name);
    std::optional<QString> mergedCachePath(const QString& letters) const;

    const QString m_component;
    const bool m_isSynchronous;
    const QString m_registryKey;
    // The add-ons that have been updated, whose copies in the installation aren't used any more. Read when
    // first needed.
    std::optional<QSet<QString>> m_updatedLibraries;
};

namespace corvane {

// Reads the files of a program. Call early when it starts. If `synchronous` isn't 0, reads the files that are
// needed immediately; otherwise, reads the rest. Works on the calling thread in both cases. Returns false if
// the last run was too recent.
CORVANE_EXPORT bool PrereadComponent(const wchar_t* component, int synchronous,
                                     const wchar_t* installationFolder, const wchar_t* registryKey);

} // namespace corvane
