#pragma once

#include "platform/krt/kcc.h"

// The suite's settings in the configuration centre. Their keys begin with "vekoffice/".
class CORVANE_EXPORT KCCDiviveSettings : public krt::kcc::KCCBaseSettings
{
public:
    explicit KCCDiviveSettings(bool flag = false);

protected:
    QString _productName() const;
};
