"""Atelier: a bright loft. West (-X) the windows with their seat, east the photo backdrop, north the books and the music corner,
south the sofa.   blender -b --python atelier.py"""
import sys, os

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np, math
from kit import *
import paint, props
from props import leaf_heap, pot, bulbs, soft, sofa, palm, button, button_post, spot

OUT = os.path.join(HERE, "..", "Atelier")
TEX = os.path.join(HERE, "textures")
os.makedirs(OUT, exist_ok=True)
MATS = dict(
    Boards=dict(texture="wood.jpg", tile=1.1, mean=0.68),
    Wood=dict(node="Woodwork", texture="wood.jpg", tile=1.2, mean=0.65),
    Plaster=dict(node="Walls", texture="plaster.jpg", tile=3, mean=0.95),
    Brick=dict(node="BrickWall", texture="brick.jpg", tile=1.6, mean=0.93),
    Plain=dict(node="Furniture", mean=1.0),
    Leaves=dict(node="Foliage", texture="leaves.png", alpha="cut", double=True, mean=0.7),
    Pictures=dict(node="BooksAndPictures", texture="room.jpg", mean=0.8),
    View=dict(texture="room.jpg", unlit=True),
    Glow=dict(node="Lamps", unlit=True),
    Beam=dict(unlit=True, alpha="blend", double=True),
)
del MATS["Boards"]
MATS["Ghost"] = dict(mean=0.4)
w = props.w = World(MATS)
S_ = paint.place
R = math.radians
IRON, WHITE, OAK = "#4c5068", "#fffaf4", "#f0d2ae"
LAMPS = []
X0, X1, Z0, Z1, H = -6.0, 6.0, -4.6, 4.6, 4.2
# ----- the shell -----
with w.set(edge=1.0):
    V = [(x, 0, z) for x in np.linspace(X0, X1, 13) for z in np.linspace(Z0, Z1, 10)]
    w.add(
        V,
        [(i * 10 + j, i * 10 + j + 1, i * 10 + j + 11, i * 10 + j + 10) for i in range(12) for j in range(9)],
        "Wood",
        "#ffe9d0",
    )
with w.set(edge=3):  # it goes on behind the closed walls, where a camera may stand
    for x0, x1, z0, z1 in ((X0, X1 + 2, Z0 - 2, Z0), (X0, X1 + 2, Z1, Z1 + 2), (X1, X1 + 2, Z0, Z1)):
        w.add([(x0, 0, z0), (x0, 0, z1), (x1, 0, z1), (x1, 0, z0)], [(0, 1, 2, 3)], "Wood", "#ffe9d0")
with w.set(edge=0.8):
    w.add([(X0, 0, Z0), (X1, 0, Z0), (X1, H, Z0), (X0, H, Z0)], [(0, 1, 2, 3)], "Brick", "#fffaf4")
    w.add([(X1, 0, Z0), (X1, 0, Z1), (X1, H, Z1), (X1, H, Z0)], [(0, 1, 2, 3)], "Plaster", "#fff6ec")
    w.add([(X1, 0, Z1), (X0, 0, Z1), (X0, H, Z1), (X1, H, Z1)], [(0, 1, 2, 3)], "Plaster", "#fbf1e6")
    w.add([(X0, H, Z0), (X1, H, Z0), (X1, H, Z1), (X0, H, Z1)], [(0, 1, 2, 3)], "Plaster", "#fffaf4")
BAYS = [(-4.1, -1.7), (-1.2, 1.2), (1.7, 4.1)]
SILL, TOP = 0.55, 3.55
with w.set(edge=1.3):  # window wall, with real openings, and open towards a camera outside
    for z0, z1 in ((Z0, -4.1), (-1.7, -1.2), (1.2, 1.7), (4.1, Z1)):
        w.cube(X0 - 0.15, 0, (z0 + z1) / 2, 0.3, H, z1 - z0, "Plaster", "#fffaf4", "btlfk")
        w.cube(X0 - 0.15, 0, (z0 + z1) / 2, 0.3, H, z1 - z0, "Plain", "#fffaf4", "btlr")  # gives way to that camera
    for z0, z1 in BAYS:
        w.cube(X0 - 0.15, TOP, (z0 + z1) / 2, 0.3, H - TOP, z1 - z0, "Plaster", "#fffaf4", "tl")
        w.cube(X0 - 0.15, 0, (z0 + z1) / 2, 0.3, SILL, z1 - z0, "Plaster", "#fffaf4", "bl")
for z0, z1 in BAYS:
    for q in (z0 + 0.04, z0 + (z1 - z0) / 3, z0 + 2 * (z1 - z0) / 3, z1 - 0.04):
        w.cube(X0 - 0.12, SILL, q, 0.07, TOP - SILL, 0.06, "Plain", IRON, "btl")
    for y in (SILL, SILL + 1.0, SILL + 2.0, TOP - 0.06):
        w.cube(X0 - 0.12, y, (z0 + z1) / 2, 0.07, 0.05, z1 - z0, "Plain", IRON, "l")
