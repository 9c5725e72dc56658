"""ArdelMain: a small town that floats over the clouds, at golden hour. West (-X) is the balcony, north (-Z) the shops,
east the café terrace, south the stage.   blender -b --python ardel.py"""
import sys, os

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np, math
from kit import *
import paint, props
from props import tree, bush, pot, bulb, bulbs, button_post, spot

OUT = os.path.join(HERE, "..", "ArdelMain")
TEX = os.path.join(HERE, "textures")
os.makedirs(OUT, exist_ok=True)
MATS = dict(
    Paving=dict(node="Paving", texture="paving.jpg", tile=3, mean=0.82),
    Plaster=dict(node="Walls", texture="plaster.jpg", tile=3, mean=0.9),
    Partition=dict(node="Partitions", texture="plaster.jpg", tile=3, mean=0.9),  # walls that dissolve before a camera
    Roof=dict(node="Roofs", texture="roof.jpg", tile=1.5, mean=0.75),
    Wood=dict(node="Woodwork", texture="wood.jpg", tile=1.2, mean=0.65),
    Plain=dict(node="Stonework", mean=1.0),
    Leaves=dict(node="Foliage", texture="leaves.png", alpha="cut", double=True, mean=0.7),
    Signs=dict(node="SignsAndWindows", texture="signs.jpg", mean=0.8),
    Water=dict(texture="water.png", tile=1.6, alpha="blend", double=True),
    Glow=dict(node="Lamps", unlit=True),
    Beam=dict(unlit=True, alpha="blend"),  # seen from one side only, or whoever looks out of a beam would be dazzled
    Sky=dict(texture="sky.jpg", unlit=True, repeat=False),
    Ghost=dict(mean=0.4),
)
w = props.w = World(MATS)
g = np.random.default_rng(5)
S_ = paint.place
CREAM, STONE, WHITE, TEAL, RED, BLUE, GOLD, IRON, GREEN = (
    "#f6e8d4",
    "#e9dccb",
    "#fffaf2",
    "#5f9c9c",
    "#e07a5f",
    "#5f86b8",
    "#e8b860",
    "#4c5068",
    "#9cc46c",
)


# ----- building kit -----
CORNER = 1.2  # how far behind its front a house's sides let a camera through


def window(x, y, z, ww=0.95, hh=1.3, lit=True, shutter=None, box=True, seed=0):
    t = 0.09
    with w.set(glow=0.85 if lit else 0):
        w.panel(x, y, z + 0.02, ww, hh, "Signs", S_("lit" if lit else "day"))
    w.cube(x, y + hh, z + 0.04, ww + 0.30, 0.12, 0.14, "Plain", WHITE, "k")
    w.cube(x, y - 0.10, z + 0.06, ww + 0.30, 0.10, 0.20, "Plain", WHITE, "k")
    for s in (-1, 1):
        w.cube(x + s * (ww / 2 + t / 2), y, z + 0.03, t, hh, 0.10, "Plain", WHITE, "kbt")
        if shutter:
            w.cube(x + s * (ww / 2 + t + 0.24), y, z + 0.035, 0.42, hh, 0.05, "Plain", shutter, "k")
            for q in range(5):
                w.cube(
                    x + s * (ww / 2 + t + 0.24),
                    y + 0.12 + q * (hh - 0.2) / 5,
                    z + 0.065,
                    0.30,
                    0.045,
                    0.03,
                    "Plain",
                    lin(shutter) * 1.22,
                    "kb",
                )
    if box:
        w.cube(x, y - 0.34, z + 0.17, ww + 0.1, 0.22, 0.24, "Wood", "#c99a78", "k")
        [
            bush(
                x + (i - 1) * 0.34 * ww,
                y - 0.06,
                z + 0.19,
                0.20,
                seed * 5 + i,
                flowers=("#ff9a9a", "#ffd06a", "#fff2f0")[(seed + i) % 3],
                n=9,
            )
            for i in range(3)
        ]


def shopfront(x, y, ww, hh):
    with w.set(glow=0.9):
        w.panel(x, y, 0.03, ww, hh, "Signs", S_("shop"))


def door(x, z, tint, ww=1.0, hh=2.15, y=0):
    with w.set(glow=0.45):
        w.cube(x, y, z + 0.02, ww, hh, 0.08, "Wood", np.minimum(lin(tint) * 1.7 + 0.05, 1.3), "k")
    w.cube(x, y + hh, z + 0.04, ww + 0.28, 0.16, 0.16, "Plain", WHITE, "k")
    for s in (-1, 1):
        w.cube(x + s * (ww / 2 + 0.06), y, z + 0.03, 0.12, hh, 0.12, "Plain", WHITE, "k")
    w.panel(x, y + 1.15, z + 0.068, 0.5, 0.72, "Signs", S_("lit"))
    w.ball(x + ww * 0.36, y + 1.0, z + 0.11, 0.04, "Plain", GOLD, 6, 4)
    w.cube(x, y, z + 0.25, ww + 0.4, 0.10, 0.5, "Plain", STONE, "k")


def dial(x, y, z, r):
    """The clock of the tower, without the corners of its picture."""
    u0, v0, u1, v1 = S_("clock")
    edge = np.array(ring(1, 0, 360, 33)[:-1])
    rim = (edge[:, 0] * r + x, edge[:, 1] * r + y, np.full(32, z))
    uv = np.array([u0 + u1, v0 + v1]) / 2 + edge * [u1 - u0, v0 - v1] / 2 * 0.97
    w.add(np.stack(rim, 1), [tuple(range(32))[::-1]], "Signs", uv=uv)


def awning(x, y, z, ww, d=1.1, drop=0.45, a="#fffaf2", b=RED, n=9):
    for i in range(n):
        x0 = x - ww / 2 + ww * i / n
        x1 = x0 + ww / n
        c = b if i % 2 == 0 else a
        w.quad([(x0, y - drop, z + d), (x1, y - drop, z + d), (x1, y, z + 0.05), (x0, y, z + 0.05)], "Plain", c)
        w.quad([(x1, y - drop, z + d), (x0, y - drop, z + d), (x0, y, z + 0.05), (x1, y, z + 0.05)], "Plain", lin(c) * 0.8)
        m = (x0 + x1) / 2
        w.add(
            [
                (x0, y - drop, z + d),
                (x0, y - drop - 0.14, z + d),
                (m, y - drop - 0.22, z + d),
                (x1, y - drop - 0.14, z + d),
                (x1, y - drop, z + d),
            ],
            [(0, 1, 2, 3, 4), (4, 3, 2, 1, 0)],
            "Plain",
            c,
        )
    with w.set(slender=True):
        w.wedge(*([(a, y, z), (a, y - drop, z + d), (a, y - drop, z)] for a in (x - ww / 2, x + ww / 2)))
    for s in (-1, 1):
        w.tube([(x + s * ww / 2, y - 0.9, z + 0.05), (x + s * ww / 2, y - drop, z + d)], 0.02, "Plain", IRON, 4)


def gable(ww, d, h, rise, tint, over=0.35, ridge="x"):
    """Roof over a box whose front is at z = 0 and back at z = -d."""
    o = over
    t = 0.14
    if ridge == "x":
        k = rise / (d / 2)
        F = [
            (-ww / 2 - o, h - k * o, o),
            (ww / 2 + o, h - k * o, o),
            (ww / 2 + o, h + rise, -d / 2),
            (-ww / 2 - o, h + rise, -d / 2),
        ]
        B = [
            (ww / 2 + o, h - k * o, -d - o),
            (-ww / 2 - o, h - k * o, -d - o),
            (-ww / 2 - o, h + rise, -d / 2),
            (ww / 2 + o, h + rise, -d / 2),
        ]
        G = [[(s * ww / 2, h, 0), (s * ww / 2, h, -d), (s * ww / 2, h + rise, -d / 2)] for s in (-1, 1)]
    else:
        k = rise / (ww / 2)
        F = [(ww / 2 + o, h - k * o, o), (ww / 2 + o, h - k * o, -d - o), (0, h + rise, -d - o), (0, h + rise, o)]
        B = [(-ww / 2 - o, h - k * o, -d - o), (-ww / 2 - o, h - k * o, o), (0, h + rise, o), (0, h + rise, -d - o)]
        G = [[(ww / 2, h, -d), (-ww / 2, h, -d), (0, h + rise, -d)], [(-ww / 2, h, 0), (ww / 2, h, 0), (0, h + rise, 0)]]
    for P in (F, B):
        P = np.array(P, float)
        L = np.linalg.norm(P[1] - P[0])
        H = np.linalg.norm(P[3] - P[0])
        w.add(P, [(0, 1, 2, 3)], "Roof", tint, uv=np.array([(0, H), (L, H), (L, 0), (0, 0)]) / 1.5)
        n = unit(np.cross(P[1] - P[0], P[3] - P[0]))
        Q = P - n * t
        w.add(np.concatenate([P, Q]), [(4, 5, 1, 0), (5, 6, 2, 1), (7, 4, 0, 3), (7, 6, 5, 4)], "Plain", "#d8b49c")
    for s, t3 in zip((-1, 1), G):
        w.add(t3, [(0, 1, 2), (2, 1, 0)], "Plaster", w.wall)
    a, b = (F[3], F[2]) if ridge == "x" else (F[3], F[2])
    w.tube([a, b], 0.09, "Plain", lin(tint) * 0.85, 5)


def house(x, z, yaw, ww, h, wall, roof, d=3.6, ridge="x", rise=1.7, y=0):
    w.wall = wall
    walls(ww, d, h, wall)
    # It leans on the walls, since from a camera within the house its top would hide the legs of whoever is outside.
    w.cube(0, 0, -d / 2 + 0.02, ww + 0.12, 0.55, d + 0.12, "Plain", STONE, "bt", taper=ww / (ww + 0.12))
    w.cube(0, h - 0.22, -d / 2, ww + 0.16, 0.20, d + 0.16, "Plain", WHITE, "")
    gable(ww, d, h, rise, roof, ridge=ridge)
    w.cube(ww * 0.28, h + 0.3, -d * 0.62, 0.5, rise + 0.5, 0.5, "Plaster", "#f0d9c4", "b")
    w.cube(ww * 0.28, h + rise + 0.8, -d * 0.62, 0.62, 0.12, 0.62, "Plain", "#d8a48a", "")
    hollow(ww, d, h)
    w.block(ww * 0.28, h + 0.3, -d * 0.62, 0.6, rise + 0.62, 0.6)
    o = 0.35
    if ridge == "x":
        eaves = h - rise / (d / 2) * o
        w.wedge(*([(a, eaves, o), (a, eaves, -d - o), (a, h + rise, -d / 2)] for a in (-ww / 2 - o, ww / 2 + o)))
    else:
        eaves = h - rise / (ww / 2) * o
        w.wedge(*([(-ww / 2 - o, eaves, a), (ww / 2 + o, eaves, a), (0, h + rise, a)] for a in (o, -d - o)))
    back(ww, d, h)


