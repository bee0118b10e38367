#include "web/bridge/dispatch/PageNamespace.h"

#include <QVector>

namespace corvane {

namespace {

// Returns all namespaces. The list is created by the first namespace, and so deleted after the last one.
QVector<const PageNamespace*>& namespaces()
{
    static QVector<const PageNamespace*> all;
    return all;
}

} // namespace

PageNamespace::PageNamespace(const char* name, Create create, std::vector<PageRule> rules)
    : m_name(name)
    , m_create(create)
    , m_rules(std::move(rules))
{
    namespaces().append(this);
}

PageNamespace::~PageNamespace()
{
    namespaces().removeOne(this);
}

void PageNamespace::createAll(KxWebViewAsynJSObject* object)
{
    for (const PageNamespace* each : qAsConst(namespaces()))
        object->setHandler(each->m_name, each->m_create(object));
}

std::vector<PageRule> PageNamespace::rulesFor(const QString& function)
{
    const QString name = function.section('.', 0, -2);
    for (const PageNamespace* each : qAsConst(namespaces())) {
        if (name == each->m_name)
            return each->m_rules;
    }
    return {};
}

} // namespace corvane
