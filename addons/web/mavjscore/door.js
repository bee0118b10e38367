// The only way from a page's scripts to the program. It runs in a world of its own, whose functions no page can replace:
// what the program is asked with stays here. The page's part (calls.js) comes before the page's own scripts, and others
// don't know by which name the two find each other. A page that opens another one of its site can find out: it may do
// there whatever that page may, and no more.
(() => {
    // A name that no element of the page has: the window would know it by that, here, too.
    if (window.$DOOR$)
        return;
    window.$DOOR$ = true;
    const ask = window.prompt.bind(window);
    const debug = console.debug.bind(console);
    performance.addEventListener('$DOOR$', ({relatedTarget: door}) => {
        door.addEventListener('ask', ({detail: [what, data]}) =>
            door.dispatchEvent(new CustomEvent('answer', {detail: ask('$KEY$' + what, data)})));
        door.addEventListener('tell', ({detail: [what, data]}) => debug('$KEY$' + what + ' ' + data));
        door.dispatchEvent(new Event('open'));
    });
    performance.dispatchEvent(new Event('$DOOR$here'));
})();
