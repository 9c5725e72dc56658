"""Things that more than one world has. Set `props.w` to the world first."""
import numpy as np, math
from kit import *

w = None
IRON, OAK = "#4c5068", "#f0d2ae"


def leaf_heap(x, y, z, r, n, tint, sy=0.8, size=0.62, seed=0, tints=None):
    """Leaf cards round a ball; the ball itself only throws shadow."""
    q = np.random.default_rng(seed)
    tints = tints or [tint]
    with w.set(cast=True):
        w.ball(x, y, z, r * 0.72, "Ghost", tint, 8, 5, sy)
    with w.set(cast=False, glow=0.30):
        for i in range(n):
            # Evenly over the ball but for its lowest part, so that no card is without neighbours. Those below come first, here
            # and in a tree: what is drawn first spares what it hides, and one looks up at leaves more often than down.
            h, t = 1.75 * (i + 0.5) / n - 0.75, 2.4 * i + seed
            d = unit((math.sqrt(1 - h * h) * math.sin(t), h, math.sqrt(1 - h * h) * math.cos(t)) + q.normal(size=3) * 0.1)
            p = np.array([x, y, z]) + d * r * q.uniform(0.84, 0.96) * (1, sy, 1)
            f = unit(unit(d / (1, sy, 1)) + q.normal(size=3) * 0.15)
            a = unit(np.cross(f, q.normal(size=3)))
            b = np.cross(f, a)
            s = size * q.uniform(0.85, 1.15) * 0.5
            t = lin(tints[q.integers(len(tints))]) * q.uniform(0.98, 1.16)
            k = f * s * 0.6  # folded, or it would be a spear seen from the side
            w.add(
                [p - a * s - b * s, p + a * s - b * s - k, p + a * s + b * s, p - a * s + b * s - k],
                [(0, 1, 2, 3)],
                "Leaves",
                t,
                uv=np.array([(0, 1), (1, 1), (1, 0), (0, 0)]),
                N=np.repeat(unit(d * 0.9 + (0, 0.25, 0))[None], 4, 0),
            )


def tree(x, z, h=4.2, r=1.5, tints=("#8fbf5e", "#a9cf6a", "#7cad58"), y=0, seed=1, n=130, lean=0):
    top = np.array([x + lean, y + h * 0.62, z])
    w.tube(
        [(x, y, z), (x + 0.05, y + h * 0.2, z + 0.03), (x + lean * 0.5, y + h * 0.42, z - 0.04), top],
        [0.20 * h / 4, 0.14 * h / 4, 0.11 * h / 4, 0.07 * h / 4],
        "Wood",
        "#a98672",
        7,
    )
    for i, (dx, dy, dz, k) in enumerate(
        (
            (0.62, 0.64, 0.25, 0.70),
            (-0.60, 0.66, -0.2, 0.72),
            (0.1, 0.62, -0.62, 0.66),
            (-0.12, 0.60, 0.62, 0.66),
            (0, 0.80, 0, 1),
        )
    ):
        p = np.array([x + lean + dx * r, y + h * dy, z + dz * r])
        if k < 1:
            w.tube(
                [top - (0, h * 0.12, 0), (top + p) / 2 - (0, 0.1, 0), p],
                [0.06 * h / 4, 0.045 * h / 4, 0.03],
                "Wood",
                "#a98672",
                5,
            )
        leaf_heap(*p, r * k * 0.80, int(n * k * k / 3.1), tints[0], 0.78, 5.8 * r / math.sqrt(n), seed * 10 + i, tints)


def bush(x, y, z, r, seed, tints=("#8fbf5e", "#a4cb66"), flowers=None, n=26):
    leaf_heap(x, y, z, r, n, tints[0], 0.8, r * 1.15, seed, list(tints) + ([flowers, flowers] if flowers else []))


def pot(x, y, z, s=1, tint="#d98a6a", seed=0, **k):
    w.lathe(
        [
            (0.13 * s, 0),
            (0.19 * s, 0.30 * s),
            (0.22 * s, 0.30 * s),
            (0.22 * s, 0.36 * s),
            (0.17 * s, 0.36 * s),
            (0.17 * s, 0.32 * s),
        ],
        "Plain",
        tint,
        10,
        x=x,
        y=y,
        z=z,
    )
    bush(x, y + 0.52 * s, z, 0.30 * s, seed, n=14, **k)
    if s > 0.8:
        w.post(x, y, z, 0.22 * s, 0.7 * s)


