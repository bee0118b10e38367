/*
 * Builds one gallery page out of sample navigation controls. The functions each create a control,
 * add sample entries and then select one by its index, which counts from 0. createPage arranges
 * the results in a grid of titled groups. The Page object at the end is constructed during static
 * initialization and gets createPage as a pointer, so no widget is created before that function is
 * called.
 */
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/navigation/NuvoBreadCrumb.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/composite/navigation/NuvoSegmentedController.h"
#include "ui/composite/navigation/NuvoSimpleNavigation.h"
#include "ui/composite/navigation/NuvoSimpleNavigationItem.h"
#include "ui/composite/navigation/NuvoSliderNavigation.h"
#include "ui/composite/navigation/NuvoVerticalNavigation.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>
#include <QMenu>

// Shows controls for navigating within a window.

namespace {

QIcon icon(const char* kind)
{
    return KDrawHelper::loadFileIconBySuffix(kind, false, true);
}

QWidget* segments(NuvoThemeSupports::SizeType size)
{
    auto* control = new NuvoSegmentedController;
    control->setSizeType(size);
    control->addButton("Day");
    control->addButton("Week");
    NuvoButtonGroupItem* more = control->addButton("Month");
    // The button is the menu's parent, so the menu is deleted along with it.
    auto* menu = new QMenu(more);
    menu->addAction("This month");
    menu->addAction("Last month");
    more->setMenu(menu);
    more->setArrowType(Qt::DownArrow);
    control->addButton(icon("docx"), "Text");
    // This button has an icon but no text, so its name is given separately.
    named("Table", control->addButton(icon("xlsx"), QString()));
    control->setCurrentIndex(1);
    return control;
}

QWidget* tabs()
{
    auto* tabs = new NuvoSliderNavigation;
    for (const char* text : {"Recent", "Shared with me", "Starred"})
        tabs->addButton(text);
    tabs->setCurrentIndex(0);
    return tabs;
}

QWidget* shortPath()
{
    auto* crumbs = new NuvoBreadCrumb;
    for (const char* text : {"Documents", "Letters", "2026"})
        crumbs->addButton(text);
    crumbs->setCurrentIndex(2);
    return crumbs;
}

// Creates a long path. Its middle parts are in a menu.
QWidget* longPath()
{
    auto* crumbs = new NuvoBreadCrumb;
    crumbs->addButton("Documents");
    QMenu* menu = crumbs->addEllipsisButton()->menu();
    for (const char* text : {"Projects", "Harbor", "Plans", "Second floor"}) {
        crumbs->addButton(text);
        // Documents has index 0 and the ellipsis has index 1, so the parts added here get 2 to 5.
        // Projects (2) and Harbor (3) are hidden and go into the menu, while Plans (4) and Second
        // floor (5) stay visible.
        const int index = crumbs->count() - 1;
        if (index > 3)
            continue;
        crumbs->setItemVisible(index, false);
        // The lambda copies index, because the loop's variable is gone when the action is
        // triggered. Choosing Harbor (3) hides 5 and 4, shows 3 and 2 and hides the ellipsis at 1.
        // The loop stops before 0, so Documents stays as it is.
        QObject::connect(menu->addAction(text), &QAction::triggered, crumbs, [=] {
            // The path ends here and has room for all its parts, so that it needs no menu.
            for (int part = crumbs->count() - 1; part > 0; --part)
                crumbs->setItemVisible(part, part > 1 && part <= index);
            crumbs->setCurrentIndex(index);
        });
    }
    crumbs->setCurrentIndex(crumbs->count() - 1);
    return crumbs;
}

// Works for navigation classes whose addButton creates a NuvoSimpleNavigationItem. The static_cast
// below isn't checked at run time, so another item type would lead to undefined behavior.
template<typename Navigation>
QWidget* rows()
{
    auto* rows = new Navigation;
    rows->setOrientation(Qt::Vertical);
    const struct
    {
        const char *text, *tip, *kind;
    } items[] = {{"Documents", "12", "docx"}, {"Spreadsheets", "3", "xlsx"}, {"Presentations", "", "pptx"}};
    for (const auto& item : items) {
        auto* row = static_cast<NuvoSimpleNavigationItem*>(rows->addButton(item.text));
        row->setTipText(item.tip);
        row->setPrefixIcon(icon(item.kind));
    }
    rows->setCurrentIndex(0);
    rows->setMinimumWidth(scaled(180));
    return rows;
}

QWidget* column()
{
    auto* column = new NuvoVerticalNavigation;
    column->addButton(icon("docx"), "Documents");
    column->addButton(icon("xlsx"), "Spreadsheets");
    column->addButton(icon("pptx"), "Presentations");
    column->setCurrentIndex(1);
    return column;
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(group("Segments", {inOneLine({segments(NuvoThemeSupports::ST_Small)}),
                                         inOneLine({segments(NuvoThemeSupports::ST_Large)}),
                                         inOneLine({disabled(segments(NuvoThemeSupports::ST_Small))})}),
                      0, 0);
    layout->addWidget(
        group("Tabs and paths", {inOneLine({tabs()}), inOneLine({shortPath()}), inOneLine({longPath()})}), 0,
        1);
    layout->addWidget(group("Rows in panes", {rows<NuvoContainerNavigation>()}), 1, 0);
    layout->addWidget(group("Rows of a window", {rows<NuvoGlobalNavigation>()}), 1, 1);
    layout->addWidget(group("Column", {inOneLine({column()})}), 2, 0);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    // Row 3 has no widgets. It takes the spare height, so that the groups above aren't stretched.
    layout->setRowStretch(3, 1);
    return page;
}

const Page page(PageGroup::Controls, "navigation", "Navigation", "Segments, tabs, breadcrumbs and side bars",
                "NuvoSegmentedController, NuvoBreadCrumb, NuvoSliderNavigation", createPage);

} // namespace
