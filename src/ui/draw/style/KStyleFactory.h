#pragma once

#include "platform/Export.h"

#include <QString>

class QStyle;

// Creates one type of application style. Its owner registers it with KStyleFactory.
class CORVANE_EXPORT KStyleFactoryItemBase
{
public:
    explicit KStyleFactoryItemBase(const QString& name);
    virtual ~KStyleFactoryItemBase();

    const QString& className() const { return m_name; }

    // Returns a new style, which the caller owns.
    virtual QStyle* create() const = 0;

private:
    QString m_name;
};

// The application styles by name, from which skins choose.
class CORVANE_EXPORT KStyleFactory
{
public:
    static void registerCommand(KStyleFactoryItemBase* item);
    // Removes the item, unless another one has been registered under its name.
    static void unregisterCommand(KStyleFactoryItemBase* item);
    // Returns a new style, or null if the name isn't registered.
    static QStyle* createStyle(const QString& name);
    static void clearFactory();
};

// Registers a style class while this object exists.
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
