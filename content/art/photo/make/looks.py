"""The photo looks of Kelvo: colour tables, thumbnails, overlays, frames, noise, logo marks.
  blender -b --python looks.py              everything
  blender -b --python looks.py -- sheet     only some of: tables overlays frames noise logos sheet
Blender only opens and saves pictures and sets the type; the rest is numpy."""
import sys, os, json, math, re

HERE = os.path.dirname(os.path.abspath(__file__))
OUT = os.path.join(HERE, "..")
sys.path.insert(0, os.path.join(HERE, "..", "..", "worlds", "make"))
import numpy as np
from paint import S, rgb, png, jpg, noise, words, load, rbox

W = np.array([0.2126, 0.7152, 0.0722])


def lum(c):
    return (c * W).sum(-1, keepdims=True)


def curve(x, *pts):
    """Smooth curve through points (x, y), without overshoot."""
    P = np.array(pts, float)
    h = np.diff(P[:, 0])
    d = np.diff(P[:, 1]) / h
    m = np.concatenate(
        [[d[0]], np.where(d[:-1] * d[1:] > 0, 2 * d[:-1] * d[1:] / np.where(d[:-1] + d[1:] == 0, 1, d[:-1] + d[1:]), 0), [d[-1]]]
    )
    i = np.clip(np.searchsorted(P[:, 0], x, "right") - 1, 0, len(h) - 1)
    t = (np.clip(x, 0, 1) - P[i, 0]) / h[i]
    return (
        P[i, 1] * (1 + 2 * t) * (1 - t) ** 2
        + h[i] * m[i] * t * (1 - t) ** 2
        + P[i + 1, 1] * t * t * (3 - 2 * t)
        + h[i] * m[i + 1] * t * t * (t - 1)
    )


def sat(c, k):
    l = lum(c)
    return l + (c - l) * k


def hue(c):
    a = c[..., 0] - 0.5 * (c[..., 1] + c[..., 2])
    b = 0.866 * (c[..., 1] - c[..., 2])
    return np.degrees(np.arctan2(b, a)) % 360, np.hypot(a, b)


def near(c, h, w):
    q, s = hue(c)
    d = np.abs((q - h + 180) % 360 - 180)
    return (np.exp(-((d / w) ** 2)) * S(0.02, 0.12, s))[..., None]


def skin(c):
    return near(c, 24, 22) * S(0.35, 0.6, lum(c))


def vibrance(c, k):
    _, s = hue(c)
    return sat(c, 1 + k * (1 - np.clip(s[..., None] * 1.2, 0, 1)) * (1 - 0.6 * skin(c)))


def tint(c, dark, light, k, mid=0.5):
    l = lum(c)
    t = S(mid - 0.45, mid + 0.45, l)
    q = rgb(dark) * (1 - t) + rgb(light) * t
    q = q - lum(q)
    return c + q * k * (1 - np.abs(2 * l - 1) ** 4 * 0.6)


# ----- the looks: colour in, colour out -----
def natural(c):
    c = curve(c, (0, 0), (0.25, 0.245), (0.6, 0.625), (0.9, 0.915), (1, 1))
    return mix3(c, c * np.array([1.012, 1.0, 0.985]), skin(c))


def soft_film(c):
    c = curve(c, (0, 0.05), (0.2, 0.215), (0.55, 0.61), (0.85, 0.885), (1, 0.972))
    g = near(c, 110, 45)
    c = mix3(c, sat(c, 0.72) + np.array([0.02, 0, -0.01]), g)
    c = sat(c, 0.92)
    return tint(c, "#4f7f8a", "#f3dcae", 0.22)


def golden(c):
    c = curve(c, (0, 0.015), (0.3, 0.30), (0.6, 0.64), (1, 0.995))
    b = near(c, 225, 50)
    c = mix3(c, sat(c, 0.80), b)
    c = c * np.array([1.045, 0.972, 0.88]) + np.array([0.014, 0.004, 0])
    c = tint(vibrance(c, 0.16), "#7a4468", "#ffb45c", 0.26)
    return mix3(c, c * np.array([1.0, 0.985, 1.04]), skin(c) * 0.8)


