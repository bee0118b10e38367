#pragma once

#include "platform/Export.h"

class QWidget;

namespace AppFrameWork {

class IKAppContainer;
class IKAppRuntimeEnv;
// The app framework numbers its kinds of containers.
enum ContainerType : int {};

} // namespace AppFrameWork

// Makes containers of one kind for apps. Whoever registers it owns it, and unregisters it before its end.
class CORVANE_EXPORT KAppFrameWorkContainerFacotryItemBase
{
public:
    virtual ~KAppFrameWorkContainerFacotryItemBase() = default;

    AppFrameWork::ContainerType type() const { return m_type; }
    virtual AppFrameWork::IKAppContainer* createContainer(QWidget* parent,
                                                          AppFrameWork::IKAppRuntimeEnv* environment) = 0;

protected:
    explicit KAppFrameWorkContainerFacotryItemBase(AppFrameWork::ContainerType type)
        : m_type(type)
    {}
    KAppFrameWorkContainerFacotryItemBase(const KAppFrameWorkContainerFacotryItemBase&) = default;
    KAppFrameWorkContainerFacotryItemBase& operator=(const KAppFrameWorkContainerFacotryItemBase&) = default;

private:
    AppFrameWork::ContainerType m_type;
};

// The kinds of containers that the program's libraries bring. GUI thread.
class CORVANE_EXPORT KAppFrameWorkContainerFacotry
{
public:
    // A later one takes the place of an earlier one, which then has nothing to unregister.
    static void registerFrameWorkContainer(KAppFrameWorkContainerFacotryItemBase* item);
    static void unRegisterFrameWorkContainer(const KAppFrameWorkContainerFacotryItemBase* item);
    // Null for a kind that nobody brings.
    static AppFrameWork::IKAppContainer* createAppContainer(AppFrameWork::ContainerType type, QWidget* parent,
                                                            AppFrameWork::IKAppRuntimeEnv* environment);
};
