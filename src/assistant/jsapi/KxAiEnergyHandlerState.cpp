#include "assistant/jsapi/KxAiEnergyHandlerPrivate.h"
#include "platform/krt/kcc.h"
#include "platform/krt/krt.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/KZarnIpcLoginCache.h"

using kacctoutsdk::_PrivilegeInfo;

namespace {

enum EnergyStatus { Normal, Low, VeryLow };

constexpr double SmallestShare = 0.01; // so that "0%" isn't shown while there are points left
constexpr char NoticeShown[] = "1";
constexpr char NoticeNotShown[] = "0";

QVariant readPointsSetting(const QString& key)
{
    return krt::kcc::value(krt::kcc::pluginPerfix() + key);
}

bool writePointsSetting(const QString& key, const QVariant& value)
{
    return krt::kcc::setValue(krt::kcc::pluginPerfix() + key, value);
}

// Returns the user's ID from the cloud service or, if that isn't available, from the account.
QString userId()
{
    const QString id = corvane::cloudLogin().userID;
    kacctoutsdk::IAccount* const account = id.isEmpty() ? corvane::currentAccount() : nullptr;
    return account ? account->userId() : id;
}

bool isPrivilegeExpired(const _PrivilegeInfo& privilege)
{
    const qint64 end = privilege.expireTime.isValid() ? privilege.expireTime.toSecsSinceEpoch() : -1;
    return end != -1 && QDateTime::currentSecsSinceEpoch() >= end;
}

bool isValidPrivilege(const _PrivilegeInfo& privilege)
{
    return !privilege.name.isEmpty() && !isPrivilegeExpired(privilege);
}

QString applicationPrivilege()
{
    for (const char* const name : {"vek", "vorn", "plix", "pdf"}) {
        if (krt::appName().compare(QLatin1String(name), Qt::CaseInsensitive) == 0)
            return QLatin1String("ai_dom_") + name;
    }
    return {};
}

double remainingShare(qint64 consumed, qint64 total)
{
    if (total <= 0 || consumed >= total)
        return 0;
    return qMax(double(total - consumed) / double(total), SmallestShare);
}

} // namespace

struct KxAiEnergyHandler::Points
{
    QString settings; // the user's settings group
    double share = 0; // the remaining part, from 0 to 1
    bool isToppedUp = false;
};

void KxAiEnergyHandler::onOrRinConfigReceived(OrRinStatus status, const QList<QJsonObject>& configurations)
{
    if (status != OrRinStatus::Success || configurations.isEmpty() || !jsObject())
        return;
    d->orrinConfig = configurations.first();
    const auto part = [this](const char* name) { return d->orrinConfig[name].toObject().toVariantMap(); };
    d->stateInfo = part("state_space");
    d->clickInfo = part("click");
    d->hoverInfo = part("hover_tips");
    d->consumeTip = part("consume_tips");
    d->showPosition = part("show_position");
    d->topLimit = d->consumeTip["value1"].toMap();
    d->midLimit = d->consumeTip["value2"].toMap();
    d->lowLimit = d->consumeTip["value3"].toMap();
    d->limitBtn = d->consumeTip["value_btn"].toMap();
    d->highValue = d->topLimit["threshold_value"].toDouble();
    d->midValue = d->midLimit["threshold_value"].toDouble();
    d->lowValue = d->lowLimit["threshold_value"].toDouble();
    const QVariantMap summary{
        {"stateInfo", d->stateInfo},   {"clickInfo", d->clickInfo}, {"hoverInfo", d->hoverInfo},
        {"consumeTip", d->consumeTip}, {"topLimit", d->topLimit},   {"midLimit", d->midLimit},
        {"lowLimit", d->lowLimit},     {"limitBtn", d->limitBtn},   {"highValue", d->highValue},
        {"midValue", d->midValue},     {"lowValue", d->lowValue},   {"showPosition", d->showPosition}};
    d->configurationCallback.call(jsObject(),
                                  {{"result", QJsonObject::fromVariantMap(summary)}, {"callstatus", "ok"}});
}

// Returns whether the page shows the points. Users who can use AI in this application anyway don't need them.
bool KxAiEnergyHandler::isWidgetShown(const QMap<QString, _PrivilegeInfo>& privileges) const
{
    return d->showPosition[d->position].toInt() != 0 &&
           !isValidPrivilege(privileges.value(applicationPrivilege())) &&
           isValidPrivilege(privileges.value("ai_points_cn"));
}