def walls(ww, d, h, tint):
    with w.set(edge=2.2):
        w.cube(0, 0, -d / 2, ww, h, d, "Plaster", tint, "btlr")
        w.cube(0, 0, -CORNER / 2, ww, h, CORNER, "Partition", tint, "btfk")
        w.cube(0, 0, -(d + CORNER) / 2, ww, h, d - CORNER, "Plaster", tint, "btfk")


def hollow(ww, d, h):
    """
    The solids of a house into which the camera behind a visitor may go through the front, since walls cannot be seen from
    within. It comes out at the corners, which dissolve, but not farther back, where a wall would hide the visitor.
    """
    with w.set(shell=True):
        w.block(0, 0, -d / 2, ww + 0.1, h, d + 0.1)
    for s in (-1, 1):
        w.block(s * (ww / 2 - 0.05), 0, -(d + CORNER) / 2, 0.2, h, d - CORNER)
    w.block(0, 0, 0.05 - d, ww, h, 0.2)


def back(ww, d, h):
    """What only somebody in flight sees of a house: windows, and the footing on which it juts out over the clouds."""
    with w.at(0, -0.02, -d / 2, 0, 180):
        w.cube(0, 0, 0, ww + 0.12, 2.6, d + 0.08, "Paving", "#f0dcca", taper=0.55)
        w.block(0, 0, 0, ww + 0.1, 1.4, d)
    with w.at(0, 0, -d, 180):
        for i, y in enumerate(np.arange(1.2, h - 1.4, 2.4)):
            for j, x in enumerate((0,) if ww < 4 else (-ww / 4, ww / 4)):
                window(x, y, 0, 0.85, 1.1, (i + j) % 2 == 0, box=False)


def lamp(x, z, y=0, h=2.9):
    w.lathe(
        [(0.16, 0), (0.16, 0.12), (0.09, 0.2), (0.05, 0.35), (0.045, h - 0.35), (0.08, h - 0.3), (0.02, h - 0.22)],
        "Plain",
        IRON,
        8,
        x=x,
        y=y,
        z=z,
    )
    glow = lin("#fff0c0") * np.repeat([(1, 0.7, 0.38), (1, 1, 1), (1, 0.92, 0.75), (1, 0.66, 0.32)], 9, 0)
    w.lathe([(0.07, 0), (0.15, 0.10), (0.15, 0.34), (0.06, 0.42)], "Glow", glow, 8, x=x, y=y + h - 0.26, z=z)
    w.lathe([(0.21, 0), (0.05, 0.16), (0.02, 0.26)], "Plain", IRON, 8, x=x, y=y + h + 0.10, z=z)
    LAMPS.append(((x, y + h - 0.05, z), np.array([1.0, 0.62, 0.28]) * 0.55, 4.2))
    w.post(x, y, z, 0.14, h + 0.3)


def flags(a, b, sag=0.6, n=12):
    a, b = np.array(a, float), np.array(b, float)
    d = unit(b - a)
    for i in range(n):
        q = (i + 0.5) / n
        p = a + (b - a) * q - (0, sag * 4 * q * (1 - q), 0)
        w.add(
            [p - d * 0.13, p + d * 0.13, p - (0, 0.30, 0)],
            [(0, 1, 2), (2, 1, 0)],
            "Plain",
            ("#f4a08c", "#fff3dc", "#8fc4c8", "#f6d080")[i % 4],
        )


def table(x, z, y):
    w.lathe([(0.02, 0.70), (0.34, 0.70), (0.36, 0.725), (0.34, 0.75), (0, 0.75)], "Plain", WHITE, 14, x=x, y=y, z=z)
    w.lathe([(0.20, 0), (0.20, 0.03), (0.03, 0.08), (0.03, 0.70)], "Plain", IRON, 8, x=x, y=y, z=z)
    w.pillar(x, y, z, 0.34, 0.75, 8)
    for dx, dz, c in ((0.12, 0.08, "#fffaf2"), (-0.13, -0.05, "#8fc4c8")):
        w.lathe(
            [(0.025, 0), (0.042, 0.02), (0.05, 0.09), (0.043, 0.09), (0.035, 0.03)], "Plain", c, 8, x=x + dx, y=y + 0.75, z=z + dz
        )
    w.lathe([(0.03, 0), (0.10, 0.012), (0, 0.016)], "Plain", "#fffaf2", 10, x=x - 0.02, y=y + 0.75, z=z + 0.16)
    w.cube(x - 0.02, y + 0.765, z + 0.16, 0.09, 0.05, 0.07, "Plain", "#f0b078", "b")


def chair(x, z, y, yaw, tint=TEAL):
    with w.at(x, y, z, yaw):
        w.cube(0, 0.41, 0, 0.42, 0.04, 0.42, "Wood", "#d9a880")
        for a in (-0.17, 0.17):
            for b in (-0.17, 0.17):
                w.cube(a, 0, b, 0.035, 0.41, 0.035, "Plain", tint, "bt")
            w.cube(a, 0.45, -0.19, 0.035, 0.42, 0.035, "Plain", tint, "b")
        for q in (0.60, 0.72, 0.83):
            w.cube(0, q, -0.19, 0.34, 0.05, 0.025, "Wood", "#d9a880")
        w.block(0, 0, -0.02, 0.42, 0.45, 0.42)


def bench(x, z, y, yaw, L=1.7):
    with w.at(x, y, z, yaw):
        for q in (-0.15, 0, 0.15):
            w.cube(0, 0.41, q, L, 0.04, 0.13, "Wood", "#dcae88")
        for q in (0.62, 0.77):
            w.cube(0, q, -0.25, L, 0.11, 0.03, "Wood", "#dcae88")
        for s in (-1, 1):
            [w.cube(s * (L / 2 - 0.15), 0, b, 0.05, 0.41, 0.05, "Plain", IRON, "b") for b in (-0.17, 0.17)]
            w.cube(s * (L / 2 - 0.15), 0.36, 0, 0.05, 0.05, 0.36, "Plain", IRON)
            w.cube(s * (L / 2 - 0.15), 0.41, -0.22, 0.05, 0.48, 0.05, "Plain", IRON, "b")
        w.block(0, 0, 0, L, 0.45, 0.46)
        with w.set(slender=True):  # or whoever sits there could not be seen from behind
            w.block(0, 0.45, -0.25, L, 0.45, 0.06)


def baluster(x, z, y=0, h=0.78):
    w.lathe(
        [(0.075, 0), (0.045, 0.07), (0.07, 0.17), (0.088, 0.28), (0.066, 0.42), (0.040, 0.58), (0.045, 0.68), (0.075, h)],
        "Plain",
        "#f6ead9",
        8,
        x=x,
        y=y,
        z=z,
    )


def parapet(P, y=0, h=0.62, t=0.30):
    """A low wall along points (x, z), with a cap to sit on."""
    for (x0, z0), (x1, z1) in zip(P[:-1], P[1:]):
        L = math.hypot(x1 - x0, z1 - z0)
        yaw = -math.degrees(math.atan2(z1 - z0, x1 - x0))
        with w.at((x0 + x1) / 2, y, (z0 + z1) / 2, yaw):
            with w.set(edge=2.2):
                w.cube(0, 0, 0, L + 0.05, h - 0.10, t, "Paving", "#f3e6d8", "b")
            # It stays before every camera, as do the stones below it, which are dark on top.
            w.cube(0, h - 0.10, 0, L + 0.08, 0.12, t + 0.12, "Plaster", "#fff3e2")
            w.block(0, 0, 0, L + 0.08, h + 0.02, t + 0.12)


def bed(x0, x1, z0, z1, seed):
    """Flowers at the foot of a wall, where whoever stood there would leave the camera behind them no room."""
    x, z, ww, d = (x0 + x1) / 2, (z0 + z1) / 2, x1 - x0, z1 - z0
    with w.set(glow=0.5):
        w.cube(x, 0, z, ww, 0.26, d, "Plain", "#fff0de", "b")
        w.cube(x, 0.26, z, ww - 0.16, 0.04, d - 0.16, "Plain", "#a9cb78", "b")
    n = max(1, round(max(ww, d) / 0.62))
    for i in range(n):
        t = (i + 0.5) / n
        a, b = (x0 + ww * t, z) if ww > d else (x, z0 + d * t)
        bush(a, 0.46, b, (0.43 + 0.06 * (i % 2)) * min(ww, d), seed + i, flowers=("#ff9fb0", "#fff2f0", "#ffd06a")[i % 3], n=16)
    with w.set(slender=True):
        w.block(x, 0, z, ww, 0.75, d)


LAMPS = []
C = math.cos
R = math.radians


def ring(r, a0, a1, n, cx=0, cz=0):
    return [(cx + r * math.sin(R(a)), cz + r * math.cos(R(a))) for a in np.linspace(a0, a1, n)]


# ----- ground -----
SHORE = [
    (15.4 * math.sin(a) * (1 + 0.03 * math.sin(3 * a + 1)), 14.4 * math.cos(a) * (1 + 0.03 * math.sin(4 * a)))
    for a in np.linspace(0, 2 * np.pi, 56, endpoint=False)
]
with w.set(edge=2.2):
    w.slab(SHORE, None, 0, "Paving", "#fff4e6", grid=1.9)
w.prism(SHORE, -1.2, 0)
with w.at(scale=(15.4, 1, 14.4)):
    w.pillar(0, -10.2, 0, 0.12, 8.2, 20, r2=1.0)
    w.pillar(0, -2.0, 0, 1.0, 1.5, 20, r2=1.07)
n = len(SHORE)
q = np.random.default_rng(3)
V = [(x, 0, z) for x, z in SHORE]
lay = [(1.03, -0.30), (1.05, -0.9), (0.97, -2.0), (0.80, -3.6), (0.58, -5.6), (0.33, -7.8), (0.10, -10.2)]
for k, (s, y) in enumerate(lay):
    V += [
        (x * s * (1 + q.normal() * 0.035 * (k > 1)), y + q.normal() * 0.28 * (k > 1), z * s * (1 + q.normal() * 0.035 * (k > 1)))
        for x, z in SHORE
    ]
F = [(i * n + j, (i + 1) * n + j, (i + 1) * n + (j + 1) % n, i * n + (j + 1) % n) for i in range(len(lay)) for j in range(n)]
w.glow = 0.30
Cc = np.array([lin("#a9cb78") * 1.0 if i < 2 else lin("#c9a9a0") * (1 - 0.04 * i) for i in range(len(lay) + 1) for _ in range(n)])
w.add(V, F, "Plain", Cc)
w.glow = 0
# balcony over the clouds
BAL = (-14.2, 0)
deck = (
    [(BAL[0] + 3.4, -3.9)]
    + [(BAL[0] - 3.9 * math.sin(R(a)), -3.9 * math.cos(R(a))) for a in np.linspace(0, 180, 19)]
    + [(BAL[0] + 3.4, 3.9)]
)
with w.set(edge=2):
    w.slab(deck, -0.5, 0.04, "Paving", "#fffaf0", side="Plain", stint=STONE, grid=1)