def cool_morning(c):
    c = curve(c, (0, 0.03), (0.25, 0.28), (0.6, 0.65), (1, 0.985))
    c = sat(c, 0.86) * np.array([0.955, 1.0, 1.045])
    c = tint(c, "#4a6fb0", "#d3eef8", 0.24)
    return mix3(c, c * np.array([1.045, 1.0, 0.965]), skin(c) * 0.7)


def noir(c):
    l = (c * np.array([0.52, 0.40, 0.08])).sum(-1, keepdims=True)
    l = curve(l, (0, 0.0), (0.18, 0.10), (0.45, 0.44), (0.72, 0.80), (1, 0.985))
    return np.repeat(l, 3, -1) * np.array([1.0, 0.992, 0.975]) + np.array([0.008, 0.008, 0.014])


def pastel(c):
    c = curve(c, (0, 0.14), (0.3, 0.43), (0.6, 0.715), (1, 0.985))
    c = sat(c, 0.86)
    return tint(c, "#9a90d8", "#ffd9e2", 0.20)


def vivid(c):
    c = curve(c, (0, 0), (0.22, 0.185), (0.55, 0.575), (0.85, 0.90), (1, 1))
    c = vibrance(c, 0.62)
    b = near(c, 215, 45)
    return mix3(c, c * np.array([0.93, 0.985, 1.03]), b)


def dusk(c):
    c = curve(c, (0, 0.02), (0.3, 0.235), (0.6, 0.535), (0.85, 0.84), (1, 0.97))
    q = skin(c)
    c = c * np.array([0.975, 0.925, 1.02])
    c = tint(vibrance(c, 0.10), "#2f3fa6", "#ffa070", 0.40, 0.56)
    return mix3(c, c * np.array([1.02, 1.03, 0.97]), q * 0.8)


def old_film(c):
    l = lum(c)
    c = l + (c - l) * 0.42
    c = curve(c, (0, 0.08), (0.25, 0.27), (0.6, 0.675), (1, 0.955))
    return tint(c * np.array([1.035, 0.975, 0.885]), "#6a4038", "#f6cf9c", 0.30)


def comic(c):
    l = lum(c)
    n = 5
    q = l * n
    f = np.floor(q)
    s = (f + S(0.30, 0.70, q - f) * 1.0) / n
    k = (0.30 * l + 0.70 * s) / np.maximum(l, 0.02)
    c = c * np.clip(k, 0, 1.35)
    return vibrance(curve(c, (0, 0.0), (0.3, 0.29), (0.65, 0.71), (1, 1)), 0.55)


def dream(c):
    c = curve(c, (0, 0.085), (0.3, 0.37), (0.6, 0.68), (1, 0.99))
    c = sat(c, 0.95)
    return tint(c * np.array([1.015, 0.985, 1.02]), "#7f6fe0", "#ffc4dc", 0.30)


def faded(c):
    c = curve(c, (0, 0.15), (0.25, 0.335), (0.6, 0.655), (1, 0.945))
    c = sat(c, 0.66)
    return tint(c, "#5a6c80", "#f6dcc0", 0.22)


def mix3(a, b, t):
    return a * (1 - t) + b * t