for n, v in (("ViewSunny", "sunny"), ("ViewRainy", "rainy")):
    u0, v0, u1, v1 = S_(v)
    # The picture is mirrored round the corners and drawn out above and below, so that no glance gets past it.
    line = [(X0 - 0.2, 8.2, 0.14)] + [(-8.6 - 1.4 * math.sin(math.pi * t), 8.2 - 16.4 * t, t) for t in np.linspace(0, 1, 9)]
    line += [(X0 - 0.2, -8.2, 0.86)]
    rows = ((-1.2, v1, False), (-1.2, v1, True), (6.2, v0, True), (6.2, v0, False))
    with w.thing(n), w.set(cast=False):
        w.add(
            [(x if far else X0 - 0.1, y, z) for y, _, far in rows for x, z, _ in line],
            [(r * 11 + j, r * 11 + j + 1, r * 11 + j + 12, r * 11 + j + 11) for r in range(3) for j in range(10)],
            "View",
            uv=np.array([(u0 + (u1 - u0) * t, q) for _, q, _ in rows for _, _, t in line]),
            N=np.tile([[1.0, 0, 0]], (44, 1)),
        )
for x in np.arange(-4.5, 5, 3):
    w.cube(x, H - 0.30, 0, 0.22, 0.28, Z1 - Z0, "Wood", OAK)
    w.block(x, H - 0.30, 0, 0.22, 0.3, Z1 - Z0)
w.cube(0, H - 0.55, 0, X1 - X0, 0.25, 0.20, "Wood", OAK)
w.block(0, H - 0.55, 0, X1 - X0, 0.25, 0.20)
for x0, x1, z, yw in ((X0, X1, Z0 + 0.02, 0), (X0, X1, Z1 - 0.02, 0)):
    w.cube((x0 + x1) / 2, 0, z, x1 - x0, 0.14, 0.05, "Plain", WHITE, "b")
for b in (
    (0, -0.3, 0, 12.4, 0.3, 9.6),
    (0, H, 0, 16, 0.3, 13.2),
    (0, 0, Z0 - 1.95, 16, H, 0.3),  # the walls are seen from within only, so the camera may stand behind them
    (0, 0, Z1 + 1.95, 16, H, 0.3),
    (X0 - 1.95, 0, 0, 0.3, H, 13.2),
    (X1 + 1.95, 0, 0, 0.3, H, 13.2),
):
    w.block(*b)
with w.set(shell=True):
    for z in (Z0 - 0.15, Z1 + 0.15):
        w.block(0, 0, z, 12.4, H, 0.3)
    for x in (X0 - 0.15, X1 + 0.15):
        w.block(x, 0, 0, 0.3, H, 9.6)
# ----- window seat -----
with w.set(edge=1.4):
    w.cube(X0 + 0.33, 0, 0, 0.66, 0.38, 8.4, "Wood", "#fff0dc", "b")
w.block(X0 + 0.33, 0, 0, 0.66, 0.47, 8.4)
for i, z in enumerate(np.linspace(-3.5, 3.5, 6)):
    soft(X0 + 0.35, 0.37, z, 0.64, 0.115, 1.38, ("#f4b6a8", "#f6e6d2", "#9fc4c4")[i % 3], p=0.25, rings=9)
for x, z, t, a in (
    (X0 + 0.18, -3.95, "#f2c46a", 12),
    (X0 + 0.2, -0.55, "#fff6ea", -10),
    (X0 + 0.18, 0.62, "#e98f86", 8),
    (X0 + 0.2, 3.9, "#8fb4d8", -8),
):
    with w.at(x, 0.48, z, 90 + a, -14):
        soft(0, 0, 0, 0.46, 0.44, 0.17, t, rings=9)
for z in (-4.35, -1.45, 1.45, 4.35):  # light curtains
    for k in range(5):
        w.lathe([(0.055, 0.5), (0.05, 2), (0.045, 3.7)], "Plain", "#fff6ec", 6, x=X0 + 0.10, z=z - 0.18 + 0.09 * k) if abs(
            z
        ) > 2 else None
w.tube([(X0 + 0.1, 3.72, -4.55), (X0 + 0.1, 3.72, 4.55)], 0.018, "Plain", "#c99a6a", 6)
with w.at(X0, 1.35, 1.45, 90, 90):  # the weather glass between two windows
    w.lathe([(0.17, 0), (0.17, 0.03), (0.15, 0.04)], "Wood", OAK, 18)
    for start, tint in ((0, "#ffd98a"), (180, "#9fb8d8")):
        w.lathe([(0.15, 0.04), (0, 0.041)], "Glow", tint, 9, arc=180, start=start)
    with w.at(0, 0.04, 0):
        button("WeatherButton", 0.055, "#fffaf2")
# ----- photo backdrop in three colours -----
prof = (
    [(5.35, 3.35), (5.35, 2.2), (5.35, 1.1)]
    + [(4.55 + 0.8 * math.cos(t), 0.815 - 0.8 * math.sin(t)) for t in np.linspace(0.15, np.pi / 2, 8)]
    + [(3.6, 0.015), (2.8, 0.015), (2.1, 0.015)]
)
zz = np.linspace(-1.9, 1.9, 9)
nr = np.array([(-1.0, 0)] * 3 + [(-math.cos(t), math.sin(t)) for t in np.linspace(0.15, np.pi / 2, 8)] + [(0, 1.0)] * 3)
for i, (n, c) in enumerate((("BackdropCream", "#fff7ea"), ("BackdropRose", "#ffc2c8"), ("BackdropSky", "#b2daf6"))):
    with w.thing(n), w.set(cast=i == 0, edge=0.9):
        m = len(zz)
        w.add(
            [(x, y, z) for x, y in prof for z in zz],
            [
                (r * m + j, (r + 1) * m + j, (r + 1) * m + j + 1, r * m + j + 1)
                for r in range(len(prof) - 1)
                for j in range(m - 1)
            ],
            "Plain",
            c,
            N=np.array([(a, b, 0) for a, b in nr for _ in zz]),
        )
