'use strict';

const texts = {
    en: {
        invitation: 'Sign in to see your files in the cloud.',
        signIn: 'Sign in',
        root: 'My files',
        open: 'Open',
        save: 'Save',
        cancel: 'Cancel',
        name: 'File name',
        type: 'File type',
        files: 'Files',
        fileName: 'Name',
        size: 'Size',
        kind: 'Type',
        time: 'Modified',
        folder: 'Folder',
        loading: 'Loading your files…',
        empty: 'This folder is empty.',
        noFolders: 'There are no folders here.',
        otherTypes: 'There are no files of this type here.',
        oneOnly: 'You can open one file at a time here.',
        gone: 'This folder can\'t be shown.',
        share: 'Share',
        exists: 'A file with this name already exists.',
        replace: 'Replace',
        badName: 'A file can\'t have this name.',
        longName: 'This name is too long. Choose a shorter one.',
        missing: 'There is no file with this name here.',
        failed: 'The cloud can\'t be reached. Try again.',
    },
    zh: {
        invitation: '登录后即可查看您的云文档。',
        signIn: '登录',
        root: '我的文档',
        open: '打开',
        save: '保存',
        cancel: '取消',
        name: '文件名',
        type: '文件类型',
        files: '文件',
        fileName: '名称',
        size: '大小',
        kind: '类型',
        time: '修改日期',
        folder: '文件夹',
        loading: '正在加载您的文件…',
        empty: '此文件夹为空。',
        noFolders: '这里没有文件夹。',
        otherTypes: '这里没有此类型的文件。',
        oneOnly: '这里一次只能打开一个文件。',
        gone: '无法显示此文件夹。',
        share: '分享',
        exists: '已有同名文件。',
        replace: '替换',
        badName: '文件不能使用此名称。',
        longName: '名称太长，请选择较短的名称。',
        missing: '这里没有此名称的文件。',
        failed: '无法连接到云服务，请重试。',
    },
};
const language = new URLSearchParams(location.search).get('lang') || 'en';
const text = texts[language.slice(0, 2)] || texts.en;
const part = id => document.getElementById(id);

// The program answers by calling a function of the page.
const answers = {};
let lastCall = 0;
function ask(method, params = {}) {
    return new Promise(done => {
        const name = 'call' + ++lastCall;
        answers[name] = result => {
            delete answers[name];
            done(result);
        };
        const request = JSON.stringify({method, params, callback: 'answers.' + name});
        cefQuery({request: `jsAsynCall("${request}")`});
    });
}
// Answers of the cloud service come later than that of the call.
function askCloud(method, param) {
    return new Promise(done => {
        const name = 'cloud' + ++lastCall;
        answers[name] = result => {
            delete answers[name];
            done(result);
        };
        ask('jsAsyncCall', {method, param, callback: 'answers.' + name}).then(result => {
            if (result.status_code === 'error')
                answers[name](result);
        });
    });
}
window.answers = answers;

const patience = 3000; // in milliseconds
// Waits for the promise, but not too long. Returns whether it is late.
function isLate(promise) {
    return Promise.race([promise.then(() => false), new Promise(done => setTimeout(done, patience, true))]);
}

let isOpening = true;
let isOfFolders = false;
let isOneOnly = false; // although the program opens several files
let isWithGroup = false; // whether the program gets the file's IDs instead of its path
let folder = '';
let folderPath = '';
let files = [];
let chosen = -1;
let isFolderChosenLast = false; // after the name was typed
let isNameTyped = false;
let lastList = 0;
let showing = null; // ends when the wanted folder is shown
let types = []; // the names of the file types and their patterns
let type = 0;   // the index of the chosen one

const patterns = () => (types[type] ? types[type].patterns : '*').split(';').map(pattern => pattern.trim());
const matches = name => patterns().some(
    pattern => /^\*(\.\*)?$/.test(pattern) || name.toLowerCase().endsWith(pattern.slice(1).toLowerCase()));
const shown = () => files.filter(file => file.isFolder || (!isOfFolders && matches(file.name)));

