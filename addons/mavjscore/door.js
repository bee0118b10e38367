// The only way from a page's scripts to the program. It runs in a world of its own, whose functions no page can replace:
// what the program is asked with stays here. The page's part (calls.js) comes before the page's own scripts; nobody else
// knows by which name they find each other.
(() => {
    if (window.hasDoor)
        return;
    window.hasDoor = true;
    const ask = window.prompt.bind(window);
    const debug = console.debug.bind(console);
    document.addEventListener('$DOOR$', ({relatedTarget: door}) => {
        door.addEventListener('ask', ({detail: [what, data]}) =>
            door.dispatchEvent(new CustomEvent('answer', {detail: ask('$KEY$' + what, data)})));
        door.addEventListener('tell', ({detail: [what, data]}) => debug('$KEY$' + what + ' ' + data));
        door.dispatchEvent(new Event('open'));
    }, {once: true});
    document.dispatchEvent(new Event('$DOOR$here'));
})();
