#pragma once

#include "plugins/instance/KPluginPoolStorage.h"

// An older copy that may be used as long as the version of the list isn't there: the first whole one of those
// that the record names.
class CORVANE_EXPORT KFallBackPoolStorage : public KPluginPoolStorage
{
public:
    KFallBackPoolStorage(const Attribute& attribute, bool isSetup, bool isOnline);

    const QString& localPath() override { return m_fallbackPath; }
    QString resourcePath() override { return m_fallbackPath; }
    bool isValid() override;
    void reset() override {}
    // Of the older copy.
    Attribute localAttribute() const override;

private:
    const QString m_fallbackPath;
};

// The folder of the first of these versions that is whole and untouched; empty when none is.
CORVANE_EXPORT QString findFallbackVersionPath(const QString& name, const QStringList& versions);
