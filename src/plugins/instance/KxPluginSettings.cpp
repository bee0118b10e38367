#include "plugins/instance/KxPluginSettings.h"

#include "platform/WholeFile.h"
#include "plugins/instance/IniDocument.h"
#include "plugins/instance/KSignature.h"
#include "runtime/KxLoggerLite.h"

#include <QFile>
#include <QMap>
#include <QSet>
#include <QSettings>
#include <QTemporaryDir>

namespace corvaneSettings {

class KxPluginSettingsAbstractImpl
{
public:
    virtual ~KxPluginSettingsAbstractImpl() = default;

    virtual QVariant readSetting(const QString& group, const QString& key, const QVariant& defaultValue) = 0;
    virtual void writeSetting(const QString& group, const QString& key, const QVariant& value,
                              bool syncNow) = 0;
    virtual void removeSetting(const QString& group, const QString& key, bool syncNow) = 0;
    virtual void sync() = 0;
    virtual bool contains(const QString& group, const QString& key) = 0;
};

namespace {

using Values = QMap<QString, QVariant>; // keyed by path: "group/key"

QString pathOf(const QString& group, const QString& key)
{
    return group.isEmpty() ? key : group + '/' + key;
}

// Reads values from INI text. QSettings supports only files, so the text is written to a temporary one.
bool read(const QByteArray& text, Values& values)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.ini");
    if (!folder.isValid() || !platform::writeWholeFile(path, text))
        return false;
    const QSettings settings(path, QSettings::IniFormat);
    for (const QString& key : settings.allKeys())
        values[key] = settings.value(key);
    return settings.status() != QSettings::AccessError;
}

bool write(const Values& values, QByteArray& text)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("settings.ini");
    QSettings settings(path, QSettings::IniFormat);
    for (auto value = values.begin(); value != values.end(); ++value)
        settings.setValue(value.key(), value.value());
    settings.sync();
    QFile file(path);
    if (settings.status() != QSettings::NoError || (!values.isEmpty() && !file.open(QIODevice::ReadOnly)))
        return false;
    text = file.isOpen() ? file.readAll() : QByteArray();
    return true;
}

class KxPluginSettingsFileImpl : public KxPluginSettingsAbstractImpl
{
public:
    KxPluginSettingsFileImpl(const QString& path, bool isSigned, bool isReadOnly)
        : m_path(path)
        , m_isSigned(isSigned)
        , m_isReadOnly(isReadOnly)
    {}

    QVariant readSetting(const QString& group, const QString& key, const QVariant& defaultValue) override
    {
        return isUsable() ? m_values.value(pathOf(group, key), defaultValue) : defaultValue;
    }

    bool contains(const QString& group, const QString& key) override
    {
        return isUsable() && m_values.contains(pathOf(group, key));
    }

    void writeSetting(const QString& group, const QString& key, const QVariant& value, bool syncNow) override
    {
        if (!isWritable())
            return;
        m_values[pathOf(group, key)] = value;
        m_changed << pathOf(group, key);
        if (syncNow)
            sync();
    }

    void removeSetting(const QString& group, const QString& key, bool syncNow) override
    {
        if (!isWritable())
            return;
        m_values.remove(pathOf(group, key));
        m_changed << pathOf(group, key);
        if (syncNow)
            sync();
    }

    void sync() override
    {
        if (!isWritable())
            return;
        const platform::WholeFileLock lock(m_path);
        takeChangesOfOthers();
        QByteArray text;
        QString error = "the settings can't be converted or signed";
        if (!write(m_values, text) || (m_isSigned && !KSignature::instance()->sign(text)) ||
            !platform::writeWholeFile(m_path, text, &error))
            KxLoggerLite::writeWarning("KxPluginSettings", m_path + ": " + error);
        else
            m_changed.clear();
    }

private:
    enum State { Unread, Usable, Unusable };

    bool isUsable()
    {
        // If the file doesn't exist yet, check again later: another program may write it meanwhile.
        if (m_state == Unread && QFile::exists(m_path))
            m_state = read(m_values) ? Usable : Unusable;
        return m_state != Unusable;
    }

    bool isWritable()
    {
        if (m_isReadOnly || !isUsable())
            return false;
        m_state = Usable;
        return true;
    }

    void takeChangesOfOthers()
    {
        Values current;
        // If the file had a foreign signature, read() has deleted it.
        if (!read(current) || !QFile::exists(m_path))
            return;
        for (const QString& path : qAsConst(m_changed)) {
            if (m_values.contains(path))
                current[path] = m_values[path];
            else
                current.remove(path);
        }
        m_values = current;
    }

    bool read(Values& values)
    {
        QFile file(m_path);
        if (!file.open(QIODevice::ReadOnly))
            return false;
        QByteArray text = file.readAll();
        if (m_isSigned) {
            if (!KSignature::instance()->verify(text))
                return discard();
            text.chop(KSignature::FileLength);
        }
        if (corvaneSettings::read(text, values))
            return true;
        KxLoggerLite::writeWarning("KxPluginSettings",
                                   m_path + ": can't create a temporary file to read the settings");
        return false;
    }

    // Deletes a file with a foreign signature. If this machine has no key, signatures can't be verified and
    // the file is kept.
    bool discard()
    {
        QByteArray anything;
        return KSignature::instance()->sign(anything) && QFile::remove(m_path);
    }

    const QString m_path;
    const bool m_isSigned;
    const bool m_isReadOnly;
    State m_state = Unread;
    Values m_values;
    QSet<QString> m_changed; // paths that were changed or removed since the last sync()
};

class KxPluginSettingsMemoryImpl : public KxPluginSettingsAbstractImpl
{
public:
    explicit KxPluginSettingsMemoryImpl(const QByteArray& text)
        : m_document(text)
    {}

    QVariant readSetting(const QString& group, const QString& key, const QVariant& defaultValue) override
    {
        std::string section = group.toStdString();
        if (!m_document.hasSection(section))
            section = "runinfo";
        const auto value = m_document.value(section, key.toStdString());
        return value ? QString::fromUtf8(value->data(), int(value->size())) : defaultValue;
    }

    bool contains(const QString& group, const QString& key) override
    {
        return m_document.value(group.toStdString(), key.toStdString()).has_value();
    }

    void writeSetting(const QString&, const QString&, const QVariant&, bool) override {}
    void removeSetting(const QString&, const QString&, bool) override {}
    void sync() override {}

private:
    const IniDocument m_document;
};

} // namespace

KxPluginSettings::KxPluginSettings(const QString& filePath, bool isSigned, bool isReadOnly)
    : m_impl(std::make_unique<KxPluginSettingsFileImpl>(filePath, isSigned, isReadOnly))
{}

KxPluginSettings::KxPluginSettings(const QByteArray& text)
    : m_impl(std::make_unique<KxPluginSettingsMemoryImpl>(text))
{}

KxPluginSettings::~KxPluginSettings() = default;

QVariant KxPluginSettings::readSetting(const QString& group, const QString& key,
                                       const QVariant& defaultValue) const
{
    return m_impl->readSetting(group, key, defaultValue);
}

bool KxPluginSettings::contains(const QString& group, const QString& key) const
{
    return m_impl->contains(group, key);
}

void KxPluginSettings::writeSetting(const QString& group, const QString& key, const QVariant& value,
                                    bool syncNow)
{
    m_impl->writeSetting(group, key, value, syncNow);
}

void KxPluginSettings::removeSetting(const QString& group, const QString& key, bool syncNow)
{
    m_impl->removeSetting(group, key, syncNow);
}

void KxPluginSettings::sync()
{
    m_impl->sync();
}

} // namespace corvaneSettings
