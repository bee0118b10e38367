#pragma once

#include "web/engine/KJSVariant.h"

#include <QJsonValue>
#include <QObject>

#include <map>

class Browser;

// The functions that the scripts of one page have given to native objects. The page keeps each as long as
// somebody here has it, and calls it by its number. Lives as long as the page, and whatever has it for a
// parent goes with it.
class PageFunctions : public QObject
{
public:
    PageFunctions(Browser& browser, double documentId);
    ~PageFunctions() override;

    // For each time that the page sends it. The name is that of what it was first given to.
    KJSVariant get(int number, const QString& name);
    // What the function was given to; null when it isn't one of this page, or nobody has it any more.
    const QString* origin(const KJSVariant& function) const;
    // The arguments as text that the page's scripts can read.
    void call(const KJSVariant& function, const QString& arguments);

private:
    class Function;

    void tell(int number, const QJsonValue& news);

    Browser& m_browser;
    const double m_documentId;
    const quint64 m_identifier;
    // Those that somebody has.
    std::map<int, Function*> m_functions;
};
