#include "services/telemetry/HdidRefresh.h"

#include "platform/krt/settings.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QLocale>

#include <algorithm>
#include <cstring>

namespace {

constexpr char HardwareKey[] = "InfoHD3Verify_C";

QString today()
{
    return QLocale::c().toString(QDateTime::currentDateTimeUtc(), "yyyy-M-d");
}

// Stores the text's 16-bit units and a zero as bytes, as the suite's programs expect.
void storeHardwareText(krt::KCommonSettings& settings, const QString& text)
{
    settings.setValue(HardwareKey, QByteArray(reinterpret_cast<const char*>(text.utf16()),
                                              (text.size() + 1) * int(sizeof(ushort))));
}

QByteArray storedHardwareText(const krt::KCommonSettings& settings)
{
    const QByteArray bytes = settings.value(HardwareKey).toByteArray();
    const int length = std::max(bytes.size() / int(sizeof(ushort)) - 1, 0);
    QString text(length, Qt::Uninitialized);
    std::memcpy(text.data(), bytes.constData(), size_t(length) * sizeof(ushort));
    return text.toLatin1();
}

QByteArray digest(const QByteArray& text)
{
    return QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex();
}

void storeChangeRecord(const char* reason, const QByteArray& diskRecord, const QByteArray& macText)
{
    krt::KCommonSettings record;
    record.beginGroup("khdinfo");
    record.setValue("InfoLastHardInfo", record.value("InfoCurHardInfo").toString());
    record.setValue("InfoCurHardInfo", QString(digest(diskRecord) + '|' + digest(macText)));
    record.setValue("InfoHDModifiedType", reason + ('|' + today()));
}

// Returns whether this is the same machine. Without a disk's serial number, the machine is regarded as the
// same: the adapters alone don't identify it, because a notebook has others in each dock.
bool isKnownHardware(const QByteArray& known, const QByteArray& diskRecord, const QList<QByteArray>& entries)
{
    return diskRecord.isEmpty() || known.contains(diskRecord) ||
           std::any_of(entries.begin(), entries.end(),
                       [&known](const QByteArray& entry) { return known.contains(entry); });
}

void refreshThird(const platform::HardwareIdentity& hardware)
{
    const QByteArray diskRecord = hdidDiskRecord(hardware, HdidGeneration::Third);
    const QList<QByteArray> entries = hdidMacEntries(hardware, HdidGeneration::Third);
    const QByteArray macText = hdidMacText(entries);

    krt::KCommonSettings settings;
    const QByteArray known = storedHardwareText(settings);
    QString identifier = hdidValue(diskRecord, macText);
    const char* reason = "hdidRecalByHdidVerifyFromRegIsEmpty";
    if (settings.value(hdidSettingsKey(HdidGeneration::Third)).toString().isEmpty()) {
        // A machine that has an earlier version of the ID keeps it.
        const QString earlier = settings.value(hdidSettingsKey(HdidGeneration::Second)).toString();
        reason = earlier.isEmpty() ? "hdidRecalByOldHdidFromRegIsEmpty" : "hdidRecalByHdidFromRegIsEmpty";
        if (!earlier.isEmpty())
            identifier = earlier;
    } else if (!known.isEmpty()) {
        if (isKnownHardware(known, diskRecord, entries))
            return;
        reason = "hdidRecalByHdidIsVerifyNotSuccess";
    }
    settings.setValue(hdidSettingsKey(HdidGeneration::Third), identifier);
    storeHardwareText(settings, today() + '|' + QString::fromLatin1(diskRecord + '|' + macText));
    storeChangeRecord(reason, diskRecord, macText);
}

} // namespace

QString hdidSettingsKey(HdidGeneration generation)
{
    switch (generation) {
    case HdidGeneration::First:
        return "InfoHD";
    case HdidGeneration::Second:
        return "InfoHD2";
    default:
        return "InfoHD3_C";
    }
}

void refreshHdid(const platform::HardwareIdentity& hardware, HdidGeneration generation)
{
    if (generation == HdidGeneration::Third) {
        refreshThird(hardware);
        return;
    }
    const QByteArray macText = hdidMacText(hdidMacEntries(hardware, generation));
    krt::KCommonSettings().setValue(hdidSettingsKey(generation),
                                    hdidValue(hdidDiskRecord(hardware, generation), macText));
}
