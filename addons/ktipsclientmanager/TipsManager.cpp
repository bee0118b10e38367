#include "desktop/TipsClient.h"
#include "plugins/manager/KPluginManager.h"
#include "ui/popups/NuvoToastWidget.h"

#include <QApplication>

// Shows one tip at a time, over the active window.
class TipsManager : public QObject, public ITipsClientManager
{
    Q_OBJECT
public:
    using QObject::QObject;

    Q_INVOKABLE void showTip(const QString& text)
    {
        if (QWidget* const window = QApplication::activeWindow())
            NuvoToastWidget::showTip(window, text);
    }
};

extern "C" Q_DECL_EXPORT void CreateClientObjFunc()
{
    KPluginManager::registerPluginInstanceObject("ktipsclientmanager",
                                                 new TipsManager(QCoreApplication::instance()));
}

#include "TipsManager.moc"
