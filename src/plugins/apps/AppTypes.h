#pragma once

#include <functional>

// Types that the app manager's interface uses besides its objects.
namespace AppMgr {

// The places where an app's action can be started from.
enum AppSceneType : int { AnyScene = 0, EntryScene = 1 };

// The data that updateAppConfig() fetches again.
enum TaskType : int { CatalogueTask = 0, ComponentTask = 1 };

// The facts about a topic, which is a group of apps that the catalogue presents together.
enum TopicInfoKeyType : int { TopicName = 0, TopicDescription = 1, TopicIcon = 2, TopicApps = 3 };

// Called with the result when an app has been started or couldn't be.
using RunFinished = std::function<void(bool hasStarted)>;

} // namespace AppMgr
