#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/composite/navigation/NuvoLocationNavigator.h"
#include "ui/composite/navigation/NuvoLocationNavigatorEditor.h"
#include "ui/composite/navigation/NuvoPageNavigator.h"
#include "ui/composite/navigation/NuvoTreeNavigation.h"
#include "ui/composite/navigation/NuvoTreeNavigationItem.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDir>
#include <QFileInfo>
#include <QGridLayout>
#include <QLabel>
#include <QListWidget>

// Shows controls for navigating through folders, trees and page numbers.

namespace {

// An address bar with a list of this computer's folders.
class Browser : public Group
{
public:
    Browser()
        : Group("Address bar")
        , m_bar(new NuvoLocationNavigatorEditor)
        , m_list(named("Folders", new QListWidget))
    {
        auto* layout = new QVBoxLayout(this);
        layout->addWidget(m_bar);
        layout->addWidget(m_list);
        using Bar = NuvoLocationNavigatorEditor;
        connect(m_bar, &Bar::sigGoToLocation, this,
                [this](const QString& path) { go(path.isEmpty() ? "/" : path); });
        connect(m_bar, &Bar::sigGoToParentLocation, this, [this] { go(QFileInfo(current()).path()); });
        connect(m_bar, &Bar::sigReturnToPrevLocation, this, [this] { move(-1); });
        connect(m_bar, &Bar::sigForwardToNextLocation, this, [this] { move(1); });
        connect(m_list, &QListWidget::itemActivated, this,
                [this](const QListWidgetItem* item) { go(QDir(current()).filePath(item->text())); });
        go("/usr/share/icons");
    }

private:
    QString current() const { return m_history.value(m_place); }
    void go(const QString& path)
    {
        if (!QFileInfo(path).isDir())
            return;
        m_history = m_history.mid(0, m_place + 1) << path;
        move(m_history.size() - 1 - m_place);
    }
    void move(int steps)
    {
        m_place = qBound(0, m_place + steps, m_history.size() - 1);
        m_bar->navigator()->setCurrentPath(current());
        m_list->clear();
        const QIcon icon = KDrawHelper::loadFileIconByType("folder", false, false);
        for (const QString& name : QDir(current()).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
            new QListWidgetItem(icon, name, m_list);
    }

    NuvoLocationNavigatorEditor* m_bar;
    QListWidget* m_list;
    QStringList m_history;
    int m_place = -1;
};

QWidget* cloudPath()
{
    auto* path = new NuvoLocationNavigator;
    path->setPath("Cloud\\Company\\Plans\\Harbor\\Second floor\\Windows\\Offers", "0\\1\\2\\3\\4\\5\\6");
    path->setMaximumWidth(scaled(330));
    // Queued, because the path replaces the button that was clicked.
    QObject::connect(path, &NuvoLocationNavigator::sigNavigationRequested, path,
                     &NuvoLocationNavigator::setPath, Qt::QueuedConnection);
    return path;
}

NuvoTreeNavigationItem* row(NuvoTreeNavigation* tree, const QString& text, const QString& tip = {})
{
    auto* item = static_cast<NuvoTreeNavigationItem*>(tree->addButton(text));
    item->setPrefixIcon(KDrawHelper::loadFileIconByType("folder", false, false));
    item->setTipText(tip);
    return item;
}

QWidget* tree()
{
    auto* tree = new NuvoTreeNavigation;
    NuvoTreeNavigationItem* company = row(tree, "Company");
    NuvoTreeNavigationItem* plans = row(company->subNavigation(), "Plans", "12");
    row(plans->subNavigation(), "Harbor");
    row(company->subNavigation(), "Letters", "3");
    company->expand();
    plans->click();
    row(tree, "Private")->setSuffixIcon(KDrawHelper::loadIcon("location_path_more"));
    row(row(tree, "Archive")->subNavigation(), "2025");
    return tree;
}

QWidget* pager()
{
    auto* pager = new NuvoPageNavigator;
    pager->setPageIndexRanges(12, 1);
    pager->setCurrentPageIndex(1);
    auto* text = new QLabel("Page 1");
    QObject::connect(pager, &NuvoPageNavigator::sigJumpToIndexPage, text,
                     [text](int page) { text->setText(QString("Page %1").arg(page)); });
    return inOneLine({pager, text});
}

QWidget* waitingPager()
{
    auto* pager = new NuvoPageNavigator;
    pager->setCurrentPageIndex(7);
    pager->setEndPageSwicthStatus(0);
    return inOneLine({pager, new QLabel("Loading more")});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(new Browser, 0, 0, 2, 1);
    layout->addWidget(group("A path in the cloud", {cloudPath()}), 0, 1);
    layout->addWidget(group("Pages", {pager(), waitingPager()}), 1, 1);
    layout->addWidget(group("Tree", {tree()}), 2, 0, 1, 2);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Controls, "paths", "Paths, trees and pages",
                "An address bar, a tree of folders, and page numbers",
                "NuvoLocationNavigatorEditor, NuvoTreeNavigation, NuvoPageNavigator", createPage);

} // namespace
