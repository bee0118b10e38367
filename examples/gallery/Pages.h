#pragma once

#include <QString>

#include <vector>

class QWidget;

// The groups of pages, in the order of the gallery's list.
enum class PageGroup { Start, Look, Controls, Popups, Editors, Windows, Services, Web, Machine };

QString groupTitle(PageGroup group);

// One page of the gallery: a widget family, or a service that a person can see. A page is one file in pages/
// that ends with its registration; nothing else has to name it:
//
//     const Page page(PageGroup::Controls, "buttons", "Buttons", "Push buttons of every kind",
//                     "NuvoButton, NuvoCheckButton", createPage);
class Page
{
public:
    Page(PageGroup group, const char* name, const char* title, const char* summary, const char* classes,
         QWidget* (*create)());
    Q_DISABLE_COPY(Page)

    const PageGroup group;
    const QString name; // the picture's file name, and what the gallery is called with to open the page
    const QString title;
    const QString summary; // one plain sentence of up to 60 letters, with the words that people search for
    const QString classes; // the classes that a program uses for it
    QWidget* (*const create)();
};

// Returns all pages, sorted by group, then by title.
const std::vector<const Page*>& allPages();
// Returns the page's index in allPages(), or -1 if there is no page of that name.
int pageIndex(const QString& name);