void KxAiEnergyHandler::onPrivilegesReceived(Mode mode, const QMap<QString, _PrivilegeInfo>& privileges)
{
    if (!isWidgetShown(privileges))
        return publishPrivilegeResult({{"showWidget", false}}, mode);
    const Points points = takePoints(privileges["ai_points_cn"]);
    resetNotices(points);

    QVariantMap result{{"show_tip", false}};
    if (mode == Mode::Notify)
        addNotice(points, result);
    else
        addHoverTip(result);
    if (result["show_tip"].toBool() && d->remaining() <= 0)
        result["tips_text"] = d->hoverInfo["value0_text"].toString();

    QVariantMap report;
    fillCollectInfo(report);
    const bool isVeryLow = points.share <= d->stateInfo["shortage"].toDouble();
    const bool isLow = points.share <= d->stateInfo["nervous"].toDouble();
    result["showWidget"] = true;
    result["btnText"] = result["btnText"].toString();
    result["showBtn"] = !result["btnText"].toString().isEmpty();
    result["consumeEnergy"] = d->consumed;
    result["totalEnergy"] = d->total;
    result["energyRatio"] = d->energyRatio;
    result["energyStatus"] = isVeryLow ? VeryLow : isLow ? Low : Normal;
    result["collectInfo"] = report;
    publishPrivilegeResult(result, mode);
}

KxAiEnergyHandler::Points KxAiEnergyHandler::takePoints(const _PrivilegeInfo& record)
{
    Points points;
    points.settings = "ktaskpanelcopilot/" + userId();
    const QString lastValueKey = points.settings + "/LastEnergyValue";
    const QVariant lastValue = readPointsSetting(lastValueKey);
    points.isToppedUp = lastValue.isValid() && record.value > lastValue.toLongLong();
    writePointsSetting(lastValueKey, QString::number(record.value));
    d->consumed = record.consumed;
    d->total = record.value;
    points.share = remainingShare(d->consumed, d->total);
    d->energyRatio = QString::number(points.share * 100, 'f', 0) + '%';
    return points;
}

// After the number of points has increased, messages about few points can be shown again.
void KxAiEnergyHandler::resetNotices(const Points& points) const
{
    const QVariant lastThreshold = readPointsSetting(points.settings + "/PopValue");
    if (!points.isToppedUp || !lastThreshold.isValid() || points.share < lastThreshold.toDouble())
        return;
    const std::pair<double, const char*> bands[] = {
        {d->highValue, "/HighLimitPop"}, {d->midValue, "/MidLimitPop"}, {d->lowValue, "/LowLimitPop"}};
    for (const auto& [threshold, flag] : bands) {
        if (points.share >= threshold)
            writePointsSetting(points.settings + flag, NoticeNotShown);
    }
}

void KxAiEnergyHandler::addNotice(const Points& points, QVariantMap& result) const
{
    const int buttonControl = d->limitBtn["value_btn_ctrl"].toInt();
    if (buttonControl >= 1 && buttonControl <= 3)
        result["btnText"] = d->limitBtn["value_btn_text"].toString();
    if (d->consumeTip["consume_tips_show_control"].toInt() == 0)
        return;

    struct Band
    {
        double threshold;
        const char* flag;
        const QVariantMap& limit;
    };
    // Finds the lowest band that contains the remaining part.
    const Band bands[] = {{d->lowValue, "/LowLimitPop", d->lowLimit},
                          {d->midValue, "/MidLimitPop", d->midLimit},
                          {d->highValue, "/HighLimitPop", d->topLimit}};
    const auto band = std::find_if(std::begin(bands), std::end(bands),
                                   [&](const Band& each) { return points.share <= each.threshold; });
    if (band == std::end(bands) || points.isToppedUp ||
        readPointsSetting(points.settings + band->flag).toString() == NoticeShown)
        return;
    writePointsSetting(points.settings + band->flag, NoticeShown);
    writePointsSetting(points.settings + "/PopValue", QString::number(band->threshold));
    result["tips_text"] = band->limit["value_text"].toString();
    result["show_tip"] = true;
}

void KxAiEnergyHandler::addHoverTip(QVariantMap& result) const
{
    enum Control { NoTip, Text, Share, ShareAndButton, Count, CountAndButton };

    const int control = d->hoverInfo["tips_show_control"].toInt();
    if (control == NoTip)
        return;
    QString text = d->hoverInfo["tips_text"].toString();
    if (control == Share || control == ShareAndButton)
        text += d->energyRatio;
    else if (control == Count || control == CountAndButton)
        text += QStringLiteral("%1/%2").arg(d->remaining()).arg(d->total);
    if (control == ShareAndButton || control == CountAndButton)
        result["btnText"] = d->hoverInfo["btn_text"].toString();
    result["tips_text"] = text;
    result["show_tip"] = true;
}
