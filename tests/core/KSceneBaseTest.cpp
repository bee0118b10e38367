#include "core/KSceneBase.h"
#include "core/KSceneItem.h"

#include <gmock/gmock.h>

#include <QBuffer>
#include <QFile>
#include <QTimer>

#include <memory>

namespace {

int fallback, forDevice, forFile, second;

} // namespace

TEST(KSceneBase, TheNearestRegisteredClassOfAnObjectAnswers)
{
    KSceneBase scene(&fallback);
    KSceneItem device(&QIODevice::staticMetaObject, &forDevice);
    KSceneItem file(&QFile::staticMetaObject, &forFile);
    KSceneItem late(&QFile::staticMetaObject, &second);
    for (KSceneItem* item : {&device, &file, &late, &file})
        scene.registerItem(item);

    QFile aFile;
    QBuffer buffer;
    QTimer timer;
    EXPECT_EQ(scene.match(&aFile), &forFile);
    EXPECT_EQ(scene.match(&buffer), &forDevice);
    EXPECT_EQ(scene.match(&timer), &fallback);
    EXPECT_EQ(scene.match(nullptr), &fallback);

    scene.unregisterItem(&file);
    EXPECT_EQ(scene.match(&aFile), &second);
}

TEST(KSceneBase, ItemsAndCopiedRegistriesMayEndInAnyOrder)
{
    QFile aFile;
    auto original = std::make_unique<KSceneBase>(&fallback);
    auto item = std::make_unique<KSceneItem>(&QFile::staticMetaObject, &forFile);
    original->registerItem(item.get());
    KSceneBase copy(*original);
    KSceneBase assigned(nullptr);
    assigned = *original;

    original.reset();
    EXPECT_EQ(copy.match(&aFile), &forFile);
    EXPECT_EQ(assigned.match(&aFile), &forFile);
    item.reset();
    EXPECT_EQ(copy.match(&aFile), &fallback);
    EXPECT_EQ(assigned.match(&aFile), &fallback);
}
