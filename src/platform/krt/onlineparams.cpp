#include "platform/krt/onlineparams.h"

namespace krt::onlineparams {

bool getParam_extra(const QString&, const QString&, QVariant&)
{
    return false;
}

bool onlinePatent(const QString&, bool&)
{
    return false;
}

} // namespace krt::onlineparams