w.tube([(5.38, 3.38, -2.1), (5.38, 3.38, 2.1)], 0.07, "Plain", "#d9cfc4", 8)
for z in (-2.1, 2.1):
    w.tube([(5.42, 0, z), (5.42, 3.5, z)], 0.025, "Plain", IRON, 6)
    w.tube([(5.1, 0.02, z), (5.42, 0.5, z), (5.75, 0.02, z)], 0.016, "Plain", IRON, 4)
with w.set(shell=True):
    w.block(5.675, 0, 0, 0.65, 3.4, 4.2)
w.block(3.7, 0, 0, 3.2, 0.015, 3.8)
w.wedge(*([(4.85, 0, z), (5.35, 0, z), (5.35, 0.8, z)] for z in (-1.9, 1.9)))
with w.at(4.5, 0, 2.35):
    button_post("BackdropButton", "#ffb0bc")
for z, yw in ((-2.05, -30), (2.05, 210)):  # soft boxes on rails below the beams, over the heads of people and cameras
    w.tube([(1.5, 3.87, z), (4.5, 3.87, z)], 0.025, "Plain", IRON, 5)
    w.tube([(4, 3.87, z), (4, 2.95, z)], 0.018, "Plain", IRON, 5)
    with w.at(4, 2.95, z, yw, 30):
        square = np.array([(-1, -0.72), (1, -0.72), (1, 0.72), (-1, 0.72)])
        w.add(
            [(*p, 0.18) for p in 0.42 * square] + [(*p, -0.16) for p in 0.1 * square],
            [(1, 0, 4, 5), (2, 1, 5, 6), (3, 2, 6, 7), (0, 3, 7, 4), (5, 4, 7, 6)],
            "Plain",
            IRON,
        )
        w.panel(0, -0.285, 0.185, 0.8, 0.57, "Glow", tint="#fffaf0")
    LAMPS.append(((2.2, 2.05, z * 1.04), np.array([1.0, 0.97, 0.92]) * 0.42, 4.5))
with w.set(cast=False):
    for z, yw in ((-2.9, 78), (-0.9, 84), (0.9, 96), (2.9, 102)):  # spotlights on the beam by the windows
        w.tube([(-4.5, 3.9, z), (-4.5, 3.74, z)], 0.014, "Plain", IRON, 4)
        with w.at(-4.5, 3.7, z, yw, 112):
            w.lathe([(0, -0.12), (0.06, -0.11), (0.085, 0.1)], "Plain", IRON, 10)
            w.lathe([(0.085, 0.1), (0, 0.085)], "Glow", "#fff3d0", 10)
with w.at(-0.1, 0, -1.5, 80):  # camera on its stand
    [w.tube([(0, 1.12, 0), (0.42 * math.sin(a), 0.01, 0.42 * math.cos(a))], 0.016, "Plain", IRON, 4) for a in (0.5, 2.6, 4.7)]
    w.cube(0, 1.14, 0, 0.17, 0.12, 0.09, "Plain", "#3a3d50", bevel=0.01)
    with w.at(0, 1.20, 0.04, 0, 90):
        w.lathe([(0.045, 0), (0.045, 0.10), (0.034, 0.10), (0, 0.085)], "Plain", "#2c2e3e", 12)
    w.post(0, 0, 0, 0.2, 1.2)
# ----- books and their ladder -----
BX, BW, BH = -1.9, 4.8, 3.4
bz = Z0 + 0.19
w.cube(BX, 0, Z0 + 0.03, BW, BH, 0.05, "Wood", "#d9b08a", "bk")
for i in range(5):
    w.cube(BX - BW / 2 + BW * i / 4, 0, bz, 0.05, BH, 0.36, "Wood", OAK, "bk")
for j in range(9):
    w.cube(BX, j * BH / 8 - 0.02 + (0.08 if j == 0 else 0), bz, BW, 0.045, 0.37, "Wood", OAK, "k")
g = np.random.default_rng(6)
for i in range(4):
    for j in range(8):
        x0 = BX - BW / 2 + BW * i / 4 + 0.03
        ww = BW / 4 - 0.06
        y0 = j * BH / 8 + 0.03 + (0.08 if j == 0 else 0)
        hh = BH / 8 - 0.09
        k = g.integers(0, 10)
        part = 1.0 if k < 6 else g.uniform(0.45, 0.7)
        u0, v0, u1, v1 = S_("books%d" % (g.integers(3) + 1))
        s0 = g.uniform(0, 1 - part * 0.98) if part < 1 else 0
        q = hh * g.uniform(0.86, 0.98)
        if k == 9:
            w.lathe(
                [(0.05, 0), (0.10, 0.08), (0.09, 0.16), (0.04, 0.22), (0.05, 0.25)],
                "Plain",
                ("#8fb4b8", "#f0a58c", "#f6e6d2")[g.integers(3)],
                10,
                x=x0 + ww * 0.3,
                y=y0,
                z=bz,
            )
            soft(x0 + ww * 0.7, y0, bz, 0.2, 0.16, 0.18, "#f2c46a", n=12, rings=7)
            continue
        w.cube(x0 + ww * part / 2, y0, bz - 0.02, ww * part, q, 0.24, "Plain", "#c9a08a", "bfk")
        w.panel(
            x0 + ww * part / 2,
            y0,
            bz + 0.10,
            ww * part,
            q,
            "Pictures",
            (u0 + (u1 - u0) * s0, v0 + (v1 - v0) * 0.12, u0 + (u1 - u0) * (s0 + part * 0.98), v1),
        )
        if part < 1 and j > 0:
            if g.uniform() < 0.5:
                pot(x0 + ww * (part + 1) / 2, y0, bz, 0.42, ("#fffaf4", "#f0a58c")[g.integers(2)], int(i * 9 + j))
            else:
                w.cube(
                    x0 + ww * (part + 1) / 2,
                    y0,
                    bz,
                    0.2,
                    0.20,
                    0.16,
                    "Plain",
                    ("#8fb4d8", "#f4b6a8", "#f2c46a")[g.integers(3)],
                    bevel=0.015,
                )
