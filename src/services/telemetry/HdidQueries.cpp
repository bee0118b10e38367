#include "services/telemetry/HdidQueries.h"

#include "platform/krt/settings.h"
#include "services/telemetry/KHdidMgr.h"

#include <algorithm>

namespace {

constexpr int WaitMilliseconds = 5000;
// The value in the settings that selects the second version.
constexpr char SecondGenerationSelector[] = "5B0C7A46D1E94F83A2F6180B3C9D7E25";

int copyIdentifier(HdidGeneration generation, wchar_t* buffer, unsigned size)
{
    if (!buffer || size == 0)
        return 0;
    const QString identifier = KHdidMgr::shared(generation).query(WaitMilliseconds);
    if (identifier.isEmpty())
        return 0;
    const std::wstring text = identifier.toStdWString().substr(0, size - 1);
    std::copy_n(text.c_str(), text.size() + 1, buffer);
    return 1;
}

} // namespace

int hdid1QueryToBuffer(wchar_t* buffer, unsigned size)
{
    return copyIdentifier(HdidGeneration::First, buffer, size);
}

int hdid2QueryToBuffer(wchar_t* buffer, unsigned size)
{
    static const bool isSecondWanted =
        krt::KCommonSettings().value("InfoHDS").toString() == SecondGenerationSelector;
    return copyIdentifier(isSecondWanted ? HdidGeneration::Second : HdidGeneration::Third, buffer, size);
}

int hdidQueryToBuffer(wchar_t* buffer, unsigned size)
{
    return copyIdentifier(HdidGeneration::Third, buffer, size);
}
