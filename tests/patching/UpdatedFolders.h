#pragma once

#include "runtime/patching/CUpdateBinPatchManager.h"
#include "support/Files.h"
#include "updates/UpdateMaker.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QDirIterator>
#include <QMap>
#include <QTemporaryDir>

// Tests with two versions of a folder, the update from one to the other, and an installation of the first.
class UpdatedFolders : public testing::Test
{
protected:
    // The contents of files, keyed by path. Paths of folders end with "/".
    using Tree = QMap<QString, QByteArray>;

    explicit UpdatedFolders(int size, const QString& place = QDir::tempPath())
        : folder(place + "/updated-XXXXXX")
    {
        for (int i = 0; i < size; ++i)
            program += QByteArray::number(i * 7919);
        first = {{"program", program},    {"same", "same"}, {"sub/", ""},
                 {"sub/data", "one"},     {"gone/", ""},    {"gone/deep/", ""},
                 {"gone/deep/file", "x"}, {"old", "old"}};
        second = {{"program", "v2 " + program},
                  {"same", "same"},
                  {"sub/", ""},
                  {"sub/data", "two"},
                  {"new/", ""},
                  {"new/file", "new"},
                  {"new/empty", ""},
                  {"added", program.left(999)}};
        make("v1", first);
        make("v2", second);
        make("install", first);
        QDir().mkpath(path("target"));
        EXPECT_TRUE(updates::makeUpdate(path("v1"), path("v2"), path("patch")));
    }

    QString path(const QString& name) const { return folder.path() + '/' + name; }

    void write(const QString& name, const QByteArray& content) const
    {
        support::writeFile(path(name), content);
    }

    void make(const QString& root, const Tree& tree) const
    {
        for (auto entry = tree.begin(); entry != tree.end(); ++entry) {
            if (entry.key().endsWith('/'))
                QDir().mkpath(path(root + '/' + entry.key()));
            else
                write(root + '/' + entry.key(), entry.value());
        }
    }

    Tree treeOf(const QString& root) const
    {
        Tree tree;
        const auto all = QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot;
        for (QDirIterator entry(path(root), all, QDirIterator::Subdirectories); entry.hasNext();) {
            const QString name = QDir(path(root)).relativeFilePath(entry.next());
            QFile file(entry.filePath());
            if (entry.fileInfo().isSymLink())
                tree[name] = "-> " + file.symLinkTarget().toUtf8();
            else if (entry.fileInfo().isDir())
                tree[name + '/'] = "";
            else
                tree[name] = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray("(unreadable)");
        }
        return tree;
    }

    void prepare(CUpdateBinPatchManager& manager, bool inPlace = false) const
    {
        manager.setInPlace(inPlace);
        EXPECT_EQ(manager.setSourceDir(path("install")), patching::PatchDone);
        EXPECT_EQ(manager.setPatchDir(path("patch")), patching::PatchDone);
        EXPECT_EQ(manager.setTargetDir(path("target")), patching::PatchDone);
    }

    QTemporaryDir folder;
    QByteArray program;
    Tree first;
    Tree second;
};
