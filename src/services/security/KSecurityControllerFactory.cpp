#include "services/security/KSecurityControllerFactory.h"

#include "runtime/KxLoggerLite.h"
#include "services/security/KSecurityControllerBase.h"

#include <QUuid>

KSecurityControllerFactory& KSecurityControllerFactory::instance()
{
    static KSecurityControllerFactory factory;
    return factory;
}

void KSecurityControllerFactory::registerController(int type, const Creator& creator,
                                                    const Precheck& precheck, bool isUnique)
{
    if (type)
        m_kinds[type] = {creator, precheck, isUnique};
    else
        KxLoggerLite::writeInfo(
            "corvane", "KSecurityControllerFactory::registerController : UnknowType can not register.");
}

QSharedPointer<KSecurityControllerBase> KSecurityControllerFactory::createController(int type) const
{
    const Creator create = m_kinds.value(type).create;
    KSecurityControllerBase* const controller = create ? create(makeControllerKey(type)) : nullptr;
    if (!controller)
        return {};
    return {controller, [](KSecurityControllerBase* object) {
                object->uninit();
                delete object;
            }};
}

bool KSecurityControllerFactory::precheckController(int type, QWidget* window) const
{
    const Precheck precheck = m_kinds.value(type).precheck;
    return precheck && precheck(window);
}

QString KSecurityControllerFactory::makeControllerKey(int type) const
{
    return isUnique(type) ? QString("uniqueController_%1").arg(type)
                          : QUuid::createUuid().toString(QUuid::WithoutBraces);
}

bool KSecurityControllerFactory::isUnique(int type) const
{
    return m_kinds.value(type).isUnique;
}
