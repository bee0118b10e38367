/*
 * Fills a tree, shows it and then moves its scroll bar by a fixed step per iteration, including
 * the painting that follows. Both trees come from the same template and are handled as
 * QTreeWidget, so they differ only in the classes of tree and item.
 */
#include "Beside.h"
#include "support/ShippedSkin.h"
#include "ui/editors/NuvoTreeWidget.h"
#include "ui/editors/NuvoTreeWidgetItem.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QScrollBar>

// Scrolls a tree of 100,000 rows, compared with QTreeWidget in the same skin.

namespace {

constexpr int rowCount = 100'000;
constexpr int rowsInFolder = 100;

template<typename Tree, typename Item>
std::unique_ptr<QTreeWidget> filledTree()
{
    auto tree = std::make_unique<Tree>();
    tree->setHeaderHidden(true);
    QList<QTreeWidgetItem*> folders;
    for (int folder = 0; folder < rowCount / rowsInFolder; ++folder) {
        auto* const item = new Item(QStringList{QStringLiteral("Folder %1").arg(folder)});
        // Starts at 1 because the folder is a row too: 1000 folders with 99 files each make
        // 100,000 rows.
        for (int file = 1; file < rowsInFolder; ++file)
            new Item(item, {QStringLiteral("File %1 of folder %2").arg(file).arg(folder)});
        folders << item;
    }
    // The folders are added in one call after they are filled, and the tree then owns them.
    // Expanding has to come later, as it affects only items in the tree.
    tree->addTopLevelItems(folders);
    tree->expandAll();
    tree->resize(400, 600);
    tree->show();
    // Lets the tree lay itself out, so that the scroll bar has its range when scroll() reads it.
    QCoreApplication::processEvents();
    return tree;
}

// The argument is the number of rows per step: one turn of the mouse wheel, or more than a page.
template<typename Tree, typename Item>
void scroll(benchmark::State& state)
{
    const support::ShippedSkin skin;
    const std::unique_ptr<QTreeWidget> tree = filledTree<Tree, Item>();
    QScrollBar* const bar = tree->verticalScrollBar();
    int row = 0;
    for (auto _ : state) {
        // Wraps round near the end, so any number of iterations keeps scrolling. With a maximum of
        // 99,970, a step of 100 from 99,900 leads to 30.
        row = (row + int(state.range(0))) % bar->maximum();
        bar->setValue(row);
        // Setting the value only schedules the painting; this carries it out within the iteration.
        QCoreApplication::processEvents();
    }
}

BENCHMARK_TEMPLATE(scroll, NuvoTreeWidget, NuvoTreeWidgetItem)
    ->Name("Tree/100,000 rows scroll")
    ->Arg(3)
    ->Arg(100)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_TEMPLATE(scroll, QTreeWidget, QTreeWidgetItem)
    ->Name("Tree/QTreeWidget, 100,000 rows scroll")
    ->Arg(3)
    ->Arg(100)
    ->Unit(benchmark::kMicrosecond);

// These are the names given with Name(), which replace the template's own.
const Beside besides[] = {
    {"Scroll a tree of 100,000 rows, rows at once", "Tree/100,000 rows scroll", "QTreeWidget",
     "Tree/QTreeWidget, 100,000 rows scroll"},
};

} // namespace
