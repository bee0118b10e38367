#pragma once

#include "platform/Export.h"

#include <QVariant>

#include <memory>

namespace corvaneSettings {

class KxPluginSettingsAbstractImpl;

// A plug-in's own settings: groups of keys and values, from an INI file or, to read only, from text that the
// plug-in has in memory already. One thread at a time uses it.
class CORVANE_EXPORT KxPluginSettings
{
public:
    // A signed file that somebody else has changed is deleted, and the settings are empty.
    KxPluginSettings(const QString& filePath, bool isSigned, bool isReadOnly);
    explicit KxPluginSettings(const QByteArray& text);
    ~KxPluginSettings();
    Q_DISABLE_COPY(KxPluginSettings)

    QVariant readSetting(const QString& group, const QString& key,
                         const QVariant& defaultValue = QVariant()) const;
    bool contains(const QString& group, const QString& key) const;

    // The file changes with the next sync, or at once with syncNow. What isn't synced by the end is lost.
    void writeSetting(const QString& group, const QString& key, const QVariant& value, bool syncNow = false);
    void removeSetting(const QString& group, const QString& key, bool syncNow = false);
    void sync();

private:
    const std::unique_ptr<KxPluginSettingsAbstractImpl> m_impl;
};

} // namespace corvaneSettings
