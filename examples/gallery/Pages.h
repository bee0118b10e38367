#pragma once

#include <QString>

#include <vector>

class QWidget;

// The groups of pages, in the order of the gallery's list.
enum class PageGroup { Start, Look, Controls, Popups, Editors, Windows, Services, Web, Machine };

QString groupTitle(PageGroup group);

// One page of the gallery, which shows a family of widgets or a service. Each page is a file in pages/ that
// ends with its registration. It isn't listed anywhere else:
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
    const QString name; // the name of the page's image, and the gallery's argument that opens the page
    const QString title;
    const QString summary; // a short, plain sentence of up to 60 letters with words that users search for
    const QString classes; // the classes that a program needs for this
    QWidget* (*const create)();
};

// Returns all pages, sorted by group, then by title.
const std::vector<const Page*>& allPages();
// Returns the page's index in allPages(), or -1 if there is no page of that name.
int pageIndex(const QString& name);
