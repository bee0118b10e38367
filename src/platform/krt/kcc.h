#pragma once

#include "platform/Settings.h"

#include <QStringList>

#include <functional>

// The configuration centre: values by slash keys ("vekoffice/common/comb_switch"), kept in the user's
// settings.
namespace krt::kcc {

// Whose values are meant: all of this computer user's, or those of one account or group.
struct ReadOptions
{
    qint64 kind = 0;
    QString owner;
};
using WriteOptions = ReadOptions;

using Finished = std::function<void(bool ok, const QString& key, const QVariant& value)>;

CORVANE_EXPORT QVariant value(const QString& key, const QVariant& defaultValue = QVariant(),
                              const ReadOptions& options = ReadOptions());
CORVANE_EXPORT bool setValue(const QString& key, const QVariant& value,
                             const WriteOptions& options = WriteOptions());
CORVANE_EXPORT bool remove(const QString& key, const WriteOptions& options = WriteOptions());

// Replaces all groups of a remote configuration's project, such as "kzw_60", by these at once: readers find
// the old ones or the new ones. Their names begin with the project's.
CORVANE_EXPORT bool replaceProject(const QString& project, const QMap<QString, QVariantMap>& groups);

// The same, past every cache. There is none in between: the settings are always current. The function is told
// the outcome once, after the call and on another thread.
CORVANE_EXPORT QVariant flushRead(const QString& key, const QVariant& defaultValue = QVariant(),
                                  const ReadOptions& options = ReadOptions());
CORVANE_EXPORT bool flushWrite(const QString& key, const QVariant& value,
                               const WriteOptions& options = WriteOptions(), const Finished& finished = {});
CORVANE_EXPORT bool flushRemove(const QString& key, const WriteOptions& options = WriteOptions(),
                                const Finished& finished = {});

// What keys of the suite and of its add-ons begin with; each ends with a slash.
CORVANE_EXPORT QString commonPerfix();
CORVANE_EXPORT QString pluginPerfix();
// The same for what the cloud service writes, such as the rules of a user's company.
CORVANE_EXPORT QString vekCloudPerfix();

// Called last at exit. All values are written by then.
CORVANE_EXPORT void clearService();

// The configuration centre, used like QSettings.
class CORVANE_EXPORT KCCBaseSettings
{
public:
    explicit KCCBaseSettings(bool flush = false);
    virtual ~KCCBaseSettings();

    void beginGroup(const QString& group);
    void endGroup();
    bool contains(const QString& key) const;

    // With flush, or when the object was made with it, past every cache.
    virtual QVariant value(const QString& key, const QVariant& defaultValue = QVariant(),
                           bool flush = false) const;
    virtual void setValue(const QString& key, const QVariant& value, bool flush = false);
    virtual void remove(const QString& key, bool flush = false);

    // What every key begins with, ending with a slash unless empty.
    const QString& currentGroupPerfix() const;
    void setCurrentGroupPerfix(const QString& prefix);
    // Whether slashes and backslashes in keys belong to the name instead of leading into groups.
    void setEnableRegKeyEscape(bool enable);

private:
    QString keyFor(const QString& key) const;

    QString m_prefix;
    QStringList m_outerPrefixes;
    bool m_isEscaping = false;
};

} // namespace krt::kcc
