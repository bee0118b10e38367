/*
 * Sends usage events of the file dialog with a sampling rate and turns navigation ids into the
 * names that reports use. The rates that come from settings are read at their first use and kept,
 * so a change takes effect in the next process.
 */
#include "filedialog/DialogReports.h"

#include "filedialog/NavigationEntry.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KPostGeneralEvent.h"

void fileDialogSendEvent(const QString& name, const corvane::UsageValues& values, bool isSampled)
{
    if (!isSampled) {
        static const bool isOneInTen = krt::KVEKCloudSettings().value("dcRandomHit").toBool();
        postSampledGeneralEvent(name, values, 1, isOneInTen ? 10 : 1);
        return;
    }
    static const int inThousand = krt::KCommonSettings().value("ICOpenFileReport", 1).toInt();
    corvane::UsageValues numbered = values;
    // The rate travels with the event, in a copy of the values. Without the setting it is 1, which
    // together with the 1000 below means one use in a thousand.
    numbered["numerator"] = QString::number(inThousand);
    postSampledGeneralEvent(name, numbered, unsigned(inThousand), 1000);
}

void fileDialogSendEventAlways(const QString& name, const corvane::UsageValues& values)
{
    postSampledGeneralEvent(name, values, 1, 1);
}

QString fileDialogLocationTypeName(int navigationId)
{
    switch (navigationId) {
    case NavigationId::Recent:
        return "recent";
    case NavigationId::Desktop:
        return "desktop";
    case NavigationId::Documents:
        return "documents";
    case NavigationId::Computer:
        return "computer";
    case NavigationId::PersonalCloud:
        return "cloudfiles";
    case NavigationId::TeamCircle:
    case NavigationId::GroupSpace:
        return "enterprise";
    default:
        return "other";
    }
}
