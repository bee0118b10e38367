#pragma once

#include <QString>

#include <vector>

class QWidget;

// In the order of the gallery's list.
enum class PageGroup { Start, Look, Controls, Popups, Editors, Windows, Services, Web, Machine };

QString groupTitle(PageGroup group);

// One page of the gallery: a widget family, or a service that a person can see. A page is one file in pages/
// that ends with its registration; nothing else has to name it:
//
//     const Page page(PageGroup::Controls, "buttons", "Buttons", "NuvoButton and what is made of it",
//     createPage);
class Page
{
public:
    Page(PageGroup group, const char* name, const char* title, const char* summary, QWidget* (*create)());
    Q_DISABLE_COPY(Page)

    const PageGroup group;
    const QString name; // the picture's file name, and what the gallery is called with to open the page
    const QString title;
    const QString summary; // the classes to take, or what is to be seen; about 50 letters show at once
    QWidget* (*const create)();
};

// By group, then by title.
const std::vector<const Page*>& allPages();
// The page's place among all, or -1.
int pageIndex(const QString& name);