def bulbs(a, b, sag=0.8, n=11, colours=("#fff0b8",)):
    a, b = np.array(a, float), np.array(b, float)
    t = np.linspace(0, 1, 13)
    w.tube([a + (b - a) * q - (0, sag * 4 * q * (1 - q), 0) for q in t], 0.010, "Plain", IRON, 3)
    for i in range(n):
        q = (i + 0.5) / n
        p = a + (b - a) * q - (0, sag * 4 * q * (1 - q) + 0.09, 0)
        bulb(*p, 0.055, colours[i % len(colours)])


def bulb(x, y, z, r, tint="#fff0b8"):
    """Brightest at its lower end, or it would look like a flat disc from near by."""
    n, rings = 10, 6
    warmth = np.repeat(np.linspace(0, 1, rings) ** 2, n + 1)[:, None] * (0.04, 0.42, 0.72)
    w.ball(x, y, z, r, "Glow", lin(tint) * (1 - warmth), n, rings, 1.25)
    w.lathe([(0.45 * r, 1.1 * r), (0.45 * r, 1.6 * r), (0, 1.6 * r)], "Plain", IRON, 6, x=x, y=y, z=z)


def soft(x, y, z, ww, h, d, tint, mat="Plain", p=0.42, n=24, rings=9):
    """A cushion: a ball pressed towards a box, the more the smaller p is. y: its bottom."""
    a = np.linspace(0, 2 * np.pi, n + 1)
    e = np.linspace(-np.pi / 2, np.pi / 2, rings)
    q, m = 2 / p, 1.33 / p
    D = np.stack(
        [np.outer(np.cos(e), np.sin(a)), np.repeat(np.sin(e)[:, None], n + 1, 1), np.outer(np.cos(e), np.cos(a))], 2
    ).reshape(-1, 3)
    A = np.abs(D) + 1e-9
    f = (A[:, 0] ** q + A[:, 2] ** q) ** (m / q) + A[:, 1] ** m
    V = D / f[:, None] ** (1 / m)
    g = (A[:, 0] ** q + A[:, 2] ** q) ** (m / q - 1)
    N = np.sign(D) * np.stack([g * A[:, 0] ** (q - 1) / ww, A[:, 1] ** (m - 1) / h, g * A[:, 2] ** (q - 1) / d], 1)
    k = n + 1
    F = []
    for i in range(rings - 1):
        for j in range(n):
            c = (i * k + j, i * k + j + 1, (i + 1) * k + j + 1, (i + 1) * k + j)
            F.append(c[:1] + c[2:] if i == 0 else c[:3] if i == rings - 2 else c)
    w.add(V * (ww / 2, h / 2, d / 2) + (x, y + h / 2, z), F, mat, tint, N=unit(N))


def sofa(c1, c2):
    w.cube(0, 0.08, 0.02, 2.35, 0.20, 0.86, "Plain", c1, bevel=0.03)
    [w.cube(a, 0, b, 0.06, 0.08, 0.06, "Wood", OAK, "t") for a in (-1.05, 1.05) for b in (-0.32, 0.32)]
    for s in (-0.55, 0.55):
        soft(s, 0.26, 0.06, 1.10, 0.20, 0.80, c2, p=0.22, rings=9)
    with w.at(0, 0.24, -0.37, 0, -12):  # behind the cushions, whose round corners leave gaps
        w.cube(0, 0, 0, 2.3, 0.56, 0.10, "Plain", c1, "b", taper=0.84)
    for s in (-0.55, 0.55):
        with w.at(s, 0.42, -0.30, 0, -12):
            soft(0, 0, 0, 1.08, 0.50, 0.24, c2, p=0.25, rings=9)
    for s in (-1.20, 1.20):
        soft(s, 0.10, 0.02, 0.22, 0.52, 0.90, c1, p=0.25, rings=9)
    for x, t, a in ((-0.86, "#f2c46a", 14), (0.88, "#8fb4b8", -12)):
        with w.at(x, 0.46, -0.08, a, -20):
            soft(0, 0, 0, 0.42, 0.40, 0.15, t, rings=9)
    w.block(0, 0, 0.05, 2.3, 0.45, 0.8)
    with w.set(slender=True):
        w.block(0, 0.45, -0.33, 2.3, 0.5, 0.2)
    w.block(-1.2, 0, 0, 0.22, 0.62, 0.9)
    w.block(1.2, 0, 0, 0.22, 0.62, 0.9)


