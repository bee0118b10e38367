#pragma once

#include <QObject>

// Makes the runtime library read the configuration that an enterprise defines for its users, and loads the
// plug-in that provides it. Created and owned by the application object if the product enables it.
class KEntCloudConfigLoader : public QObject
{
    Q_OBJECT

public:
    explicit KEntCloudConfigLoader(QObject* parent = nullptr);
};