with w.set(shell=True):  # the camera behind whoever leans on it looks through
    w.block(BX, 0, bz, BW, BH, 0.40)
w.tube([(BX - BW / 2, 3.06, bz + 0.26), (BX + BW / 2, 3.06, bz + 0.26)], 0.016, "Plain", "#d9a860", 6)
LX = -1.15
with w.at(LX, 0, bz + 0.92, 0, -13.0), w.thing("BookLadder"):
    for s in (-1, 1):
        w.cube(s * 0.22, 0, 0, 0.045, 3.2, 0.07, "Wood", "#e9b98a")
    for i in range(9):
        w.cube(0, 0.28 + i * 0.32, 0, 0.42, 0.035, 0.10, "Wood", "#f4cfa4")
    for s in (-1, 1):
        w.ball(s * 0.22, 0.03, 0.02, 0.04, "Plain", IRON, 8, 5)
with w.set(slender=True):
    w.block(LX, 0, bz + 0.62, 0.5, 2.4, 0.5)
# ----- music corner -----
PX = 2.35
w.cube(PX, 0, Z0 + 0.33, 1.5, 1.22, 0.42, "Plain", "#f6ead8", "b", bevel=0.02)
w.cube(PX, 0.62, Z0 + 0.66, 1.5, 0.13, 0.36, "Plain", "#f6ead8", bevel=0.015)
w.cube(PX, 1.22, Z0 + 0.34, 1.56, 0.04, 0.48, "Wood", OAK)
w.add(
    [(PX - 0.69, 0.755, Z0 + 0.83), (PX + 0.69, 0.755, Z0 + 0.83), (PX + 0.69, 0.755, Z0 + 0.60), (PX - 0.69, 0.755, Z0 + 0.60)],
    [(0, 1, 2, 3)],
    "Pictures",
    uv=np.array(
        [
            (S_("keys")[0], S_("keys")[3]),
            (S_("keys")[2], S_("keys")[3]),
            (S_("keys")[2], S_("keys")[1]),
            (S_("keys")[0], S_("keys")[1]),
        ]
    ),
)
for s in (-1, 1):
    w.cube(PX + s * 0.70, 0, Z0 + 0.78, 0.07, 0.62, 0.07, "Plain", "#f6ead8", "bt")
w.cube(PX, 0.85, Z0 + 0.56, 0.5, 0.30, 0.02, "Plain", "#fffdf8")
with w.set(shell=True):  # as high as a short visitor's eyes
    w.block(PX, 0, Z0 + 0.45, 1.5, 1.25, 0.8)
w.lathe([(0.19, 0.40), (0.20, 0.43), (0.19, 0.465), (0, 0.465)], "Plain", "#e98f86", 16, x=PX - 0.1, z=Z0 + 1.35)
w.lathe([(0.20, 0), (0.05, 0.04), (0.03, 0.40)], "Plain", IRON, 8, x=PX - 0.1, z=Z0 + 1.35)
w.pillar(PX - 0.1, 0, Z0 + 1.35, 0.19, 0.45, 8)
with w.at(4.15, 0, Z0 + 0.45):  # records
    w.cube(0, 0.12, 0, 1.3, 0.58, 0.46, "Wood", OAK, bevel=0)
    [w.cube(a, 0, b, 0.05, 0.12, 0.05, "Plain", IRON, "t") for a in (-0.55, 0.55) for b in (-0.17, 0.17)]
    w.cube(-0.25, 0.70, 0, 0.46, 0.10, 0.38, "Plain", "#f0a58c", bevel=0.01)
    with w.set(shell=True):
        w.block(0, 0, 0, 1.3, 0.8, 0.46)
        w.block(0.36, 0, 0.02, 0.24, 1.06, 0.24)
    with w.at(-0.28, 0.806, 0):
        with w.thing("Record", axis=[0, 1, 0], turns=180):
            u = S_("disc")
            a = np.linspace(0, 2 * np.pi, 19)[:-1]
            w.add(
                [(0.15 * math.sin(t), 0.004, 0.15 * math.cos(t)) for t in a],
                [tuple(range(18))],
                "Pictures",
                uv=np.array(
                    [
                        (
                            (u[0] + u[2]) / 2 + 0.47 * (u[2] - u[0]) * math.sin(t),
                            (u[1] + u[3]) / 2 + 0.47 * (u[3] - u[1]) * math.cos(t),
                        )
                        for t in a
                    ]
                ),
            )
    w.tube([(-0.08, 0.84, -0.12), (-0.08, 0.84, 0.04), (-0.17, 0.825, 0.08)], 0.007, "Plain", "#e9e4dc", 4)
    w.cube(0.36, 0.70, 0.02, 0.24, 0.36, 0.24, "Plain", "#3f4560", bevel=0.015)
    [w.lathe([(r, 0), (0, -0.01)], "Plain", "#8a90ac", 12) for r in ()]
    with w.at(0.36, 0.83, 0.142, 0, 90):
        w.lathe([(0.08, 0), (0.07, 0.004), (0, -0.01)], "Plain", "#aab0c8", 12)
    with w.at(0.36, 0.98, 0.142, 0, 90):
        w.lathe([(0.035, 0), (0.03, 0.004), (0, -0.006)], "Plain", "#aab0c8", 10)
    for name, x, r, tint in (
        ("PreviousButton", -0.57, 0.032, "#8fc4e8"),
        ("MusicButton", 0.08, 0.045, "#ff7f8a"),
        ("NextButton", 0.57, 0.032, "#ffd27a"),
    ):
        with w.at(x, 0.70, 0.15):
            button(name, r, tint)