// The icons of the dialog's own lists, by the file's kind, which can be any name.
const icons = Object.create(null);
function iconOf(file) {
    const kind = file.isFolder ? '/' : file.name.toLowerCase().replace(/.*\./, '.');
    if (!icons[kind]) {
        icons[kind] = ask('jsGetFileIcon', {name: file.name, isFolder: String(!!file.isFolder)})
                          .then(answer => answer.value);
    }
    return icons[kind];
}
function kindOf(file) {
    if (file.isFolder)
        return text.folder;
    return file.name.includes('.') ? file.name.replace(/.*\./, '').toUpperCase() : '';
}
// Formats the size as the dialog's own lists do.
function sizeOf(file) {
    const megabyte = 1024 * 1024;
    if (file.isFolder)
        return '';
    if (file.size >= megabyte)
        return (file.size / megabyte).toFixed(2) + 'MB';
    return (file.size > 0 && file.size < 1024 ? 1 : Math.floor(file.size / 1024)) + 'KB';
}
// Formats the time as the dialog's own lists do.
function timeOf(file) {
    const time = new Date(file.time);
    const two = number => String(number).padStart(2, '0');
    return `${time.getFullYear()}/${two(time.getMonth() + 1)}/${two(time.getDate())} ` +
        `${two(time.getHours())}:${two(time.getMinutes())}`;
}

// With a path, the button replaces the file there. Return never does: it may have been pressed twice.
function say(notice, pathToReplace = '') {
    part('notice').textContent = notice || (isOneOnly ? text.oneOnly : '');
    part('replace').hidden = !pathToReplace;
    part('replace').onclick = () => ask('jsDoSave', {fileCachePath: pathToReplace});
}

function choose(index) {
    const list = shown();
    chosen = Math.max(-1, Math.min(index, list.length - 1));
    [...part('files').children].forEach((row, at) => {
        row.setAttribute('aria-selected', at === chosen);
        if (at === chosen)
            row.scrollIntoView({block: 'nearest'});
    });
    const isFile = chosen >= 0 && !list[chosen].isFolder;
    isFolderChosenLast = chosen >= 0 && !isFile;
    say('');
    part('share').disabled = !isFile;
    if (isFile)
        setName(list[chosen].name);
    else if (isOpening && chosen >= 0)
        setName('');
}

function setName(name, isTyped = false) {
    part('name').value = name;
    isNameTyped = isTyped;
}

let beginning = ''; // of a name, typed in the list
let lastLetter = 0; // when it was typed, in milliseconds
// Chooses the first file whose name begins with the letters that are typed in quick succession.
function find(letter) {
    const now = performance.now();
    beginning = (now - lastLetter < 1000 ? beginning : '') + letter.toLowerCase();
    lastLetter = now;
    const index = shown().findIndex(file => file.name.toLowerCase().startsWith(beginning));
    if (index >= 0)
        choose(index);
}

function showFiles() {
    part('files').replaceChildren(...shown().map((file, index) => {
        const row = document.createElement('li');
        row.setAttribute('role', 'option');
        const icon = document.createElement('img');
        icon.alt = '';
        iconOf(file).then(address => icon.src = address);
        const name = document.createElement('span');
        name.append(icon, file.name);
        name.onmouseenter = () => name.title = name.scrollWidth > name.clientWidth ? file.name : '';
        const size = document.createElement('span');
        size.textContent = sizeOf(file);
        const kind = document.createElement('span');
        kind.textContent = kindOf(file);
        const time = document.createElement('span');
        time.textContent = timeOf(file);
        row.append(name, size, kind, time);
        row.onclick = () => choose(index);
        row.ondblclick = () => {
            enter(file);
            if (!isOpening && !isOfFolders)
                focusName();
        };
        return row;
    }));
    part('empty').hidden = shown().length > 0;
    // Until the first folder is shown, its files are still loading.
    part('empty').classList.toggle('loading', !folderPath);
    part('emptyText').textContent = !folderPath ? text.loading :
        isOfFolders                             ? text.noFolders :
        files.length                            ? text.otherTypes :
                                                  text.empty;
    choose(-1);
}

function showPath() {
    const names = folder ? folder.split('/') : [];
    part('path').replaceChildren(...['', ...names].map((name, index) => {
        const button = document.createElement('button');
        button.textContent = index ? '/ ' + name : text.root;
        button.onclick = () => show(names.slice(0, index).join('/'));
        return button;
    }));
}

function fill(place, path, content) {
    folder = place;
    folderPath = path;
    // As in the dialog's own lists, folders are first, and "9" is before "10".
    files = content.sort((one, other) => !!other.isFolder - !!one.isFolder ||
                             one.name.localeCompare(other.name, undefined, {numeric: true}));
    showPath();
    showFiles();
}

async function show(place) {
    if (folderPath)
        part('empty').hidden = true;
    else
        showFiles();
    const number = ++lastList;
    showing = list(place, number);
    if (await isLate(showing) && number === lastList)
        sayNotShown(text.failed);
}

function sayNotShown(notice) {
    part('empty').hidden = true;
    say(notice);
}

