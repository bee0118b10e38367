#include "core/iCorvaneCommon.h"

#include "platform/desktop/Screens.h"
#include "platform/desktop/TopLevelWindows.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"

#include <QGuiApplication>

namespace corvane {

namespace {

class CorvaneCommonImp : public iCorvaneCommon
{
public:
    bool findFullScreenWindow(quint64* window, QRect* screen) const override
    {
        for (const platform::TopLevelWindow& candidate : platform::topLevelWindows()) {
            for (const QScreen* each : QGuiApplication::screens()) {
                if (candidate.rectangle != platform::nativeGeometry(each))
                    continue;
                if (window)
                    *window = candidate.handle;
                if (screen)
                    *screen = candidate.rectangle;
                return true;
            }
        }
        return false;
    }

    bool isHttpsBypassSslEnabled() const override
    {
        static const bool isEnabled =
            krt::kcmc::support("HttpsSecurityBypass") &&
            krt::KCommonSettings()
                .value("enableSSL", krt::kcmc::boolValue("SSLVerifyCert", "DefaultSslVerf"))
                .toBool();
        return isEnabled;
    }

    bool isRootCertStoreConsistent() const override { return false; }
};

} // namespace

iCorvaneCommon::~iCorvaneCommon() = default;

iCorvaneCommon& getCorvaneCommonInst()
{
    static CorvaneCommonImp instance;
    return instance;
}

} // namespace corvane
