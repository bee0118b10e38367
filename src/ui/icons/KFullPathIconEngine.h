#pragma once

#include "ui/icons/KIconEngine.h"

// An icon whose files are named by their paths: those of the normal, hover, pressed and disabled look
// separated by ";", each one file or several sizes separated by "|". The first file that exists decides
// whether the icon is SVG or PNG. SVG data in memory is named by the paths that KMemoryFileEngineHandler
// gives it, separated by "|". Made by KFullPathIconLoader.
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
