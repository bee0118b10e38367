#pragma once

#include <QObject>

// Starts the runtime library's reading of the configuration that an enterprise gives its users, and has the
// plug-in here that brings it. The application object creates and owns it while the product's switch is on.
class KEntCloudConfigLoader : public QObject
{
    Q_OBJECT

public:
    explicit KEntCloudConfigLoader(QObject* parent = nullptr);
};
