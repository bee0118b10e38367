#include "Pages.h"

#include "core/Capabilities.h"
#include "core/DataFolders.h"
#include "core/DeviceInformation.h"
#include "core/iCorvaneCommon.h"
#include "platform/Desktop.h"
#include "platform/KHardwareInfo.h"
#include "platform/RuntimeFolder.h"
#include "platform/Settings.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/ksafe.h"
#include "runtime/KxLoggerLite.h"

#include <QFileInfo>
#include <QFocusEvent>
#include <QFontInfo>
#include <QGridLayout>
#include <QLabel>
#include <QLocale>

namespace {

struct Fact
{
    QString name;
    QString value;
};

using Facts = QVector<Fact>;

QString yesOrNo(bool value)
{
    return value ? "Yes" : "No";
}

// A folder or file that exists can be clicked to see it in the file manager.
QString place(const QString& path)
{
    if (!QFileInfo::exists(path))
        return path.toHtmlEscaped() + " (not there yet)";
    return QString("<a href=\"%1\">%1</a>").arg(path.toHtmlEscaped());
}

QString memory(double gibibytes)
{
    return QString("%1 GiB").arg(gibibytes, 0, 'f', 1);
}

QString languageName(const QString& code)
{
    const QLocale locale(code);
    return QString("%1, %2 (%3)")
        .arg(QLocale::languageToString(locale.language()), QLocale::countryToString(locale.country()), code);
}

QString appearanceName(platform::Appearance appearance)
{
    switch (appearance) {
    case platform::Appearance::Dark:
        return "Dark";
    case platform::Appearance::Light:
        return "Light";
    default:
        return "The desktop doesn't say";
    }
}

Facts folders()
{
    return {
        {"Program", place(krt::dirs::app())},
        {"Libraries", place(krt::dirs::frameworks())},
        {"Resources", place(krt::dirs::resources())},
        {"Settings", place(platform::Settings::fileName(QSettings::UserScope))},
        {"Settings of the machine", place(platform::Settings::fileName(QSettings::SystemScope))},
        {"The suite's data", place(krt::dirs::diviveData())},
        {"Application data", place(corvane::appDataDir())},
        {"Data of this machine only", place(corvane::localAppDataDir())},
        {"Log files", place(QString::fromStdWString(KxLoggerLite::getMavLogSavePath()))},
        {"Locks and sockets", place(platform::runtimeFolder())},
    };
}

Facts languages()
{
    QStringList installed;
    for (const QString& code : krt::i18n::languages())
        installed << languageName(code);
    return {
        {"Wanted for the interface", languageName(krt::i18n::uiLanguage())},
        {"Used for the interface", languageName(krt::i18n::uiLanguage(true))},
        {"Available", installed.join("<br>")},
        {"Layouts make room for longer texts", yesOrNo(krt::KMultiLang::isNeedAdjustLayout())},
    };
}

Facts features()
{
    return {
        {"Version and build", krt::info::version() + ", " + krt::info::buildId()},
        {"Log", yesOrNo(krt::kcmc::support("WriteLog"))},
        {"Online parameters", yesOrNo(krt::kcmc::support("Onlineparams"))},
        {"Cloud documents", yesOrNo(corvane::isSupported(corvane::CloudDocuments))},
        {"Proofreading", yesOrNo(corvane::isSupported(corvane::Proofreading))},
        {"Enterprise configuration", yesOrNo(krt::kcmc::support("EnableEntCloudConfigModule"))},
        {"Web connections ignore certificate errors",
         yesOrNo(corvane::getCorvaneCommonInst().isHttpsBypassSslEnabled())},
    };
}

Facts device()
{
    constexpr unsigned gibibytes = 3;
    const KHardwareInfo* hardware = KHardwareInfo::instance();
    return {
        {"Identifier", corvane::deviceID()},
        {"Processor", hardware->cpuName()},
        {"Architecture", krt::info::osArch()},
        {"Logical processors", QString::number(hardware->cpuLogicalCores())},
        {"Memory", memory(hardware->totalMemory(gibibytes))},
        {"Free at the first look", memory(hardware->availableMemory(gibibytes))},
        {"Counts as a weak machine", yesOrNo(corvane::isLowPerformanceMachine())},
        {"Widgets handle touches", yesOrNo(corvane::isTouchSupportEnabled())},
        {"Folded to a tablet", yesOrNo(corvane::isTabletDeviceMode())},
        {"Appearance of the desktop", appearanceName(platform::desktopAppearance())},
    };
}

QLabel* heading(const QString& text)
{
    auto* label = new QLabel(text);
    QFont font = label->font();
    font.setBold(true);
    font.setPixelSize(qRound(QFontInfo(font).pixelSize() * 1.2)); // the skin's font may have no size in points
    label->setFont(font);
    return label;
}

class ValueLabel : public QLabel
{
public:
    explicit ValueLabel(const QString& value)
        : QLabel(value)
    {
        // Without a link there is nothing for the keyboard.
        setTextInteractionFlags(value.contains("<a ") ? Qt::TextBrowserInteraction
                                                      : Qt::TextSelectableByMouse);
        setWordWrap(true);
        connect(this, &QLabel::linkActivated,
                [](const QString& path) { krt::ksafe::exploreTo(path, QFileInfo(path).isFile()); });
    }

protected:
    void focusInEvent(QFocusEvent* event) override
    {
        QLabel::focusInEvent(event);
        // A label takes the focus first and gives it to its link at the next Tab.
        if (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason)
            focusNextPrevChild(event->reason() == Qt::TabFocusReason);
    }

    void changeEvent(QEvent* event) override
    {
        QLabel::changeEvent(event);
        if (event->type() != QEvent::PaletteChange)
            return;
        // Links take their colour when the text is set.
        const QString value = text();
        clear();
        setText(value);
    }
};

QWidget* createPage()
{
    constexpr int columnGap = 24;
    constexpr int sectionGap = 20;
    const std::pair<const char*, Facts (*)()> sections[] = {
        {"Folders", folders}, {"Languages", languages}, {"This product", features}, {"This machine", device}};

    auto* page = new QWidget;
    auto* grid = new QGridLayout(page);
    grid->setHorizontalSpacing(columnGap);
    grid->setColumnStretch(1, 1);
    int row = 0;
    for (const auto& [title, facts] : sections) {
        grid->addWidget(heading(title), row++, 0, 1, 2);
        for (const Fact& fact : facts()) {
            grid->addWidget(new QLabel(fact.name), row, 0, Qt::AlignTop);
            grid->addWidget(new ValueLabel(fact.value), row++, 1);
        }
        grid->setRowMinimumHeight(row++, sectionGap);
    }
    grid->setRowStretch(row, 1);
    return page;
}

const Page page(PageGroup::Machine, "machine", "Machine and user",
                "krt::dirs, platform::Settings, KHardwareInfo", createPage);

} // namespace
