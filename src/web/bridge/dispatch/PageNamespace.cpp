#include "web/bridge/dispatch/PageNamespace.h"

#include <QVector>

namespace corvane {

namespace {

// Made by the first namespace, and so there until the last one has gone.
QVector<const PageNamespace*>& namespaces()
{
    static QVector<const PageNamespace*> all;
    return all;
}

} // namespace

PageNamespace::PageNamespace(const char* name, Create create, KxWebViewSecurityLevel level)
    : m_name(name)
    , m_create(create)
    , m_level(level)
{
    namespaces().append(this);
}

PageNamespace::~PageNamespace()
{
    namespaces().removeOne(this);
}

void PageNamespace::createAll(KxWebViewAsynJSObject* object)
{
    for (const PageNamespace* each : qAsConst(namespaces())) {
        KxWebViewJSApiHandler* const handler = each->m_create(object);
        handler->setRequiredLevel(each->m_level);
        object->setHandler(each->m_name, handler);
    }
}

} // namespace corvane