with w.at(5.6, 0, Z0 + 0.75, -28):  # a guitar to hold, on its stand; its origin is the sound hole
    [w.tube([(0, 0.62, -0.16), (a, 0.01, b)], 0.012, "Plain", IRON, 4) for a, b in ((-0.2, 0.12), (0.2, 0.12), (0, -0.36))]
    [w.tube([(a, 0.19, 0.0), (a, 0.17, 0.14), (a, 0.22, 0.16)], 0.012, "Plain", IRON, 4) for a in (-0.12, 0.12)]
    w.post(0, 0, -0.03, 0.18, 1.1)
    with w.at(0, 0.50, 0.03, 0, -12), w.thing("Guitar", turned=True), w.set(cast=False, glow=0.8):
        for y, r, z in ((-0.17, 0.165, 0), (0.03, 0.125, -0.001)):
            with w.at(0, y, z, 0, 90):
                w.lathe([(0, -0.07), (r, -0.07), (r, -0.07), (r, 0)], "Plain", "#b9784c", 18)
                w.lathe([(r, 0), (0, 0.001)], "Plain", "#f2b878", 18)
        with w.at(0, 0.03, 0.002, 0, 90):
            w.lathe([(0.05, 0), (0.04, 0.001)], "Plain", "#fff0dc", 12)
            w.lathe([(0.04, 0.001), (0, 0.002)], "Plain", "#5a3a34", 12)
        w.cube(0, 0.08, 0, 0.044, 0.42, 0.022, "Plain", "#8a5c46")
        w.cube(0, 0.50, -0.004, 0.062, 0.12, 0.018, "Plain", "#b9784c")
        w.cube(0, -0.19, 0.006, 0.11, 0.022, 0.012, "Plain", "#6b4a3c")
        for x in (-0.014, 0, 0.014):
            w.tube([(x, -0.18, 0.014), (x, 0.52, 0.014)], 0.0014, "Plain", "#fff6e6", 3)
for x, y, n, ww, hh in (
    (1.7, 1.75, "pic3", 0.62, 0.85),
    (2.6, 1.85, "pic4", 0.85, 0.62),
    (3.75, 1.55, "pic1", 0.58, 0.80),
    (4.6, 1.75, "calendar", 0.40, 0.64),
):
    w.cube(x, y - 0.03, Z0 + 0.02, ww + 0.06, hh + 0.06, 0.04, "Wood", OAK, "k")
    w.panel(x, y, Z0 + 0.065, ww, hh, "Pictures", S_(n))
# ----- sofa -----
SX, SZ = -1.3, Z1 - 0.62
with w.at(SX, 0, SZ, 180):
    sofa("#e9a698", "#f6b8a8")
with w.at(SX - 0.1, 0, SZ - 2.1):
    w.lathe([(0.44, 0.34), (0.46, 0.36), (0.44, 0.385), (0, 0.385)], "Wood", "#ffe2c0", 20)
    [
        w.tube(
            [(0.2 * math.sin(a), 0.34, 0.2 * math.cos(a)), (0.33 * math.sin(a), 0, 0.33 * math.cos(a))], 0.018, "Plain", IRON, 5
        )
        for a in (0, 2.1, 4.2)
    ]
    w.pillar(0, 0, 0, 0.42, 0.38, 10)
    w.lathe([(0.025, 0.385), (0.042, 0.40), (0.048, 0.47), (0.04, 0.47), (0.03, 0.41)], "Plain", "#8fb4b8", 8, x=0.12, z=-0.2)
    w.cube(-0.12, 0.385, -0.02, 0.26, 0.03, 0.19, "Plain", "#e07a68")
    w.cube(-0.11, 0.415, -0.01, 0.24, 0.025, 0.18, "Plain", "#f3e6d2")
w.block(SX - 0.05, 0, SZ - 1.8, 3.3, 0.012, 2.2)  # a shadow lies on what is solid, and must not lie under the rug
r = S_("rug")
w.add(
    [(SX - 1.7, 0.012, SZ - 0.7), (SX + 1.6, 0.012, SZ - 0.7), (SX + 1.6, 0.012, SZ - 2.9), (SX - 1.7, 0.012, SZ - 2.9)],
    [(0, 1, 2, 3)],
    "Pictures",
    uv=np.array([(r[0], r[3]), (r[2], r[3]), (r[2], r[1]), (r[0], r[1])]),
    N=np.tile([[0, 1.0, 0]], (4, 1)),
)
for x, y, n, ww, hh in ((-2.1, 1.55, "pic2", 0.60, 0.82), (-1.25, 1.50, "pic1", 0.68, 0.92), (-0.4, 1.55, "pic3", 0.60, 0.82)):
    with w.at(x, y, Z1 - 0.02, 180):
        w.cube(0, -0.03, 0, ww + 0.06, hh + 0.06, 0.04, "Wood", OAK, "k")
        w.panel(0, 0, 0.045, ww, hh, "Pictures", S_(n))
