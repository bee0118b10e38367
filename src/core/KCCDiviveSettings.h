#pragma once

#include "platform/krt/kcc.h"

// The suite's part of the configuration centre: keys under "vekoffice/".
class CORVANE_EXPORT KCCDiviveSettings : public krt::kcc::KCCBaseSettings
{
public:
    explicit KCCDiviveSettings(bool flag = false);

protected:
    QString _productName() const;
};
