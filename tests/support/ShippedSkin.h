#pragma once

#include "platform/krt/dirs.h"
#include "ui/skin/KSkin.h"

namespace support {

// The skins that are shipped with the library, set up as in a program. All theme functions use this object,
// because it is the first skin of the test.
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
