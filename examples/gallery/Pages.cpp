/*
 * Collects the pages in one sorted list as their constructors run, and finds them by index or
 * name. An index holds only once all pages are registered, because each insertion moves the pages
 * after it.
 */
#include "Pages.h"

#include <algorithm>

namespace {

std::vector<const Page*>& registeredPages()
{
    // Created at the first call, so pages in other files can register in whatever order their
    // constants are initialized. It holds only pointers, so a page must outlive its use here.
    static std::vector<const Page*> pages;
    return pages;
}

} // namespace

Page::Page(PageGroup group, const char* name, const char* title, const char* summary, const char* classes,
           QWidget* (*create)())
    : group(group)
    , name(name)
    , title(title)
    , summary(summary)
    , classes(classes)
    , create(create)
{
    std::vector<const Page*>& pages = registeredPages();
    const auto isBefore = [](const Page* one, const Page* other) {
        return one->group != other->group ? one->group < other->group : one->title < other->title;
    };
    // Compares the members set above. "Lists" goes between "Buttons" and "Menus" of its group.
    pages.insert(std::upper_bound(pages.begin(), pages.end(), this, isBefore), this);
}

const std::vector<const Page*>& allPages()
{
    return registeredPages();
}

int pageIndex(const QString& name)
{
    const auto& pages = allPages();
    const auto found =
        std::find_if(pages.begin(), pages.end(), [&](const Page* page) { return page->name == name; });
    return found == pages.end() ? -1 : int(found - pages.begin());
}

QString groupTitle(PageGroup group)
{
    // Indexed by PageGroup, so a new group needs its title at the same position.
    static const char* const titles[] = {
        "",        "Look and skin", "Controls", "Popups and menus", "Editors and lists",
        "Windows", "Services",      "Web",      "Computer"};
    return titles[int(group)];
}
