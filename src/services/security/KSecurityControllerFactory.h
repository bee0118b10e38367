#pragma once

#include <QMap>
#include <QSharedPointer>

#include <functional>

class KSecurityControllerBase;
class QWidget;

// Makes controllers by their type; one a process.
class KSecurityControllerFactory
{
public:
    using Creator = std::function<KSecurityControllerBase*(const QString& key)>;
    // Whether a window can have one.
    using Precheck = std::function<bool(QWidget* window)>;

    static KSecurityControllerFactory& instance();

    // A unique controller serves all windows. Takes the place of what was registered for the type.
    void registerController(int type, const Creator& creator, const Precheck& precheck, bool isUnique);
    // Null when nobody knows the type.
    QSharedPointer<KSecurityControllerBase> createController(int type) const;
    bool precheckController(int type, QWidget* window) const;
    // Of a unique type always the same.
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
