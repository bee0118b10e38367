#pragma once

#include "platform/Settings.h"

namespace krt {

// The product's common settings: "Software\Halvane\Divive\6.0\Common".
class CORVANE_EXPORT KCommonSettings : public platform::Settings
{
public:
    explicit KCommonSettings(Scope scope = QSettings::UserScope);
};

// The settings of add-ons, each in a group of its own.
class CORVANE_EXPORT KPluginsSettings : public platform::Settings
{
public:
    explicit KPluginsSettings(Scope scope = QSettings::UserScope);
};

// What the cloud service remembers, such as who signed in last.
class CORVANE_EXPORT KVEKCloudSettings : public platform::Settings
{
public:
    explicit KVEKCloudSettings(Scope scope = QSettings::UserScope);
};

// What isn't the maker's alone: "Software\" and the sub-path. Key 0 is the user's tree, 1 the machine's.
class CORVANE_EXPORT KHKSoftwareSettings : public platform::Settings
{
public:
    KHKSoftwareSettings(int key, const QString& subPath);
};

namespace settings {

// The text of one value by its registry path; with expand, "%NAME%" is replaced by the environment variable.
CORVANE_EXPORT QString queryString(QSettings::Scope scope, const QString& path, const QString& name,
                                   const QString& defaultValue = QString(), bool expand = false);

} // namespace settings

} // namespace krt
