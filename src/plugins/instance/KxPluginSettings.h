#pragma once

#include "platform/Export.h"

#include <QVariant>

#include <memory>

namespace corvaneSettings {

class KxPluginSettingsAbstractImpl;

// A plug-in's own settings: groups of keys and values, stored in an INI file or read from a string. Use from
// one thread at a time.
class CORVANE_EXPORT KxPluginSettings
{
public:
    // If a signed file was changed by somebody else, deletes it and starts with empty settings.
    KxPluginSettings(const QString& filePath, bool isSigned, bool isReadOnly);
    // Reads the settings from text. They can't be changed.
    explicit KxPluginSettings(const QByteArray& text);
    ~KxPluginSettings();
    Q_DISABLE_COPY(KxPluginSettings)

    QVariant readSetting(const QString& group, const QString& key,
                         const QVariant& defaultValue = QVariant()) const;
    bool contains(const QString& group, const QString& key) const;

    // Changes a value. The file is written by the next sync(), or immediately if syncNow is true. Unwritten
    // changes are lost when the object is deleted.
    void writeSetting(const QString& group, const QString& key, const QVariant& value, bool syncNow = false);
    void removeSetting(const QString& group, const QString& key, bool syncNow = false);
    void sync();

private:
    const std::unique_ptr<KxPluginSettingsAbstractImpl> m_impl;
};

} // namespace corvaneSettings