w.glow = 0.42
w.add([(x, -0.5, z) for x, z in deck], [tuple(range(len(deck)))[::-1], tuple(range(len(deck)))], "Plain", STONE)
w.glow = 0
w.prism(deck, -1.2, 0.04)
# Kerb stones where the plaza's paving ends: a row of the painted ones. People's shadows lie 4 mm over what is solid.
kerb = [(BAL[0] + 0.4, -3.9), (BAL[0] + 3.4, -3.9), (BAL[0] + 3.4, 3.9), (BAL[0] + 0.4, 3.9)]
for (x0, z0), (x1, z1) in zip(kerb[:-1], kerb[1:]):
    a = math.hypot(x1 - x0, z1 - z0) / 2
    with w.at((x0 + x1) / 2, 0, (z0 + z1) / 2, -math.degrees(math.atan2(z1 - z0, x1 - x0))), w.set(edge=1.1):
        b, c = a - 0.31, a + 0.03  # mitred at the corners
        V = np.array([(-c, 0, -0.03), (c, 0, -0.03), (a, 0.043, 0), (-a, 0.043, 0), (b, 0.043, 0.31), (-b, 0.043, 0.31)])
        uv = np.column_stack([V[:, 0] / 3, (0.438, 0.438, 0.424, 0.424, 0.32, 0.32)])
        w.add(V[2:], [(0, 1, 3, 2)], "Paving", "#fae4d2", uv=uv[2:])
        with w.set(glow=0.55):
            w.add(V[:4], [(1, 0, 3, 2)], "Paving", "#f2dadc", uv=uv[:4])
w.lathe([(0.2, -4.2), (1.0, -3.0), (2.6, -1.4), (3.6, -0.5)], "Plain", "#d9bfae", 20, x=BAL[0], z=0)
w.pillar(BAL[0], -4.2, 0, 0.3, 3.0, 12, r2=3.0)
rail = [(BAL[0] - 3.72 * math.sin(R(a)), -3.72 * math.cos(R(a))) for a in np.linspace(2, 178, 45)]
for i, (x, z) in enumerate(rail):
    if i % 11 == 0:
        w.cube(x, 0.04, z, 0.30, 1.0, 0.30, "Plain", "#fff3e2", "b")
        w.ball(x, 1.14, z, 0.14, "Plain", "#fff3e2", 8, 6)
    else:
        baluster(x, z, 0.10)
w.tube([(x, 0.96, z) for x, z in rail], 0.075, "Plain", "#fff3e2", 6)
w.tube([(x, 0.09, z) for x, z in rail], 0.07, "Plain", "#fff3e2", 5)
for (x0, z0), (x1, z1) in zip(rail[:-4:4], rail[4::4]):
    with w.at((x0 + x1) / 2, 0, (z0 + z1) / 2, -math.degrees(math.atan2(z1 - z0, x1 - x0))):
        w.block(0, 0, 0, math.hypot(x1 - x0, z1 - z0) + 0.06, 1.05, 0.2)
bench(-12.1, -2.9, 0.04, -75)
lamp(-13.3, -4.6)
pot(-15.9, 0.04, 3.0, 1.1, seed=3, flowers="#ff9fb0")
pot(-11.9, 0, -4.4, 1.1, seed=4, flowers="#ffd06a")
with w.at(-17.1, 0.04, 1.5, -115):  # a telescope to hold, on its stand
    w.lathe([(0.16, 0), (0.16, 0.04), (0.035, 0.08), (0.03, 1.05), (0.06, 1.10), (0.06, 1.10), (0, 1.10)], "Plain", IRON, 8)
    w.cube(0, 1.10, 0, 0.09, 0.02, 0.22, "Wood", "#c99a78")
    w.post(0, 0, 0, 0.14, 1.15)
    with w.at(0, 1.14, -0.15, 0, -4), w.thing("Telescope", turned=True), w.set(cast=False, glow=0.7), w.at(pitch=90):
        w.lathe([(0, 0), (0.015, 0), (0.015, 0), (0.015, 0.07), (0.020, 0.075), (0.020, 0.15)], "Plain", GOLD, 10)
        w.lathe([(0.020, 0.15), (0.026, 0.152), (0.028, 0.28)], "Plain", "#3f6f78", 10)
        w.lathe([(0.028, 0.28), (0.034, 0.284), (0.034, 0.32), (0.034, 0.32), (0.027, 0.32)], "Plain", GOLD, 10)
        w.lathe([(0.027, 0.316), (0, 0.32)], "Glow", "#cfeaff", 10)
# The wall runs all round the town, from the balcony to the café. It leaves out the alleys, where a camera would have no room.
parapet([(-14.2, 3.8), (-13.6, 4.1), (-12.9, 6.8), (-11.0, 9.4), (-9.8, 10.6), (-5.6, 12.9)])
parapet([(-5.6, 12.9), (-2.0, 13.6), (2.0, 13.6), (6.2, 12.9), (9.4, 10.9), (12.0, 8.3), (13.6, 6.4), (13.5, 4.6)])
parapet([(-14.2, -3.8), (-13.7, -4.1), (-12.9, -6.6), (-10.1, -7.6)])
parapet([(9.6, -9.0), (12.7, -6.6), (13.5, -5.2)])
for alley in ([(-6.35, -9.95), (-5.3, -10.3)], [(-0.5, -11.1), (0.65, -11.35)], [(3.55, -11.25), (4.7, -10.85)]):
    parapet(alley)

# ----- fountain -----
FX, FZ = -1.6, 0.2
with w.set(edge=1):
    w.lathe(
        [(2.15, 0), (2.15, 0.10), (2.02, 0.12), (1.98, 0.36), (2.10, 0.40), (2.12, 0.46), (1.72, 0.46), (1.70, 0.12)],
        "Plain",
        "#fff0de",
        32,
        x=FX,
        z=FZ,
    )

with w.set(edge=1.4):
    w.lathe([(3.45, 0.003), (2.95, 0.003)], "Paving", "#c9d6e6", 40, x=FX, z=FZ)
    w.lathe([(5.3, 0.003), (5.05, 0.003)], "Paving", "#eec0a8", 48, x=FX, z=FZ)
w.lathe(
    [
        (0.34, 0),
        (0.22, 0.4),
        (0.18, 0.9),
        (0.30, 1.05),
        (0.95, 1.32),
        (1.0, 1.40),
        (0.9, 1.40),
        (0.2, 1.22),
        (0.13, 1.35),
        (0.12, 1.75),
        (0.42, 1.95),
        (0.44, 2.0),
        (0.38, 2.0),
        (0.08, 1.9),
        (0.06, 2.15),
        (0.10, 2.24),
        (0, 2.36),
    ],
    "Plain",
    "#fff0de",
    18,
    x=FX,
    z=FZ,
)
w.lathe([(1.71, 0.18), (0.2, 0.18)], "Plain", "#a8d4dc", 28, x=FX, z=FZ)  # one wades, and steps out over the rim
w.pillar(FX, 0, FZ, 1.8, 0.18, 16)
for i in range(16):
    V = [
        (FX + r * math.sin(np.pi * k / 8), y, FZ + r * math.cos(np.pi * k / 8))
        for y in (0, 0.46)
        for k in (i, i + 1)
        for r in (1.72, 2.13)
    ]
    w.hull(V, [(0, 1, 3, 2), (4, 5, 7, 6), (0, 2, 6, 4), (1, 3, 7, 5), (0, 1, 5, 4), (2, 3, 7, 6)])
with w.set(slender=True):
    w.pillar(FX, 0, FZ, 0.95, 1.4, 8)
    w.pillar(FX, 1.4, FZ, 0.42, 0.9, 8)
with w.at(FX, 0, FZ), w.thing("FountainWater", flows=[0, -0.25]), w.set(cast=False, glow=0.80):
    w.lathe([(1.74, 0.34), (1.2, 0.34), (0.6, 0.34), (0, 0.34)], "Water", "#d4f0fa", 28)
    w.lathe([(0.92, 1.37), (0, 1.37)], "Water", "#eefaff", 16)
    w.lathe([(0.36, 1.98), (0, 1.99)], "Water", "#f4fcff", 10)
    for i in range(12):
        a = 2 * np.pi * i / 12
        t = np.linspace(0, 1, 8)
        w.tube(
            [((0.92 + 0.42 * q) * math.sin(a), 1.42 + 0.10 * q - 1.18 * q * q, (0.92 + 0.42 * q) * math.cos(a)) for q in t],
            0.011 + 0.016 * t,
            "Water",
            "#ffffff",
            4,
        )
        if i % 2:
            t = t[:6] / t[5]
            w.tube(
                [((0.36 + 0.26 * q) * math.sin(a), 2.0 + 0.12 * q - 0.74 * q * q, (0.36 + 0.26 * q) * math.cos(a)) for q in t],
                0.009 + 0.011 * t,
                "Water",
                "#ffffff",
                4,
            )
        w.lathe([(0.16, 0.352), (0.10, 0.365), (0, 0.352)], "Water", "#ffffff", 7, x=1.34 * math.sin(a), z=1.34 * math.cos(a))

# ----- shops in the north -----
with w.at(-8.1, 0, -8.6, 34):
    house(0, 0, 0, 4.5, 5.2, "#fbe3d0", "#7fa8b0")
    door(-1.35, 0, "#e98f86")
    shopfront(0.55, 0.75, 2.1, 1.55)
    w.cube(0.55, 0.62, 0.08, 2.3, 0.12, 0.22, "Plain", WHITE, "k")
    awning(0.55, 2.75, 0, 2.7, b="#ef9a90")
    w.panel(0.2, 2.86, 0.05, 2.6, 0.60, "Signs", S_("flowers"))
    window(-1.1, 3.75, 0, 0.8, 1.0, seed=1)
    window(1.0, 3.75, 0, 0.8, 1.0, False, seed=2)
    for i, (a, b, f) in enumerate(
        (
            (-0.35, 0.75, "#ff9fb0"),
            (0.15, 0.95, "#ffd06a"),
            (0.65, 0.8, "#fff4f4"),
            (1.15, 0.95, "#c9a4f0"),
            (1.6, 0.75, "#ff8f7a"),
        )
    ):
        pot(a, 0, b, 0.9 + 0.2 * (i % 2), ("#d98a6a", "#fff3e2", "#8fc4c8")[i % 3], 20 + i, flowers=f)
with w.at(-2.9, 0, -10.6, 9):
    house(0, 0, 0, 5.0, 6.3, "#fff2dc", "#e2835f", ridge="z", rise=2.2)
    door(1.55, 0, "#5f86b8")
    shopfront(-0.65, 0.75, 2.3, 1.6)
    w.cube(-0.65, 0.62, 0.08, 2.5, 0.12, 0.22, "Plain", WHITE, "k")
    awning(-0.65, 2.8, 0, 2.8, b="#6f92c4")
    w.panel(-0.3, 2.92, 0.05, 2.7, 0.64, "Signs", S_("letters"))
    for i, (a, b) in enumerate(((-1.3, 4.1), (1.3, 4.1))):
        window(a, b, 0, 0.9, 1.25, i == 0, "#7fa8b0", seed=3 + i)
    window(0, 6.15, 0, 0.7, 0.95, True, box=False)
    w.cube(2.16, 0, 0.22, 0.10, 2.0, 0.10, "Wood", "#c99a78")
