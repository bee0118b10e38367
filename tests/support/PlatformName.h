#pragma once

#include <private/qguiapplication_p.h>

#include <utility>

namespace support {

// Makes the library believe that Qt uses another platform plug-in, such as "wayland". It applies until this
// object is deleted.
class PlatformName
{
public:
    explicit PlatformName(const QString& name)
        : m_before(std::exchange(*QGuiApplicationPrivate::platform_name, name))
    {}
    ~PlatformName() { *QGuiApplicationPrivate::platform_name = m_before; }
    PlatformName(const PlatformName&) = delete;
    PlatformName& operator=(const PlatformName&) = delete;

private:
    const QString m_before;
};

} // namespace support
