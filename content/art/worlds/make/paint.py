"""Paints the textures of the worlds with numpy. Run through Blender, which also sets the type and saves JPEGs:
  blender -b --python paint.py -- [names]"""
import numpy as np, os, sys, zlib, struct, math

try:
    import bpy
except ImportError:
    bpy = None
HERE = os.path.dirname(os.path.abspath(__file__))
OUT = os.path.join(HERE, "textures")
os.makedirs(OUT, exist_ok=True)


def rgb(h):
    return np.array([int(h[i : i + 2], 16) / 255 for i in (1, 3, 5)])


def S(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def mix(a, b, t):
    t = t[..., None] if np.ndim(t) == 2 else t
    return a * (1 - t) + b * t


def png(path, a):
    a = np.clip(np.round(a * 255), 0, 255).astype(np.uint8)
    h, w, c = a.shape
    raw = np.concatenate(
        [
            np.full((h, 1), 1, np.uint8),
            (a.reshape(h, w, c).astype(np.int16) - np.concatenate([np.zeros((h, 1, c), np.int16), a[:, :-1]], 1))
            .astype(np.uint8)
            .reshape(h, -1),
        ],
        1,
    ).tobytes()
    ch = lambda t, d: struct.pack(">I", len(d)) + t + d + struct.pack(">I", zlib.crc32(t + d))
    open(path, "wb").write(
        b"\x89PNG\r\n\x1a\n"
        + ch(b"IHDR", struct.pack(">IIBBBBB", w, h, 8, {1: 0, 3: 2, 4: 6}[c], 0, 0, 0))
        + ch(b"IDAT", zlib.compress(raw, 9))
        + ch(b"IEND", b"")
    )


def jpg(path, a, q=88):
    h, w, _ = a.shape
    im = bpy.data.images.new("x", w, h)
    im.pixels.foreach_set(np.concatenate([np.clip(a[::-1], 0, 1), np.ones((h, w, 1))], 2).astype(np.float32).ravel())
    s = bpy.context.scene
    s.view_settings.view_transform = "Standard"
    r = s.render.image_settings
    r.file_format = "JPEG"
    r.color_mode = "RGB"
    r.quality = q
    im.update()
    im.save_render(path, scene=s)
    bpy.data.images.remove(im)


def load(path):
    im = bpy.data.images.load(path)
    w, h = im.size
    a = np.empty(w * h * 4, np.float32)
    im.pixels.foreach_get(a)
    bpy.data.images.remove(im)
    return a.reshape(h, w, 4)[::-1]


def noise(h, w, seed, fx=4, fy=None, beta=1.6, hi=None):
    """Tileable noise, mean 0, deviation 1; fx, fy: lowest waves a picture."""
    fy = fy or fx
    g = np.random.default_rng(seed)
    f = np.fft.fft2(g.normal(size=(h, w)))
    a = np.fft.fftfreq(h)[:, None] * h / fy
    b = np.fft.fftfreq(w)[None] * w / fx
    r = np.sqrt(a * a + b * b)
    k = np.where(r < 0.7, 0, 1 / np.maximum(r, 0.7) ** beta)
    if hi:
        k = k * np.exp(-((r / hi) ** 2))
    x = np.fft.ifft2(f * k).real
    return (x - x.mean()) / x.std()


def grid(h, w):
    y, x = np.mgrid[0:h, 0:w]
    return (x + 0.5) / w, (y + 0.5) / h


def rbox(x, y, w, h, r):
    qx, qy = np.abs(x) - w / 2 + r, np.abs(y) - h / 2 + r
    return np.hypot(np.maximum(qx, 0), np.maximum(qy, 0)) + np.minimum(np.maximum(qx, qy), 0) - r


def paving(n=1024, size=3.0):
    """Worn slabs in rows, 3 m."""
    g = np.random.default_rng(4)
    x, y = grid(n, n)
    wob = noise(n, n, 1, 9, hi=4) * 0.0022
    wy = noise(n, n, 2, 9, hi=4) * 0.0022
    X, Y = ((x + wob) % 1) * size, ((y + wy) % 1) * size
    hs = np.array([0.42, 0.54, 0.36, 0.5, 0.62, 0.56])
    hs = hs / hs.sum() * size
    out = np.zeros((n, n, 3))
    y0 = 0
    grout = rgb("#cbb8a6")
    out[:] = grout
    tones = [rgb(c) for c in ("#f6ecdf", "#f1e4d5", "#faf2e6", "#f0dfd0", "#f4e7d9", "#eadfd8")]
    for r, hh in enumerate(hs):
        ws = g.uniform(0.45, 0.95, 5)
        ws = ws / ws.sum() * size
        x0 = g.uniform(0, size)
        for ww in ws:
            cx, cy = x0 + ww / 2, y0 + hh / 2
            dx = (X - cx + size / 2) % size - size / 2
            d = rbox(dx, Y - cy, ww - 0.035, hh - 0.035, 0.05)
            a = S(0.006, -0.006, d)
            t = tones[g.integers(len(tones))] * g.uniform(0.96, 1.03)
            edge = S(-0.07, 0, d)
            lightside = S(0.02, -0.05, dx / ww * 0.03 + (Y - cy) / hh * 0.03)
            col = t * (1 - 0.10 * edge[..., None] * (1 - lightside[..., None])) + 0.05 * edge[..., None] * lightside[..., None]
            out = mix(out, col, a)
            x0 += ww
        y0 += hh
    k = noise(n, n, 7, 9, 5, 1.3)
    out *= (1 + 0.018 * k + 0.012 * noise(n, n, 8, 40, 40, 0.6))[..., None]
    return out


def plaster(n=512):
    k = noise(n, n, 3, 3, 5, 1.9)
    s = noise(n, n, 5, 5, 26, 1.1)
    q = S(0.9, 1.6, noise(n, n, 9, 5, hi=5))
    return np.clip(rgb("#fbf8f4") * (1 + 0.010 * k + 0.008 * s - 0.014 * q)[..., None], 0, 1)


def roof(n=512, cols=6, rows=7):
    """Round-ended tiles, upper rows over lower ones."""
    x, y = grid(n, n)
    out = np.zeros((n, n, 3))
    out[:] = rgb("#8a7f86")
    g = np.random.default_rng(2)
    tone = g.uniform(0.84, 1.0, (rows, cols))
    warm = g.uniform(-0.035, 0.035, (rows, cols))
    for r in range(rows + 1, -2, -1):
        for c in range(cols):
            cx = (c + (0.75 if r % 2 else 0.25)) / cols
            dx = ((x - cx + 0.5) % 1 - 0.5) * cols
            dy = y * rows - r
            d = np.where(dy > 0.78, np.hypot(dx, (dy - 0.78) * 1.1) - 0.485, np.abs(dx) - 0.485)
            d = np.where(dy < -0.2, 9, d)
            shadow = S(0.16, -0.02, d - 0.03) * (dy > 0.7)
            out = mix(out, out * 0.72, shadow * 0.8)
            a = S(0.02, -0.02, d)
            t = tone[r % rows, c]
            w = warm[r % rows, c]
            sh = (
                0.88
                + 0.16 * S(0.1, 1.1, dy)
                - 0.10 * S(-0.13, 0, d)
                + 0.05 * S(0.25, -0.1, np.hypot(dx + 0.14, (dy - 0.95) * 1.2))
            )
            out = mix(out, np.stack([t * sh * (1 + w), t * sh * 0.985, t * sh * (0.98 - w)], 2), a)
    return np.clip(out * (1 + 0.02 * noise(n, n, 5, 8)[..., None]), 0, 1)


def wood(n=512, planks=5):
    x, y = grid(n, n)
    p = np.floor(x * planks).astype(int) % planks
    u = x * planks % 1
    g = np.random.default_rng(3)
    t = g.uniform(0.90, 1.04, planks)[p]
    sh = g.integers(0, n, planks)
    k = noise(n, n, 6, 14, 1.5, 1.2)
    kk = np.zeros((n, n))
    for i in range(planks):
        kk = np.where(p == i, np.roll(k, sh[i], 0), kk)
    lines = S(0.5, 1.2, kk) * 0.10
    gap = S(0.03, 0.0, np.minimum(u, 1 - u))
    c = rgb("#e9c9a0") * (t * (1 + 0.025 * kk) - lines)[..., None]
    c = mix(c, rgb("#7d5540"), gap * 0.8)
    hl = S(0.03, 0.05, u) * S(0.10, 0.05, u) * 0.06
    return np.clip(c + hl[..., None], 0, 1)


def leaves(n=512):
    """A spray of leaves on see-through ground, light tones to be tinted."""
    x, y = grid(n, n)
    out = np.ones((n, n, 3)) * rgb("#d2d0c8")
    A = np.zeros((n, n))
    g = np.random.default_rng(11)
    L = []
    for i in range(300):
        a = g.uniform(0, 6.283)
        r = g.uniform() ** 0.62 * (0.40 + 0.05 * math.sin(5 * a))
        L.append((r, 0.5 + r * math.cos(a), 0.5 + r * math.sin(a), a + g.normal() * 0.8, g.uniform(0.032, 0.055)))
    L.sort(key=lambda t: -t[0])
    for i, (r, cx, cy, a, s) in enumerate(L):
        dx, dy = x - cx, y - cy
        u = (dx * math.cos(a) + dy * math.sin(a)) / s
        v = (-dx * math.sin(a) + dy * math.cos(a)) / s
        d = np.abs(v) - 0.44 * np.clip(1 - u * u, 0, 1) ** 0.8
        al = S(0.06, -0.06, d) * (np.abs(u) < 1)
        t = 0.74 + 0.20 * i / len(L) + g.uniform(-0.06, 0.06)
        t = 0.5 + 0.55 * t
        c = (
            np.stack([t * np.ones_like(u), t * (0.995 + 0.02 * v), t * (0.975 - 0.03 * v)], 2)
            * (1 + 0.05 * S(0.1, -0.1, v))[..., None]
        )
        c = c * (1 - 0.10 * S(0.05, 0.0, np.abs(v)))[..., None]
        out = mix(out, c, al)
        A = np.maximum(A, al)
    return np.concatenate([np.clip(out, 0, 1), A[..., None]], 2)


def heap(w, h, seed, light=(-0.55, 0.65, 0.5), base=0.86, tops=5, cols=("#a9a0c8", "#d9b4c6", "#ffd9b8", "#fff6e6")):
    """A cumulus: balls heaped on a flat base, painted back to front."""
    g = np.random.default_rng(seed)
    x, y = grid(h, w)
    asp = w / h
    wx = noise(h, w, seed + 1, 5 * asp, 5, 1.5) * 0.012
    wy = noise(h, w, seed + 2, 5 * asp, 5, 1.5) * 0.012
    X, Y = x * asp + wx, y + wy
    out = np.zeros((h, w, 3))
    out[:] = rgb(cols[2])
    A = np.zeros((h, w))
    L = np.array(light) / np.linalg.norm(light)
    C = [rgb(c) for c in cols]
    balls = []
    for t in range(tops):
        cx = asp * (0.5 + 0.62 * (g.uniform() - 0.5) * (1 - 0.1 * t))
        top = g.uniform(0.25, 0.62) * (1 - abs(cx / asp - 0.5) * 1.2)
        for i in range(26):
            q = g.uniform()
            r = (0.055 + 0.11 * (1 - q)) * g.uniform(0.7, 1.15)
            balls.append((cx + g.normal() * (0.05 + 0.13 * (1 - q)), base - r * 0.5 - q * top, r, q))
    for i in range(int(26 * asp)):
        q = g.uniform(0.04, 0.96)
        balls.append(
            (
                asp * q,
                base - 0.02 - g.uniform(0, 0.10) * math.sin(q * 3.14),
                g.uniform(0.03, 0.075) * (0.5 + math.sin(q * 3.14) * 0.8),
                0,
            )
        )
    balls = [
        (min(max(b[0], b[2] * 1.12 + 0.03), asp - b[2] * 1.12 - 0.03), max(b[1], b[2] * 1.1 + 0.02), b[2], b[3]) for b in balls
    ]
    balls.sort(key=lambda b: b[1] + b[2] * 0.9)
    for cx, cy, r, q in balls:
        x0, x1, y0, y1 = [
            int(np.clip(v, 0, m))
            for v, m in (
                ((cx - r * 1.3) / asp * w, w),
                ((cx + r * 1.3) / asp * w + 1, w),
                ((cy - r * 1.3) * h, h),
                ((cy + r * 1.3) * h + 1, h),
            )
        ]
        if x1 <= x0 or y1 <= y0:
            continue
        sx, sy = X[y0:y1, x0:x1] - cx, Y[y0:y1, x0:x1] - cy
        u, v = sx / r, -sy / r
        d2 = u * u + v * v
        nz = np.sqrt(np.clip(1 - d2, 0, 1))
        l = u * L[0] + v * L[1] + nz * L[2]
        l = l * 0.75 + 0.25 * S(base, base - 0.6, np.full_like(l, cy) + sy)
        a = S(1.02, 0.86, np.sqrt(d2))
        c = mix(mix(mix(C[0], C[1], S(-0.25, 0.22, l)), C[2], S(0.12, 0.5, l)), C[3], S(0.42, 0.80, l))
        out[y0:y1, x0:x1] = mix(out[y0:y1, x0:x1], c, a * 0.97)
        A[y0:y1, x0:x1] = np.maximum(A[y0:y1, x0:x1], a)
    fade = S(base + 0.05, base - 0.10, Y)
    return np.concatenate([out, (A * fade)[..., None]], 2)


SKY = dict(k=0.55, sun=(-28, 20))  # k: how much finer it is towards the balcony; sun: degrees from there and up


def sky(w=2048, h=1024):
    """Golden hour over a sea of clouds. Across: all round, finer ahead; down: finer around the horizon."""
    u = (np.arange(w) + 0.5) / w
    az = np.linspace(-180, 180, 7201)
    uu = (az + 180) / 360 + SKY["k"] * np.sin(np.radians(az)) / (2 * np.pi)
    rel = np.interp(u, uu, az)
    t = 1 - 2 * (np.arange(h) + 0.5) / h
    el = 90 * (0.40 * t + 0.60 * t**3)
    AZ, EL = np.meshgrid(rel, el)
    sun = SKY["sun"]
    dx = (AZ - sun[0] + 180) % 360 - 180
    ds = np.hypot(dx * np.cos(np.radians(EL)), EL - sun[1])
    near = np.exp(-((ds / 60) ** 1.3))
    stops = [
        (-90, "#a99bc4"),
        (-25, "#c2aecb"),
        (-6, "#f0c6bd"),
        (0, "#ffdcb4"),
        (5, "#ffdcb6"),
        (13, "#f9d3c2"),
        (25, "#d8cbdc"),
        (42, "#a3bfe6"),
        (65, "#7aa6dd"),
        (90, "#6493d2"),
    ]
    c = np.stack([np.interp(EL, [s[0] for s in stops], [rgb(s[1])[i] for s in stops]) for i in range(3)], 2)
    c = mix(c, rgb("#ffe3a8"), near * 0.62 * S(-30, 0, EL))
    c = mix(c, rgb("#fffbe8"), np.exp(-((ds / 7) ** 1.5)) * 0.95)
    c = mix(c, np.ones(3), S(2.9, 2.4, ds))
    g = np.random.default_rng(8)
    wisp = noise(h, w, 31, 5, 16, 1.7)
    c = mix(c, rgb("#fff0e0"), S(0.3, 2.2, wisp) * 0.50 * S(8, 26, EL) * S(75, 45, EL))

    def put(a, e, ww, hh, seed, cols, haze, alpha=1, tops=4):
        """a, e: middle of the base in degrees; ww, hh: size in degrees."""
        nonlocal c
        toward = -1 if ((a - sun[0] + 180) % 360 - 180) > 0 else 1
        px = int(np.clip(ww / 0.10, 96, 900))
        im = heap(px, int(px * hh / ww), seed, (toward * 0.6, 0.6, 0.45), cols=cols, tops=tops)
        H, W = im.shape[:2]
        ax = ((AZ - a + 180) % 360 - 180) / ww + 0.5
        ay = 1 - (EL - e + hh * 0.14) / hh
        m = (ax > 0) & (ax < 1) & (ay > 0) & (ay < 1)
        ix, iy = ax[m] * W - 0.5, ay[m] * H - 0.5
        x0, y0 = np.clip(ix.astype(int), 0, W - 2), np.clip(iy.astype(int), 0, H - 2)
        fx, fy = np.clip(ix - x0, 0, 1)[:, None], np.clip(iy - y0, 0, 1)[:, None]
        s = (im[y0, x0] * (1 - fx) + im[y0, x0 + 1] * fx) * (1 - fy) + (im[y0 + 1, x0] * (1 - fx) + im[y0 + 1, x0 + 1] * fx) * fy
        q = s[:, :3] * (1 - haze) + rgb("#ffdcb8") * haze
        al = s[:, 3:] * alpha
        c[m] = c[m] * (1 - al) + q * al

    warm = ("#b3a2cd", "#e2b6c4", "#ffd8b4", "#fff4e0")
    pale = ("#b9b2d8", "#d9c3d8", "#f6dcd4", "#fff3ea")
    for a in np.arange(-180, 180, 15):
        a2 = a + g.uniform(-5, 5)
        put(a2, 1.5, g.uniform(18, 34), g.uniform(7, 17), int(g.integers(1e6)), pale if abs(a2 - sun[0]) > 75 else warm, 0.34)
    for a, e, ww, hh in ((-48, 1, 52, 33), (62, 0, 46, 26), (128, 1, 56, 32), (-128, 2, 50, 30), (178, 1, 40, 24)):
        put(a, e, ww, hh, int(g.integers(1e6)), warm if abs(a) < 100 else pale, 0.10, tops=7)
    for e, ww, hz, n in (
        (-1.6, 9, 0.62, 60),
        (-2.6, 12, 0.52, 48),
        (-4, 15, 0.42, 40),
        (-5.8, 19, 0.33, 34),
        (-8.2, 24, 0.25, 28),
        (-11.4, 31, 0.18, 23),
        (-15.6, 40, 0.12, 19),
        (-21, 50, 0.08, 16),
        (-28, 62, 0.04, 13),
        (-37, 76, 0.02, 11),
        (-48, 96, 0, 9),
    ):
        for i in range(n):
            a = i * 360 / n + g.uniform(-0.4, 0.4) * 360 / n
            put(
                a,
                e - ww * 0.12,
                ww * g.uniform(1.0, 1.5),
                ww * g.uniform(0.26, 0.40),
                int(g.integers(1e6)),
                warm if abs((a - sun[0] + 180) % 360 - 180) < 100 else pale,
                hz,
                tops=3,
            )
    return np.clip(c, 0, 1)


def water(n=512):
    """Ripples: pale lines on a clear ground; see-through."""
    a = noise(n, n, 21, 5, hi=2.2)
    b = noise(n, n, 22, 7, hi=2.2)
    l = S(0.16, 0.0, np.abs(a + 0.5 * b - 0.2)) * 0.8 + S(0.10, 0, np.abs(a * 0.6 - b)) * 0.5
    c = mix(rgb("#a9d9ec"), rgb("#fbffff"), np.clip(l, 0, 1))
    return np.concatenate([c, (0.74 + 0.26 * np.clip(l, 0, 1))[..., None]], 2)


class Sheet:
    """A sheet of signs and windows. Places in pixels; `uv` gives them to the world scripts."""

    def __init__(s, w, h):
        s.w, s.h = w, h
        s.a = np.ones((h, w, 3))
        s.y, s.x = np.mgrid[0:h, 0:w] + 0.5

    def win(s, x, y, w, h, m):
        return (slice(int(max(0, y - m)), int(max(0, y + h + m + 1))), slice(int(max(0, x - m)), int(max(0, x + w + m + 1))))

    def box(s, x, y, w, h, col, r=0, a=1, soft=0.7):
        q = s.win(x, y, w, h, soft + 1)
        s.put(q, rbox(s.x[q] - x - w / 2, s.y[q] - y - h / 2, w, h, r), col, a, soft)

    def disc(s, x, y, r, col, a=1, soft=0.7, ry=None):
        q = s.win(x - r, y - (ry or r), 2 * r, 2 * (ry or r), soft + 1)
        s.put(q, np.hypot(s.x[q] - x, (s.y[q] - y) * (r / (ry or r))) - r, col, a, soft)

    def put(s, q, d, col, a, soft):
        s.a[q] = mix(s.a[q], rgb(col), S(soft, -soft, d) * a)

    def fade(s, x, y, w, h, top, bottom):
        t = np.clip((s.y[y : y + h, x : x + w] - y) / h, 0, 1)
        s.a[y : y + h, x : x + w] = mix(rgb(top), rgb(bottom), t)

    def text(s, t, x, y, w, h, size, col, **k):
        m = words(t, size, w, h, **k)
        s.a[y : y + h, x : x + w] = mix(s.a[y : y + h, x : x + w], rgb(col), m)

    def picture(s, im, x, y):
        h, w = im.shape[:2]
        h, w = min(h, s.h - y), min(w, s.w - x)
        q = im[:h, :w]
        s.a[y : y + h, x : x + w] = mix(s.a[y : y + h, x : x + w], q[..., :3], q[..., 3])


SIGNS = dict(
    poster=(0, 0, 512, 720),
    lit=(516, 4, 248, 376),
    day=(772, 4, 248, 376),
    shop=(1028, 4, 504, 376),
    clock=(1540, 4, 376, 376),
    cafe=(512, 388, 512, 120),
    flowers=(512, 516, 512, 120),
    letters=(512, 644, 512, 120),
    photo=(1028, 388, 504, 120),
    menu=(1028, 516, 248, 376),
    strip=(1284, 516, 120, 376),
    fair=(1412, 516, 248, 376),
    banner=(0, 772, 1020, 248),
    fly=(1028, 900, 500, 120),
    land=(1536, 900, 500, 120),
    curtain=(1668, 388, 376, 504),
)


def place(n, W=2048, H=1024, inset=2):
    x, y, w, h = SIGNS.get(n) or ROOM[n]
    return ((x + inset) / W, (y + inset) / H, (x + w - inset) / W, (y + h - inset) / H)


def panes(s, n, sky0, sky1, frame, lit):
    x, y, w, h = SIGNS[n]
    s.fade(x, y, w, h, sky0, sky1)
    if lit:
        s.box(x, y + h * 0.62, w, h * 0.38, "#f7b56b", a=0.5, soft=30)
        for k in (0, 1):
            cx = x + w * (0.10 if k == 0 else 0.90)
            s.box(cx - w * 0.13, y, w * 0.26, h, "#fff0d4", 20, a=0.85, soft=3)
            s.box(cx - w * 0.02, y, w * 0.02, h, "#e9c79a", 0, a=0.6, soft=3)
            s.box(cx + w * 0.05, y, w * 0.02, h, "#e9c79a", 0, a=0.6, soft=3)
        s.disc(x + w * 0.5, y + h * 0.80, w * 0.11, "#6f9a68", soft=1.5)
        s.disc(x + w * 0.42, y + h * 0.83, w * 0.07, "#7fae72", soft=1.5)
        s.box(x + w * 0.43, y + h * 0.86, w * 0.14, h * 0.10, "#c9745a", 5)
    else:
        d = (s.x - x) / w + (s.y - y) / h * 0.7
        m = (s.x > x) & (s.x < x + w) & (s.y > y) & (s.y < y + h)
        s.a[:] = mix(s.a, np.ones(3), S(0.03, 0.0, np.abs(d - 0.62) - 0.10) * 0.32 * m)
        s.a[:] = mix(s.a, np.ones(3), S(0.02, 0.0, np.abs(d - 0.86) - 0.025) * 0.30 * m)
    t = w * 0.045
    for q in (
        (x, y, w, t * 1.3),
        (x, y + h - t * 1.3, w, t * 1.3),
        (x, y, t * 1.3, h),
        (x + w - t * 1.3, y, t * 1.3, h),
        (x + w / 2 - t / 2, y, t, h),
        (x, y + h * 0.34, w, t),
    ):
        s.box(*q, frame)


def signs():
    s = Sheet(2048, 1024)
    s.a[:] = rgb("#efe6da")
    x, y, w, h = SIGNS["poster"]
    s.fade(x, y, w, h, "#7fb4e8", "#ffd9b0")
    s.disc(x + 380, y + 190, 62, "#fff6dc", soft=2)
    s.disc(x + 380, y + 190, 90, "#fff2cc", a=0.35, soft=14)
    warm = ("#b3a2cd", "#e2b6c4", "#ffd8b4", "#fff4e0")
    s.picture(heap(500, 250, 5, cols=warm), x + 6, y + 230)
    for bx, bw, bh, c, r in (
        (150, 62, 120, "#f6e6d2", "#d97a5e"),
        (206, 54, 160, "#fbf1e2", "#5f8fb0"),
        (254, 40, 230, "#f2ddc6", "#c9654e"),
        (290, 66, 130, "#f8eada", "#e0936a"),
        (346, 50, 96, "#f3dfcb", "#5f8fb0"),
    ):
        s.box(x + bx, y + 480 - bh, bw, bh, c)
        P = [(x + bx - 6, y + 480 - bh), (x + bx + bw + 6, y + 480 - bh), (x + bx + bw / 2, y + 480 - bh - bw * 0.75)]
        m = np.zeros((1024, 2048), bool)
        fill(m, np.array(P))
        s.a[m] = rgb(r)
        for i in range(int(bh // 46)):
            s.box(x + bx + bw / 2 - 7, y + 480 - bh + 18 + i * 44, 14, 20, "#ffdf95", 6)
    m = np.zeros((1024, 2048), bool)
    fill(m, np.array([(x + 110, y + 478), (x + 440, y + 478), (x + 265, y + 590)]))
    s.a[m] = rgb("#a98f9c")
    s.box(x + 104, y + 470, 342, 14, "#93b77c", 7)
    s.picture(heap(512, 170, 9, cols=warm), x, y + 480)
    s.box(x, y + 596, w, 124, "#fffaf2")
    s.text("ARDEL", x, y + 592, w, 84, 0.80, "#3c5a86", weight=0.006)
    s.text("浮遊の町アルデル  ・  The floating town", x, y + 668, w, 40, 0.56, "#6a7da0")
    for a, b in ((0, 8), (w - 8, 8)):
        s.box(x + a, y, b, h, "#fffaf2")
    s.box(x, y, w, 8, "#fffaf2")
    panes(s, "lit", "#ffe9b8", "#ffcf8a", "#fffaf0", 1)
    panes(s, "day", "#9cc3e8", "#ffe0c0", "#fffaf0", 0)
    x, y, w, h = SIGNS["shop"]
    s.fade(x, y, w, h, "#ffe6b4", "#f3b776")
    g = np.random.default_rng(3)
    for r, yy in enumerate((140, 250, 350)):
        s.box(x, y + yy, w, 9, "#9a6a4a")
        q = 22
        while q < w - 40:
            ww = g.uniform(22, 46)
            hh = g.uniform(30, 76)
            c = ("#e9826f", "#7fb0a8", "#f6d27a", "#8fa6d8", "#f3a7b5", "#fff3e0", "#a9c47f")[g.integers(7)]
            k = g.integers(3)
            if k == 0:
                s.box(x + q, y + yy - hh, ww, hh, c, 5)
            elif k == 1:
                s.disc(x + q + ww / 2, y + yy - ww / 2, ww / 2, c)
            else:
                s.box(x + q, y + yy - hh * 0.5, ww, hh * 0.5, c, 8)
                s.disc(x + q + ww / 2, y + yy - hh * 0.6, ww * 0.42, "#86ad6c")
            q += ww + g.uniform(8, 22)
    for q in ((x, y, w, 14), (x, y + h - 14, w, 14), (x, y, 14, h), (x + w - 14, y, 14, h), (x + w / 2 - 5, y, 10, h)):
        s.box(*q, "#5d7f86")
    x, y, w, h = SIGNS["clock"]
    s.box(x, y, w, h, "#d9c3a5")
    cx, cy = x + w / 2, y + h / 2
    s.disc(cx, cy, 182, "#b98a4e")
    s.disc(cx, cy, 168, "#fffaf0")
    for i in range(12):
        a = i * math.pi / 6
        s.disc(cx + 140 * math.sin(a), cy - 140 * math.cos(a), 11 if i % 3 else 17, "#3c5a86")
    for a, L, t in ((math.radians(165), 84, 8), (math.radians(192), 128, 5)):  # half past five
        for q in np.linspace(-18, L, 60):
            s.disc(cx + q * math.sin(a), cy - q * math.cos(a), t, "#33466a")
    s.disc(cx, cy, 13, "#b98a4e")
    for n, bg, fg, t1, t2 in (
        ("cafe", "#3f6f78", "#fff6e4", "Cloud Café", "雲のカフェ"),
        ("flowers", "#e98f86", "#fffaf2", "Petal", "花と緑"),
        ("letters", "#4a6294", "#fff3d6", "Letters & Maps", "手紙と地図"),
        ("photo", "#0096fa", "#ffffff", "PHOTO", "写真"),
    ):
        x, y, w, h = SIGNS[n]
        s.box(x, y, w, h, bg)
        s.box(x + 8, y + 8, w - 16, h - 16, fg, 14, a=0.9)
        s.box(x + 12, y + 12, w - 24, h - 24, bg, 11)
        s.text(t1, x, y + 12, w, 66, 0.72, fg)
        s.text(t2, x, y + 72, w, 36, 0.66, fg)
    for n, fg, t1, t2 in (  # a banner, to be read from far away
        ("fly", "#3c5a86", "Hold jump to fly", "ジャンプを長押しすると飛べます"),
        ("land", "#2f6a72", "Let go to float down", "離すとふわりと降ります"),
    ):
        x, y, w, h = SIGNS[n]
        s.box(x, y, w, h, "#fff6e4")
        s.text(t1, x, y, w, 70, 0.8, fg)
        s.text(t2, x, y + 62, w, 56, 0.72, fg)
    x, y, w, h = SIGNS["menu"]
    s.box(x, y, w, h, "#a8754f")
    s.box(x + 10, y + 10, w - 20, h - 20, "#33463f", 6)
    s.text("Today\n本日のおすすめ", x, y + 14, w, 92, 0.32, "#fff3d6")
    for i, (t, c) in enumerate(
        (("Cloud latte", "#ffe3b0"), ("Sky soda", "#a8dcf0"), ("Peach tart", "#ffc0b0"), ("Honey toast", "#ffe08a"))
    ):
        s.text(t, x + 62, y + 112 + i * 62, w, 56, 0.42, "#fff9ec", align="LEFT")
        s.disc(x + 40, y + 140 + i * 62, 13, c)
    x, y, w, h = SIGNS["strip"]
    s.box(x, y, w, h, "#fffdf8")
    for i, c in enumerate(("#bfe0f4", "#ffd3c4", "#d9d0f0", "#ffe9b4")):
        yy = y + 10 + i * 90
        s.box(x + 10, yy, w - 20, 80, c)
        s.disc(x + 45, yy + 44, 17, "#fbe0cf")
        s.disc(x + 45, yy + 36, 19, ("#7a5a4a", "#e79aa8")[i % 2])
        s.disc(x + 45, yy + 48, 14, "#fde6d8")
        s.disc(x + 77, yy + 44, 18, ("#4d5f8e", "#a98ac9")[i % 2])
        s.disc(x + 77, yy + 51, 14, "#fde6d8")
        s.box(x + 30, yy + 64, 62, 16, "#ffffff", 6)
    x, y, w, h = SIGNS["fair"]
    s.fade(x, y, w, h, "#3a4a86", "#d987a0")
    for i in range(26):
        s.disc(x + g.uniform(10, w - 10), y + g.uniform(10, h * 0.6), g.uniform(1.5, 4), "#fff3c8")
    for i, c in enumerate(("#ffb45e", "#ff8f8f", "#ffd77a")):
        s.disc(x + 50 + i * 74, y + 150 + (i % 2) * 44, 27, c, ry=33)
        s.disc(x + 50 + i * 74, y + 150 + (i % 2) * 44, 44, c, a=0.25, soft=10)
    s.text("灯りの夕べ", x, y + 236, w, 50, 0.72, "#fffaf0")
    s.text("Evening of Lights", x, y + 288, w, 34, 0.66, "#ffe9c4")
    x, y, w, h = SIGNS["banner"]
    s.fade(x, y, w, h, "#33407c", "#7a5fa6")
    for i in range(70):
        s.disc(x + g.uniform(4, w - 4), y + g.uniform(4, h - 4), g.uniform(1, 4.5), "#fff3c8", a=g.uniform(0.4, 1))
    s.text("ARDEL  STAGE", x, y + 40, w, 110, 0.86, "#fffaf0")
    s.text("アルデル野外ステージ", x, y + 154, w, 50, 0.74, "#ffd9a8")
    x, y, w, h = SIGNS["curtain"]
    xx = (s.x[y : y + h, x : x + w] - x) / w
    f = 0.5 + 0.5 * np.cos(xx * 2 * np.pi * 7 + 0.5 * np.sin(xx * 14))
    s.a[y : y + h, x : x + w] = mix(rgb("#c8505a"), rgb("#f48a86"), f)
    return s.a


def words(text, size, w, h, font=None, weight=0, align="CENTER"):
    """Type as a mask of w x h; several lines allowed. size: letter height as a share of h."""
    cu = bpy.data.curves.new("t", "FONT")
    cu.body = text
    cu.align_x = align
    cu.align_y = "CENTER"
    cu.size = size * h * 2.2
    cu.offset = weight * size * h
    cu.resolution_u = 3
    cu.space_line = 0.95
    cu.font = bpy.data.fonts.load(font or FONT, check_existing=True)
    o = bpy.data.objects.new("t", cu)
    bpy.context.scene.collection.objects.link(o)
    bpy.context.view_layer.update()
    me = o.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
    me.calc_loop_triangles()
    V = np.array([v.co[:2] for v in me.vertices]).reshape(-1, 2)
    T = np.array([t.vertices for t in me.loop_triangles]).reshape(-1, 3)
    bpy.data.objects.remove(o)
    k = 3
    m = np.zeros((h * k, w * k), bool)
    ox = dict(CENTER=w / 2, LEFT=0, RIGHT=w)[align]
    for t in T:
        fill(m, np.stack([(V[t, 0] + ox) * k, (h / 2 - V[t, 1]) * k], 1))
    return m.reshape(h, k, w, k).mean((1, 3))


def fill(m, P):
    x0, y0 = np.floor(P.min(0)).astype(int)
    x1, y1 = np.ceil(P.max(0)).astype(int) + 1
    x0, y0, x1, y1 = max(x0, 0), max(y0, 0), min(x1, m.shape[1]), min(y1, m.shape[0])
    if x1 <= x0 or y1 <= y0:
        return
    y, x = np.mgrid[y0:y1, x0:x1] + 0.5
    a, b, c = P
    e = lambda p, q: (q[0] - p[0]) * (y - p[1]) - (q[1] - p[1]) * (x - p[0])
    u, v, w = e(a, b), e(b, c), e(c, a)
    m[y0:y1, x0:x1] |= ((u >= 0) & (v >= 0) & (w >= 0)) | ((u <= 0) & (v <= 0) & (w <= 0))


def font():
    import subprocess

    return subprocess.run(["fc-match", "-f", "%{file}", "Noto Sans CJK JP:bold"], capture_output=True, text=True).stdout


FONT = font()
ROOM = dict(
    sunny=(0, 0, 1020, 500),
    rainy=(1028, 0, 1020, 500),
    books1=(0, 508, 504, 160),
    books2=(512, 508, 504, 160),
    books3=(1028, 508, 504, 160),
    keys=(1540, 508, 504, 100),
    pic1=(0, 676, 248, 340),
    pic2=(256, 676, 248, 340),
    pic3=(512, 676, 248, 340),
    rug=(768, 676, 500, 340),
    disc=(1276, 676, 200, 200),
    pic4=(1484, 676, 340, 248),
    calendar=(1832, 676, 212, 340),
)


def room():
    """Views from the windows, books, pictures and patterns for the loft."""
    s = Sheet(2048, 1024)
    s.a[:] = rgb("#efe6da")
    g = np.random.default_rng(12)
    blue = ("#9fb4dc", "#c3d0ea", "#eaf0f8", "#ffffff")
    x, y, w, h = ROOM["sunny"]
    s.fade(x, y, w, h, "#79b6ee", "#e6f2f6")
    for px, py, ww, hh, sd in (
        (40, 60, 520, 260, 3),
        (520, 110, 460, 210, 6),
        (-60, 250, 420, 150, 8),
        (380, 270, 420, 140, 9),
        (700, 260, 330, 150, 10),
    ):
        im = heap(ww, hh, sd, (-0.4, 0.7, 0.5), cols=blue)
        q0 = max(0, -px)
        im = im[:, q0:]
        im = im[:, : w - max(px, 0)]
        s.picture(im, x + max(px, 0), y + py)

    def trees(tones, base, n, soft):
        for i in range(n):
            px = g.uniform(x + 14, x + w - 14)
            r = g.uniform(14, 40)
            yy = y + base + g.uniform(0, 70)
            if px - r < x or px + r > x + w:
                continue
            s.disc(px, min(yy, y + h - r * 0.0), r, tones[g.integers(len(tones))], soft=soft)

    for i in range(9):
        bw = g.uniform(40, 80)
        bx = x + 20 + i * 110
        bh = g.uniform(50, 110)
        s.box(bx, y + h - 70 - bh, bw, bh + 70, ("#f6e4d2", "#fbefe0", "#ecd5c4")[i % 3])
        s.box(bx - 5, y + h - 76 - bh, bw + 10, 18, ("#d98a70", "#7fa8b0")[i % 2], 4)
        [s.box(bx + 9 + k * 24, y + h - 48 - bh, 11, 17, "#a9c4da", 3) for k in range(int(bw // 26))]
    trees(("#8fc070", "#a4cf7c", "#7db26a", "#b6d98a"), 420, 190, 1.2)
    s.a[y + h : y + h + 8, x : x + w] = rgb("#efe6da")
    x, y, w, h = ROOM["rainy"]
    s.fade(x, y, w, h, "#8fa3bb", "#c3cfd8")
    k = noise(512, 1024, 4, 3, 3)[:h, :w]
    s.a[y : y + h, x : x + w] *= (1 + 0.035 * k)[..., None]
    for i in range(9):
        bw = g.uniform(40, 80)
        bx = x + 20 + i * 110
        bh = g.uniform(50, 110)
        s.box(bx, y + h - 70 - bh, bw, bh + 70, ("#b4b9c2", "#bcc0c8", "#a9b0bb")[i % 3], soft=5)
        s.box(bx + 9, y + h - 48 - bh, 12, 18, "#ffdf9f", 3, a=0.8, soft=4)
    trees(("#7c9a8c", "#88a596", "#708f84"), 420, 150, 5)
    for i in range(420):
        px, py = g.uniform(x + 3, x + w - 3), g.uniform(y + 3, y + h - 30)
        L = g.uniform(8, 26)
        s.box(px, py, 1.2, L, "#eef4fa", a=g.uniform(0.12, 0.35), soft=0.6)
    for i in range(240):
        px, py, r = g.uniform(x + 8, x + w - 8), g.uniform(y + 8, y + h - 12), g.uniform(1.5, 5)
        s.disc(px, py, r, "#7f93a8", a=0.35, ry=r * 1.25)
        s.disc(px - r * 0.15, py + r * 0.2, r * 0.75, "#e6eef5", a=0.6, ry=r)
    s.a[y + h : y + h + 8, x : x + w] = rgb("#efe6da")
    for b in ("books1", "books2", "books3"):
        x, y, w, h = ROOM[b]
        s.box(x, y, w, h, "#6b4a3c")
        q = x + 3
        pal = ("#e07a68", "#f2c46a", "#6fa3a0", "#5f7fb4", "#f3e6d2", "#b98ac0", "#8fb87a", "#d9a084", "#3f5f7c", "#f0a8a8")
        while q < x + w - 12:
            bw = g.uniform(11, 27)
            bh = h * g.uniform(0.70, 0.97)
            if q + bw > x + w - 2:
                break
            c = pal[g.integers(10)]
            s.box(q, y + h - bh, bw - 1.2, bh, c, 2)
            s.box(q + 1, y + h - bh, 2.5, bh, "#ffffff", a=0.22)
            s.box(q + bw - 4, y + h - bh, 2.6, bh, "#3a2a3a", a=0.18)
            for t in (0.16, 0.24, 0.80):
                s.box(q + 2, y + h - bh + bh * t, bw - 5, 3 if t != 0.24 else 1.5, "#fff3d6", a=0.75)
            if bw > 18:
                s.box(q + bw * 0.35, y + h - bh + bh * 0.36, bw * 0.26, bh * 0.32, "#fff3d6", 2, a=0.7)
            q += bw
    x, y, w, h = ROOM["keys"]
    s.box(x, y, w, h, "#fffdf6")
    n = 36
    for i in range(n + 1):
        s.box(x + i * w / n - 0.8, y, 1.6, h, "#b9b2ac")
    for i in range(n):
        if i % 7 in (0, 1, 3, 4, 5):
            s.box(x + (i + 1) * w / n - 4.2, y, 8.4, h * 0.62, "#2b2a34", 1.5)
    x, y, w, h = ROOM["pic1"]
    s.fade(x, y, w, h, "#ffd9b8", "#f7a98f")
    s.disc(x + 124, y + 130, 52, "#fff4d8")
    [s.disc(x + 30 + i * 64, y + 300 + (i % 2) * 16, 56, ("#8a6fa8", "#a984b4", "#74609c")[i % 3]) for i in range(4)]
    s.box(x, y + 300, w, 40, "#6a5894")
    x, y, w, h = ROOM["pic2"]
    s.box(x, y, w, h, "#fbf3e6")
    [s.disc(x + 124 + 52 * math.sin(i * 1.257), y + 140 - 52 * math.cos(i * 1.257), 36, "#f08f8a") for i in range(5)]
    s.disc(x + 124, y + 140, 25, "#f6cf6a")
    s.box(x + 120, y + 196, 8, 118, "#7fae72")
    s.disc(x + 92, y + 256, 30, "#8fbf7e", ry=13)
    s.disc(x + 158, y + 280, 30, "#8fbf7e", ry=13)
    x, y, w, h = ROOM["pic3"]
    s.box(x, y, w, h, "#dfeaf2")
    [s.disc(x + 124, y + 170, 104 - i * 20, ("#5f86b8", "#7fa3cc", "#a9c4e0", "#f6e3c0", "#f0a58c")[i]) for i in range(5)]
    s.text("music", x, y + 286, w, 40, 0.72, "#3c5a86")
    x, y, w, h = ROOM["pic4"]
    s.fade(x, y, w, h, "#a9d3f0", "#fdf0dc")
    s.picture(heap(330, 160, 21, cols=blue), x + 5, y + 40)
    s.box(x, y + 190, w, 58, "#8fc08a")
    x, y, w, h = ROOM["rug"]
    s.box(x, y, w, h, "#f4e2d0")
    s.box(x + 14, y + 14, w - 28, h - 28, "#d98f80", 8)
    s.box(x + 24, y + 24, w - 48, h - 48, "#f8ecdc", 6)
    for i in range(9):
        for j in range(5):
            s.disc(x + 58 + i * 48, y + 50 + j * 60, 15, ("#8fb4b8", "#e9b07e")[(i + j) % 2])
            s.disc(x + 58 + i * 48, y + 50 + j * 60, 7, "#f8ecdc")
    x, y, w, h = ROOM["disc"]
    s.box(x, y, w, h, "#24222c")
    cx, cy = x + 100, y + 100
    [
        s.disc(cx, cy, r, c)
        for r, c in (
            (98, "#2a2834"),
            (86, "#34323f"),
            (84, "#2a2834"),
            (66, "#34323f"),
            (64, "#2a2834"),
            (36, "#f08f7a"),
            (14, "#fff0dc"),
            (4, "#24222c"),
        )
    ]
    x, y, w, h = ROOM["calendar"]
    s.box(x, y, w, h, "#fffdf8")
    s.box(x, y, w, 150, "#9fd0e8")
    s.picture(heap(212, 110, 33, cols=blue), x, y + 30)
    s.text("Photo days  写真の日", x, y + 156, w, 30, 0.52, "#3c5a86")
    for i in range(35):
        s.disc(x + 22 + (i % 7) * 28, y + 206 + (i // 7) * 27, 8, "#f3a08f" if i in (5, 12, 13, 20, 26) else "#e9e4dc")
    return s.a


def brick(n=512):
    """Brick painted white, 1.6 m."""
    x, y = grid(n, n)
    rows, cols = 16, 6
    wob = noise(n, n, 1, 10, hi=4) * 0.0016
    Y = ((y + wob) % 1) * rows
    r = np.floor(Y).astype(int) % rows
    X = ((x + wob) % 1) * cols + (r % 2) * 0.5
    c = np.floor(X).astype(int) % cols
    g = np.random.default_rng(5)
    t = g.uniform(0.955, 1.02, (rows, cols))[r, c]
    d = rbox((X % 1 - 0.5) * 3.6, (Y % 1 - 0.5) * 1.35, 3.42, 1.16, 0.12)
    a = S(0.05, -0.05, d)
    k = rgb("#f9f4ec") * (t * (1 + 0.012 * noise(n, n, 3, 30)))[..., None]
    k = k * (1 - 0.07 * (S(-0.10, 0, d) * S(0, 0.5, Y % 1))[..., None])
    return np.clip(mix(np.ones((n, n, 3)) * rgb("#ddd2c8"), k, a), 0, 1)


def emblem(n=192):
    """The town's badge for its poster's card: a balloon over the clouds."""
    x, y = grid(n, n)
    edge = lambda d: S(0.7 / n, -0.7 / n, d)
    a = mix(rgb("#8fb0e4"), rgb("#ffd0a8"), S(0.05, 0.8, y))
    half = np.where(y < 0.38, np.sqrt(np.maximum(0.21**2 - (y - 0.38) ** 2, 0)), 0.21 - 0.165 * ((y - 0.38) / 0.25) ** 2)
    a = mix(a, rgb("#4c5068"), edge(np.abs(np.abs(x - 0.5) - 0.035) - 0.004) * (y > 0.6) * (y < 0.7))
    stripe = S(-0.15, 0.15, np.cos(5 * np.arcsin(np.clip((x - 0.5) / np.maximum(half, 1e-3), -1, 1))))
    a = mix(a, mix(rgb("#fff3de"), rgb("#f07f6a"), stripe), edge(np.abs(x - 0.5) - half) * (y > 0.17) * (y < 0.63))
    a = mix(a, rgb("#b98a6c"), edge(rbox(x - 0.5, y - 0.71, 0.10, 0.07, 0.015)))
    for cx, cy, r in ((0.12, 0.80, 0.14), (0.31, 0.90, 0.15), (0.55, 0.96, 0.14), (0.74, 0.87, 0.14), (0.9, 0.76, 0.13)):
        a = mix(a, rgb("#fdeef0"), edge(np.hypot(x - cx, y - cy) - r))
    r = np.hypot(x - 0.5, y - 0.5)
    return np.dstack([mix(a, rgb("#e8b860"), edge(0.455 - r)), edge(r - 0.49)])


if __name__ == "__main__":
    args = sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else []
    for n, f, ext in (
        ("paving", paving, "jpg"),
        ("plaster", plaster, "jpg"),
        ("roof", roof, "jpg"),
        ("wood", wood, "jpg"),
        ("leaves", leaves, "png"),
        ("water", water, "png"),
        ("signs", signs, "jpg"),
        ("room", room, "jpg"),
        ("brick", brick, "jpg"),
        ("sky", sky, "jpg"),
        ("emblem", emblem, "png"),
    ):
        if args and n not in args:
            continue
        a = f()
        (png if ext == "png" else jpg)(os.path.join(OUT, n + "." + ext), a)
        print(n, a.shape)
