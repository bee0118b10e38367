#pragma once

class IJSApiCefFrame;

// Adds a console to the page if the configuration enables it for page developers.
void addDeveloperTools(IJSApiCefFrame& frame);
