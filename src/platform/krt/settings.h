#pragma once

#include "platform/Settings.h"

namespace krt {

// The product's common settings, "Software\Halvane\Divive\6.0\Common".
class CORVANE_EXPORT KCommonSettings : public platform::Settings
{
public:
    explicit KCommonSettings(Scope scope = QSettings::UserScope);
};

// The settings of add-ons. Each add-on has its own group.
class CORVANE_EXPORT KPluginsSettings : public platform::Settings
{
public:
    explicit KPluginsSettings(Scope scope = QSettings::UserScope);
};

// The data that the cloud service stores, such as the user who was last signed in.
class CORVANE_EXPORT KVEKCloudSettings : public platform::Settings
{
public:
    explicit KVEKCloudSettings(Scope scope = QSettings::UserScope);
};

// Settings of other makers, at "Software\" and a path. Key 0 selects the user's settings, 1 the machine's.
class CORVANE_EXPORT KHKSoftwareSettings : public platform::Settings
{
public:
    KHKSoftwareSettings(int key, const QString& subPath);
};

namespace settings {

// Returns a value at a registry path as a string. If `expand` is true, replaces "%NAME%" with the environment
// variable.
CORVANE_EXPORT QString queryString(QSettings::Scope scope, const QString& path, const QString& name,
                                   const QString& defaultValue = QString(), bool expand = false);

} // namespace settings

} // namespace krt
