#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/editors/NuvoListWidget.h"
#include "ui/editors/NuvoTreeWidget.h"
#include "ui/editors/NuvoTreeWidgetItem.h"
#include "ui/editors/NuvoTreeWidgetItemDelegate.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QAbstractItemView>
#include <QAction>
#include <QGridLayout>

// Shows lists, and trees with check boxes and buttons.

namespace {

using Delegate = NuvoTreeWidgetItemDelegate;

QTreeWidgetItem* add(QTreeWidgetItem* parent, const QString& text, const QString& icon = QString(),
                     const QString& suffix = QString())
{
    auto* item = new NuvoTreeWidgetItem(parent, {text});
    if (!icon.isEmpty())
        item->setIcon(0, KDrawHelper::loadFileIconBySuffix(icon, false, true));
    item->setSuffixText(suffix);
    return item;
}

void remove(NuvoTreeWidget* tree, QTreeWidgetItem* item)
{
    if (item && item->parent())
        delete item;
    tree->setFocus();
}

NuvoTreeWidget* folders(NuvoThemeSupports::SizeType size)
{
    auto* tree = named("Documents and pictures", new NuvoTreeWidget);
    tree->setSizeType(size);
    auto* root = new NuvoTreeWidgetItem(tree, {"Documents"});
    auto* report = add(root, "Reports");
    add(report, "Annual report with all the figures of the last year", "pdf", "2.4 MB");
    add(report, "Budget", "xlsx", "81 KB");
    add(root, "Letter", "docx", "12 KB");
    add(root, "Locked", "pptx", "5 MB")->setDisabled(true);
    for (auto* file : {report->child(0), report->child(1), root->child(1)}) {
        auto* row = static_cast<NuvoTreeWidgetItem*>(file);
        row->setSuffixButtonIcon(
            1, KDrawHelper::loadIcon("dialogbox_close", row->treeWidget(), KDrawHelper::IconDimensionSmall));
    }
    (new NuvoTreeWidgetItem(tree, {"Pictures"}))->setSuffixText("Empty");
    tree->expandAll();
    tree->setCurrentItem(report->child(1));
    tree->setToolTip("Delete removes a file too");

    QObject::connect(tree, &NuvoTreeWidget::subElementClicked, tree, [tree](int element, const QModelIndex&) {
        if (element == Delegate::SuffixButton1)
            remove(tree, tree->currentItem());
    });
    auto* removing = new QAction(tree);
    removing->setShortcut(Qt::Key_Delete);
    removing->setShortcutContext(Qt::WidgetShortcut);
    tree->addAction(removing);
    QObject::connect(removing, &QAction::triggered, tree, [tree] { remove(tree, tree->currentItem()); });
    return tree;
}

NuvoTreeWidget* choices()
{
    auto* tree = named("What to print", new NuvoTreeWidget);
    const auto addChoice = [](auto* parent, const QString& text, Qt::CheckState state) {
        auto* item = new NuvoTreeWidgetItem(parent, {text});
        item->setFlags(item->flags() | Qt::ItemIsUserCheckable | Qt::ItemIsAutoTristate);
        item->setCheckState(0, state);
        return item;
    };
    auto* all = addChoice(tree, "Whole document", Qt::Unchecked);
    addChoice(all, "Title page", Qt::Checked);
    addChoice(all, "Chapters", Qt::Checked);
    addChoice(all, "Notes", Qt::Unchecked);
    addChoice(tree, "Summary", Qt::Checked);
    addChoice(tree, "Not available", Qt::Checked)->setDisabled(true);
    tree->expandAll();
    return tree;
}

QWidget* list(const QString& name)
{
    auto* list = named(name, new NuvoListWidget);
    list->addItems(
        {"Portrait", "Landscape", "As the printer wants it, whatever the document says", "Booklet"});
    list->item(3)->setFlags(Qt::NoItemFlags);
    list->setCurrentRow(1);
    return list;
}

QWidget* mirrored(QWidget* widget)
{
    widget->setLayoutDirection(Qt::RightToLeft);
    return widget;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(group("Folders", {folders(NuvoThemeSupports::ST_Large)}), 0, 0);
    layout->addWidget(group("In panes", {folders(NuvoThemeSupports::ST_Small)}), 0, 1);
    layout->addWidget(group("Check boxes", {choices()}), 1, 0);
    layout->addWidget(group("From right to left", {mirrored(folders(NuvoThemeSupports::ST_Large))}), 1, 1);
    layout->addWidget(group("List", {list("Paper")}), 2, 0);
    layout->addWidget(group("List from right to left", {mirrored(list("Paper"))}), 2, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    // Qt's own height for views isn't scaled.
    for (auto* view : page->findChildren<QAbstractItemView*>())
        view->setMinimumHeight(scaled(192));
    return page;
}

const Page page(PageGroup::Editors, "lists", "Lists and trees", "Rows with icons, check boxes and buttons",
                "NuvoListWidget, NuvoTreeWidget", createPage);

} // namespace
