#pragma once

#include "plugins/instance/KPluginPoolStorage.h"

// The copy that was installed with the suite, used when nothing was downloaded yet.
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