# name, English, Japanese, function, strengths (glow vignette grain warmth saturation contrast), more
LOOKS = [
    ("Natural", "Natural", "ナチュラル", natural, (0.08, 0.00, 0.00, 0.00, 0.02, 0.02), {}),
    ("SoftFilm", "Soft film", "やわらかフィルム", soft_film, (0.22, 0.10, 0.16, 0.04, 0.00, -0.04), {}),
    (
        "Golden",
        "Golden",
        "ゴールデン",
        golden,
        (0.34, 0.16, 0.04, 0.10, 0.04, 0.00),
        dict(overlay=dict(picture="light-leak", mode="screen", strength=0.22)),
    ),
    ("CoolMorning", "Cool morning", "朝のひかり", cool_morning, (0.18, 0.00, 0.04, -0.08, 0.00, 0.00), {}),
    ("Noir", "Noir", "ノワール", noir, (0.12, 0.42, 0.34, 0.00, 0.00, 0.06), {}),
    ("Pastel", "Pastel", "パステル", pastel, (0.26, 0.00, 0.03, 0.00, 0.04, -0.04), {}),
    ("Vivid", "Vivid", "ビビッド", vivid, (0.06, 0.06, 0.00, 0.00, 0.06, 0.04), {}),
    (
        "Dusk",
        "Dusk",
        "たそがれ",
        dusk,
        (0.30, 0.26, 0.06, 0.00, 0.04, 0.00),
        dict(overlay=dict(picture="bokeh", mode="screen", strength=0.28)),
    ),
    (
        "OldFilm",
        "Old film",
        "古いフィルム",
        old_film,
        (0.16, 0.40, 0.52, 0.04, 0.00, 0.00),
        dict(overlay=dict(picture="dust", mode="screen", strength=0.75)),
    ),
    (
        "Comic",
        "Comic",
        "コミック",
        comic,
        (0.00, 0.00, 0.00, 0.00, 0.06, 0.06),
        dict(stylise="ComicLike", overlay=dict(picture="paper", mode="multiply", strength=0.35)),
    ),
    (
        "Dream",
        "Dream",
        "ゆめ",
        dream,
        (0.78, 0.00, 0.03, 0.03, 0.00, -0.06),
        dict(overlay=dict(picture="bokeh", mode="screen", strength=0.16)),
    ),
    (
        "Faded",
        "Faded",
        "色あせ",
        faded,
        (0.08, 0.12, 0.24, 0.03, 0.00, 0.00),
        dict(overlay=dict(picture="paper", mode="multiply", strength=0.45)),
    ),
]
NUM = ("glow", "vignette", "grain", "warmth", "saturation", "contrast")
f = lambda *p: os.path.join(OUT, *p)


def strip(fn=None):
    """32 x 32 x 32: red runs across a square, green down, blue from square to square."""
    i = np.arange(32) / 31.0
    b, g, r = i[:, None, None], i[None, :, None], i[None, None, :]
    c = np.stack(np.broadcast_arrays(r, g, b), 3).copy()  # [b, g, r]
    c = np.clip(fn(c), 0, 1) if fn else c
    return c.transpose(1, 0, 2, 3).reshape(32, 1024, 3)


def use(t, c):
    """Look colours up as a graphics card would: straight lines between the entries."""
    T = t.reshape(32, 32, 32, 3).transpose(1, 0, 2, 3)
    p = np.clip(c, 0, 1) * 31
    i = np.minimum(p.astype(int), 30)
    q = p - i
    out = 0
    for a in (0, 1):
        for b in (0, 1):
            for d in (0, 1):
                out = (
                    out
                    + T[i[..., 2] + a, i[..., 1] + b, i[..., 0] + d]
                    * (
                        (q[..., 2] if a else 1 - q[..., 2])
                        * (q[..., 1] if b else 1 - q[..., 1])
                        * (q[..., 0] if d else 1 - q[..., 0])
                    )[..., None]
                )
    return out


def blur(c, r):
    h, w = c.shape[:2]
    k = np.exp(-2 * (np.pi * r) ** 2 * (np.fft.fftfreq(h + 2 * r)[:, None] ** 2 + np.fft.rfftfreq(w + 2 * r)[None] ** 2))
    p = np.pad(c, ((r, r), (r, r), (0, 0)), "edge")
    return np.stack([np.fft.irfft2(np.fft.rfft2(p[..., i]) * k, (h + 2 * r, w + 2 * r))[r:-r, r:-r] for i in range(3)], 2)


def cover(o, h, w):
    """The middle of a picture, scaled to fill h x w."""
    H, W_ = o.shape[:2]
    s = max(h / H, w / W_)
    y = np.clip((np.arange(h) - h / 2 + 0.5) / s + H / 2 - 0.5, 0, H - 1.001)
    x = np.clip((np.arange(w) - w / 2 + 0.5) / s + W_ / 2 - 0.5, 0, W_ - 1.001)
    i, j = y.astype(int), x.astype(int)
    a, b = (y - i)[:, None, None], (x - j)[None, :, None]
    t = o[i] * (1 - a) + o[i + 1] * a
    return t[:, j] * (1 - b) + t[:, j + 1] * b


_ov = {}


