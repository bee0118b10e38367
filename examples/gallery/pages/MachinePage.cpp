#include "MachineFacts.h"
#include "Pages.h"

#include "core/KCoreApplication.h"
#include "core/KHostSysInfoUtils.h"
#include "platform/SettingsWatcher.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/settings.h"

#include <QFileInfo>
#include <QFocusEvent>
#include <QFontInfo>
#include <QGridLayout>
#include <QLabel>

namespace {

QLabel* heading(const QString& text)
{
    auto* label = new QLabel(text);
    QFont font = label->font();
    font.setBold(true);
    font.setPixelSize(
        qRound(QFontInfo(font).pixelSize() * 1.2)); // the skin's font may have no size in points
    label->setFont(font);
    return label;
}

class ValueLabel : public QLabel
{
public:
    explicit ValueLabel(const QString& value)
        : QLabel(value)
    {
        // A label without links doesn't need the keyboard focus.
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
        // A label gets the focus first and passes it to its link only at the next Tab, so this does it
        // immediately.
        if (event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason)
            focusNextPrevChild(event->reason() == Qt::TabFocusReason);
    }

    void changeEvent(QEvent* event) override
    {
        QLabel::changeEvent(event);
        if (event->type() != QEvent::PaletteChange)
            return;
        // The colour of links is determined when the text is set, so it is set again.
        const QString value = text();
        clear();
        setText(value);
    }
};

QWidget* createPage()
{
    constexpr int columnGap = 24;
    constexpr int sectionGap = 20;
    auto* page = new QWidget;
    auto* grid = new QGridLayout(page);
    grid->setHorizontalSpacing(columnGap);
    grid->setColumnStretch(1, 1);
    int row = 0;
    QVector<QPair<QLabel*, QLabel*>> labels;
    askForFacts();
    for (const FactSection& section : factSections()) {
        grid->addWidget(heading(section.title), row++, 0, 1, 2);
        for (const Fact& fact : section.facts()) {
            labels << qMakePair(new QLabel(fact.name), new ValueLabel(fact.value));
            grid->addWidget(labels.last().first, row, 0, Qt::AlignTop);
            grid->addWidget(labels.last().second, row++, 1);
        }
        grid->setRowMinimumHeight(row++, sectionGap);
    }
    grid->setRowStretch(row, 1);

    const auto update = [labels] {
        int i = 0;
        for (const FactSection& section : factSections()) {
            for (const Fact& fact : section.facts())
                labels[i++].second->setText(fact.value);
        }
    };
    const KHostSysInfoUtils* host = corvane::application()->getHostSysInfoUtils();
    QObject::connect(host, &KHostSysInfoUtils::detailInfoRequired, page, update);
    QObject::connect(host, &KHostSysInfoUtils::screenInfoRequired, page, update);
    // The page shows whether the user has agreed to usage reports.
    const auto* settings = new platform::SettingsWatcher(krt::KCommonSettings(), page);
    QObject::connect(settings, &platform::SettingsWatcher::changed, page, update);
    return page;
}

const Page page(PageGroup::Machine, "machine", "Machine and user",
                "Folders, languages, hardware and screens of this computer",
                "KHostSysInfoUtils, krt::dirs, KxUserAgentUtil", createPage);

} // namespace
