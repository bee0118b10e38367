/*
 * Stores whether frosted glass is on and gives hosts the means to create and control it. The group
 * object keeps no on/off state: it writes the setting and then makes the application's coordinator
 * read it back, so the setting stays the only source. The coordinator is looked up on each call,
 * because it is null without an application object.
 */
#include "ui/blur/GaussianBlur.h"

#include "core/DeviceInformation.h"
#include "core/KCoreApplication.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "ui/blur/KFakeGaussianBlurSupport.h"
#include "ui/blur/KFakeGaussianBlurSupportStaticPrivate.h"

#include <QWidget>

namespace {

constexpr char EnabledKey[] = "usingGaussianBlur";
// The setting with the user's choice, which the suite's other programs read.
constexpr char ChosenKey[] = "lastestGaussianBlurEnable";

class KFakeGaussianBlurSupportGroup : public IKFakeGaussianBlurSupportGroup
{
public:
    void setEnabled(bool enabled) override
    {
        auto* const coordinator = KFakeGaussianBlurSupportStaticPrivate::instance();
        if (!coordinator)
            return;
        // An equal value isn't written, so a request that matches the default doesn't turn the
        // default into a stored choice.
        if (gaussianblur::isGlobalGaussianBlurEnabled() != enabled)
            gaussianblur::setGlobalGaussianBlurEnabled(enabled);
        // Must follow the write, because the coordinator compares the setting with its own copy.
        coordinator->updateEffectEnable();
    }

    void notifyBackgroundUpdated() override
    {
        if (m_observer)
            m_observer->backgroundUpdated();
    }

    void setObserver(IKFakeGaussianBlurObserver* observer) override { m_observer = observer; }
    void clearObserver() override { m_observer = nullptr; }

    void parentWindowChanged(QWidget* from, QWidget* to) override
    {
        // If `from` is null, so is the window, and refreshWindow() does nothing. A move within one
        // window is skipped, because widgets are listed by window.
        QWidget* const window = from ? from->window() : nullptr;
        if (window != (to ? to->window() : nullptr))
            refreshWindow(window);
    }

    void refreshWindow(QWidget* window) override
    {
        auto* const coordinator = KFakeGaussianBlurSupportStaticPrivate::instance();
        if (coordinator && window)
            coordinator->refreshWindow(window);
    }

private:
    IKFakeGaussianBlurObserver* m_observer = nullptr;
};

} // namespace

IKFakeGaussianBlurDelegate::~IKFakeGaussianBlurDelegate() = default;
IKFakeGaussianBlurObserver::~IKFakeGaussianBlurObserver() = default;
IKFakeGaussianBlurSupportGroup::~IKFakeGaussianBlurSupportGroup() = default;

namespace gaussianblur {

IKGaussianBlur::~IKGaussianBlur() = default;

IKFakeGaussianBlurSupport* createFakeGaussianBlurSupport(QWidget* widget)
{
    return new KFakeGaussianBlurSupport(widget);
}

bool isGlobalGaussianBlurEnabled()
{
    if (!krt::kcmc::support(QStringLiteral("GaussianBlur")))
        return false;
    auto* const application = corvane::application();
    if (application && application->isInPreviewMode())
        return false;
    // An invalid value means that nothing is stored, which differs from a stored 0.
    const QVariant chosen = krt::KCommonSettings().value(EnabledKey);
    return chosen.isValid() ? chosen.toBool() : isGaussianBlurEnabledByDefault();
}

void setGlobalGaussianBlurEnabled(bool enabled)
{
    krt::KCommonSettings settings;
    settings.setValue(EnabledKey, int(enabled));
    settings.setValue(ChosenKey, int(enabled));
}

bool isGaussianBlurEnabledByDefault()
{
    return !corvane::isLowPerformanceMachine();
}

IKFakeGaussianBlurSupportGroup* supportGroup()
{
    // Created by the first call and shared by all callers, who must not delete it.
    static KFakeGaussianBlurSupportGroup group;
    return &group;
}

} // namespace gaussianblur
