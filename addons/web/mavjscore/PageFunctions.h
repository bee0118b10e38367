#pragma once

#include "web/engine/KJSVariant.h"

#include <QJsonValue>
#include <QObject>

#include <map>

class Browser;

// The functions that a page's scripts have passed to native objects. The page keeps each function while
// native code has it, and knows it by its number. Deleted with the page, and so are its child objects.
class PageFunctions : public QObject
{
public:
    PageFunctions(Browser& browser, double documentId);
    ~PageFunctions() override;

    // Returns the function with the number. Call each time that the page sends the function. `name` is the
    // native function or property that the page has passed it to.
    KJSVariant get(int number, const QString& name);
    // Returns the name that get() was first called with. Returns null if the function is another page's or
    // has been released.
    const QString* origin(const KJSVariant& function) const;
    // Calls the function. `arguments` are in the form that the page's scripts read.
    void call(const KJSVariant& function, const QString& arguments);

private:
    class Function;

    void tell(int number, const QJsonValue& news);

    Browser& m_browser;
    const double m_documentId;
    const quint64 m_identifier;
    // The functions that native code still has, keyed by number.
    std::map<int, Function*> m_functions;
};
