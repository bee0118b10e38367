#pragma once

namespace servers {

// The beginning of pages in dialogs: the suite's look, whose colours can be in the page's address, and the
// functions that call the program through "window.external".
constexpr char PageStart[] = R"html(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<style>
    html { --surface: #ffffff; --text: #1d222b; --text-soft: #535b68; --border: #c3c9d3; --border-strong: #818a99;
           --accent: #1f63dc; --accent-hover: #1853bf; --accent-mark: #1f63dc; --accent-soft: #e7effd }
    * { box-sizing: border-box }
    body { margin: 0; height: 100vh; display: flex; flex-direction: column; font: 14px/20px sans-serif;
           background: var(--surface); color: var(--text) }
    p { margin: 0; color: var(--text-soft) }
    footer { display: flex; justify-content: flex-end; gap: 12px; margin-top: auto }
    button { min-width: 96px; height: 32px; padding: 0 16px; font: inherit; color: var(--text); background: none;
             border: 1px solid var(--border); border-radius: 6px }
    button.main { color: #ffffff; background: var(--accent); border-color: transparent }
    button.main:hover { background: var(--accent-hover) }
    :focus { outline: none }
    button:focus-visible { box-shadow: 0 0 0 2px var(--surface), 0 0 0 4px var(--accent-mark) }
    button:disabled { opacity: 0.5 }
    ::-webkit-scrollbar { width: 8px }
    ::-webkit-scrollbar-thumb { background: var(--border-strong); border-radius: 4px }
</style>
<script>
    for (const [name, value] of new URLSearchParams(location.search)) {
        if (/^#[0-9a-f]{6}$/i.test(value))
            document.documentElement.style.setProperty('--' + name, value)
    }
    const call = (method, params = {}) =>
        external.jsAsynCall(btoa(unescape(encodeURIComponent(JSON.stringify({method, params})))))
    const whenProgramIsThere = act => external.jsAsynCall ? act() : setTimeout(whenProgramIsThere, 10, act)
    // In an onclick attribute, "close" would be the document's own function.
    const closeDialog = () => call('closeWindow')
</script>
)html";

} // namespace servers
