#pragma once

#include "plugins/instance/KPluginPoolStorage.h"

// The copy that was installed with the suite, which is used until another one has been downloaded.
class CORVANE_EXPORT KPluginSetupStorage : public KPluginPoolStorage
{
public:
    KPluginSetupStorage(const Attribute& attribute, bool isSetup, bool isOnline);

    const QString& localPath() override { return m_setupPath; }
    QString resourcePath() override { return m_setupResourcePath; }
    bool isValid() override;
    void reset() override {}

private:
    const QString m_setupPath;
    const QString m_setupResourcePath;
};
