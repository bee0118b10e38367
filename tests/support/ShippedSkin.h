#pragma once

#include "platform/krt/dirs.h"
#include "ui/skin/KSkin.h"

namespace support {

// The skins that ship with the library, set up as a host does it. Being the first skin of the test, it is the
// one that every theme lookup asks.
class ShippedSkin : public KSkin
{
public:
    explicit ShippedSkin(const QString& name = "2018white")
    {
        const QString skins = krt::dirs::resources("skins");
        NuvrDiviveInfo suite;
        suite.appName = "gallery";
        setDiviveInfo(suite);
        NuvoSkinInfo base;
        base.name = "2018white";
        base.path = skins + "/2018white";
        base.colorXml = base.path + "/gallery.kuip";
        base.style = "NuvoStyle";
        setDefaultBaseSkinInfo(base);
        addSearchPath(skins);
        switchSkin(name, false);
    }
};

} // namespace support
