#pragma once

#include "platform/Export.h"

#include <QString>

class QStyle;

// Makes one kind of application style; its owner registers it with KStyleFactory.
class CORVANE_EXPORT KStyleFactoryItemBase
{
public:
    explicit KStyleFactoryItemBase(const QString& name);
    virtual ~KStyleFactoryItemBase();

    const QString& className() const { return m_name; }

    // The caller owns the new style.
    virtual QStyle* create() const = 0;

private:
    QString m_name;
};

// The application styles by name. Skins choose among them.
class CORVANE_EXPORT KStyleFactory
{
public:
    static void registerCommand(KStyleFactoryItemBase* item);
    // Does nothing when the name has been registered for another item since.
    static void unregisterCommand(KStyleFactoryItemBase* item);
    // Null for a name that isn't registered.
    static QStyle* createStyle(const QString& name);
    static void clearFactory();
};

// Registers a style class for as long as the item lives.
template<typename Style>
class KStyleFactoryItem final : public KStyleFactoryItemBase
{
public:
    explicit KStyleFactoryItem(const QString& name)
        : KStyleFactoryItemBase(name)
    {
        KStyleFactory::registerCommand(this);
    }
    ~KStyleFactoryItem() override { KStyleFactory::unregisterCommand(this); }
    Q_DISABLE_COPY(KStyleFactoryItem)

    QStyle* create() const override { return new Style(nullptr); }
};