# the poster stands on its own board, where one sees it from the plaza; a camera looks over it
with w.at(0.9, 0, -6.7, 14):
    for s in (-1, 1):
        w.cube(s * 0.46, 0, 0, 0.06, 1.62, 0.06, "Wood", "#b98a6c")
    w.cube(0, 0.36, 0, 0.86, 1.2, 0.04, "Wood", "#c99a78")
    for yaw in (0, 180):
        with w.at(yaw=yaw), w.set(glow=0.3):
            w.panel(0, 0.4, 0.025, 0.8, 1.12, "Signs", S_("poster"))
    w.cube(0, 1.62, 0, 1.14, 0.05, 0.24, "Wood", "#e2835f")
    with w.set(slender=True):
        w.block(0, 0, 0, 1.0, 1.65, 0.2)
with w.at(2.1, 0, -11.2, -2):  # clock tower
    w.wall = "#fbe9d6"
    walls(3.0, 3.0, 10.2, w.wall)
    w.cube(0, 0, -1.5, 3.2, 0.8, 3.2, "Plain", STONE, "bt", taper=3 / 3.2)
    w.cube(0, 6.9, -1.5, 3.2, 0.18, 3.2, "Plain", WHITE)
    w.cube(0, 10.2, -1.5, 3.5, 0.3, 3.5, "Plain", WHITE)
    dial(0, 8.55, 0.02, 1.17)
    a = 1.95
    w.add(
        [(-a, 10.4, a - 1.5), (a, 10.4, a - 1.5), (a, 10.4, -a - 1.5), (-a, 10.4, -a - 1.5), (0, 15.4, -1.5)],
        [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4)],
        "Roof",
        "#6f92c4",
        uv=np.array([(0, 3.5), (2.6, 3.5), (1.3, 0), (0, 3.5)] * 4),
    )
    w.tube([(0, 15.2, -1.5), (0, 16.4, -1.5)], 0.05, "Plain", GOLD, 5)
    w.ball(0, 16.4, -1.5, 0.16, "Plain", GOLD, 8, 5)
    door(0, 0, "#c98a68", 1.2, 2.4)
    window(0, 3.6, 0, 0.8, 1.3, True, "#7fa8b0", seed=7)
    window(0, 5.5, 0, 0.6, 0.8, False, box=False)
    hollow(3.1, 3.1, 10.4)
    w.hull(
        [(-a, 10.4, a - 1.5), (a, 10.4, a - 1.5), (a, 10.4, -a - 1.5), (-a, 10.4, -a - 1.5), (0, 15.4, -1.5)],
        [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4), (3, 2, 1, 0)],
    )
    w.cube(0, 10.36, -1.5, 2 * a, 0.04, 2 * a, "Plain", "#d8b49c", "t")
    back(3.0, 3.0, 10.2)
with w.at(7.0, 0, -9.8, -22):
    house(0, 0, 0, 5.2, 5.6, "#f9dccb", "#7fa8b0")
    door(-0.2, 0, "#7fa8b0")
    window(-1.75, 1.1, 0, 0.9, 1.3, True, "#e98f86", seed=8)
    window(1.5, 1.1, 0, 0.9, 1.3, True, "#e98f86", seed=9)
    window(-1.5, 3.85, 0, 0.85, 1.1, False, "#e98f86", seed=10)
    window(0, 3.85, 0, 0.85, 1.1, True, None, seed=11)
    window(1.5, 3.85, 0, 0.85, 1.1, False, "#e98f86", seed=12)

# ----- café terrace, 1.2 m up -----
TY = 1.2
T0, T1, Z0, Z1 = 6.6, 13.6, -5.2, 4.6
LT = [(T0, Z0), (T1, Z0), (14.4, 0), (T1, Z1), (T0, Z1)]
with w.set(edge=2.2):
    V = [(x, TY, z) for x in np.linspace(T0, T1, 7) for z in np.linspace(Z0, Z1, 9)]
    w.add(V, [(i * 9 + j, i * 9 + j + 1, i * 9 + j + 10, i * 9 + j + 9) for i in range(6) for j in range(8)], "Paving", "#ffeedd")
    w.add([(T0, 0, Z0), (T0, 0, Z1), (T0, TY, Z1), (T0, TY, Z0)], [(0, 1, 2, 3)], "Paving", "#f6e4d2")
    w.add([(T0, 0, Z1), (T1, 0, Z1), (T1, TY, Z1), (T0, TY, Z1)], [(0, 1, 2, 3)], "Paving", "#f6e4d2")
    w.add([(T1, 0, Z0), (T0, 0, Z0), (T0, TY, Z0), (T1, TY, Z0)], [(0, 1, 2, 3)], "Paving", "#f6e4d2")
    w.add([(T1, 0, Z1), (T1, 0, Z0), (T1, TY, Z0), (T1, TY, Z1)], [(0, 1, 2, 3)], "Paving", "#f6e4d2")
w.block((T0 + T1) / 2, 0, (Z0 + Z1) / 2, T1 - T0, TY, Z1 - Z0)
for i in range(7):
    with w.set(edge=1.1):  # the low sun would make treads and risers alike
        for tint, skip in (("#fff0de", "blrfk"), ("#dcc0b0", "btrfk")):
            w.cube(T0 - 0.32 * (i + 0.5), TY - 0.15 * (i + 2), -0.2, 0.32, 0.15, 3.0, "Plain", tint, skip)
    w.block(T0 - 0.16 * (i + 1), 0, -0.2, 0.32 * (i + 1), TY - 0.15 * (i + 1), 3.0)
with w.set(slender=True):  # capsules, and so cameras, glide over this slope; soles and shadows lie on the treads below it
    w.wedge(*([(T0, 0, c), (T0 - 2.56, 0, c), (T0, TY, c)] for c in (-1.7, 1.3)))
for z in (-1.85, 1.45):  # cheeks of the stairs
    w.glow = 0.45
    w.add(
        [
            (T0, 0, z - 0.15),
            (T0 - 2.7, 0, z - 0.15),
            (T0 - 2.7, 0.28, z - 0.15),
            (T0, TY + 0.28, z - 0.15),
            (T0, 0, z + 0.15),
            (T0 - 2.7, 0, z + 0.15),
            (T0 - 2.7, 0.28, z + 0.15),
            (T0, TY + 0.28, z + 0.15),
        ],
        [(0, 1, 2, 3), (7, 6, 5, 4), (3, 2, 6, 7), (2, 1, 5, 6), (0, 3, 7, 4)],
        "Plain",
        STONE,
    )
    w.glow = 0
    w.cube(T0 - 2.75, 0, z, 0.34, 0.62, 0.34, "Plain", "#fff3e2", "b")
    with w.set(slender=True):
        w.wedge(*([(T0, 0, c), (T0 - 3.3, 0, c), (T0, TY + 0.28, c)] for c in (z - 0.15, z + 0.15)))
    w.post(T0 - 2.75, 0, z, 0.2, 1.0)
    pot(T0 - 2.75, 0.62, z, 0.62, "#fff3e2", int(z * 3 + 40), flowers="#ff9fb0")
# ramp along the terrace, and a steep little slide
RX = T0 - 0.75
with w.set(edge=2):
    w.add([(T0 - 1.5, 0, 8.9), (T0, 0, 8.9), (T0, TY, 3.7), (T0 - 1.5, TY, 3.7)], [(0, 1, 2, 3)], "Paving", "#ffeedd")
    w.add([(T0 - 1.5, 0, 8.9), (T0 - 1.5, TY, 3.7), (T0 - 1.5, 0, 3.7)], [(0, 1, 2)], "Paving", "#f0dcca")
    w.add([(T0, 0, 8.9), (T0, 0, 3.7), (T0, TY, 3.7)], [(0, 1, 2)], "Paving", "#f0dcca")
    w.cube(RX, 0, 3.05, 1.5, TY, 1.3, "Paving", "#ffeedd", "b")
w.hull(
    [(T0 - 1.5, 0, 8.9), (T0, 0, 8.9), (T0, 0, 3.7), (T0 - 1.5, 0, 3.7), (T0, TY, 3.7), (T0 - 1.5, TY, 3.7)],
    [(0, 3, 2, 1), (0, 1, 4, 5), (2, 3, 5, 4), (1, 2, 4), (0, 5, 3)],
)
w.block(RX, 0, 3.05, 1.5, TY, 1.3)
for a, b in (((T0 - 1.5, 0, 8.9), (T0 - 1.5, TY, 3.7)), ((T0 - 1.5, TY, 3.7), (T0 - 1.5, TY, 2.4))):
    a, b = np.array(a), np.array(b)
    w.tube([a + (0, 0.85, 0), b + (0, 0.85, 0)], 0.03, "Plain", GOLD, 5)
    w.tube([a + (0, 0.45, 0), b + (0, 0.45, 0)], 0.018, "Plain", GOLD, 4)
    k = max(2, int(np.linalg.norm(b - a) / 1.2))
    for t in np.linspace(0, 1, k):
        p = a + (b - a) * t
        w.tube([p, p + (0, 0.85, 0)], 0.022, "Plain", GOLD, 4)
    with w.set(slender=True):
        for rise in ([a, b, b + (0, 0.88, 0)], [a, b + (0, 0.88, 0), a + (0, 0.88, 0)]):
            w.wedge(np.array(rise) - (0.03, 0, 0), np.array(rise) + (0.03, 0, 0))
with w.set(glow=0.75):
    w.add([(T0, TY, -4.4), (T0, TY, -3.4), (T0 - 1.2, 0.0, -3.4), (T0 - 1.2, 0, -4.4)], [(0, 3, 2, 1)], "Plain", "#8fc4c8")
w.hull(
    [(T0, 0, -4.4), (T0, 0, -3.4), (T0 - 1.2, 0, -3.4), (T0 - 1.2, 0, -4.4), (T0, TY, -4.4), (T0, TY, -3.4)],
    [(0, 1, 2, 3)[::-1], (0, 4, 5, 1), (2, 5, 4, 3), (1, 5, 2), (0, 3, 4)],
)
for z in (-4.45, -3.35):
    w.add(
        [
            (T0, 0, z - 0.06),
            (T0 - 1.35, 0, z - 0.06),
            (T0 - 1.35, 0.18, z - 0.06),
            (T0, TY + 0.22, z - 0.06),
            (T0, 0, z + 0.06),
            (T0 - 1.35, 0, z + 0.06),
            (T0 - 1.35, 0.18, z + 0.06),
            (T0, TY + 0.22, z + 0.06),
        ],
        [(0, 1, 2, 3), (7, 6, 5, 4), (3, 2, 6, 7), (2, 1, 5, 6)],
        "Plain",
        "#fff3e2",
    )
for z0, z1 in ((-3.2, -1.95), (1.55, 2.35)):  # planters along the edge
    w.cube(T0 + 0.18, TY, (z0 + z1) / 2, 0.36, 0.42, z1 - z0, "Wood", "#c99a78", "b")
    [
        bush(T0 + 0.18, TY + 0.58, z, 0.28, int(90 + z * 7), flowers=("#fff2f0", "#ffb0a0")[i % 2], n=13)
        for i, z in enumerate(np.arange(z0 + 0.2, z1, 0.38))
    ]
    w.block(T0 + 0.18, TY, (z0 + z1) / 2, 0.36, 0.8, z1 - z0)
