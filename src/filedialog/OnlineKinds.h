#pragma once

#include "filedialog/FileDialogData.h"

// Documents that lie in the cloud only: the program or a page opens them.
struct OnlineKind
{
    const char* type;
    // What the program is told, or the page that opens it.
    bool FileDialogResults::*result;
    const char* page;
};

inline constexpr OnlineKind OnlineKinds[] = {
    {"flow", nullptr, "plugin://pageVuveruzuv_Flow?{fileid}&{groupid}"},
    {"mind", nullptr, "plugin://pageVuveruzuv_Mind?{fileid}&{groupid}"},
    {"form", &FileDialogResults::openRecentForm, nullptr},
    {"vekpage", &FileDialogResults::openRecentTarnel, nullptr},
    {"vekpaget", &FileDialogResults::openRecentTarnel, nullptr},
    {"vekbase", &FileDialogResults::openRecentQuibor, nullptr},
    {"note", &FileDialogResults::openRecentFennic, nullptr},
    {"vekboard", nullptr,
     "plugin://"
     "pageZavivoVir?action=CloudFileOpen&from=OpenFileDialog&fileName={filename}&fileId={fileid}&groupId={"
     "groupid}"},
};
