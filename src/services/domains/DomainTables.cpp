/*
 * Merges each parsed document into tables that accumulate over all documents, so a later entry
 * replaces an earlier one of the same name and settings that a document leaves out stay as they
 * were.
 */
#include "services/domains/DomainTables.h"

namespace {

KDomainService aliasOf(const KDomainService& target, const DomainDocument::Alias& alias)
{
    KDomainService service = target;
    service.name = alias.name;
    // With the path "/a/" and the alias path "/b", the result is "/a/b"; the chop prevents
    // "/a//b".
    for (KDomainAddress& address : service.zones) {
        if (address.path.endsWith('/'))
            address.path.chop(1);
        address.path += alias.path;
    }
    return service;
}

} // namespace

void DomainTables::merge(const DomainDocument& document, const KDomainOrigin& origin)
{
    const auto add = [&](const KDomainService& service) {
        services.insert(service.name, service);
        origins.insert(service.name, origin);
    };
    for (const KDomainService& service : document.services)
        add(service);
    for (const KDomainZoneGroup& group : document.zoneGroups)
        zoneGroups.insert(group.id, group);
    if (document.cacheControl > 0)
        cacheControl = document.cacheControl;
    // Runs after the services are added, so an alias can name a service of this document, of an
    // earlier one, or an alias listed before it. An unknown target is skipped.
    for (const DomainDocument::Alias& alias : document.aliases) {
        if (!alias.name.isEmpty() && services.contains(alias.target))
            add(aliasOf(services[alias.target], alias));
    }
    isPrivate = document.isPrivate.value_or(isPrivate);
    isPrivateV7 = document.isPrivateV7.value_or(isPrivateV7);
    if (!document.encryption.isEmpty())
        encryptionJson = document.encryption;
    // A server's error message has neither services nor a version.
    if (!document.services.isEmpty())
        version = document.version;
}
