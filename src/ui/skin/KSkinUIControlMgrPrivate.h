/*
 * Defines the state of the control manager, shared by the code that serves the widgets and the
 * code that counts them.
 */
#pragma once

#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/UIStatistics.h"

#include <QHash>
#include <QPointer>

class KSkinUIControlSurfaceDetector;

struct KSkinUIControlMgr::WindowFrames
{
    // Becomes null when the ring is deleted, and the next request then creates another.
    QPointer<KSkinUIFocusFrameObject> focus;
    QPointer<KSkinUIStateFrameObject> hover;
};

struct KSkinUIControlMgr::Private
{
    QHash<QString, QPointer<NuvoThemeSupports>> morphOwners;
    QHash<const QObject*, WindowFrames> windowFrames;
    int morphSequence = 0;
    bool isKeyboardInUse = false;

    // Null if statistics are off.
    KSkinUIControlSurfaceDetector* detector = nullptr;
    QObject* controlNamer = nullptr;
    // Filled by registerSurface() and read for the reports at the end.
    UIStatistics services;
    bool isCoverageSent = false;
    bool areReportsSaved = false;
};