async function list(place, number) {
    const answer = await askCloud('getDriveFiles', place);
    if (number !== lastList)
        return;
    if (!answer.files) {
        sayNotShown(text.gone);
        return;
    }
    fill(place, answer.path, JSON.parse(answer.files));
}

function enter(file) {
    if (file.isFolder)
        show(file.place);
    else if (isOpening)
        ask('jsDoOpen', {fileId: isWithGroup ? `${file.id}|${file.groupId}` : file.id, fileName: file.path});
    else
        confirm();
}

// Returns the typed name with the extension of the chosen type.
function nameToSave() {
    return ask(
        'jsGetNameToSave',
        {name: part('name').value.trim(), filterIndex: String(type + 1)});
}

const isTypeListOpen = () => !part('types').hidden;
let markedType = 0; // in the open list

function setType(index) {
    type = Math.max(0, Math.min(index, types.length - 1));
    part('type').textContent = types.length ? types[type].name : '';
}

function markType(index) {
    markedType = Math.max(0, Math.min(index, types.length - 1));
    const rows = [...part('types').children];
    rows.forEach((row, at) => row.setAttribute('aria-selected', at === markedType));
    rows[markedType].scrollIntoView({block: 'nearest'});
    part('type').setAttribute('aria-activedescendant', rows[markedType].id);
}

function openTypes(isOpen) {
    part('types').hidden = !isOpen;
    part('type').setAttribute('aria-expanded', isOpen);
    if (isOpen)
        markType(type);
    else
        part('type').removeAttribute('aria-activedescendant');
}

function addType(name, patterns) {
    const index = types.push({name, patterns}) - 1;
    const row = document.createElement('div');
    row.id = 'type' + index;
    row.setAttribute('role', 'option');
    row.textContent = name;
    row.onmouseenter = () => markType(index);
    row.onclick = async () => {
        await chooseType(index);
        if (!isOpening)
            focusName();
    };
    part('types').append(row);
}

// Returns the index of the next type that begins with the letter, or current if there is none.
function nextType(current, letter) {
    const others = types.map((_, step) => (current + 1 + step) % types.length);
    return others.find(index => types[index].name.toLowerCase().startsWith(letter)) ?? current;
}

// Handles the keys of a closed and of an open list as the dialog's own fields do.
function onTypeKey(event) {
    const step = {ArrowDown: 1, ArrowUp: -1, Home: -Infinity, End: Infinity}[event.key];
    const letter = event.key.toLowerCase();
    const isOpen = isTypeListOpen();
    const go = isOpen ? markType : chooseType;
    if (step && event.altKey)
        openTypes(!isOpen);
    else if (step)
        go((isOpen ? markedType : type) + step);
    else if (event.key === ' ' && !isOpen)
        openTypes(true);
    else if (event.key === ' ' || (event.key === 'Enter' && isOpen))
        chooseType(markedType);
    else if (event.key === 'Enter')
        confirm();
    else if (event.key === 'Escape' && isOpen)
        openTypes(false);
    else if (letter.length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey)
        go(nextType(isOpen ? markedType : type, letter));
    else
        return;
    event.preventDefault();
    event.stopPropagation();
}

async function chooseType(index) {
    openTypes(false);
    const before = type;
    setType(index);
    if (type === before)
        return;
    showFiles();
    if (!isOpening && part('name').value.trim())
        part('name').value = (await nameToSave()).name;
}

async function confirm() {
    say('');
    // What was chosen before belongs to the folder that is shown then.
    if (await isLate(showing)) {
        say(text.failed);
        return;
    }
    const name = part('name').value.trim();
    const selected = shown()[chosen];
    if (isOfFolders) {
        const path = selected ? selected.path : folderPath;
        // Until the cloud service has listed a folder, there is nothing to choose.
        if (path)
            ask('jsDoOpen', {fileId: selected ? selected.id : '', fileName: path});
        return;
    }
    if (isOpening) {
        const file = name ? files.find(file => file.name === name) : selected;
        if (file)
            enter(file);
        else if (name)
            say(text.missing);
        return;
    }
    if (isFolderChosenLast) {
        enter(selected);
        focusName();
        return;
    }
    if (!name)
        return;
    const {name: whole, isTooLong} = await nameToSave();
    if (isTooLong === 'true') {
        say(text.longName);
        return;
    }
    if (whole.includes('/')) {
        say(text.badName);
        return;
    }
    const answer = askCloud('getDrivePlaceFor', (folder && folder + '/') + whole);
    const place = await isLate(answer) ? {status_code: 'error'} : await answer;
    if (place.status_code === 'error')
        say(text.failed);
    else if (place.isFolderMissing)
        say(text.gone);
    else if (!place.path)
        say(text.badName);
    else if (place.exists === 'true')
        say(text.exists, part('name').value.trim() === name ? place.path : '');
    else
        ask('jsDoSave', {fileCachePath: place.path});
}

