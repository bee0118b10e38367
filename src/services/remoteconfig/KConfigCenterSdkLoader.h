#pragma once

#include "platform/krt/kccservice.h"

#include <QObject>

// Lets the configuration centre write to the log and send usage events. Owned by the application object.
class KConfigCenterSdkLoader : public QObject, public krt::kcc::IConfigDllLoader
{
public:
    explicit KConfigCenterSdkLoader(QObject* parent);
    ~KConfigCenterSdkLoader() override;

    void init() override;

private:
    std::unique_ptr<krt::kcc::KConfigCenterSdkProxy> m_proxy;
};
