// A plug-in that stores its notes when the program ends, and leaves a connection behind.

#include "plugins/instance/IRunner.h"
#include "plugins/instance/KPlugin.h"

#include <QCoreApplication>

namespace {

class Diary final : public QObject, public IRunner
{
public:
    explicit Diary(KPlugin* plugin)
    {
        connect(plugin, &KPlugin::beforeQuit, this, [] { qputenv("DIARY", "stored"); });
        connect(new QObject(qApp), &QObject::destroyed, qApp, [] {});
    }
    void invoke(const QVariantMap&) override {}
};

} // namespace

extern "C" Q_DECL_EXPORT IRunner* CreateRunner(KPlugin* plugin)
{
    return new Diary(plugin);
}
