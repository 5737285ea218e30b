import { expect, test } from 'vitest';
import { appImgUrlFor } from '../net/appImageAddress.ts';
import { sanitiseCss } from './sanitiseCss.ts';
import { escapeHtml, sanitiseHtml } from './sanitiseHtml.ts';

const LOGO = 'https://shop.example/logo.png';
const served = appImgUrlFor(LOGO);

test.each([
  ['a script goes with its content', 'a<script type=x>alert(1)</SCRIPT >b', 'ab'],
  ['handlers go, data stays', '<p onclick="x()" online one class=a data-x=1>t</p>', '<p class="a" data-x="1">t</p>'],
  ['a link keeps its text', '<a href="https://x.example">Menu</a>', 'Menu'],
  [
    'text prints as typed',
    'Fresh onion=2kg url(x) expression(1) a > b < c &amp; &lt;',
    'Fresh onion=2kg url(x) expression(1) a &gt; b &lt; c &amp; &lt;',
  ],
  ['halves around a comment do not join', '<scr<!---->ipt>alert(1)</scr<!---->ipt>', '<scr>ipt&gt;alert(1)</scr>ipt&gt;'],
  ['an open comment, declaration or section takes the rest', 'a<!-- b', 'a'],
  ['declarations go alone', '<!DOCTYPE html><?xml x?><![CDATA[<b>]]>a', 'a'],
  ['a dropped element without an end takes the rest', 'a<iframe src=x>b', 'a'],
  ['nesting is not counted', 'a<template><template>b</template>c</template>d', 'acd'],
  ['an end tag or an empty one goes alone', 'a</script>b<object/>c', 'abc'],
  ['only real names are tags', '<a:b:c>x</a:b:c><svg:g>y</svg:g>< b>', 'x<svg:g>y</svg:g>&lt; b&gt;'],
  [
    'quotes of every kind come out the same',
    `<td title='a "b"' width=10 nowrap/><br/>`,
    '<td title="a &quot;b&quot;" width="10" nowrap/><br/>',
  ],
  ['a ">" in quotes ends no tag', '<b title="1>2">x', '<b title="1&gt;2">x'],
  ['a script scheme in disguise', '<b title="&#106;ava&Tab;script:x" alt=" d a t a:text/html," id=1>', '<b id="1">'],
  ['a source only on a picture', '<video src="data:image/png;base64,AA" poster=x></video>', '<video></video>'],
  ['an inline picture', '<img alt=x src=" data:image/png;base64,AA==">', '<img alt="x" src="data:image/png;base64,AA==">'],
  ['the logo comes from this computer', `<img src="${LOGO}#top" alt="">`, `<img src="${served}" alt="">`],
  ['no other address', '<img src=ftp://x.example/a><img src=/a.png><img src=https://me:pw@x.example/a>', '<img><img><img>'],
  [
    'drawings lose what moves or leads away',
    '<svg viewBox="0 0 1 1"><use href="#a"/><set to=1></set><a xlink:href=x><path d="M0 0"/></a></svg>',
    '<svg viewBox="0 0 1 1"><path d="M0 0"/></svg>',
  ],
  [
    'a whole document',
    '<!DOCTYPE html><html><head><title>Receipt</title><style>.a{color:red}</style></head><body class=x><p>1</p></body></html>',
    '<style>.a{color:red}</style><p>1</p>',
  ],
  [
    'an end tag that style text would form',
    '<style>a</sty</stylele><img src=x onerror=run()>{}</style>b',
    '<style>a\\3C /style>\\3C img src=x onerror=run()>{}</style>b',
  ],
  [
    'an entity in style text, which drawings would decode',
    '<svg><style>*{fill:&#117;rl(x)}</style></svg>',
    '<svg><style>*{fill:\\26 #117;rl(x)}</style></svg>',
  ],
  [
    'an empty style tag, which browsers leave open',
    '<style/>*{background:url(https://x.example)}',
    '*{background:url(https://x.example)}',
  ],
])('receipt markup is cleaned: %s', (_what, markup, clean) => {
  expect(sanitiseHtml(markup)).toBe(clean);
});

test('any value can be cleaned, and a caller can decide where pictures come from', () => {
  expect([sanitiseHtml(null), sanitiseHtml(undefined), sanitiseHtml(12)]).toEqual(['', '', '12']);
  expect(sanitiseHtml('<img src=a><img src=b>', { mapImage: (address) => (address === 'a' ? 'data:,' : null) })).toBe(
    '<img src="data:,"><img>',
  );
  expect(escapeHtml(`<a href='x'>&"\``)).toBe('&lt;a href=&#39;x&#39;&gt;&amp;&quot;&#96;');
});

const INLINE = 'url("data:image/svg+xml,<svg transform=\'rotate(4)\'>")';
test.each([
  [
    '@import "https://x.example/a.css";b{background:URL( https://x.example/a )}c{d:url(data:image/png;base64,AA)}',
    'b{background:none}c{d:url(data:image/png;base64,AA)}',
  ],
  [`a{background:${INLINE}}`, `a{background:${INLINE}}`],
  ['a{background:\\75 rl(x)}', 'a{background:none}'],
  ['a{background:u\\rl(x)}', 'a{background:none}'],
  ['a{background:u\\\\rl(x)}', 'a{background:none}'],
  ['a{background:\\5c 75 rl(x)}', 'a{background:75 rl(x)}'],
  ['a{background:\\/**/75 rl(x)}', 'a{background:75 rl(x)}'],
  ['a{background:ur/**/l(x)}', 'a{background:none}'],
  ['@im@import a;port "x";', 'x- "x";'],
  ['a{background:url(x', 'a{background:none'],
  ['a{b:url("data:image/png" x(1)) c:url("https://x.example")}', 'a{b:none) c:none}'],
  ['a{b:url("data:image/png\n);c:url(https://x.example);d:x(")}', 'a{b:none;c:none;d:x(")}'],
  [
    'a{width:expression (1);behavior : x;-moz-binding:x;b:image-set("x" 1x);c:JavaScript :1}',
    'a{width:x-1);x- x;x-:x;b:x-"x" 1x);c:blocked:1}',
  ],
  ['a::before{content:"\\201C\\0\\110000"}', 'a::before{content:"“"}'],
])('the style text %j is cleaned', (css, clean) => {
  expect(sanitiseCss(css)).toBe(clean);
});

test('hostile text does not make the cleaning slow', () => {
  const started = performance.now();
  for (const part of ['<', '<b a="', '<style>', 'url(\'x)url("x)', '/*', '\\', 'url( ', '&#x']) {
    const text = part.repeat(200_000 / part.length);
    sanitiseHtml(text);
    sanitiseCss(`url(${text}`);
  }
  expect(performance.now() - started).toBeLessThan(5000); // a search that starts over at each place takes minutes
});
