#include <cstdio>

// Replaces the add-on that changes associations, and records its calls.
extern "C" __attribute__((visibility("default"))) void remember(const wchar_t* file, const wchar_t* text)
{
    char path[512];
    std::snprintf(path, sizeof path, "%ls", file);
    if (FILE* const target = std::fopen(path, "a")) {
        std::fprintf(target, "%ls\n", text);
        std::fclose(target);
    }
}
