#pragma once

#include <functional>

// What goes through the app manager's interface besides its objects.
namespace AppMgr {

// Where an app's action can be started from.
enum AppSceneType : int { AnyScene = 0, EntryScene = 1 };

// What updateAppConfig() fetches anew.
enum TaskType : int { CatalogueTask = 0, ComponentTask = 1 };

// What can be asked about a topic, a group of apps that the catalogue presents together.
enum TopicInfoKeyType : int { TopicName = 0, TopicDescription = 1, TopicIcon = 2, TopicApps = 3 };

// Hears whether an app was started.
using RunFinished = std::function<void(bool hasStarted)>;

} // namespace AppMgr