w.lathe([(0.17, 0), (0.17, 0.03), (0.02, 0.05), (0.016, 1.55)], "Plain", IRON, 10, x=0.45, z=Z1 - 0.5)
w.lathe([(0.24, 1.45), (0.14, 1.78)], "Glow", "#fff0cc", 16, x=0.45, z=Z1 - 0.5)
w.lathe([(0.01, 1.5), (0.23, 1.455)], "Glow", "#fff6dc", 16, x=0.45, z=Z1 - 0.5)
LAMPS.append(((0.45, 1.35, Z1 - 0.55), np.array([1, 0.75, 0.45]) * 0.35, 2.8))
w.post(0.45, 0, Z1 - 0.5, 0.17, 1.6)
with w.at(3.3, 0, Z1 - 0.02, 180):
    w.cube(0, 0, 0, 1.0, 2.2, 0.07, "Wood", "#bfe0e0", "k")
    w.cube(0, 2.2, 0, 1.24, 0.12, 0.12, "Plain", WHITE, "k")
    [w.cube(s * 0.56, 0, 0, 0.12, 2.2, 0.12, "Plain", WHITE, "k") for s in (-1, 1)]
    w.ball(0.4, 1.02, 0.08, 0.035, "Plain", "#e8b860", 8, 5)
    w.panel(0, 1.2, 0.04, 0.55, 0.75, "Glow", tint="#fff3dc")
with w.at(1.75, 0, Z1 - 0.05, 180):
    w.cube(0, 1.62, 0.05, 1.0, 0.05, 0.14, "Wood", OAK)
    [w.tube([(a, 1.6, 0.08), (a, 1.55, 0.16), (a, 1.6, 0.19)], 0.010, "Plain", IRON, 4) for a in (-0.35, 0, 0.35)]
    soft(-0.35, 1.02, 0.12, 0.40, 0.56, 0.12, "#f2c46a", rings=9)
    soft(0.35, 1.18, 0.14, 0.30, 0.40, 0.14, "#8fb4d8", rings=9)
# ----- an easel with prints to leaf through -----
with w.at(-4.05, 0, 3.85, 155):
    w.tube([(0, 1.7, -0.24), (0, 0, -0.6)], 0.02, "Wood", OAK, 4)
    with w.set(slender=True):  # the camera behind a visitor needs its room
        w.block(0, 0, -0.3, 1.0, 1.6, 0.66)
    with w.at(pitch=-8):
        [w.tube([(s * 0.36, 0, 0), (s * 0.06, 1.8, 0)], 0.02, "Wood", OAK, 4) for s in (-1, 1)]
        w.cube(0, 0.92, 0.04, 1.0, 0.035, 0.09, "Wood", OAK)
        w.cube(0, 0.955, 0.03, 0.98, 0.58, 0.02, "Plain", WHITE)
        with w.thing("Print"), w.set(cast=False):
            w.panel(0, 0.99, 0.043, 0.91, 0.51, "View", (0, 0, 1, 1))
# ----- a plinth whose top turns, for the figurine on display -----
with w.at(2.15, 0, 3.8):
    w.cube(0, 0, 0, 0.46, 0.80, 0.46, "Plain", WHITE, "b", bevel=0.015)
    w.block(0, 0, 0, 0.46, 0.80, 0.46)
    with w.at(0, 0.80, 0), w.thing("Turntable"):
        w.lathe([(0.20, 0), (0.20, 0.03)], "Plain", "#e8b860", 18)
        w.lathe([(0.20, 0.03), (0.19, 0.035), (0, 0.035)], "Plain", "#9fc4c4", 18)
        w.pillar(0, 0, 0, 0.2, 0.035, 10)
# ----- plants -----
# Nobody drops into the pockets behind the pots and the guitar, at the end of the bench or beside the sofa.
with w.set(slender=True):
    w.block(5.72, 0, 4.3, 0.56, 0.7, 0.6)
    w.block(-3.3, 0, 4.3, 1.3, 0.7, 0.6)
    w.block(0.81, 0, Z0 + 0.2, 0.62, 0.7, 0.4)
    w.block(5.4, 0, Z0 + 0.25, 1.2, 0.7, 0.5)
    w.block(-4.66, 0, Z0 + 0.2, 0.72, 0.7, 0.4)
    w.block(-5.51, 0, Z0 + 0.2, 0.98, 0.47, 0.4)
    w.block(0.3, 0, Z1 - 0.25, 0.6, 0.62, 0.5)
palm(-4.85, -4.05, 1.65, 2, 11)
palm(-3.05, 4.1, 1.45, 3, 10, "#9fcf86", "#f0a58c")
palm(0.95, -4.05, 1.35, 4, 9, "#86bf8a", "#9fc4c4")
palm(5.5, 4.05, 1.7, 5, 11, "#9fcf86")
palm(4.35, 4.15, 1.1, 6, 8, "#8fc47c", "#f2c46a")
for x, z, s in ((-4.9, -1.45, 31), (-4.9, 1.45, 32)):  # hanging
    w.tube([(x, H - 0.3, z), (x, 2.75, z)], 0.006, "Plain", "#d9b48c", 3)
    w.lathe([(0.02, 2.52), (0.13, 2.60), (0.16, 2.75), (0.13, 2.75)], "Plain", WHITE, 12, x=x, z=z)
    leaf_heap(x, 2.80, z, 0.25, 20, "#a4d084", 0.7, 0.30, s, ("#a4d084", "#8fc47c"))
    leaf_heap(x + 0.05, 2.50, z + 0.12, 0.13, 8, "#a4d084", 1.4, 0.20, s + 5)
