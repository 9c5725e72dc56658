"""The still room of the AR stage: one picture, three times as wide as high, of which a window shows the middle.
  xvfb-run -a blender -b --python room.py              DRAFT=file.jpg draws a quick, small one there instead
The eye is that of `ARSessionOrigin`, looking along -Z, and the rug lies where the character is put down.
Nothing in a picture can hide the character, so the furniture keeps to the walls, and the wall behind its head is bare."""
import sys, os, tempfile

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np, math
from kit import *
import paint, props, look
from props import palm, pot, sofa, soft

EYE_HEIGHT, DEGREES_DOWN, FIELD_OF_VIEW, AIM_DISTANCE = 1.4, 16, 56, 2.5
EYE = -0.9
STAND = EYE - AIM_DISTANCE
OUT = os.path.join(HERE, "..", "..", "..", "..", "app", "Resources", "Pictures", "StillRoom.jpg")
MATS = dict(
    Boards=dict(texture="plaster.jpg", mean=0.9),
    Wood=dict(texture="wood.jpg", tile=1.2, mean=0.65),
    Plain=dict(mean=1.0),
    Leaves=dict(texture="leaves.png", alpha="cut", double=True, mean=0.7),
    Pictures=dict(texture="room.jpg", mean=0.8),
    View=dict(texture="room.jpg", unlit=True),
    Glow=dict(unlit=True),
    Beam=dict(unlit=True, alpha="blend", double=True),
    Ghost=dict(mean=0.4),
)
w = props.w = World(MATS)
WHITE, CREAM, SAGE, BIRCH = "#fffaf4", "#faf5ec", "#c3dcd2", "#f0d6b4"
X0, X1, Z0, Z1, H = -4.0, 4.0, -6.3, 0.8, 3.0
DADO, SILL, TOP = 0.8, 0.62, 2.5
UP = np.tile([[0, 1.0, 0]], (4, 1))
LAMPS = []


# ----- the shell; a wall is built facing +Z, from x = 0 on -----
def floor():
    g = np.random.default_rng(3)
    with w.set(edge=0.6):
        w.quad([(X0, -0.002, Z1), (X1, -0.002, Z1), (X1, -0.002, Z0), (X0, -0.002, Z0)], "Glow", "#c09a78")
        for x in np.arange(X0, X1, 0.2):
            ends = np.clip(np.arange(Z0 - g.uniform(0.1, 1.5), Z1 + 1.7, 1.7), Z0, Z1)
            for far, near in zip(ends, ends[1:]):
                if near - far < 0.02:
                    continue
                u, v = g.uniform(size=2)
                a, b, far = x + 0.002, x + 0.198, far + 0.004
                tint = lin("#f2d2aa") * g.uniform(0.93, 1.02) * (1, g.uniform(0.975, 1.01), g.uniform(0.95, 1.03))
                corners = [(a, 0, near), (b, 0, near), (b, 0, far), (a, 0, far)]
                w.quad(corners, "Boards", tint, (u, v, u + 0.7, v + (near - far) * 0.09))


def wall(length, windows=()):
    edges = [0, *(x for window in windows for x in window), length]
    with w.set(edge=0.5):
        for a, b in zip(edges[::2], edges[1::2]):
            w.panel((a + b) / 2, DADO, 0, b - a, H - DADO, "Plain", tint=CREAM)
            w.panel((a + b) / 2, 0, 0, b - a, DADO, "Plain", tint=SAGE)
            w.cube((a + b) / 2, DADO, 0.02, b - a, 0.045, 0.04, "Plain", WHITE, "k")
        for a, b in windows:
            w.panel((a + b) / 2, TOP, 0, b - a, H - TOP, "Plain", tint=CREAM)
            w.panel((a + b) / 2, 0, 0, b - a, SILL, "Plain", tint=SAGE)
            window(a, b)
    with w.set(cast=False):
        w.cube(length / 2, 0, 0.015, length, 0.12, 0.03, "Glow", "#eee6de", "bk")
        for x in np.arange(0.2, length, 0.2):
            height = SILL if any(a < x < b for a, b in windows) else DADO
            w.panel(x, 0.14, 0.002, 0.008, height - 0.2, "Glow", tint="#a4bab0")


def bars(a, b):
    return np.linspace(a, b, 4), np.linspace(SILL, TOP, 4)


