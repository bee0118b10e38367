#pragma once

#include "plugins/instance/KPluginPoolStorage.h"

class KPluginDistInfo;

// An older downloaded copy of a plug-in, which is used until the listed version is available.
class CORVANE_EXPORT KFallBackPoolStorage : public KPluginPoolStorage
{
public:
    // Uses the first complete copy among the older versions that the plug-in's record names.
    KFallBackPoolStorage(const Attribute& attribute, bool isSetup, bool isOnline);
    // Uses the copy in `folder`. If that is empty, the object isn't valid.
    KFallBackPoolStorage(const Attribute& attribute, const QString& folder);

    const QString& localPath() override { return m_fallbackPath; }
    QString resourcePath() override { return m_fallbackPath; }
    bool isValid() override;
    void reset() override {}
    // Returns the record of the older copy.
    Attribute localAttribute() const override;

private:
    const QString m_fallbackPath;
};

// Returns the folder of the first version in `versions` that is complete and unmodified, or an empty string
// if there is none. If `program` isn't null, the copy must be meant for it.
CORVANE_EXPORT QString findFallbackVersionPath(const QString& name, const QStringList& versions,
                                               const KPluginDistInfo* program = nullptr);

// Returns the folder of the newest complete and unmodified copy that was downloaded for the program, or an
// empty string if there is none. If `listed` isn't empty, only versions before that one are used.
CORVANE_EXPORT QString findNewestCopy(const QString& name, const KPluginDistInfo& program,
                                      const QString& listed = QString());
