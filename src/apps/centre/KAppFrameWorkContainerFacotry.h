#pragma once

#include "platform/Export.h"

class QWidget;

namespace AppFrameWork {

class IKAppContainer;
class IKAppRuntimeEnv;
// The kinds of containers, as numbered by the app framework.
enum ContainerType : int {};

} // namespace AppFrameWork

// Creates containers of one kind for apps. Owned by the caller that registers it, who must unregister it
// before deleting it.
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

// The kinds of containers that the program's libraries provide. GUI thread only.
class CORVANE_EXPORT KAppFrameWorkContainerFacotry
{
public:
    // Registers a kind, or replaces it. A replaced item needn't be unregistered.
    static void registerFrameWorkContainer(KAppFrameWorkContainerFacotryItemBase* item);
    static void unRegisterFrameWorkContainer(const KAppFrameWorkContainerFacotryItemBase* item);
    // Creates a container. Returns null if the kind isn't registered.
    static AppFrameWork::IKAppContainer* createAppContainer(AppFrameWork::ContainerType type, QWidget* parent,
                                                            AppFrameWork::IKAppRuntimeEnv* environment);
};
