/*
 * Posts an error in the stored configuration as a telemetry event for a share of the users that a
 * configuration value selects, and does nothing if there is no telemetry object.
 */
#include "services/remoteconfig/LocalDataErrors.h"

#include "platform/krt/kcc.h"
#include "services/telemetry/KDcInfoC.h"

static KDcProbability reportedShare()
{
    const int share = krt::kcc::value("vekoffice/plugins/khexfold/proxy_kdc_proba", 1).toInt();
    // Only these three numbers are converted to a KDcProbability; any other setting results in
    // KDcEveryUser.
    const bool isKnown = share == 0 || share == KDcOneUserIn100 || share == KDcOneUserIn1000;
    return isKnown ? KDcProbability(share) : KDcEveryUser;
}

void reportLocalDataError(const KHexfoldLocalDataError& error)
{
    KDcInfoC* const reports = KDcInfoC::instance();
    if (!reports)
        return;
    const auto nameOf = [](int type) {
        switch (type) {
        case KHexfoldLocalDataError::EmptyMD5:
            return "EmptyMD5";
        case KHexfoldLocalDataError::WrongMD5:
            return "MD5VerficiationFailure"; // the spelling that existing reports use
        default:
            return "NoError";
        }
    };
    // Read once, so that the share sent as "pb" is the same one that the event is posted with.
    const KDcProbability share = reportedShare();
    const QMap<QString, QString> values = {
        {"pb", QString::number(share)},
        {"project_id", QString::number(error.projectId)},
        {"node_id", QString::number(error.nodeId)},
        {"error", nameOf(error.type)},
        {"error_detail", error.detail},
        {"post_version", "1.0"},
    };
    reports->postGeneralEvent("khexfold_localdata_error", values, 0, 0, share);
}
