#pragma once

#include "filedialog/FileDialogData.h"

// A kind of document that exists only in the cloud, and how it is opened.
struct OnlineKind
{
    const char* type;
    // The result that reports the kind to the program, or null if a page opens the document.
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
