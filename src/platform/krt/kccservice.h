#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QString>
#include <QVariantMap>

#include <memory>
#include <mutex>

namespace krt::kcc {

class KConfigCenterSdkProxy;

// Gives the configuration centre a way to speak, when it first has something to say: by KConfigCenterSdkProxy::init.
class IConfigDllLoader
{
public:
    virtual void init() = 0;

protected:
    ~IConfigDllLoader() = default;
};

// The configuration centre as programs hear of it: which values couldn't be stored. From any thread.
class CORVANE_EXPORT ConfigCenterService
{
public:
    // Null: there is none any more.
    void setLoader(IConfigDllLoader* loader);
    // A value of this key is lost.
    void reportLostValue(const QString& key);

private:
    friend class KConfigCenterSdkProxy;

    std::recursive_mutex m_mutex;
    IConfigDllLoader* m_loader = nullptr;
    KConfigCenterSdkProxy* m_proxy = nullptr;
};
CORVANE_EXPORT ConfigCenterService* service();

// Writes what the configuration centre has to say through the functions of whoever made it.
class CORVANE_EXPORT KConfigCenterSdkProxy
{
public:
    using LogFunction = void (*)(const char* text, int number, const QString& message);
    using PostFunction = void (*)(const QString& event, const QMap<QString, QString>& values, int probability,
                                  unsigned first, unsigned second);

    KConfigCenterSdkProxy() = default;
    virtual ~KConfigCenterSdkProxy();

    // "ccSdkLogFunc" and "ccSdkPostFunc" are the functions' addresses.
    virtual void init(const QVariantMap& values);
    void reportLostValue(const QString& key) const;

private:
    LogFunction m_log = nullptr;
    PostFunction m_post = nullptr;
};

} // namespace krt::kcc