def palm(x, z, h, seed, n=9, tint="#8fc47c", potc="#fffaf4"):
    q = np.random.default_rng(seed)
    w.lathe([(0.16, 0), (0.21, 0.34), (0.22, 0.34), (0.20, 0.36), (0.18, 0.32), (0, 0.31)], "Plain", potc, 14, x=x, z=z)
    w.post(x, 0, z, 0.5, h)  # or its leaves would stick out of people's hair
    for i in range(n):
        a = 2 * np.pi * i / n + q.normal() * 0.2
        L = h * q.uniform(0.65, 1)
        out = q.uniform(0.28, 0.62)
        t = np.linspace(0, 1, 7)
        P = np.array(
            [(x + math.sin(a) * out * s**1.5, 0.32 + L * (s - 0.22 * s**3), z + math.cos(a) * out * s**1.5) for s in t]
        )
        sd = np.array([math.cos(a), 0, -math.sin(a)])
        wd = 0.135 * np.sin(np.clip(t * 1.08, 0, 1) * np.pi) ** 0.7 * (t > 0.15) + 0.008
        V = np.concatenate([P - sd * wd[:, None] + (0, 0.025, 0), P, P + sd * wd[:, None] + (0, 0.025, 0)])
        c = lin(tint) * q.uniform(0.8, 1.15)
        F = [(k * 7 + j, k * 7 + j + 1, k * 7 + j + 8, k * 7 + j + 7) for k in (0, 1) for j in range(6)]
        up = np.tile(unit(np.array([math.sin(a) * 0.5, 0.8, math.cos(a) * 0.5])), (21, 1))
        with w.set(cast=i % 2 == 0, glow=0.25):
            w.add(
                V,
                F + [f[::-1] for f in F],
                "Plain",
                np.concatenate([np.tile(c * 0.92, (7, 1)), np.tile(c * 1.08, (7, 1)), np.tile(c * 0.92, (7, 1))]),
                N=up,
            )


def button(name, r, tint):
    """A round button on the present origin, which the program presses along its own axis."""
    with w.thing(name, turned=True), w.set(cast=False):
        w.lathe([(r, 0), (r, r * 0.5), (r * 0.7, r * 0.75), (0, r * 0.8)], "Glow", tint, 12)


def button_post(name, tint):
    w.lathe([(0.17, 0), (0.14, 0.05), (0.10, 0.9), (0.14, 0.95), (0.14, 0.95), (0, 0.95)], "Plain", "#3f4560", 8)
    w.post(0, 0, 0, 0.15, 0.95)
    with w.at(0, 0.95, 0):
        button(name, 0.10, tint)


def spot(id, en, ja, do_en, do_ja, kind, pos, yaw, clip, cam, aim, fov=34, sign_behind=0, **k):
    """A photo place for places.json. The sign that floats over it, or that far behind it, joins the world."""
    with w.at(pos[0], pos[1] + (2.15 if kind == "photo" else 1.85), pos[2], yaw), w.at(0, 0, -sign_behind):
        photo_sign(id + "Sign")
    return dict(
        id=id,
        name=dict(en=en, ja=ja),
        text=dict(en=do_en, ja=do_ja),
        kind=kind,
        position=[round(float(x), 3) for x in pos],
        yaw=yaw,
        clip=clip,
        camera=dict(position=cam, target=aim, fov=fov),
        sign=id + "Sign",
        **k
    )


def photo_sign(name):
    with w.thing(name), w.set(cast=False):
        w.cube(0, -0.085, 0, 0.26, 0.17, 0.09, "Glow", "#f08a7a", bevel=0.012)
        w.cube(0, -0.083, 0, 0.238, 0.01, 0.068, "Glow", "#d9705f", "t")
        w.cube(0, 0.085, 0, 0.10, 0.035, 0.07, "Glow", "#f6a898", "b", taper=0.7)
        w.cube(0.09, 0.085, 0, 0.035, 0.018, 0.035, "Glow", "#ffe3a0", "b")
        for yaw in (0, 180):
            with w.at(0, 0, 0, yaw, 90):
                w.lathe([(0.066, 0.04), (0.062, 0.068), (0.044, 0.068)], "Glow", "#fffaf2", 12)
                w.lathe([(0.044, 0.068), (0, 0.072)], "Glow", "#4c5068", 12)