with w.at(12.6, TY, -0.3, -90):  # the café, looking west
    house(0, 0, 0, 7.6, 4.3, "#fff0dc", "#e2835f", d=3.0, rise=1.5)
    door(2.35, 0, "#3f6f78", 1.1)
    awning(-0.7, 2.95, 0, 4.6, 1.35, 0.5, b="#5f9c9c", n=13)
    w.panel(-0.7, 3.05, 0.06, 3.2, 0.75, "Signs", S_("cafe"))
    for a in (-2.1, 0.7):
        shopfront(a, 0.75, 2.1, 1.6)
        w.cube(a, 0.62, 0.08, 2.2, 0.12, 0.22, "Plain", WHITE, "k")
    w.panel(3.35, 0.9, 0.03, 0.5, 0.76, "Signs", S_("fair"))
with w.at(10.9, TY, 3.55, -62, -12):
    w.cube(0, 0, 0, 0.62, 0.94, 0.05, "Wood", "#b98a6c")
    w.panel(0, 0.04, 0.03, 0.56, 0.85, "Signs", S_("menu"))
w.post(10.95, TY, 3.52, 0.28, 0.92)
TABLES = [(8.9, -2.6), (8.7, 1.9), (10.7, 0.2)]
for i, (x, z) in enumerate(TABLES):
    table(x, z, TY)
    chair(x - 0.02, z - 0.72, TY, 0, (TEAL, "#e98f86", TEAL)[i])
    chair(x + 0.05, z + 0.72, TY, 180, (TEAL, "#e98f86", TEAL)[i])
    if i < 2:
        with w.at(x + 0.95, TY, z - 0.25):
            w.tube([(0, 0, 0), (0, 2.8, 0)], 0.025, "Wood", "#dcae88", 5)
            w.cube(0, 0, 0, 0.4, 0.08, 0.4, "Plain", STONE, "b")
            w.post(0, 0, 0, 0.06, 2.4)
            with w.set(slender=True):
                w.pillar(0, 2.38, 0, 1.2, 0.47, 8, r2=0.03)
            for k in range(8):
                a0, a1 = 2 * np.pi * k / 8, 2 * np.pi * (k + 1) / 8
                p = [
                    (0, 2.85, 0),
                    (1.25 * math.sin(a0), 2.38, 1.25 * math.cos(a0)),
                    (1.25 * math.sin(a1), 2.38, 1.25 * math.cos(a1)),
                ]
                c = ("#fffaf2", ("#5f9c9c", "#ef9a90")[i])[k % 2]
                w.add(p, [(0, 1, 2)], "Plain", c)
                w.add(p, [(2, 1, 0)], "Plain", lin(c) * 0.85)
bed(T0 - 2.1, T0, 1.6, 2.4, 130)  # from the stairs to the ramp, and on along its wall
bed(T0 - 2.1, T0 - 1.5, 2.4, 5.4, 140)
bed(T0 - 0.75, T0, -3.29, -2.0, 150)
bed(T0 - 0.75, T0, Z0 - 0.75, -4.51, 155)
bed(T0, T1 - 0.2, Z0 - 0.75, Z0, 160)
bed(T0, T1 - 0.2, Z1, Z1 + 0.75, 180)  # the quiet corner below
with w.set(glow=0.5):
    w.panel(9.45, 0.12, Z1 + 0.02, 0.64, 0.97, "Signs", S_("fair"))
parapet([(13.45, 3.5), (13.45, 4.5), (T0 + 0.2, 4.5)], TY, 0.55)
parapet([(T0 + 0.2, -5.1), (13.45, -5.1), (13.45, -4.1)], TY, 0.55)
with w.at(0, TY, 0):  # beside the café
    bed(12.5, 13.24, 3.55, 4.29, 190)
    bed(12.5, 13.24, -4.89, -4.15, 195)
lamp(7.0, 4.1, TY, 2.6)

# ----- stage in the south -----
with w.at(0, 0, 10.6, 180):
    w.cube(0, 0, 0, 6.4, 0.45, 3.6, "Wood", "#d9a880", "b")
    w.cube(0, 0.40, 0, 6.5, 0.06, 3.7, "Plain", GOLD, "tb")
    w.block(0, 0, 0, 6.4, 0.45, 3.6)
    with w.set(cast=False):  # its store fills the dead end behind it, and leaves the light on its floor as it is
        w.cube(0, 0, -2.28, 7.4, 0.58, 0.96, "Wood", "#c99a78", "b")
        w.block(0, 0, -2.28, 7.4, 0.58, 0.96)
        for s in (-1, 1):
            w.cube(s * 3.66, 0, -1.7, 0.75, 0.95, 1.2, "Wood", "#e9b98a", "b")
            w.block(s * 3.66, 0, -1.7, 0.75, 0.95, 1.2)
    for i in range(3):
        w.cube(-2.3, 0, 1.95 + 0.28 * i, 1.2, 0.45 - 0.15 * (i + 1) + 0.001, 0.28, "Wood", "#c99a78", "b") if i < 2 else None
    w.hull(
        [(-2.9, 0, 1.8), (-1.7, 0, 1.8), (-1.7, 0, 2.6), (-2.9, 0, 2.6), (-2.9, 0.45, 1.8), (-1.7, 0.45, 1.8)],
        [(0, 1, 2, 3), (0, 4, 5, 1), (2, 5, 4, 3), (1, 5, 2), (0, 3, 4)],
    )
    with w.set(edge=1):
        w.cube(0, 0.45, -1.65, 6.2, 3.1, 0.12, "Partition", "#6a64a4", "b")
        w.glow = 0.72
        w.panel(0, 1.9, -1.57, 4.9, 1.2, "Signs", S_("banner"))
        w.glow = 0
    with w.set(shell=True):
        w.block(0, 0.45, -1.7, 6.3, 3.1, 0.25)
    for s in (-1, 1):
        w.panel(s * 2.75, 0.45, -1.50, 0.95, 3.1, "Signs", S_("curtain"))
        w.tube([(s * 3.1, 0.45, 1.55), (s * 3.1, 3.55, 1.55)], 0.07, "Plain", WHITE, 8)
        w.cube(s * 2.45, 0.45, 1.2, 0.50, 0.80, 0.42, "Plain", "#3f4560", "b")
        with w.set(slender=True):
            w.block(s * 2.45, 0.45, 1.2, 0.5, 0.8, 0.42)
        w.post(s * 3.1, 0.45, 1.55, 0.09, 3)
    arc = [(3.1 * math.cos(t), 3.55 + 0.75 * math.sin(t), 1.55) for t in np.linspace(np.pi, 0, 15)]
    w.tube(arc, 0.07, "Plain", WHITE, 6)
    for i, (x, y, z) in enumerate(arc[1:-1]):
        bulb(x, y - 0.15, z + 0.05, 0.06)
    for i, c in enumerate(("#ff9aa8", "#ffd27a", "#8fd6ff", "#c9a4ff")):
        x = -2.1 + 1.4 * i
        w.tube([(x, 3.7, 1.25), (x, 3.55 + 0.75 * math.sqrt(1 - (x / 3.1) ** 2), 1.55)], 0.02, "Plain", IRON, 4)
        with w.at(x, 3.42, 1.25):
            w.lathe([(0.0, -0.02), (0.14, 0), (0.12, 0.02)], "Glow", c, 10)
            w.lathe([(0.15, 0), (0.16, 0.16), (0.10, 0.28), (0, 0.30)], "Plain", "#3f4560", 10)
    for name, cols in (
        ("StageLightsWarm", ("#ff8f6a", "#ffc95a", "#ffb45a", "#ff7f8a")),
        ("StageLightsCool", ("#5ac8ff", "#7a9cff", "#6af0e0", "#8f8cff")),
        ("StageLightsParty", ("#ff6ab0", "#ffe05a", "#5adcff", "#b07aff")),
    ):
        with w.thing(name), w.set(cast=False):
            for i, c in enumerate(cols):
                x = -2.1 + 1.4 * i
                x2 = x * 0.72
                b = np.array([x, 3.40, 1.25])
                f = np.array([x2, 0.475, -0.7])
                # Only the back of each, seen from its inside: it shines behind whoever dances, and leaves their view clear.
                q = np.radians(np.linspace(0, 180, 15))
                d = np.stack([np.cos(q), 0 * q, -np.sin(q)], 1)
                m = 15
                for k, al in ((0.55, 0.50), (0.80, 0.42), (1.05, 0.33), (1.3, 0.22)):
                    V = np.concatenate([b + d * 0.13 * min(k, 1), b + (f - b) * 0.5 + d * 0.38 * k, f + d * 0.62 * k])
                    w.add(
                        V,
                        [(r * m + j, r * m + j + 1, (r + 1) * m + j + 1, (r + 1) * m + j) for r in (0, 1) for j in range(14)],
                        "Beam",
                        lin(c),
                        N=np.tile(d, (3, 1)),
                        alpha=np.outer([0.95 * al, 0.22 * al, 0.08 * al], np.sin(q)).ravel(),
                    )
                w.lathe([(0.80, 0.478), (0.5, 0.479), (0, 0.48)], "Beam", c, 14, x=x2, z=-0.7, alpha=[0, 0.50, 0.75])
    with w.at(3.55, 0, 2.3):
        button_post("StageButton", "#ff6f7a")
    with w.at(-3.55, 0, 2.3):
        button_post("MusicButton", "#7fd0e8")
    w.post(1.25, 0.45, 0.5, 0.05, 1.25)
    w.tube([(1.25, 0.45, 0.5), (1.25, 1.62, 0.5)], 0.015, "Plain", IRON, 5)
    w.lathe([(0.14, 0.45), (0.14, 0.48), (0.02, 0.5)], "Plain", IRON, 8, x=1.25, z=0.5)
    w.ball(1.25, 1.66, 0.5, 0.045, "Plain", "#3f4560", 8, 6, 1.3)

