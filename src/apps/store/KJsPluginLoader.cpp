#include "apps/store/KJsPluginLoader.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"

KJsPluginLoader::KJsPluginLoader(QObject* parent)
    : QObject(parent)
{}

KJsPluginLoader::~KJsPluginLoader() = default;

KJsPluginLoader::JsCall KJsPluginLoader::resolveJsCall()
{
    const auto library = load(false) ? KLibraries::holdFile(dllPath()) : nullptr;
    return corvane::functionOf<JsCall>(library, "onLumioJsCall");
}

QVariant KJsPluginLoader::onJsCall(const QString& method, const QVariant& arguments)
{
    QVariant result;
    if (const JsCall call = resolveJsCall())
        call(method, arguments, result);
    return result;
}

#include "moc_KJsPluginLoader.cpp"