bulbs((X0 + 0.3, 3.75, -4.3), (-1.5, 3.62, Z0 + 0.3), 0.25, 9)
bulbs((-1.5, 3.62, Z0 + 0.3), (4.5, 3.62, Z0 + 0.3), 0.35, 12)
bulbs((-4.5, 3.6, Z1 - 0.2), (1.5, 3.6, Z1 - 0.2), 0.35, 12)
# ----- sunshine that can be switched off -----
SUN = unit(np.array([-0.78, 0.62, 0.30]))
with w.thing("Sunshine"), w.set(cast=False):
    for z0, z1 in BAYS:
        for i in range(3):
            for j in range(3):
                a, b = z0 + (z1 - z0) * i / 3 + 0.05, z0 + (z1 - z0) * (i + 1) / 3 - 0.05
                y0, y1 = SILL + j + 0.06, SILL + j + 0.97
                P = []
                for y, z in ((y0, a), (y0, b), (y1, b), (y1, a)):
                    t = (y - 0.022) / SUN[1]
                    P.append((X0 - SUN[0] * t, 0.022, z - SUN[2] * t))
                P = np.array(P)
                if P[:, 0].min() < X0 + 0.68:
                    P[:, 0] = np.maximum(P[:, 0], X0 + 0.68)
                if np.ptp(P[:, 0]) < 0.05 or P[:, 2].min() < Z0 + 0.1:
                    continue
                w.add(P, [(0, 1, 2, 3)], "Beam", "#fff2c4", N=np.tile([[0, 1.0, 0]], (4, 1)), alpha=[0.40, 0.40, 0.34, 0.34])


def sky(D):
    return np.where(D[:, :1] < -0.1, np.array([[1.0, 1.0, 1.02]]) * 3.4, 0.9) * np.where(D[:, 1:2] > -0.2, 1, 0.5)


for z in (-2.9, 0, 2.9):
    LAMPS.append(((X0 + 0.5, 2.3, z), np.array([1.0, 0.98, 0.95]) * 0.26, 9.5))


