#pragma once

#include <QtGlobal>

// The content of a file. It stays valid and unchanged until the cache-file manager is deleted, even if the
// file changes. It can be registered as resource data.
struct CacheFileData
{
    const char* data = nullptr;
    int size = 0;
    // The checksum from krt::checksum::checksum32_safe(), or 0 if it is unknown.
    quint32 crc = 0;
    // 0 if the bytes are in a buffer of their own, 1 if they are in the mapped view of a merged file.
    int storage = 0;
    // Whether the bytes are in a merged file and are read for the first time in this process.
    bool untouched = true;
};