// The next letters replace a proposed name, and continue a typed one before its extension.
function focusName() {
    const field = part('name');
    field.focus();
    if (!isNameTyped) {
        field.select();
        return;
    }
    const extension = patterns().map(pattern => pattern.slice(1)).find(end => field.value.endsWith(end)) || '';
    const end = field.value.length - extension.length;
    field.setSelectionRange(end, end);
}

function follow(login) {
    const isSignedIn = login.logined === 'true';
    part('signedIn').hidden = !isSignedIn;
    part('signedOut').hidden = isSignedIn;
    if (isSignedIn)
        show('');
    else {
        // The next user must not see these files, even if the cloud service is slow.
        ++lastList;
        fill('', '', []);
    }
    if (isSignedIn && !isOfFolders)
        focusName();
    else
        part(isSignedIn ? 'files' : 'signIn').focus();
}
window.follow = follow;

function setDark(isDark) {
    document.documentElement.classList.toggle('dark', isDark);
}

const parameter = async key => (await ask('jsGetDialogParam', {key})).value;
const known = value => value === 'not_exist' ? '' : value;

// Takes over the name and the type from the dialog's own fields.
async function takeChoice() {
    setType(parseInt(await parameter('FilterIndex')) - 1 || 0);
    const name = known(await parameter('saveFileName'));
    const isTyped = await parameter('IsNameTyped') === 'true';
    if (name)
        setName(name, isTyped);
}
window.onNewChoice = () => takeChoice().then(showFiles);
// Other programs may have saved files there.
window.onPlaceChosen = () => part('signedIn').hidden || show(folder);

async function start() {
    setDark(await parameter('IsDark') === 'true');
    document.documentElement.style.zoom = await parameter('TextScale');
    for (const element of document.querySelectorAll('[data-text]'))
        element.textContent = text[element.dataset.text];
    part('files').setAttribute('aria-label', text.files);
    isOpening = await parameter('IsOpenDialog') === 'true';
    isOfFolders = await parameter('IsOpenDirDialog') === 'true';
    isOneOnly = isOpening && await parameter('AllowMultiSel') === 'true';
    isWithGroup = await parameter('IsReturnCloudMetaData') === 'true';
    part('confirm').textContent = isOpening ? text.open : text.save;
    const filters = known(await parameter('Filters')).split('|');
    for (let at = 0; at + 1 < filters.length; at += 2)
        addType(filters[at], filters[at + 1]);
    const hide = (id, isHidden) => part(id).hidden = document.querySelector(`label[for=${id}]`).hidden =
        isHidden;
    hide('type', isOfFolders || !types.length);
    hide('name', isOfFolders);
    part('share').hidden = isOfFolders;
    await takeChoice();

    part('signIn').onclick = () => ask('jsLogin');
    part('name').oninput = () => {
        isFolderChosenLast = false;
        isNameTyped = true;
        say('');
    };
    part('cancel').onclick = () => ask('jsClose');
    part('type').onclick = () => openTypes(!isTypeListOpen());
    part('type').onkeydown = onTypeKey;
    part('type').onblur = () => openTypes(false);
    // The field keeps the focus.
    part('types').onmousedown = event => event.preventDefault();
    part('choice').onsubmit = event => {
        event.preventDefault();
        confirm();
    };
    part('files').onkeydown = event => {
        const rows = Math.floor(part('files').clientHeight / 28); // the height of a row
        const steps =
            {ArrowDown: 1, ArrowUp: -1, PageDown: rows, PageUp: -rows, Home: -Infinity, End: Infinity};
        const step = steps[event.key];
        const isLetter = event.key.length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey;
        if (step)
            choose(chosen < 0 && Math.abs(step) === 1 ? 0 : Math.max(0, chosen + step));
        else if (isLetter)
            find(event.key);
        else if (event.key === 'Enter' && chosen >= 0)
            enter(shown()[chosen]);
        else if (event.key === 'Backspace' && folder)
            show(folder.split('/').slice(0, -1).join('/'));
        else
            return;
        event.preventDefault();
    };
    part('share').onclick = () =>
        ask('jsSharedoc', {fileId: shown()[chosen].id, fileName: shown()[chosen].path});
    document.onkeydown = event => {
        if (event.key === 'Escape')
            ask('jsClose');
    };
    await ask('jsSetCallbackFunction', {LoginStatusChange: 'follow'});
    follow(await ask('jsGetLoginInfo'));
}
addEventListener('load', start);
