/*
 * Passes a page's call to the exported function onLumioJsCall of an add-on, which a subclass
 * locates and loads.
 */
#include "apps/store/KJsPluginLoader.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"

KJsPluginLoader::KJsPluginLoader(QObject* parent)
    : QObject(parent)
{}

KJsPluginLoader::~KJsPluginLoader() = default;

decltype(&onLumioJsCall) KJsPluginLoader::resolveJsCall()
{
    const auto library = load(false) ? KLibraries::holdFile(dllPath()) : nullptr;
    return corvane::functionOf<decltype(&onLumioJsCall)>(library, "onLumioJsCall");
}

QVariant KJsPluginLoader::onJsCall(const QString& method, const QVariant& arguments)
{
    QVariant result;
    // The function is looked up again for each call, so an add-on that failed to load earlier gets
    // another chance.
    if (const auto call = resolveJsCall())
        call(method, arguments, result);
    return result;
}

#include "moc_KJsPluginLoader.cpp"