def window(a, b):
    uprights, rails = bars(a, b)
    with w.set(glow=0.72):
        for x in uprights:
            w.cube(x, SILL, 0, 0.09 if x in (a, b) else 0.045, TOP - SILL, 0.07, "Plain", WHITE, "bt")
        for y in rails[1:]:
            w.cube((a + b) / 2, y - 0.02, 0, b - a, 0.04, 0.05, "Plain", WHITE)
    w.cube((a + b) / 2, SILL - 0.03, 0.06, b - a + 0.2, 0.05, 0.24, "Plain", WHITE)
    for x in (a - 0.16, b + 0.16):
        curtain(x)
    LAMPS.append((w.M[:3] @ ((a + b) / 2, 1.7, 0.7, 1), np.array([1.0, 0.97, 0.92]) * 0.16, 7))


def curtain(x):
    across, heights = np.linspace(-1, 1, 41), np.linspace(0.16, 2.75, 7)
    V = [
        (x + t * (0.25 - 0.02 * y), y, 0.2 + (0.045 - 0.008 * y) * math.sin(t * 12 + y * 0.35)) for y in heights for t in across
    ]
    m = len(across)
    folds = [(r * m + j, r * m + j + 1, r * m + m + j + 1, r * m + m + j) for r in range(len(heights) - 1) for j in range(m - 1)]
    with w.set(glow=0.5, cast=False):
        w.add(V, folds, "Plain", "#fff3e6", smooth=True)


def outside(x, width):
    with w.set(cast=False):
        w.panel(x, 0.1, -1.2, width, 3.3, "View", paint.place("sunny"))


BACK_WINDOW, SIDE_WINDOWS = (0.75, 2.65), [(1.2, 3.1), (4.2, 6.1)]
floor()
with w.at(X0, 0, Z0):
    wall(X1 - X0, [BACK_WINDOW])
    outside(2.2, 6.4)
with w.at(X0, 0, Z1, 90):
    wall(Z1 - Z0, SIDE_WINDOWS)
    outside(5.0, 7.2)
with w.at(X1, 0, Z0, -90):
    wall(Z1 - Z0)
with w.set(edge=2):
    w.quad([(X1, 0, Z1), (X0, 0, Z1), (X0, H, Z1), (X1, H, Z1)], "Plain", CREAM)
    w.quad([(X0, H, Z0), (X1, H, Z0), (X1, H, Z1), (X0, H, Z1)], "Plain", WHITE)

# ----- the round rug that the character stands on -----
with w.set(cast=False), w.at(0, 0, STAND):
    for outer, inner, tint in ((0.9, 0.8, "#e9b0a0"), (0.8, 0.73, "#fff6ea"), (0.73, 0.71, "#b4d2cc"), (0.71, 0, "#f6e9d8")):
        rings = np.linspace(outer, inner, max(2, int((outer - inner) / 0.3)))
        w.lathe([(r, 0.008) for r in rings], "Plain", tint, 96)
    w.lathe([(0.91, 0), (0.9, 0.008)], "Plain", "#dca898", 96)


# ----- along the walls -----
def picture(x, y, name, width, height):
    w.cube(x, y - 0.03, 0.015, width + 0.06, height + 0.06, 0.03, "Plain", BIRCH, "k")
    w.panel(x, y, 0.034, width, height, "Pictures", paint.place(name))


def vase(x, y, z, tint, size=1):
    outline = np.array([(0.04, 0), (0.075, 0.05), (0.08, 0.11), (0.06, 0.17), (0.032, 0.21), (0.04, 0.25)])
    w.lathe(outline * size, "Plain", tint, 20, x=x, y=y, z=z)


def shelves(length):
    with w.set(edge=0.4):
        for y in (0.06, 0.44, 0.82):
            w.cube(0, y, 0.22, length + 0.04, 0.035, 0.36, "Plain", BIRCH)
        for x in np.linspace(-length / 2, length / 2, 4):
            w.cube(x, 0, 0.215, 0.035, 0.82, 0.34, "Plain", BIRCH, "bt")
    for i, x in enumerate(np.linspace(-length / 3, length / 3, 3)):
        for j, y in enumerate((0.095, 0.475)):
            if (i + j) % 2:
                w.cube(x, y, 0.24, length / 3 - 0.2, 0.24, 0.28, "Plain", ("#f4c0b0", "#fff0dc", "#a8c8dc")[i], bevel=0.015)
            else:
                w.panel(x, y, 0.33, length / 3 - 0.04, 0.345, "Pictures", paint.place("books%d" % (i + 1)))


