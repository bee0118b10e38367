#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>
#include <QVariantMap>

#include <memory>
#include <mutex>

namespace krt::kcc {

class KConfigCenterSdkProxy;

// Called when the configuration centre reports something for the first time. Must call
// KConfigCenterSdkProxy::init() with the functions that write the reports.
class IConfigDllLoader
{
public:
    virtual void init() = 0;

protected:
    ~IConfigDllLoader() = default;
};

// Reports which values of the configuration centre couldn't be stored. Thread-safe.
class CORVANE_EXPORT ConfigCenterService
{
public:
    // Sets the object that prepares reporting. Doesn't take ownership. Set it to null before it is deleted.
    void setLoader(IConfigDllLoader* loader);
    // Reports that the value of a key couldn't be stored.
    void reportLostValue(const QString& key);

private:
    friend class KConfigCenterSdkProxy;

    std::recursive_mutex m_mutex;
    IConfigDllLoader* m_loader = nullptr;
    KConfigCenterSdkProxy* m_proxy = nullptr;
};
CORVANE_EXPORT ConfigCenterService* service();

// Writes the configuration centre's reports with functions of the program.
class CORVANE_EXPORT KConfigCenterSdkProxy
{
public:
    using LogFunction = void (*)(const char* text, int number, const QString& message);
    using PostFunction = void (*)(const QString& event, const QMap<QString, QString>& values, int probability,
                                  unsigned first, unsigned second);

    KConfigCenterSdkProxy() = default;
    virtual ~KConfigCenterSdkProxy();

    // Sets the functions. `values` contains their addresses, "ccSdkLogFunc" and "ccSdkPostFunc".
    virtual void init(const QVariantMap& values);
    void reportLostValue(const QString& key) const;

private:
    LogFunction m_log = nullptr;
    PostFunction m_post = nullptr;
};

} // namespace krt::kcc
