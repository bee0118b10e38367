#pragma once

#include "platform/krt/kccservice.h"

#include <QObject>

// Lets the configuration centre write to the log and post usage events. The application object owns it.
class KConfigCenterSdkLoader : public QObject, public krt::kcc::IConfigDllLoader
{
public:
    explicit KConfigCenterSdkLoader(QObject* parent);
    ~KConfigCenterSdkLoader() override;

    void init() override;

private:
    std::unique_ptr<krt::kcc::KConfigCenterSdkProxy> m_proxy;
};
