#pragma once

#include "core/IKPlatformAPIProxy.h"

namespace corvane {

// The library's own proxy, which reports no appearance and leaves dialogs unchanged.
class KxPlatformAPIProxy : public IKPlatformAPIProxy
{
public:
    bool isDarkAppearance() const override { return false; }
    bool isLightAppearance() const override { return false; }

    void adaptFramelessDialog(QWidget*) override {}
    void adaptCaptionedDialog(QWidget*) override {}

    void setFlagA(bool value) override { m_flagA = value; }
    bool flagA() const override { return m_flagA; }
    void setFlagB(bool value) override { m_flagB = value; }
    bool flagB() const override { return m_flagB; }

private:
    bool m_flagA = true;
    bool m_flagB = true;
};

} // namespace corvane
