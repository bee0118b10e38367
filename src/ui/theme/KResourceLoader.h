#pragma once

#include "ui/theme/IKResourceLoader.h"

#include <QObject>

#include <memory>

// The resource packs of one skin. Owned by the skin, which collects the packs of the new skin while resource
// building is on and then exchanges all of them at once.
class CORVANE_EXPORT KResourceLoader : public QObject, public IKResourceLoader
{
    Q_OBJECT

public:
    explicit KResourceLoader(QObject* parent = nullptr);
    ~KResourceLoader() override;

    bool addResource(const QString& pack, const QString& root) override;
    void removeResource(const QString& pack, const QString& root) override;
    bool isHasResource(const QString& pack, const QString& root) override;
    void term() override;

    // While on, packs are collected for refreshResource instead of being registered.
    void setResourceBuilding(bool building);
    // Leaves out files that another loader with this check has registered.
    void setResourceDuplicationCheck(bool check);
    // Withdraws the registered packs and registers the collected ones.
    void refreshResource();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
