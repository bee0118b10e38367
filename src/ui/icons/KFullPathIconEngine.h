#pragma once

#include "ui/icons/KIconEngine.h"

// An icon whose files are given by their paths. The paths for the normal, hover, pressed and disabled look
// are separated by ";", and those of different sizes by "|". The first existing file decides whether it is an
// SVG or PNG icon. SVG data in memory is given by the paths of KMemoryFileEngineHandler, separated by "|".
// Created by KFullPathIconLoader.
class CORVANE_EXPORT KFullPathIconEngine : public KIconEngine
{
public:
    explicit KFullPathIconEngine(const QString& paths);

    QIconEngine* clone() const override;

protected:
    void loadIcon() override;

private:
    void findFiles(const QString& paths, IconFiles& files);
};
