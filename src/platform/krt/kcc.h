#pragma once

#include "platform/Settings.h"

#include <QStringList>

#include <functional>

// The configuration centre. It stores values in the user's settings, under keys such as
// "vekoffice/common/comb_switch".
namespace krt::kcc {

// Selects whether values apply to all accounts of this computer's user, or to one account or group.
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

// Replaces all groups of a project of the remote configuration, such as "kzw_60". Readers find either all old
// groups or all new ones. The groups' names must begin with the project's.
CORVANE_EXPORT bool replaceProject(const QString& project, const QMap<QString, QVariantMap>& groups);

// Reads a value like value(). There is no cache that could be outdated.
CORVANE_EXPORT QVariant flushRead(const QString& key, const QVariant& defaultValue = QVariant(),
                                  const ReadOptions& options = ReadOptions());
// Stores a value like setValue(). `finished` is called once with the result, later and on another thread.
CORVANE_EXPORT bool flushWrite(const QString& key, const QVariant& value,
                               const WriteOptions& options = WriteOptions(), const Finished& finished = {});
// Removes a key like remove(). `finished` is called once with the result, later and on another thread.
CORVANE_EXPORT bool flushRemove(const QString& key, const WriteOptions& options = WriteOptions(),
                                const Finished& finished = {});

// Returns the beginning of the suite's keys. It ends with a slash.
CORVANE_EXPORT QString commonPerfix();
// Returns the beginning of the add-ons' keys. It ends with a slash.
CORVANE_EXPORT QString pluginPerfix();
// Returns the beginning of the keys that the cloud service writes, such as the rules of the user's company.
// It ends with a slash.
CORVANE_EXPORT QString vekCloudPerfix();

// Called last when the program ends. All values are stored already.
CORVANE_EXPORT void clearService();

// Gives access to the configuration centre. Use it like QSettings.
class CORVANE_EXPORT KCCBaseSettings
{
public:
    explicit KCCBaseSettings(bool flush = false);
    virtual ~KCCBaseSettings();

    void beginGroup(const QString& group);
    void endGroup();
    bool contains(const QString& key) const;

    // Returns a value. `flush` makes no difference, because there is no cache that could be outdated.
    virtual QVariant value(const QString& key, const QVariant& defaultValue = QVariant(),
                           bool flush = false) const;
    virtual void setValue(const QString& key, const QVariant& value, bool flush = false);
    virtual void remove(const QString& key, bool flush = false);

    // Returns the beginning of all keys in the current group. It is empty or ends with a slash.
    const QString& currentGroupPerfix() const;
    void setCurrentGroupPerfix(const QString& prefix);
    // Sets whether slashes and backslashes in keys are part of the name. Otherwise, they separate groups.
    void setEnableRegKeyEscape(bool enable);

private:
    QString keyFor(const QString& key) const;

    QString m_prefix;
    QStringList m_outerPrefixes;
    bool m_isEscaping = false;
};

} // namespace krt::kcc