def apply(c, look, table, scale=1.0):
    """The whole look on a picture, in the order of the program."""
    g, v, n, wm, sa, co = look[4]
    more = look[5]
    h, w = c.shape[:2]
    c = c.copy()
    if g:
        b = blur(c, max(2, int(h * 0.022)))
        hot = b * S(0.45, 0.95, lum(b))
        c = 1 - (1 - c) * (1 - hot * g * 0.42)
        c = c * (1 - g * 0.16) + np.maximum(c, b) * g * 0.16
    c = (c - 0.5) * (1 + co) + 0.5
    c = sat(c, 1 + sa)
    c = c * np.array([1 + 0.12 * wm, 1 + 0.015 * wm, 1 - 0.14 * wm])
    c = use(table, c)
    if more.get("stylise"):
        c = lines(c)
    o = more.get("overlay")
    if o:
        if o["picture"] not in _ov:
            _ov[o["picture"]] = load(f("overlays", o["picture"] + ".jpg"))[..., :3]
        q = cover(_ov[o["picture"]], h, w)
        k = o["strength"]
        c = 1 - (1 - c) * (1 - q * k) if o["mode"] == "screen" else c * (1 - k + q * k)
    y, x = np.mgrid[0:h, 0:w]
    d = np.hypot((x - w / 2) / (w / 2), (y - h / 2) / (h / 2)) / math.sqrt(2)
    c = c * (1 - v * S(0.38, 1.0, d))[..., None]
    if n:
        r = np.random.default_rng(1).normal(size=(h, w))
        r = (r + np.roll(r, 1, 0) + np.roll(r, 1, 1)) / 1.7
        c = c + (r * n * 0.045)[..., None] * (1 - 0.55 * np.abs(2 * lum(c) - 1))
    return np.clip(c, 0, 1)


def lines(c):
    l = lum(c)
    l = np.repeat(l, 3, -1)
    d = (blur(l, 1) - blur(l, 2))[..., 0]
    return mix3(c, c * 0.25 + np.array([0.05, 0.02, 0.08]), (S(-0.012, -0.042, d) * 0.85)[..., None])


