#pragma once

#include <QtGlobal>

// A file's bytes as the cache-file manager hands them out. They stay valid and unchanged until the manager
// ends, also when the file changes; callers may register them as resource data.
struct CacheFileData
{
    const char* data = nullptr;
    int size = 0;
    // What krt::checksum::checksum32_safe gives for the bytes; 0 when it isn't known.
    quint32 crc = 0;
    // 0: a buffer of their own; 1: the mapped view of a merged file.
    int storage = 0;
    // The bytes come from a merged file and are read for the first time in this process.
    bool untouched = true;
};