with w.at(0, 0, Z0):
    with w.at(2.3, 0, 0.55):
        sofa("#e9b0a0", "#f8c4b4")
    picture(1.75, 1.28, "pic2", 0.48, 0.66)
    picture(2.6, 1.36, "pic4", 0.72, 0.52)
    palm(-0.95, 0.55, 1.0, 3, 11, "#9fcf86")
    pot(-2.95, SILL + 0.02, 0.09, 0.42, "#f0a58c", 4)
    vase(-1.75, SILL + 0.02, 0.09, "#8fb4d8", 0.9)
    w.lathe([(0.15, 0), (0.15, 0.025), (0.018, 0.04), (0.012, 1.45)], "Plain", "#c9a47c", 20, x=0.72, z=0.3)
    w.lathe([(0.2, 1.36), (0.12, 1.64)], "Glow", "#fff2d2", 32, x=0.72, z=0.3)
    LAMPS.append(((0.72, 1.3, Z0 + 0.36), np.array([1, 0.78, 0.5]) * 0.14, 1.6))
    soft(-2.55, 0, 0.85, 0.66, 0.2, 0.66, "#f2c46a", n=32, rings=13)
    soft(-2.52, 0.18, 0.83, 0.56, 0.16, 0.56, "#9fc4c4", n=32, rings=13)
palm(X0 + 0.55, -2.85, 1.4, 5, 12, "#8fc47c", "#9fc4c4")
with w.at(X1, 0, -3.7, -90):
    shelves(2.1)
    pot(-0.75, 0.855, 0.22, 0.55, WHITE, 9)
    vase(0.55, 0.855, 0.22, "#f2c46a")
    vase(0.78, 0.855, 0.25, "#e98f86", 0.7)
    picture(0, 1.3, "pic1", 0.5, 0.68)

# ----- sunshine through the side windows, with soft edges -----
SUN = unit(np.array([-0.82, 0.42, 0.16]))


def sun_patch(z0, z1, y0, y1):
    def pane(inset):
        corners = ((y0 + inset, z0 + inset), (y0 + inset, z1 - inset), (y1 - inset, z1 - inset), (y1 - inset, z0 + inset))
        return [(X0 - SUN[0] * y / SUN[1], 0.012, z - SUN[2] * y / SUN[1]) for y, z in corners]

    rim = [(i, (i + 1) % 4, 4 + (i + 1) % 4, 4 + i) for i in range(4)]
    w.add(pane(0.012) + pane(0.05), rim + [(4, 5, 6, 7)], "Beam", "#fff0c8", N=np.tile(UP, (2, 1)), alpha=[0] * 4 + [0.17] * 4)


with w.set(cast=False):
    for a, b in SIDE_WINDOWS:
        uprights, rails = bars(Z1 - b, Z1 - a)
        for z0, z1 in zip(uprights, uprights[1:]):
            for y0, y1 in zip(rails, rails[1:]):
                sun_patch(z0, z1, y0, y1)


def sky(D):
    return np.where(D[:, 1:2] > -0.2, 1, 0.5) * np.array([[2.6, 2.6, 2.65]])


if __name__ == "__main__":
    draft = os.environ.get("DRAFT")
    parts = bake(
        w,
        None,
        (0, 0, 0),
        sky,
        LAMPS,
        budget=0 if draft else 70000,
        rays=80 if draft else 520,
        fine=0.06,
        jump=0.04,
        flat=0.34,
        ambient=np.array([0.94, 0.93, 0.98]) * 0.86,
        gain=1.24,
        keep=1,
        jobs=3,
    )
    with tempfile.TemporaryDirectory() as folder:
        scene = os.path.join(folder, "room.glb")
        glb(scene, [part for part in parts if part["mat"] != "Ghost"], MATS, w.nodes, os.path.join(HERE, "textures"))
        size, samples = ((1800, 600), 2) if draft else ((4320, 1440), 8)
        centre = EYE - EYE_HEIGHT / math.tan(math.radians(DEGREES_DOWN))
        view = dict(camera=(0, EYE_HEIGHT, EYE), target=(0, 0, centre), fov=FIELD_OF_VIEW)
        look.main(scene, [dict(file=draft or OUT, size=size, samples=samples, **view)])
    sys.stdout.flush()
    os._exit(0)