# ----- pictures to lay over -----
def overlays():
    n = 1024
    y, x = np.mgrid[0:n, 0:n] / n
    g = np.random.default_rng(4)
    k = noise(n, n, 3, 2, hi=2.5)
    a = S(0.62, 0.0, x + 0.10 * k * 0.6 + 0.10 * np.sin(y * 5 + 1))
    b = S(0.34, 0.0, np.hypot((x - 1.02) * 1.0, (y - 0.12) * 0.7) + 0.03 * k)
    c = (
        rgb("#ff7a2e") * (a**2.2)[..., None] * 0.95
        + rgb("#ffd98a") * (a**6)[..., None] * 0.9
        + rgb("#ff4f6e") * (b**2)[..., None] * 0.55
    )
    jpg(f("overlays", "light-leak.jpg"), np.clip(c, 0, 1))
    fib = noise(n, n, 5, 40, 60, 0.9)
    soft = noise(n, n, 6, 3, hi=4)
    c = np.ones((n, n, 3)) * rgb("#f7f2e8") * (1 + 0.020 * fib + 0.016 * soft + 0.012 * noise(n, n, 7, 90, 18, 0.8))[..., None]
    e = np.minimum(np.minimum(x, 1 - x), np.minimum(y, 1 - y))
    c *= (1 - 0.10 * S(0.10, 0, e + 0.012 * soft))[..., None]
    for i in range(3):
        p = g.uniform(0.15, 0.85)
        q = np.abs((x - p) * math.cos(i) + (y - p) * math.sin(i) + 0.004 * soft)
        c *= (1 - 0.05 * S(0.0022, 0, q))[..., None]
        c += (0.03 * S(0.0022, 0, np.abs(q - 0.003)))[..., None]
    jpg(f("overlays", "paper.jpg"), np.clip(c, 0, 1))
    c = np.zeros((n, n))
    for i in range(420):
        px, py, r = g.integers(0, n), g.integers(0, n), g.gamma(1.2, 1.0) + 0.5
        m = int(r * 3 + 3)
        Y, X = np.mgrid[-m : m + 1, -m : m + 1]
        s = S(r + 0.8, r - 0.8, np.hypot(X * g.uniform(0.6, 1.5), Y)) * g.uniform(0.2, 0.9)
        yy, xx = (py + Y) % n, (px + X) % n
        c[yy, xx] = np.maximum(c[yy, xx], s)
    for i in range(26):  # hairs
        t = np.linspace(0, 1, 260)
        a = g.uniform(0, 6.28)
        L = g.uniform(20, 95)
        bend = g.normal() * 2.6
        ang = a + bend * t
        X = g.uniform(0, n) + np.cumsum(np.cos(ang)) * L / 260
        Y = g.uniform(0, n) + np.cumsum(np.sin(ang)) * L / 260
        v = g.uniform(0.3, 0.75)
        for dx in (0, 1):
            c[Y.astype(int) % n, (X.astype(int) + dx) % n] = np.maximum(c[Y.astype(int) % n, (X.astype(int) + dx) % n], v)
    for i in range(9):
        px = g.uniform(0, 1)
        w = px + 0.0016 * np.sin(y * 9 + i) + 0.0006 * k
        c = np.maximum(c, S(0.0011, 0, np.abs(x - w)) * g.uniform(0.12, 0.42) * (S(-0.4, 0.7, noise(n, n, 40 + i, 1, 6, hi=3))))
    c = np.clip(c + 0.035 * S(0.6, 2.2, noise(n, n, 8, 6, hi=6)), 0, 1)
    jpg(f("overlays", "dust.jpg"), c[..., None] * np.array([1, 0.97, 0.90]))
    c = np.zeros((n, n, 3))
    cols = [rgb(h) for h in ("#ffd08a", "#ff9f7a", "#ffb3c8", "#b9c8ff", "#fff0c4")]
    for i in range(64):
        px, py = g.uniform(), g.uniform() ** 0.7
        edge = max(abs(px - 0.5), abs(py - 0.5)) * 2
        if edge < 0.48 and g.uniform() < 0.85:
            continue
        r = g.uniform(0.018, 0.075) * (0.6 + 0.6 * edge)
        a = g.uniform(0, 1)
        X, Y = x - px, y - py
        th = np.arctan2(Y, X) + a
        hexa = np.hypot(X, Y) * np.cos((th % (np.pi / 3)) - np.pi / 6) / math.cos(math.pi / 6) * 0.35 + np.hypot(X, Y) * 0.65
        s = S(r, r * 0.90, hexa) * (0.55 + 0.45 * S(r * 0.55, r, hexa))
        c = 1 - (1 - c) * (1 - cols[g.integers(5)] * (s * g.uniform(0.10, 0.42))[..., None])
    jpg(f("overlays", "bokeh.jpg"), np.clip(c, 0, 1))