FRONT = dict(direction=[0.80, -0.42, -0.30], colour="#fffaf2")
SPOTS = [
    spot(
        "Backdrop",
        "Photo backdrop",
        "撮影用の背景",
        "Stand on the paper; the button changes its colour.",
        "背景紙の上に立って。ボタンで色が変わります。",
        "photo",
        (3.5, 0.015, 0),
        -90,
        "pose-peace",
        [-0.3, 1.2, 0.35],
        [3.6, 0.87, 0],
        30,
        light=FRONT,
        reach=0.8,
        sign_behind=1.2,  # or it would hang before the lens of whoever arrives
        in_turn=["pose-hips", "pose-cat", "pose-crossed", "pose-hero", "pose-kiss"],
    ),
    spot(
        "WindowSeat",
        "Window seat",
        "窓辺のベンチ",
        "Sit by the window, in sun or rain.",
        "晴れの日も雨の日も、窓辺でゆったり。",
        "seat",
        (X0 + 0.52, 0.03, -0.05),
        78,
        "sit",
        [-2.5, 1.25, 1.25],
        [-5.4, 0.88, -0.12],
        42,
        light=dict(direction=[-0.45, -0.45, -0.60], colour="#fff8f0"),
        reach=0.7,
    ),
    spot(
        "Sofa",
        "Sofa",
        "ソファ",
        "Sink into the cushions.",
        "ふかふかのクッションでひと休み。",
        "seat",
        (SX + 0.45, 0.01, SZ - 0.20),
        180,
        "sit",
        [-2.0, 1.45, 0.7],
        [-0.95, 0.9, 4.0],
        42,
        light=dict(direction=[0.62, -0.45, 0.62], colour="#fff6ea"),
        width=0.4,
    ),
    spot(
        "Ladder",
        "Bookshelf ladder",
        "本棚のはしご",
        "Look for a story.",
        "物語をさがそう。",
        "photo",
        (-1.85, 0, -3.45),
        8,
        "pose-letter",
        [-2.35, 1.35, -0.35],
        [-1.65, 0.98, -3.6],
        40,
        light=dict(direction=[0.62, -0.42, -0.66], colour="#fff8f0"),
        reach=0.5,
    ),
    spot(
        "Music",
        "Music corner",
        "音楽コーナー",
        "Take the stool at the piano; the red button starts a record.",
        "ピアノの椅子にどうぞ。赤いボタンでレコードが回ります。",
        "seat",
        (PX - 0.1, 0.015, Z0 + 1.42),
        8,
        "sit",
        [2.7, 1.25, 0.15],
        [2.38, 0.85, -3.4],
        40,
        light=dict(direction=[0.60, -0.42, -0.66], colour="#fff8f0"),
        reach=0.45,
    ),
]
PLACES = dict(
    draw=dict(Beam="add", Leaves="cut"),
    name=dict(en="Atelier", ja="アトリエ"),
    text=dict(en="A bright loft for portraits, books and music.", ja="ポートレートと本と音楽のための、明るいロフト。"),
    scene="scene.glb",
    collision="collision.glb",
    picture="picture.jpg",
    space="right-handed, +Y up, metres; yaw in degrees about +Y, 0 faces +Z, 90 faces +X",
    bounds=dict(min=[X0, -1, Z0], max=[X1, H, Z1]),
    fall=dict(below=-1, to="spawn"),
    sky=dict(object=None, zenith="#79b6ee", middle="#b4d6f0", horizon="#e6f2f6", below="#cfd8d4"),
    fog=None,
    cover=dict(
        position=[-0.75, 1.5, 2.2],
        target=[-4.3, 1.25, -2.4],
        fov=52,
        light=dict(direction=[0.5, -0.5, -0.6], colour="#fffaf4"),
        people=[
            dict(position=[X0 + 0.52, 0.03, -0.9], yaw=68, clip="sit"),
            dict(position=[-2.75, 0, -1.35], yaw=30, clip="wave"),
        ],
    ),
    light=dict(
        sun=dict(towards=[round(float(x), 3) for x in -SUN], colour="#fff8ee", strength=1.0),
        ambient=dict(sky="#f0eef6", ground="#f0dccb"),
        shade="#fff9f0",
        rim="#ffffff",
    ),
    # Neither whoever stays there nor a friend who is placed from the first of them gets into the backdrop's pictures.
    spawn=[
        dict(position=[x, 0, z], yaw=yaw)
        for x, z, yaw in ((0.2, 1.0, -95), (1.2, -1.1, -84), (1.1, 1.6, -102), (-0.9, 0.1, -83))
    ],
    view=dict(distance=3.2, farthest=6, pitch=9),
    spots=SPOTS,
    seats=[
        dict(
            id="WindowSeat%d" % (i + 1),
            position=[X0 + 0.52, 0.03, z],
            yaw=90,
            clip="sit",
            width=width,
            light=SPOTS[1]["light"],
        )
        # The last one leaves room for whoever stands at the printer.
        for i, (z, width) in enumerate(((-3.2, 0.4), (-2.2, 0.4), (2.2, 0.4), (3.05, 0.05)))
    ]
    + [
        dict(
            id="SofaLeft",
            position=[SX - 0.5, 0.01, round(SZ - 0.20, 2)],
            yaw=180,
            clip="sit",
            width=0.4,
            camera=dict(position=[-1.45, 1.45, 0.7], target=[-1.55, 0.9, 4.0], fov=42),
        )
    ],
    buttons=[
        dict(
            id="BackdropButton",
            object="BackdropButton",
            position=[4.5, 1.0, 2.35],
            reach=0.6,
            text=dict(en="Change the backdrop", ja="背景の色を変える"),
            shows_in_turn=[["BackdropCream"], ["BackdropRose"], ["BackdropSky"]],
            at_first=["BackdropCream"],
        ),
        dict(
            id="WeatherButton",
            object="WeatherButton",
            position=[-5.9, 1.35, 1.42],
            yaw=90,
            text=dict(en="Sun or rain", ja="晴れと雨"),
            shows_in_turn=[["ViewSunny", "Sunshine"], ["ViewRainy"]],
            at_first=["ViewSunny", "Sunshine"],
            light_in_turn=[
                dict(colour="#fff8ee", strength=1.0, ambient="#f0eef6"),
                dict(colour="#f0f2ff", strength=0.86, ambient="#c8cee6"),
            ],
        ),
        dict(
            id="PrintButton",
            object=None,
            position=[-4.05, 1.25, 3.85],
            reach=0.45,
            text=dict(en="Show the next print", ja="次の写真を見る"),
            pictures_in_turn=dict(on="Print", files=[n + "/picture.jpg" for n in ("ArdelMain", "Welcome", "Atelier")]),
        ),
    ]
    + [
        dict(id=n, object=n, position=[x, 0.85, -4.0], yaw=0, text=dict(en=en, ja=ja), plays=plays)
        for n, x, en, ja, plays in (
            ("PreviousButton", 3.5, "The record before", "前のレコード", "previous"),
            ("MusicButton", 4.17, "Play a record", "レコードをかける", "music"),
            ("NextButton", 4.7, "The next record", "次のレコード", "next"),
        )
    ],
    moving=[dict(object="Record", does="turns", axis=[0, 1, 0], degrees_a_second=180, when="music")],
    popups=[],
    zones=[dict(kind="speed", factor=0.5, min=[X0 - 1, -2, Z0 - 1], max=[X1 + 1, H + 1, Z1 + 1])],  # nobody runs indoors
    props=[
        dict(
            id="Guitar",
            position=[5.3, 0, -3.3],
            yaw=-55,
            reach=0.42,
            clip="hold-guitar",
            held=dict(bone="hips", position=[-0.048, 0.089, 0.17], roll=-68),
            text=dict(en="Take the guitar", ja="ギターを持つ"),
        )
    ],
    exhibits=[dict(sample="Hinata", on="Turntable", yaw=180, scale=0.3, reach=0.8, url="/models")],
)
if __name__ == "__main__":
    P = bake(
        w,
        None,
        (0, 0, 0),
        sky,
        LAMPS,
        budget=50500,
        rays=420,
        fine=0.12,
        jump=0.045,
        flat=0.46,
        ambient=np.array([0.93, 0.92, 0.98]) * 0.84,
        reach=30,
        gain=1.32,
        keep=1,
    )
    P = [p for p in P if p["mat"] != "Ghost"]
    glb(os.path.join(OUT, "scene.glb"), P, MATS, w.nodes, TEX)
    collision(os.path.join(OUT, "collision.glb"), w)
    places(os.path.join(OUT, "places.json"), PLACES)
    sys.stdout.flush()
    os._exit(0)
