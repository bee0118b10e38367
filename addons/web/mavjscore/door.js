// The only connection from a page's scripts to the program. It runs in a world of its own, so that no page
// can replace its functions or read the key. calls.js runs before the page's own scripts, which don't know
// the name by which the two scripts find each other. A page that opens another page of its site can find out
// the name, but then it can do only what that page may do.
(() => {
    // A name that no element of the page has. Otherwise, the window would have the element under that name,
    // in this world, too.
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