def frames():
    n = 1024
    y, x = np.mgrid[0:n, 0:n] + 0.5
    paper = 1 + 0.006 * noise(n, n, 2, 60, beta=0.5)[..., None]

    def save(name, col, a):
        png(f("frames", name + ".png"), np.concatenate([np.clip(col, 0, 1), np.clip(a, 0, 1)[..., None]], 2))

    d = rbox(x - n / 2, y - n / 2, n - 96, n - 96, 3)
    col = np.ones((n, n, 3)) * rgb("#fdfcfa") * paper
    save("white", col * (1 - 0.10 * S(5, 0, d)[..., None] * (d > 0)[..., None]), S(-0.7, 0.7, d))
    bar = 104
    d = rbox(x - n / 2, y - n / 2, n - 24, n - 2 * bar, 14)
    col = np.ones((n, n, 3)) * rgb("#1c1a1e")
    pitch = n / 12
    for yy in (bar * 0.46, n - bar * 0.46):
        h = rbox((x % pitch) - pitch / 2, y - yy, 44, 34, 8)
        col = mix3(col, rgb("#f5efe2") * np.ones(3), S(0.8, -0.8, h)[..., None])
        col = mix3(col, rgb("#4a3a34") * np.ones(3), (S(2.6, 0.8, np.abs(h - 1.5)))[..., None] * 0.7)
    for i, t in enumerate(("KELVO  400", "12", "KELVO  400", "12A")):
        m = words(t, 0.62, 240, 26)
        x0, y0 = int(10 + i * 256), 75 if i % 2 == 0 else n - 101
        col[y0 : y0 + 26, x0 : x0 + 240] = mix3(col[y0 : y0 + 26, x0 : x0 + 240], rgb("#f0a04a") * np.ones(3), m[..., None])
    save("film", col, S(-0.8, 0.8, d))
    d = rbox(x - n / 2, y - (64 + (n - 64 - 216) / 2), n - 128, n - 64 - 216, 4)
    col = np.ones((n, n, 3)) * rgb("#fbf9f4") * paper
    col = col * (1 - 0.16 * (S(7, 0, d) * (d > 0))[..., None])
    save("instant", col, S(-0.7, 0.7, d))
    json.dump(
        dict(
            note="Measures in pixels of the 1024 x 1024 picture. inside: the window for the photograph, x y w h. borders: left, top, right, bottom parts that keep their size when the frame is stretched (what lies between is stretched or, with repeat, repeated).",
            frames=[
                dict(
                    id="white",
                    name=dict(en="White border", ja="白フチ"),
                    file="white.png",
                    inside=[48, 48, 928, 928],
                    borders=[56, 56, 56, 56],
                ),
                dict(
                    id="film",
                    name=dict(en="Film strip", ja="フィルム"),
                    file="film.png",
                    inside=[12, 104, 1000, 816],
                    borders=[0, 120, 0, 120],
                    repeat="x",
                ),
                dict(
                    id="instant",
                    name=dict(en="Instant picture", ja="インスタント写真"),
                    file="instant.png",
                    inside=[64, 64, 896, 744],
                    borders=[72, 72, 72, 224],
                    date=dict(box=[660, 870, 300, 72], align="right", colour="#e8743c", form="'yy m d", letters=0.62),
                ),
            ],
        ),
        open(f("frames", "frames.json"), "w"),
        ensure_ascii=False,
        indent=1,
    )


def grain():
    n = 256
    g = np.random.default_rng(9)
    c = []
    for i in range(3):
        a = g.uniform(size=(n, n))
        for _ in range(6):
            q = np.fft.fft2(a)
            r = np.hypot(np.fft.fftfreq(n)[:, None], np.fft.fftfreq(n)[None])
            a = np.fft.ifft2(q * S(0.0, 0.32, r)).real
            k = np.empty(n * n)
            k[a.ravel().argsort()] = np.arange(n * n)
            a = (k / (n * n - 1)).reshape(n, n)
        c.append(a)
    png(f("noise.png"), np.stack(c, 2))


# ----- logo marks from the icon drawings -----
def svg(path, size, box):
    """Filled paths of an icon as a mask. box: x y w h of the drawing that is shown."""
    d = " ".join(re.findall(r' d="([^"]+)"', open(path).read()))
    t = re.findall(r"[MLHVQCZz]|-?\d*\.?\d+(?:e-?\d+)?", d)
    i = 0
    P, cur, start, cmd, out = [], None, None, None, []
    num = lambda k: [float(t[i + j]) for j in range(k)]
    while i < len(t):
        if t[i].isalpha():
            cmd = t[i]
            i += 1
        if cmd in "Zz":
            if P:
                out.append(P)
                P = []
            cur = start
            continue
        if cmd == "M":
            q = num(2)
            i += 2
            P and out.append(P)
            P = [q]
            cur = start = q
            cmd = "L"
        elif cmd == "L":
            cur = num(2)
            i += 2
            P.append(cur)
        elif cmd == "H":
            cur = [num(1)[0], cur[1]]
            i += 1
            P.append(cur)
        elif cmd == "V":
            cur = [cur[0], num(1)[0]]
            i += 1
            P.append(cur)
        elif cmd == "Q":
            q = num(4)
            i += 4
            P += [
                [(1 - s) ** 2 * cur[k] + 2 * s * (1 - s) * q[k] + s * s * q[2 + k] for k in (0, 1)] for s in (0.25, 0.5, 0.75, 1)
            ]
            cur = q[2:]
        elif cmd == "C":
            q = num(6)
            i += 6
            P += [
                [
                    (1 - s) ** 3 * cur[k] + 3 * s * (1 - s) ** 2 * q[k] + 3 * s * s * (1 - s) * q[2 + k] + s**3 * q[4 + k]
                    for k in (0, 1)
                ]
                for s in np.linspace(0.125, 1, 8)
            ]
            cur = q[4:]
    if P:
        out.append(P)
    w, h = size
    k = 4
    A = np.zeros((h * k, w * k + 1), int)
    for P in out:
        P = (np.array(P) - box[:2]) / box[2:] * (w * k, h * k)
        for a, b in zip(P, np.roll(P, -1, 0)):
            if a[1] == b[1]:
                continue
            s = 1 if b[1] > a[1] else -1
            lo, hi = (a, b) if s > 0 else (b, a)
            y = np.arange(max(0, math.ceil(lo[1] - 0.5)), min(h * k, math.ceil(hi[1] - 0.5)))
            x = lo[0] + (y + 0.5 - lo[1]) * (hi[0] - lo[0]) / (hi[1] - lo[1])
            np.add.at(A, (y, np.clip(np.ceil(x - 0.5).astype(int), 0, w * k)), s)
    return (np.cumsum(A, 1)[:, :-1] != 0).reshape(h, k, w, k).mean((1, 3))


