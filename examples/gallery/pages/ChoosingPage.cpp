#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/editors/KSaveLocationComboBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSearchComboBox.h"
#include "ui/editors/NuvoTagSelector.h"
#include "ui/editors/NuvoTagWidget.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QFormLayout>
#include <QGridLayout>

// Shows fields for finding one of many items, for selecting several, and for choosing where to save a file.

namespace {

using Size = NuvoThemeSupports::SizeType;

// Returns many different names.
QStringList places()
{
    const QStringList starts = {"Nord",  "Süd", "Ost", "West",  "Ober",
                                "Unter", "Alt", "Neu", "Gross", "Klein"};
    const QStringList middles = {"berg", "tal", "see", "wald", "feld"};
    const QStringList ends = {"heim", "dorf", "hausen", "stadt", "kirchen",
                              "au",   "bach", "brunn",  "ried",  "hof"};
    QStringList names;
    for (const QString& start : starts) {
        for (const QString& middle : middles) {
            for (const QString& end : ends)
                names << start + middle + end;
        }
    }
    names.sort();
    return names;
}

QWidget* search(Size size)
{
    auto* box = new NuvoSearchComboBox(nullptr, size);
    box->addItems(places());
    box->setCurrentIndex(-1);
    box->setPopupEmptyPlaceholderText("No such place");
    return box;
}

QWidget* opensAtOnce()
{
    auto* box = named("Another place", new NuvoSearchComboBox);
    box->addItems(places());
    box->setPopupPolicy(NuvoSearchComboBox::PP_AlwaysOn);
    return box;
}

QWidget* tags(Size size)
{
    auto* box = new NuvoTagSelector(nullptr, size);
    const struct
    {
        const char *text, *kind;
    } kinds[] = {{"Documents", "docx"},
                 {"Spreadsheets", "xlsx"},
                 {"Presentations", "pptx"},
                 {"PDF files", "pdf"},
                 {"Pictures", "png"}};
    for (const auto& kind : kinds)
        box->addItem(KDrawHelper::loadFileIconBySuffix(kind.kind, false, true), kind.text);
    return box;
}

QWidget* chips(Size size)
{
    auto* plain = new NuvoTagWidget(nullptr, size);
    plain->setText("Plain");
    auto* selected = new NuvoTagWidget(nullptr, size);
    selected->setText("Selected");
    selected->setSelected(true);
    auto* fixed = new NuvoTagWidget(nullptr, size);
    fixed->setText("Stays");
    fixed->setPrefixIcon(KDrawHelper::loadFileIconBySuffix("docx", false, true));
    fixed->setCloseButtonVisible(false);
    for (auto* tag : {plain, selected})
        QObject::connect(tag, &NuvoTagWidget::closeButtonClicked, tag, &QWidget::hide);
    return inOneLine({plain, selected, fixed});
}

QWidget* form(const QString& title, Size size)
{
    auto* box = new Group(title);
    auto* layout = new QFormLayout(box);
    layout->setVerticalSpacing(scaled(6));
    layout->addRow("&Place", search(size));
    layout->addRow("&Kinds", tags(size));
    layout->addRow("Tags", chips(size));
    if (size == NuvoThemeSupports::ST_Small)
        shrinkLabels(layout);
    return box;
}

QWidget* saving()
{
    auto* box = new Group("Saving");
    auto* layout = new QFormLayout(box);
    auto* location = new KSaveLocationComboBox;
    layout->addRow("&Save in", location);
    auto* chosen = new KSaveLocationComboBox;
    KSaveFilePathParame folder;
    folder.savePathType = KSaveFilePathParame::LocalFolder;
    folder.setLocalMachineDirPath("/usr/share"); // users can't save there
    chosen->setSavePathParame(folder);
    layout->addRow("&Chosen", chosen);
    layout->addRow(QString(), KSaveLocationComboBox::genInvalidToastWidget(nullptr));
    return box;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(form("In forms", NuvoThemeSupports::ST_Large), 0, 0);
    layout->addWidget(form("In panes", NuvoThemeSupports::ST_Small), 0, 1);
    auto* mirrored = form("From right to left", NuvoThemeSupports::ST_Large);
    mirrored->setLayoutDirection(Qt::RightToLeft);
    layout->addWidget(mirrored, 1, 0);
    layout->addWidget(saving(), 1, 1);
    layout->addWidget(group("Opens when it gets the focus", {opensAtOnce()}), 2, 0);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Editors, "choosing", "Finding and choosing",
                "Search boxes, tags, and where to save a file",
                "NuvoSearchComboBox, NuvoTagSelector, KSaveLocationComboBox", createPage);

} // namespace
