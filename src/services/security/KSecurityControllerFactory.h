#pragma once

#include <QMap>
#include <QSharedPointer>

#include <functional>

class KSecurityControllerBase;
class QWidget;

// Creates controllers by their type. One instance for each process.
class KSecurityControllerFactory
{
public:
    using Creator = std::function<KSecurityControllerBase*(const QString& key)>;
    // Returns whether a window supports the controller.
    using Precheck = std::function<bool(QWidget* window)>;

    static KSecurityControllerFactory& instance();

    // Registers a type, or replaces it. A controller of a unique type is shared by all windows.
    void registerController(int type, const Creator& creator, const Precheck& precheck, bool isUnique);
    // Returns null if the type isn't registered.
    QSharedPointer<KSecurityControllerBase> createController(int type) const;
    bool precheckController(int type, QWidget* window) const;
    // Returns the key for a new controller. It is always the same for a unique type.
    QString makeControllerKey(int type) const;
    bool isUnique(int type) const;

private:
    struct Kind
    {
        Creator create;
        Precheck precheck;
        bool isUnique = false;
    };
    QMap<int, Kind> m_kinds;
};
