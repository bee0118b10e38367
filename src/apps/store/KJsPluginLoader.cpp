#include "apps/store/KJsPluginLoader.h"

#include "core/KLibraries.h"

#include <QLibrary>

KJsPluginLoader::KJsPluginLoader(QObject* parent)
    : QObject(parent)
{}

KJsPluginLoader::~KJsPluginLoader() = default;

KJsPluginLoader::JsCall KJsPluginLoader::resolveJsCall()
{
    const auto library = load(false) ? KLibraries::holdFile(dllPath()) : nullptr;
    return library ? reinterpret_cast<JsCall>(library->resolve("onLumioJsCall")) : nullptr;
}

QVariant KJsPluginLoader::onJsCall(const QString& method, const QVariant& arguments)
{
    QVariant result;
    if (const JsCall call = resolveJsCall())
        call(method, arguments, result);
    return result;
}

#include "moc_KJsPluginLoader.cpp"