def logos():
    I = os.path.join(OUT, "..", "interface", "icons")

    def save(name, m):
        h, w = m.shape
        s = blur(np.repeat(m[..., None], 3, 2), max(3, h // 26))[..., 0]
        s = np.roll(s, max(1, h // 64), 0) * 0.42
        a = m + (1 - m) * s
        c = np.where(a > 1e-4, m / np.maximum(a, 1e-4), 1)[..., None] * (1 - rgb("#0b2540")) + rgb("#0b2540")
        png(f("logos", name + ".png"), np.concatenate([c, a[..., None]], 2))

    save("mark", svg(os.path.join(I, "E000-Logo.svg"), (256, 256), (-1.5, -1.5, 27, 27)))
    save("outline", svg(os.path.join(I, "E02B-LogoWireframe.svg"), (256, 256), (-1.5, -1.5, 27, 27)))
    m = np.zeros((192, 832))
    a = svg(os.path.join(I, "E000-Logo.svg"), (192, 192), (-2, -1.5, 27, 27))
    m[:, :192] = a
    b = svg(os.path.join(I, "E02A-MobileLogo.svg"), (584, 117), (0, 0, 24, 4.8))
    m[38:155, 204:788] = b
    save("wide", m)


def sheet():
    import glob

    src = {os.path.splitext(os.path.basename(p))[0]: load(p)[..., :3] for p in sorted(glob.glob(f("make", "photos", "*.jpg")))}
    T = {l[0]: load(f("tables", l[0] + ".png"))[..., :3] for l in LOOKS}

    def small(c, w, h):
        H, W_ = c.shape[:2]
        k = max(1, int(min(H / h, W_ / w)))
        c = c[: H // k * k, : W_ // k * k].reshape(H // k, k, W_ // k, k, 3).mean((1, 3)) if k > 1 else c
        return cover(c, h, w)

    hero = src["balcony"]
    w, h, g, cap = 600, 375, 14, 44
    page = np.ones(((h + cap) * 4 + g * 5, w * 3 + g * 4, 3)) * rgb("#f6f5f3")
    pic = small(hero, w, h)
    for i, l in enumerate(LOOKS):
        r, c = divmod(i, 3)
        y, x = g + r * (h + cap + g), g + c * (w + g)
        page[y : y + h, x : x + w] = apply(pic, l, T[l[0]])
        m = words("%s   %s" % (l[1], l[2]), 0.46, w, cap)
        page[y + h : y + h + cap, x : x + w] = mix3(
            page[y + h : y + h + cap, x : x + w], rgb("#1f1f1f") * np.ones(3), m[..., None]
        )
        H, W_ = hero.shape[:2]
        s = int(H * 0.62)
        cx, cy = int(W_ * 0.56), int(H * 0.42)
        t = small(hero[cy - s // 2 : cy + s // 2, cx - s // 2 : cx + s // 2], 256, 256)
        jpg(f("thumbnails", l[0] + ".jpg"), apply(t, l, T[l[0]]))
    jpg(f("pictures", "looks.jpg"), page)
    for n, im in src.items():
        if n == "balcony":
            continue
        w2, h2 = 400, 250
        page = np.ones((h2 * 3 + 4 * 8, w2 * 4 + 5 * 8, 3))
        p = small(im, w2, h2)
        for i, l in enumerate(LOOKS):
            r, c = divmod(i, 4)
            page[8 + r * (h2 + 8) : 8 + r * (h2 + 8) + h2, 8 + c * (w2 + 8) : 8 + c * (w2 + 8) + w2] = apply(p, l, T[l[0]])
        jpg(f("pictures", "looks-%s.jpg" % n), page)
    # overlays, frames and marks together
    p = cover(hero, 500, 800)
    page = np.ones((500 * 2 + 36, 800 * 2 + 36, 3)) * rgb("#f6f5f3")
    fr = [load(f("frames", n + ".png")) for n in ("white", "film", "instant")]
    J = json.load(open(f("frames", "frames.json")))["frames"]
    cells = []
    for a, j in zip(fr, J):
        h, w = (500, 800) if j["id"] != "instant" else (500, 480)
        b = j["borders"]
        k = 0.5 if j["id"] != "film" else 0.62

        def axis(n, lo, hi):
            q = np.arange(n) / k
            m = n / k
            return np.clip(
                np.where(
                    q < lo,
                    q,
                    np.where(
                        q > m - hi,
                        1024 - (m - q),
                        lo + (q - lo) * ((1024 - lo - hi) / max(m - lo - hi, 1)) if not j.get("repeat") else q % 1024,
                    ),
                ),
                0,
                1023,
            ).astype(int)

        ya, xa = axis(h, b[1], b[3]), (np.arange(w) / k % 1024).astype(int) if j.get("repeat") else axis(w, b[0], b[2])
        q = a[ya][:, xa]
        ph = cover(hero, h, w)
        c = ph * (1 - q[..., 3:]) + q[..., :3] * q[..., 3:]
        if "date" in j:
            m = words("'26 12 26", 0.62, 150, 36, align="RIGHT")
            y0, x0 = h - 77, w - 32 - 150
            c[y0 : y0 + 36, x0 : x0 + 150] = mix3(
                c[y0 : y0 + 36, x0 : x0 + 150], rgb(j["date"]["colour"]) * np.ones(3), m[..., None]
            )
        cells.append(c)
    page[12:512, 12:812] = cells[0]
    page[12:512, 824:1624] = cells[1]
    page[524:1024, 12:492] = cells[2]
    x0 = 504
    c = cover(hero, 500, 1120)
    for n, px in (("mark", 40), ("outline", 150), ("wide", 620)):
        l = load(f("logos", n + ".png"))
        k = 96 / l.shape[0]
        hh, ww = 96, int(l.shape[1] * k)
        s = l[(np.arange(hh) / k).astype(int)][:, (np.arange(ww) / k).astype(int)]
        c[380:476, px : px + ww] = c[380:476, px : px + ww] * (1 - s[..., 3:]) + s[..., :3] * s[..., 3:]
    page[524:1024, x0 : x0 + 1120] = c
    jpg(f("pictures", "frames-and-logos.jpg"), page)


def tables():
    png(f("tables", "Identity.png"), strip())
    for l in LOOKS:
        png(f("tables", l[0] + ".png"), strip(l[3]))
    json.dump(
        dict(
            note="Order: glow, contrast, saturation, warmth, table, stylise, overlay, vignette, grain. README.md has the formulas.",
            identity="tables/Identity.png",
            noise="noise.png",
            filters=[
                dict(
                    id=l[0],
                    name=dict(en=l[1], ja=l[2]),
                    table="tables/%s.png" % l[0],
                    thumbnail="thumbnails/%s.jpg" % l[0],
                    **dict(zip(NUM, l[4])),
                    **l[5]
                )
                for l in LOOKS
            ],
        ),
        open(f("filters.json"), "w"),
        ensure_ascii=False,
        indent=1,
    )


if __name__ == "__main__":
    a = sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else []
    for n, q in (
        ("tables", tables),
        ("overlays", overlays),
        ("frames", frames),
        ("noise", grain),
        ("logos", logos),
        ("sheet", sheet),
    ):
        if not a or n in a:
            q()
            print("made", n)
