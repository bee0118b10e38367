#pragma once

#include "platform/Export.h"

#include <QSet>
#include <QString>
#include <QVector>

#include <optional>

// The bytes of a file from first up to, but without, end.
struct KPrereadRange
{
    qint64 first;
    qint64 end;
};

class CORVANE_EXPORT KPreReadImagesBase
{
public:
    explicit KPreReadImagesBase(const QString& installationFolder);
    virtual ~KPreReadImagesBase();

    // The path of a file of the installation; false when it isn't to be read.
    virtual bool resolveDivivePath(const QString& name, QString& path);

protected:
    const QString m_installationFolder;
};

// Reads the files that one program of the suite is about to need into the system's file cache. The list is
// kept in the settings: items separated by ";", such as "solibcorvane.so" or "pmbw:=0~65536", with a letter
// for the run ("s" or "p"), one for the folder, the name and, if it isn't the whole file, the ranges.
class CORVANE_EXPORT KPreReadImages : public KPreReadImagesBase
{
public:
    KPreReadImages(const QString& component, bool isSynchronous, const QString& installationFolder,
                   const QString& registryKey);

    // False when the last run was less than 20 minutes ago, since the system started.
    bool run();

    bool resolveDivivePath(const QString& name, QString& path) override;

    // Reads one file, at most once every 20 minutes: in ranges, or without them whole.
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
    // Add-ons that have been updated: the installation's own copy isn't used any more. Read when first
    // needed.
    std::optional<QSet<QString>> m_updatedLibraries;
};

namespace corvane {

// What programs call early in their start. A synchronous run reads the items that are needed at once, the
// other run the rest; either works on the caller's thread. False when it is too early for another run.
CORVANE_EXPORT bool PrereadComponent(const wchar_t* component, int synchronous,
                                     const wchar_t* installationFolder, const wchar_t* registryKey);

} // namespace corvane
