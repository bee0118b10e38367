// The only way from a page's scripts to the program. It runs in a world of its own, whose functions no page can replace:
// what the program is asked with stays here. The page's part (calls.js) comes before the page's own scripts, and then
// nobody else finds the door.
(() => {
    const ask = window.prompt.bind(window);
    const debug = console.debug.bind(console);
    document.addEventListener('corvane-door', ({relatedTarget: door}) => {
        door.addEventListener('ask', ({detail: [what, data]}) =>
            door.dispatchEvent(new CustomEvent('answer', {detail: ask('$KEY$' + what, data)})));
        door.addEventListener('tell', ({detail: [what, data]}) => debug('$KEY$' + what + ' ' + data));
        door.dispatchEvent(new Event('open'));
    }, {once: true});
    document.dispatchEvent(new Event('corvane-door-here'));
})();
