/*
 * Turns the company's rules file into settings for the signed-in user and tells programs to read
 * them. apply() runs when the file's folder changes and when CloudService follows a user. It
 * writes first and notifies afterwards, so that programs find the new values. Without a company
 * user or a readable file nothing is written, but programs are still notified, with empty rules.
 */
#include "CompanyRules.h"

#include "../CompanyRulesFile.h"
#include "CloudService.h"

#include "platform/UserFolder.h"
#include "platform/krt/kcc.h"
#include "platform/krt/settings.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/security/WaterMarkGenerator.h"

#include <QBuffer>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QPainter>

using namespace vek::zarn;

namespace {

constexpr QSize WaterMarkSize(300, 240);
constexpr double UsualOpacity = 0.03;

QString jsonText(const QJsonObject& object)
{
    // An empty object becomes an empty string instead of "{}", so that writing it clears the
    // setting.
    return object.isEmpty() ? QString()
                            : QString::fromUtf8(QJsonDocument(object).toJson(QJsonDocument::Compact));
}

// Returns a PNG file in Base64.
QString pictureOf(const QString& text, const QJsonObject& waterMark)
{
    WaterMarkGenerator generator;
    const QPixmap marks = generator.generate(text, WaterMarkSize, waterMark["dispersionLevel"].toInt());
    // The empty result makes writeForUser() turn the watermark off.
    if (marks.isNull())
        return {};
    QImage picture(marks.size(), QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    // The opacity becomes part of the picture, so whoever shows it needn't apply it again. Without
    // a number in the rules it is 0.03.
    painter.setOpacity(waterMark["opacity"].toDouble(UsualOpacity));
    painter.drawPixmap(0, 0, marks);
    // Painting must be finished before the picture is saved.
    painter.end();
    QBuffer file;
    file.open(QBuffer::WriteOnly);
    picture.save(&file, "PNG");
    return QString::fromLatin1(file.data().toBase64());
}

} // namespace

CompanyRules::CompanyRules(CloudService& service)
    : m_service(service)
{
    // The folder is watched rather than the file, because the file may not exist yet, and a watch
    // on a file ends when it is deleted or replaced. The folder must exist before it can be
    // watched.
    const QString folder = QFileInfo(companyRulesFile()).path();
    platform::makeUserFolder(folder);
    m_watcher.addPath(folder);
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, &CompanyRules::apply);
}

void CompanyRules::apply()
{
    kacctoutsdk::IAccount* const account = CloudService::account();
    QJsonObject rules;
    QFile file(companyRulesFile());
    if (account && corvane::belongsToCompany(*account) && file.open(QFile::ReadOnly)) {
        // Text that isn't a JSON object gives empty rules, and these are written too, which resets
        // the user's values.
        rules = QJsonDocument::fromJson(file.readAll()).object();
        writeForUser(rules);
    }
    tellPrograms(rules);
}

void CompanyRules::writeForUser(const QJsonObject& rules) const
{
    const QString userId = CloudService::userId();
    const krt::kcc::WriteOptions ofUser{0, userId};
    const QString actions = krt::kcc::vekCloudPerfix() + "CompanyAccessConfig/action/";
    krt::kcc::setValue(actions + "forbid_screenshot_pc", rules["forbidScreenshots"].toBool(), ofUser);
    const QString upload = jsonText(rules["upload"].toObject());
    // Whether this worked is stored next to the value in the settings below.
    const bool isWritten = krt::kcc::setValue(actions + "companyFileUploadConfig", upload, ofUser);
    krt::KVEKCloudSettings settings;
    settings.beginGroup("usercenter/" + userId);
    settings.setValue("companyFileUploadConfig", upload);
    settings.setValue("companyFileUploadConfigWriteSuccess", isWritten);

    const QJsonObject waterMark = rules["watermark"].toObject();
    const QString company = waterMark["text"].toString();
    // Contains the user's ID, so that a copy can be traced to a user: "Example" and user 42 give
    // "Example · 42". Without a company text there is no watermark at all.
    const QString text = company.isEmpty() ? QString() : company + " · " + userId;
    const QString picture = text.isEmpty() ? QString() : pictureOf(text, waterMark);
    const QString ready = "vekoffice/digitalassets/securitycontrol/blindwatermark/";
    krt::kcc::setValue(ready + "imgdata", picture, ofUser);
    // Depends on the picture, not the text, so the switch stays off if no picture could be made.
    krt::kcc::setValue(ready + "switch", !picture.isEmpty(), ofUser);

    // Store the watermark also for programs that draw it themselves.
    const QString permissions = krt::kcc::pluginPerfix() + "docpermission/";
    // Both objects stay empty if there is no text, and jsonText() then clears what an earlier
    // watermark left.
    QJsonObject source;
    QJsonObject policy;
    if (!text.isEmpty()) {
        source["watermark_uuids"] = QJsonArray{QJsonObject{{"watermark_type", 3}, {"uuid", text}}};
        policy["configs"] = QJsonArray{QJsonObject{{"name", "vekoffice"}}};
        policy["draw_conf"] = QJsonObject{{"dispersion_level", waterMark["dispersionLevel"].toInt()},
                                          {"opacity", waterMark["opacity"].toDouble(UsualOpacity)}};
    }
    krt::kcc::setValue(permissions + "blindwatermark/tracesourceobject", jsonText(source), ofUser);
    krt::kcc::setValue(permissions + "blindwatermark/policy", jsonText(policy), ofUser);
    // There are three cases: true and false are stored, while a missing or other value removes the
    // setting, so that "not specified" stays different from "forbidden".
    const QJsonValue documents = rules["documentsAllowScreenshots"];
    if (documents.isBool())
        krt::kcc::setValue(permissions + "screenshotenable", documents.toBool());
    else
        krt::kcc::remove(permissions + "screenshotenable");
}

void CompanyRules::tellPrograms(const QJsonObject& rules) const
{
    const auto tell = [this](const char* group, const char* key,
                             const std::map<std::string, std::string>& values) {
        NotifyCompanyConfigChangedArg change;
        change.group = group;
        change.key = key;
        change.values = values;
        m_service.everybody().companyConfigurationChanged([](CloudClientCobClient*) {}, change);
    };
    // A missing rule counts as allowed. The message carries text, so the value is sent as "true"
    // or "false".
    const bool isForbidden = rules["forbidScreenshots"].toBool();
    tell("companyConfig", "screenShotConfig",
         {{"type", "1"}, {"screenShotConfig", isForbidden ? "true" : "false"}});
    // Carries no values, so programs have to read the stored watermark themselves.
    tell("securitycontrol", "blindwatermark", {});
    m_service.everybody().broadcast([](CloudClientCobClient*) {}, {{"type", "companyNewDocToCloudConfig"}});
}

#include "moc_CompanyRules.cpp"
