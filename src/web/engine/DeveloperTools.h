#pragma once

class IJSApiCefFrame;

// Gives the page a console, for people who develop pages; nothing for everybody else.
void addDeveloperTools(IJSApiCefFrame& frame);
