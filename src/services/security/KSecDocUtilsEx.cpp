/*
 * Answers questions about the product's configuration for documents: custom suffixes with their
 * descriptions, and the mode that forces documents to the cloud. This mode combines a configured
 * number with a policy kept in s_ForcedToCloudCloudPolicy, which a caller sets or
 * GetForcedToCloudMode() reads from the user's encrypted settings. While the policy is unknown,
 * each call that needs it reads them again.
 */
#include "services/security/KSecDocUtilsEx.h"

#include "platform/XmlText.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"
#include "runtime/ciphers/ConfigurationCipher.h"

#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>
#include <QMap>
#include <QRegularExpression>

#include <pugixml.hpp>

namespace {

constexpr int Unknown = -1;
// All bits that a policy can set: 0x02, 0x04, 0x10 and 0x20 together. Must match the array in
// SetForcedToCloudCloudPolicy().
constexpr int PolicyBits = 0x36;

// Reads a text of the product's edition from the folder "oem" beside the resources.
QString readOemConfigText(const QString& id)
{
    QFile file(QDir(krt::dirs::resources()).filePath("../oem/config.xml"));
    pugi::xml_document document;
    if (!file.open(QFile::ReadOnly) || !platform::xml::read(file.readAll(), document))
        return {};
    const pugi::xml_node key =
        document.document_element().find_child_by_attribute("key", "id", id.toUtf8().constData());
    return platform::xml::attribute(key, "_Text");
}

QMap<QString, QString> readSuffixDescriptions()
{
    constexpr int kinds = 4;
    // Empty groups count too: "a,b;c;;d" has four groups and is accepted, "a,b;c;d" has three and
    // gives no descriptions.
    const QStringList groups = KSecDocUtilsEx::GetCustomSuffixs().split(';');
    if (groups.size() != kinds)
        return {};
    QMap<QString, QString> descriptions;
    for (const QString& suffix : groups.join(',').split(','))
        descriptions[suffix] = readOemConfigText("CustomFileAsso_" + suffix);
    return descriptions;
}

int readSecDocForcedToCloudPolicy()
{
    const QVariant stored =
        krt::KCommonSettings(QSettings::UserScope).value("secdoc/secdoc_forcedtocloudpolicysettings");
    const QByteArray cipher = QByteArray::fromBase64(stored.toByteArray());
    const std::string json = decryptUrlSafeBase64Text(cipher.constData());
    const QJsonObject policy = QJsonDocument::fromJson(QByteArray::fromStdString(json)).object();
    const QJsonValue isEnabled = policy["enable"];
    // A missing entry, or text that can't be decoded, ends here as Unknown, which differs from a
    // policy that is switched off, 0.
    if (!isEnabled.isBool())
        return Unknown;
    return isEnabled.toBool() ? policy["mode"].toInt(Unknown) : 0;
}

int configuredMode()
{
    return krt::kcmc::intValue("ForcedToCloudMode", "value");
}

} // namespace

int KSecDocUtilsEx::s_ForcedToCloudCloudPolicy = Unknown;

QString KSecDocUtilsEx::GetCustomSuffixs()
{
    return krt::kcmc::value("CustomFileAsso", "value");
}

QString KSecDocUtilsEx::GetCustomSuffixsDesc(const QString& suffix)
{
    static QMap<QString, QString> descriptions;
    // An empty result isn't remembered as read, so the next call tries again.
    if (descriptions.isEmpty())
        descriptions = readSuffixDescriptions();
    return descriptions.value(suffix);
}

void KSecDocUtilsEx::SetForcedToCloudCloudPolicy(int policy)
{
    constexpr int usualMode = 9;
    constexpr int bits[] = {0x04, 0x02, 0x10, 0x20};
    const int mode = configuredMode();
    // Replaces the policy bits of the mode and keeps the others: mode 0x13 with policy 2 gives
    // 0x01 | 0x02 = 0x03. Mode 0 with policy 1 gives 9 | 4 = 13.
    if (policy >= 1 && policy <= int(std::size(bits)))
        s_ForcedToCloudCloudPolicy = (mode ? mode & ~PolicyBits : usualMode) | bits[policy - 1];
    else
        s_ForcedToCloudCloudPolicy = policy ? Unknown : 0;
}

int KSecDocUtilsEx::GetForcedToCloudMode()
{
    // Without a configured mode the result is 0, even if a policy has been set.
    const int configured = configuredMode();
    if (configured == Unknown)
        return 0;
    if (s_ForcedToCloudCloudPolicy == Unknown)
        SetForcedToCloudCloudPolicy(readSecDocForcedToCloudPolicy());
    return s_ForcedToCloudCloudPolicy == Unknown ? configured : s_ForcedToCloudCloudPolicy;
}

bool KSecDocUtilsEx::IsEnableSecDocCloudPolicy()
{
    return krt::kcmc::support("SecDocCloudPolicy");
}

bool KSecDocUtilsEx::IsMBVersion()
{
    return krt::kcmc::intValue("MBVersionFlag", "value") != 0;
}

QString KSecDocUtilsEx::ReplaceSuffix(const QString& filter, const QString& suffix)
{
    // Greedy, from the first opening to the last closing bracket. With the suffix "*.abc", "Text
    // (*.txt)|*.txt" becomes "Text (*.abc)|*.abc"; a filter with several entries shrinks to one.
    static const QRegularExpression inBrackets("\\(.*\\)");
    static const QRegularExpression patterns("\\|\\*\\..*");
    return QString(filter).replace(inBrackets, '(' + suffix + ')').replace(patterns, '|' + suffix);
}