# ----- photo booth -----
with w.at(-5.9, 0, 10.5, 150), w.set(glow=0.80):
    for s in (-1, 1):
        w.cube(s * 0.85, 0, 0, 0.08, 2.25, 1.5, "Plain", "#e4f4fe", "b")
    w.cube(0, 0, -0.72, 1.7, 2.25, 0.07, "Plain", "#a9dcff", "b")
    w.cube(0, 2.25, 0, 1.95, 0.50, 1.65, "Plain", "#8fcdf8")
    w.panel(0, 2.31, 0.835, 1.7, 0.40, "Signs", S_("photo"))
    w.cube(0, 0, 0, 1.7, 0.06, 1.5, "Wood", "#dcae88", "b")
    w.cube(0, 0.06, -0.42, 1.2, 0.40, 0.36, "Plain", "#ff9fa8", "b")
    w.panel(-0.58, 0.06, 0.70, 0.55, 2.19, "Signs", S_("curtain"))
    w.cube(0.70, 0.95, 0.62, 0.28, 0.9, 0.3, "Plain", "#e8eef6")
    w.panel(0.70, 1.2, 0.78, 0.12, 0.40, "Signs", S_("strip"))
    w.panel(0, 0.10, -0.68, 1.62, 2.1, "Plain", tint="#e6f5ff")
    q = np.random.default_rng(2)
    for i in range(34):
        x, y = -0.72 + 0.29 * (i % 6) + (0.145 if i // 6 % 2 else 0), 0.55 + 0.28 * (i // 6)
        with w.at(min(x, 0.74), y, -0.676, 0, 90):
            w.lathe([(0.052, 0), (0, 0.001)], "Plain", ("#ffc4cf", "#ffe3a0", "#bfe3d4", "#cfc6f6", "#ffffff")[q.integers(5)], 12)
    with w.set(shell=True):
        w.block(-0.85, 0, 0, 0.1, 2.7, 1.5)
        w.block(0.85, 0, 0, 0.1, 2.7, 1.5)
        w.block(0, 0, -0.72, 1.7, 2.7, 0.1)
        w.block(0, 2.25, 0, 1.95, 0.5, 1.65)
    w.block(0, 0.06, -0.42, 1.2, 0.4, 0.36)
    w.block(0, 0, 0, 1.7, 0.06, 1.5)
    LAMPS.append(((-5.9, 2.0, 10.5), np.array([1, 0.95, 0.85]) * 0.8, 2.2))
    for i in range(5):
        w.ball(-0.68 + 0.34 * i, 2.78, 0.78, 0.045, "Glow", "#fff3c0", 10, 6)

# ----- the old tree with a swing -----
TX, TZ = -10.0, 7.9
tree(TX, TZ, 6.2, 2.5, ("#f7b7c2", "#fcd0d4", "#f3a3b4", "#fde3e0"), seed=4, n=330, lean=-0.3)
w.lathe([(1.15, 0), (1.15, 0.30), (1.0, 0.34), (0.95, 0.26)], "Plain", "#fff0de", 18, x=TX, z=TZ)
with w.set(glow=0.5):
    w.lathe([(0.97, 0.26), (0, 0.30)], "Plain", "#a9cb78", 14, x=TX, z=TZ)
w.post(TX, 0, TZ, 0.35, 3)
with w.at(TX, 0, TZ), w.thing("OldTree"):
    w.pillar(0, 0, 0, 1.13, 0.34, 10)
PETALS = ["Petals%d" % (i + 1) for i in range(3)]
for i, name in enumerate(PETALS):  # they fall when somebody bumps into the tree
    q = np.random.default_rng(70 + i)
    with w.at(TX - 0.3, 3.4, TZ), w.thing(name), w.set(cast=False):
        for _ in range(45):
            t, r = q.uniform(0, 2 * np.pi), 2.7 * math.sqrt(q.uniform(0.05, 1))
            with w.at(r * math.sin(t), q.uniform(0, 1.6), r * math.cos(t), *q.uniform(0, 360, 3)):
                V = [(0, -0.04, 0), (0.03, 0.008, 0.008), (0, 0.04, 0), (-0.03, 0.008, 0.008)]
                w.add(V, [(0, 1, 2, 3), (3, 2, 1, 0)], "Glow", ("#f7b7c2", "#fcd0d4", "#f3a3b4")[q.integers(3)])
w.tube([(TX, 3.2, TZ), (TX - 0.9, 3.55, TZ - 1.1), (TX - 1.7, 3.5, TZ - 2.3)], [0.11, 0.09, 0.06], "Wood", "#a98672", 6)
with w.at(TX - 1.45, 3.52, TZ - 1.95, 238):
    with w.thing("Swing", swings=[1, 0, 0]):
        for s in (-0.35, 0.35):
            w.tube([(s, -3.05, 0), (s, 0, 0)], 0.013, "Plain", "#e8d2b0", 4)
        w.cube(0, -3.09, 0, 0.84, 0.04, 0.30, "Wood", "#d9a880")
SWING = (TX - 1.45, TZ - 1.95)
tree(10.6, -6.9, 4.4, 1.35, seed=6, n=110)
tree(-11.2, -6.3, 4.0, 1.3, seed=7, n=100)
tree(8.8, 9.6, 4.2, 1.4, seed=8, n=110)
tree(4.9, 12.5, 3.6, 1.2, seed=9, n=80)
tree(-8.2, 11.2, 3.7, 1.25, ("#f7b7c2", "#fcd0d4", "#f3a3b4"), seed=10, n=100)
for x, z in ((10.6, -6.9), (-11.2, -6.3), (8.8, 9.6)):
    w.lathe([(0.62, 0), (0.62, 0.36), (0.52, 0.40), (0.50, 0.3)], "Plain", "#fff0de", 12, x=x, z=z)
    w.lathe([(0.52, 0.3), (0, 0.34)], "Plain", "#a9cb78", 10, x=x, z=z)
    w.pillar(x, 0, z, 0.6, 0.4, 8)
    w.post(x, 0, z, 0.2, 2.5)
w.post(4.9, 0, 12.5, 0.18, 2.2)
w.post(-8.2, 0, 11.2, 0.18, 2.2)
lamp(-5.6, -5.6)
lamp(3.3, -5.2)
lamp(-5.2, 7.2)
lamp(3.2, 6.6)
bulbs((-5.6, 2.95, -5.6), (3.3, 2.95, -5.2), 0.5, 15)
bulbs((-5.2, 2.95, 7.2), (-3.1, 3.5, 9.05), 0.25, 5)  # these two leave the view of whoever arrives free
bulbs((3.2, 2.95, 6.6), (3.1, 3.5, 9.05), 0.25, 5)
bulbs((7.0, 3.75, 4.1), (12.5, 4.7, 3.3), 0.3, 9)  # over the terrace, not before the lens of whoever climbs its stairs
flags((-5.6, 2.75, -5.6), (-8.9, 4.6, -7.4), 0.3, 8)
flags((-1.2, 5.2, -10.0), (3.3, 2.8, -5.2), 0.4, 12)
bench(3.0, -3.4, 0, -60)
bench(-5.9, -2.9, 0, 60)
bench(-4.6, 4.6, 0, 150)
pot(-0.4, 0, -9.4, 1.1, seed=60, flowers="#ff9fb0")
pot(4.1, 0, -10.3, 1.2, "#8fc4c8", 61)
pot(5.3, 0, -8.6, 1, seed=62, flowers="#fff2f0")
pot(-5.5, 0, -9.2, 1.1, "#fff3e2", 63, flowers="#c9a4f0")

# ----- a banner on balloons, tied to the fountain, that tells newcomers how to fly -----
# Whoever arrives looks straight at it, and has it whole in the narrowest window, below the buttons along the top.
BANNER = (-1.31, 0, FZ + 0.9)
with w.at(*BANNER), w.thing("FlightSign"), w.set(cast=False, edge=1, glow=0.75):
    w.tube([(0, 1.36, 0), (0, 2.42, 0)], 0.007, "Plain", "#e8d2b0", 3)
    [w.tube([(-0.77, y, 0), (0.77, y, 0)], 0.016, "Wood", "#c99a78", 6) for y in (2.42, 3.13)]
    for x, tint in ((-0.68, "#f07f6a"), (-0.34, "#fff3de"), (0, "#8fc4c8"), (0.34, "#f6c66a"), (0.68, "#f4a3b4")):
        w.tube([(x, 3.13, 0), (x, 3.17, 0)], 0.005, "Plain", "#e8d2b0", 3)
        w.ball(x, 3.26, 0, 0.085, "Plain", tint, 12, 8, 1.15)
    for yaw in (0, 180):
        with w.at(yaw=yaw):
            w.panel(0, 2.775, 0.005, 1.44, 0.355, "Signs", S_("fly"))
            w.panel(0, 2.42, 0.005, 1.44, 0.355, "Signs", S_("land"))

# ----- lanterns to send up, in the quiet corner below the café -----
LX, LZ = 9.45, 5.75
LANTERNS = ["Lantern%d" % (i + 1) for i in range(7)]
with w.at(LX, 0, LZ):
    w.cube(0, 0.52, 0, 1.5, 0.05, 0.6, "Wood", "#dcae88")
    [w.cube(a, 0, b, 0.06, 0.52, 0.06, "Wood", "#b98a6c", "bt") for a in (-0.66, 0.66) for b in (-0.22, 0.22)]
    w.block(0, 0, 0, 1.5, 0.57, 0.6)
    for i, name in enumerate(LANTERNS):
        with w.at(-0.57 + 0.19 * i, 0.57, 0.14 if i % 2 else -0.12), w.thing(name), w.set(cast=False):
            low, high = (("#fff0b8", "#ffb45e"), ("#ffe4c4", "#ff8f8f"), ("#fff6d0", "#ffd77a"))[i % 3]
            w.lathe([(0, 0.01), (0.07, 0), (0.10, 0.07)], "Glow", low, 8)
            w.lathe([(0.10, 0.07), (0.115, 0.14)], "Glow", (lin(low) + lin(high)) / 2, 8)
            w.lathe([(0.115, 0.14), (0.12, 0.25), (0.08, 0.32), (0, 0.34)], "Glow", high, 8)
LAMPS.append(((LX, 0.95, LZ), np.array([1.0, 0.62, 0.28]) * 0.5, 2.4))

# ----- a fir for the end of the year -----
with w.at(-8.6, 0, -3.4), w.thing("Fir"), w.set(cast=False, glow=0.45):
    w.lathe([(0.30, 0), (0.38, 0.45), (0.38, 0.45), (0, 0.45)], "Plain", RED, 10)
    for i in range(4):
        r, y = 1.15 - 0.23 * i, 0.55 + 0.62 * i
        tier = [(0, y + 0.1), (r, y), (r, y), (r * (0.42 if i < 3 else 0), y + 0.9)]
        w.lathe(tier, "Plain", lin("#5f9c78") * (1 + 0.12 * i), 12)
        for k in range(7 - i):
            t = 2 * np.pi * k / (7 - i) + i
            w.ball(r * 0.92 * math.sin(t), y + 0.14, r * 0.92 * math.cos(t), 0.07, "Glow", ("#ff9aa8", "#ffe3a0")[k % 2], 6, 4)
    w.ball(0, 3.38, 0, 0.15, "Glow", "#ffe3a0", 4, 3, 1.4)
    w.pillar(0, 0, 0, 1.0, 3.2, 8, r2=0.1)

# ----- the mail ship, which goes round the town -----
with w.at(), w.thing("MailShip"), w.set(cast=False, glow=0.5), w.at(0, 12.5, -20.5, -90):
    hull = [(0, -2.7), (0.45, -2.35), (0.9, -1.4), (1.1, -0.2), (1.05, 1.0), (0.75, 1.9), (0.35, 2.35), (0, 2.5)]
    with w.at(pitch=90):
        for i in range(12):
            w.lathe(hull, "Plain", ("#fff3de", "#7fa8b0")[i % 2], 1, arc=30, start=30 * i)
        w.pillar(0, -2.4, 0, 1.05, 4.7, 8)
    for roll in range(0, 360, 90):
        with w.at(roll=roll):
            w.add([(0, 0.8, -1.5), (0, 1.35, -2.3), (0, 1.25, -2.8), (0, 0.3, -2.45)], [(0, 1, 2, 3), (3, 2, 1, 0)], "Plain", RED)
    w.cube(0, -1.85, 0.2, 0.5, 0.42, 1.3, "Wood", "#d9a880", taper=1.25)
    [w.tube([(x, -1.45, z), (x * 1.6, -0.9, z)], 0.02, "Plain", IRON, 3) for x in (-0.28, 0.28) for z in (-0.5, 0.9)]


# ----- far away -----
def islet(x, y, z, r, seed, haze, things):
    """A floating rock with a lawn that hangs over its edge."""
    w.air = lin("#ffdcc4")
    q = np.random.default_rng(seed)
    with w.set(fade=haze), w.at(x, y, z):
        n = 20
        a = np.linspace(0, 2 * np.pi, n, endpoint=False)
        rr = r * (1 + 0.07 * np.sin(a * 3 + seed) + 0.05 * np.sin(a * 5 + 2 * seed))
        drip = q.uniform(0.05, 0.75, n)
        lay = [
            (0, 0.30),
            (0.55, 0.22),
            (1, 0),
            (1.03, -0.12),
            (0.99, -0.30),
            (0.93, -0.8),
            (0.80, -1.5),
            (0.60, -2.3),
            (0.38, -3.2),
            (0.16, -4.1),
            (0.02, -4.8),
        ]
        V = []
        for i, (k, h) in enumerate(lay):
            for j, t in enumerate(a):
                e = q.normal() if i > 4 else 0
                s = k * rr[j] * (1 + 0.085 * e + (0.07 * math.sin(t * 4 + i) if i > 4 else 0))
                V.append(
                    (
                        s * math.sin(t),
                        (h - (drip[j] if i == 4 else 0) * 0.6 + (0.14 * q.normal() if i > 5 else 0)) * r / 3.4,
                        s * math.cos(t),
                    )
                )
        rock = [lin(c) for c in ("#dcbcae", "#cfa9a4", "#bf98a2", "#ae8a9e", "#a0809a", "#98789a")]
        F, C = [], []
        for i in range(len(lay) - 1):
            for j in range(n):
                F.append((i * n + j, (i + 1) * n + j, (i + 1) * n + (j + 1) % n, i * n + (j + 1) % n))
                c = (
                    lin("#b6d684")
                    if i < 2
                    else lin("#9cc270") * (1 - 0.08 * (i - 2))
                    if i < 4
                    else rock[min(i - 4, 5)] * q.uniform(0.88, 1.10)
                )
                C.append(c)
        V = np.array(V)
        E = [tuple(range(4 * i, 4 * i + 4)) for i in range(len(F))]
        w.add(np.concatenate([V[list(f)] for f in F]), E, "Plain", np.repeat(C, 4, 0))
        things(r)


def mill(r):
    w.lathe([(1.5, 0.1), (1.25, 2.4), (1.0, 4.6), (1.1, 4.7)], "Plaster", "#fff2dc", 12)
    w.lathe([(1.3, 4.6), (0.7, 5.6), (0, 6.3)], "Roof", "#e2835f", 12)
    w.panel(0, 2.6, 1.22, 0.6, 0.8, "Signs", S_("lit"))
    with w.at(0, 4.7, 1.35):
        with w.thing("WindmillSails", axis=[0, 0, 1], turns=14):
            w.lathe([(0.2, 0), (0.2, 0.1), (0, 0.1)], "Wood", "#b98a6c", 8)
            for k in range(4):
                with w.at(0, 0, 0.05, 0, 0, 90 * k + 20):
                    w.cube(0, 0, 0, 0.10, 3.6, 0.08, "Wood", "#b98a6c")
                    w.add(
                        [(0.08, 0.7, 0), (0.85, 0.7, 0.12), (0.85, 3.5, 0.12), (0.08, 3.5, 0)],
                        [(0, 1, 2, 3), (3, 2, 1, 0)],
                        "Plain",
                        "#fff6e6",
                    )
    [bush(a, 0.5, b, 0.9, 70 + i, n=20) for i, (a, b) in enumerate(((2.4, 0.5), (-2.2, -1), (1.2, 2.4)))]


def cottage(r):
    w.wall = "#fff0dc"
    w.cube(0, 0, -1, 2.8, 2.2, 2.2, "Plaster", "#fff0dc", "b")
    with w.at(0, 0, 0.1):
        gable(2.8, 2.2, 2.2, 1.2, "#7fa8b0")
    w.panel(0.6, 0.9, 0.12, 0.6, 0.7, "Signs", S_("lit"))
    w.panel(-0.5, 0.1, 0.12, 0.6, 1.4, "Wood", tint="#e98f86")
    tree(-2.2, 0.3, 3.6, 1.2, seed=41, n=50)


def wood_(r):
    tree(-0.8, 0, 4.6, 1.5, seed=42, n=50)
    tree(1.3, 0.8, 3.4, 1.2, ("#f7b7c2", "#fcd0d4"), seed=43, n=40)


with w.set(edge=1e6):
    with w.at(0, 0, 0):
        islet(-40, -3.0, -16, 4.6, 3, 0.26, lambda r: None)
    with w.at(-40, -2.9, -16, 60), w.set(fade=0.20):
        mill(4)
    islet(-34, -6, 15, 3.6, 4, 0.20, lambda r: None)
    with w.at(-34, -5.9, 15, 120), w.set(fade=0.16):
        cottage(3)
    islet(-62, 5, 3, 5.5, 5, 0.46, lambda r: None)
    with w.at(-62, 5.2, 3, 90), w.set(fade=0.40):
        wood_(4)
    islet(-22, 6.5, -38, 4, 6, 0.36, lambda r: None)
    with w.at(-22, 6.6, -38, 30), w.set(fade=0.30):
        wood_(4)
    islet(24, 3, 34, 4.4, 7, 0.34, lambda r: None)
    with w.at(24, 3.1, 34, 200), w.set(fade=0.28):
        cottage(3)
with w.set(fade=0.20), w.at(-42, 7.6, -34, 20), w.thing("Balloon", bobs=0.4):  # a balloon passes by
    for i in range(16):
        c = ("#f07f6a", "#fff3de", "#f6c66a", "#fff3de")[i % 4]
        w.lathe(
            [(0.45, -2.9), (1.15, -1.9), (1.95, -0.7), (2.35, 0.5), (2.2, 1.6), (1.5, 2.5), (0.7, 2.95), (0, 3.05)],
            "Plain",
            c,
            2,
            arc=22.5,
            start=22.5 * i,
        )
    w.cube(0, -4.7, 0, 0.85, 0.65, 0.85, "Wood", "#d9a880")
    [w.tube([(x, -4.05, z), (x * 1.1, -2.9, z * 1.1)], 0.025, "Plain", IRON, 3) for x in (-0.38, 0.38) for z in (-0.38, 0.38)]
with w.at(-27, 6.5, -4), w.thing("Birds", axis=[0, 1, 0], turns=9), w.set(cast=False, glow=0.9):
    for i in range(11):
        t = i * 0.42 + g.uniform(-0.1, 0.1)
        R_ = 8 + g.uniform(-1.6, 1.6)
        p = np.array([R_ * math.sin(t), g.uniform(-1.5, 2.2), R_ * math.cos(t)])
        f = np.array([math.cos(t), 0, -math.sin(t)])
        s = np.array([f[2], 0, -f[0]])
        u = g.uniform(0.05, 0.28)
        for sd in (-1, 1):
            v = [
                p + f * 0.16,
                p - f * 0.12,
                p + s * sd * 0.34 + (0, u, 0) - f * 0.02,
                p + s * sd * 0.74 + (0, u * 0.7, 0) - f * 0.22,
            ]
            w.add(v, [(0, 1, 2), (2, 1, 0), (0, 2, 3), (3, 2, 0)], "Plain", "#ffffff")
# sky: a dome with the painted picture; finer ahead (west) and at the horizon
K = paint.SKY
m, k = 56, 26
u = np.linspace(0, 1, m + 1)
azs = np.linspace(-180, 180, 7201)
az = np.interp(u, (azs + 180) / 360 + K["k"] * np.sin(np.radians(azs)) / (2 * np.pi), azs)
t = np.linspace(-1, 1, k + 1)
el = 90 * (0.40 * t + 0.60 * t**3)


def toward(a, e):
    a, e = R(a), R(e)
    return np.array([-math.cos(a) * math.cos(e), math.sin(e), -math.sin(a) * math.cos(e)])


V = np.array([toward(a, e) * 160 for e in el for a in az])
UV = np.array([(a, (1 - b) / 2) for b in t for a in u])
with w.at(), w.thing("Sky"), w.set(cast=False):
    w.add(
        V,
        [
            (i * (m + 1) + j, i * (m + 1) + j + 1, (i + 1) * (m + 1) + j + 1, (i + 1) * (m + 1) + j)[::1]
            for i in range(k)
            for j in range(m)
        ],
        "Sky",
        "#ffffff",
        uv=UV,
        N=-unit(V),
    )

SUN = toward(*K["sun"])
SUNC = np.array([1.10, 0.84, 0.46])


def sky(D):
    y = D[:, 1:2]
    s = np.clip(D @ SUN, 0, 1)[:, None]
    c = np.where(y > 0, lin("#f6d2e4") * (1 - y) ** 2 + lin("#a4b6ff") * (1 - (1 - y) ** 2), lin("#e3bfd6") * 0.8)
    return (c + lin("#ffc88a") * s**3 * 0.8) * 0.62


# ----- places -----
def face(a, b):
    return round(math.degrees(math.atan2(b[0] - a[0], b[2] - a[2])), 1)


def in_booth(x):
    return [round(float(v), 3) for v in turn(150) @ (x, 0.01, -0.27) + (-5.9, 0, 10.5)]


def both(en, ja):
    return dict(en=en, ja=ja)


fy = -40
fr = 2.03
fp = (FX + fr * math.sin(R(fy)), 0.01, FZ + fr * math.cos(R(fy)))
SPOTS = [
    spot(
        "Fountain",
        "Fountain rim",
        "噴水のふち",
        "Sit on the rim; the shops and the clock tower stand behind you.",
        "噴水のふちに座って、お店と時計塔を背景に。",
        "seat",
        fp,
        fy + 18,
        "sit",
        [-3.5, 1.2, 5.0],
        [-2.35, 1.25, 1.2],
        36,
        reach=0.55,
    ),
    spot(
        "Balcony",
        "Balcony over the clouds",
        "雲のバルコニー",
        "Stand at the balustrade with the windmill and the sea of clouds behind you.",
        "手すりのそばで、風車と雲海を背景に。",
        "photo",
        (-16.35, 0.04, -1.55),
        18,
        "pose-dream",
        [-15.2, 1.35, 1.0],
        [-16.55, 0.95, -1.9],
        42,
        reach=0.6,
    ),
    spot(
        "CafeSeat",
        "Café table",
        "カフェの席",
        "Take a seat under the parasol.",
        "パラソルの下でひと休み。",
        "seat",
        (8.7, TY, 1.25),
        0,
        "sit",
        [7.15, TY + 1.2, 3.3],
        [8.95, TY + 0.98, 0.9],
        36,
        reach=0.42,
    ),
    spot(
        "Swing",
        "Swing",
        "ブランコ",
        "Swing over the clouds under the blossoming tree.",
        "花咲く木の下で、雲の上へひとこぎ。",
        "seat",
        (SWING[0] + 0.01, 0.02, SWING[1]),
        -122,
        "sit",
        [-12.0, 1.25, 2.7],
        [-11.6, 1.2, 6.0],
        40,
        reach=0.7,
    ),
    spot(
        "Booth",
        "Photo booth",
        "写真ブース",
        "Two fit on the bench.",
        "ベンチにふたりで座れます。",
        "seat",
        in_booth(0.23),
        150,
        "sit",
        [-5.12, 1.2, 9.05],
        [-5.93, 1.08, 10.6],
        46,
        light=dict(direction=[-0.5, -0.35, 0.75], colour="#ffffff"),
        outline="#5a4468",
    ),
    spot(
        "Stage",
        "Stage",
        "ステージ",
        "Dance in the beams; the button beside the stage changes them.",
        "光の中で踊ろう。横のボタンで照明が変わります。",
        "photo",
        (0, 0.45, 10.0),
        180,
        "dance-2",
        [-0.9, 1.35, 6.4],
        [0.08, 1.55, 10.2],
        38,
        light=dict(direction=[0.25, -0.5, 0.8], colour="#ffe6f0"),
        reach=0.8,
        by_chance=["dance-1"],
    ),
    spot(
        "WithTavo",
        "Beside Tavo",
        "タボのとなり",
        "Take your first picture with Tavo.",
        "最初の一枚はタボと一緒に。",
        "photo",
        (0.55, 0, 3.0),
        -10,
        "pose-peace",
        [0.35, 1.2, 6.6],
        [0.15, 0.95, 3.0],
        38,
        reach=0.45,
        light=dict(direction=[0.6, -0.4, -0.7], colour="#ffeed8"),
        in_turn=["pose-hips", "pose-wide"],
    ),
]
CHAIRS = [
    dict(
        id="CafeChair%d%s" % (i + 1, "ab"[j]),
        position=[x, TY, round(z + (-0.66 if j == 0 else 0.66), 2)],
        yaw=180 * j,
        clip="sit",
        reach=0.42,
    )
    for i, (x, z) in enumerate(TABLES)
    for j in (0, 1)
    if (i, j) != (1, 0)  # that one is a photo place
]
BENCHES = [
    dict(
        id="Bench%d%s" % (i + 1, "ab"[j]),
        position=[
            round(x + s * 0.42 * math.cos(R(a)) + 0.06 * math.sin(R(a)), 2),
            y,
            round(z - s * 0.42 * math.sin(R(a)) + 0.06 * math.cos(R(a)), 2),
        ],
        yaw=a,
        clip="sit",
        width=0.4,
    )
    for i, (x, z, y, a) in enumerate(((-12.1, -2.9, 0.04, -75), (3.0, -3.4, 0, -60), (-5.9, -2.9, 0, 60), (-4.6, 4.6, 0, 150)))
    for j, s in enumerate((1, -1))
]


def key(at, offset=(0, 0, 0), yaw=0, scale=1):
    return dict(at=round(at, 2), offset=[round(float(x), 2) for x in offset], yaw=yaw, scale=scale)


def lantern_keys(i):
    """They leave one after the other, drift over the plaza, dwindle, and stand on their table again."""
    t, side = 0.45 * (i * 3 % 7), i - 3
    top = (-7 + 1.3 * side, 17 + i % 3, -3 + 1.1 * (i * 2 % 7 - 3))
    return [
        key(t),
        key(t + 1.5, (0.03 * side, 0.45, 0.05)),
        key(t + 4, (0.25 * side - 0.3, 2.6, 0.1), 30, 1.5),
        key(t + 13, np.multiply(top, 0.75), 120, 2.2),
        key(t + 16, top, 150, 0.01),
        key(t + 16, scale=0.01),
        key(t + 16.6),
    ]


PLACES = dict(
    draw=dict(Beam="add", Water="blend", Leaves="cut"),
    name=dict(en="Ardel, the Floating Town", ja="浮遊の町アルデル"),
    text=dict(en="A small town over the clouds, where it is always half past five in the evening.", ja="雲の上の小さな町。ここはいつでも夕方の五時半。"),
    scene="scene.glb",
    collision="collision.glb",
    picture="picture.jpg",
    space="right-handed, +Y up, metres; yaw in degrees about +Y, 0 faces +Z, 90 faces +X",
    bounds=dict(min=[-27, -6, -24], max=[24, 20, 24]),
    fall=dict(below=-2.5, to="spawn"),
    sky=dict(object="Sky", zenith="#6493d2", middle="#d8cbdc", horizon="#ffdcb4", below="#c2aecb"),
    fog=dict(colour="#ffdcc4", start=30, end=140, most=0.45),
    light=dict(
        sun=dict(towards=[round(float(x), 3) for x in -SUN], colour="#ffe9c8", strength=1.0),
        ambient=dict(sky="#b9b8e6", ground="#e6c8c0"),
        shade="#d3c6e6",
        rim="#ffd9a0",
    ),
    spawn=[
        dict(position=[x, 0, z], yaw=face((x, 0, z), BANNER))
        for x, z in ((-1.0, 5.2), (-1.9, 5.9), (-2.6, 5.0), (2.2, 4.1))
    ],
    view=dict(distance=3.3, farthest=10, pitch=10),
    spots=SPOTS,
    seats=CHAIRS + BENCHES + [dict(id="BoothLeft", position=in_booth(-0.23), yaw=150, clip="sit", shares="Booth")],
    buttons=[
        dict(
            id="StageButton",
            object="StageButton",
            position=[-3.55, 1.0, 8.3],
            reach=0.6,
            text=dict(en="Change the stage lights", ja="ステージの照明を変える"),
            shows_in_turn=[["StageLightsWarm"], ["StageLightsCool"], ["StageLightsParty"], []],
            at_first=["StageLightsWarm"],
            lit_places=[[x, 0.45, 10.5] for x in (-1.5, 0, 1.5)],
            colours=dict(StageLightsWarm="#ffb070", StageLightsCool="#7ab8ff", StageLightsParty="#ff8ad0"),
        ),
        dict(
            id="MusicButton",
            object="MusicButton",
            position=[3.55, 1.0, 8.3],
            reach=0.6,
            text=both("Music on or off", "音楽をかける・止める"),
            plays="music",
        ),
        dict(
            id="LanternButton",
            position=[LX, 0.9, LZ],
            reach=1.0,
            text=both("Send up the lanterns", "ランタンを飛ばす"),
            starts="Lanterns",
        ),
    ],
    shows=[
        dict(id="Lanterns", keys={name: lantern_keys(i) for i, name in enumerate(LANTERNS)}),
        dict(
            id="Petals",
            bumping="OldTree",
            hidden_between=True,
            keys={
                name: [key(0, scale=0.6), key(0.5, [0, -0.3, 0], 5 - 5 * i), key(5.5 + i, [0.8, -5.1, 0.3], 50 - 55 * i)]
                for i, name in enumerate(PETALS)
            },
        ),
        dict(id="Mail", loops=True, keys=dict(MailShip=[key(0), key(110, yaw=360)])),
    ],
    figures=[
        dict(id="Tavo", position=[-0.3, 0, 2.4], yaw=4),
        dict(id="Reader", position=[-12.35, 0, -5.9], yaw=25),
        dict(id="Dancer", position=[11.8, 0, 6.6], yaw=-75),
        dict(id="Dreamer", position=[-2.85, 8.13, -10.3], yaw=9),
    ],
    seasonal=["Fir"],
    out_of_photos=["FlightSign"],
    moving=[
        dict(object="Balloon", does="bobs", metres=0.4, seconds=9),
        dict(object="FlightSign", does="bobs", metres=0.05, seconds=5),
        dict(object="Birds", does="turns", axis=[0, 1, 0], degrees_a_second=9),
        dict(
            object="WindmillSails",
            does="turns",
            axis=[round(math.sin(R(60)), 3), 0, round(math.cos(R(60)), 3)],
            degrees_a_second=14,
        ),
        dict(
            object="Swing",
            does="swings",
            axis=[round(math.cos(R(238)), 3), 0, round(-math.sin(R(238)), 3)],
            degrees=14,
            seconds=3.2,
            carries="Swing",
        ),
        dict(object="FountainWater", does="flows", texture_a_second=[0, -0.25]),
    ],
    popups=[
        dict(
            id="Poster",
            position=[1.1, 0, -5.8],
            radius=1.3,
            card=[1.75, 1.45, -6.8],
            logo="make/textures/emblem.png",
            links=[
                dict(name=both("Characters", "キャラクター"), url="/models"),
                dict(name=both("News", "お知らせ"), url="/news"),
            ],
            title=dict(en="Ardel, the Floating Town", ja="浮遊の町アルデル"),
            text=dict(
                en="Welcome! Six places wait for your photographs: "
                "the fountain, the balcony, the café, the stage, the photo booth and the swing.",
                ja="ようこそ！噴水、バルコニー、カフェ、ステージ、写真ブース、ブランコ。六つの撮影スポットがあなたを待っています。",
            ),
        )
    ],
    zones=[
        # The tutorial promises flight everywhere, and leaving the zone ends one, so it is larger than the bounds.
        dict(kind="fly", min=[-30, -9, -27], max=[27, 23, 27]),
        dict(kind="speed", factor=1.5, min=[T0 - 1.1, 0, 4.6], max=[T0 - 0.4, 2, 8.6]),
    ],
    props=[
        dict(
            id="Telescope",
            position=[-16.55, 0.04, 0.95],
            yaw=-112,
            reach=0.7,
            clip="hold-telescope",
            held=dict(bone="head", position=[-0.03, 0.06, 0.10], roll=0),
            text=dict(en="Look through the telescope", ja="望遠鏡をのぞく"),
        )
    ],
    cover=dict(
        position=[-32, 3.4, 8],
        target=[-3.6, 2.5, -1.0],
        fov=33,
        people=[
            dict(position=[-17.3, 0.04, -0.9], yaw=-70, clip="wave"),
            dict(position=[-17.4, 0.04, 0.3], yaw=-95, clip="home"),
            dict(position=[-15.2, 0.04, 1.9], yaw=-60, clip="cheer"),
        ],
    ),
    timeline=dict(
        id="Arrival",
        seconds=3,
        fov=45,
        path=[  # down from over the roofs
            dict(at=0, position=[-6.2, 8.8, 8.6], target=[-1.5, 5.0, -6]),
            dict(at=1.5, position=[-4.0, 4.3, 7.9], target=[-1.3, 2.4, -1.5]),
            dict(at=3, position=[-2.0, 2.0, 8.2], target=[-1, 1.3, 3]),
        ],
    ),
)
if __name__ == "__main__":
    P = bake(w, SUN, SUNC, sky, LAMPS, budget=64950, fine=0.14, jump=0.10)
    P = [p for p in P if p["mat"] != "Ghost"]
    glb(os.path.join(OUT, "scene.glb"), P, MATS, w.nodes, TEX)
    collision(os.path.join(OUT, "collision.glb"), w)
    places(os.path.join(OUT, "places.json"), PLACES)
    sys.stdout.flush()
    os._exit(0)
