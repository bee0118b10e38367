#include "filedialog/DialogCloud.h"

#include "filedialog/CloudText.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/kcmc.h"
#include "services/cloud/messages/CloudMessages.h"

// Teams whose documents must be encrypted.

using namespace vek::zarn;

namespace {

constexpr int ClosedTeam = -2; // belongs to no group

} // namespace

bool DialogCloud::isTeamSecuritySupported()
{
    static const bool isSupported = krt::kcmc::support("EnableSupportTeamSecurity");
    return isSupported;
}

void DialogCloud::forgetTeam()
{
    m_team = {};
    m_team.lastGroupId = -1;
    m_team.normalFilterIndex = m_dialog.requestedFilterIndex() - 1;
}

void DialogCloud::onGetCloudItemByPath(bool ok, const QString& callId, const GetCloudItemByPathResult& result)
{
    if (callId == m_teamCall)
        m_teamCall.clear();
    if (!face() || m_dialog.request().isOpenDialog || !isTeamSecuritySupported())
        return;
    // The user's own folders don't belong to a team.
    if (!ok || result.code != 0 || valueOf(result.extraParam, "privateGroupId") == text(result.groupId)) {
        leaveTeam(true);
        return;
    }
    m_team.groupId = text(result.groupId).toLongLong();
    m_team.companyId = valueOf(result.extraParam, "companyId").toLongLong();
    m_team.isCorpSpecial = valueOf(result.extraParam, "groupType") == "corpspecial";
    if (result.extraParam.count("groupName"))
        m_team.groupName = valueOf(result.extraParam, "groupName");
    followTeamSecurity();
}

int DialogCloud::onTeamFolderEntered(const QString& team)
{
    if (!face() || m_dialog.request().isOpenDialog || !isTeamSecuritySupported())
        return -1;
    // The page may still report the folder that the user has just left.
    if (m_team.lastGroupId == ClosedTeam) {
        m_team.lastGroupId = -1;
        return -1;
    }
    // The types stay unchanged until the new team's settings are known.
    FileDialogTeam unknown;
    unknown.isSecurityOn = m_team.isSecurityOn;
    static_cast<FileDialogTeam&>(m_team) = unknown;
    const QStringList parts = team.split('@');
    if (parts.size() < 3)
        return -1;
    m_team.groupId = parts[0].toLongLong();
    m_team.companyId = parts[1].toLongLong();
    m_team.isCorpSpecial = parts[2].toInt();
    return followTeamSecurity() ? 0 : -1;
}

bool DialogCloud::followTeamSecurity()
{
    if (m_team.groupId == m_team.lastGroupId || m_team.groupId <= 0 || !m_dialog.options().host ||
        !m_dialog.options().host->queryPageState(m_team.groupId, &m_team.settings))
        return false;
    m_team.lastGroupId = m_team.groupId;
    applyTeamSecurity(m_team.settings.value("switch_state") == 1);
    return true;
}

void DialogCloud::applyTeamSecurity(bool isOn)
{
    // Set first: the window calls isSecureFormatForced() when its types change.
    const bool wasOn = std::exchange(m_team.isSecurityOn, isOn);
    const int secure = m_dialog.secureFormatFilterIndex();
    // Some programs have no format for encrypted documents.
    if (isOn == wasOn || secure < 0)
        return;
    if (isOn) {
        m_team.normalFilterIndex = m_dialog.chosenFilterIndex() - 1;
        m_dialog.offerFilters(secure, 1, secure);
    } else {
        m_dialog.offerAllFilters(m_team.normalFilterIndex);
    }
    m_dialog.applyFilterExtension();
}

void DialogCloud::leaveTeam(bool isForFolder)
{
    const bool wasOn = m_team.isSecurityOn;
    applyTeamSecurity(false);
    // The page has opened another place now, so its next report must not be ignored.
    if (wasOn || !isForFolder)
        m_team.lastGroupId = isForFolder ? ClosedTeam : -1;
    static_cast<FileDialogTeam&>(m_team) = FileDialogTeam();
}
