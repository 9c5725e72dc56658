"""Welcome: the small showcase behind the first screen. A podium, soft ground, shapes that float round it; good from every side.
  blender -b --python welcome.py"""
import sys, os

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy as np, math, json
from kit import *
import props
from props import soft

OUT = os.path.join(HERE, "..", "Welcome")
TEX = os.path.join(HERE, "textures")
os.makedirs(OUT, exist_ok=True)
MATS = dict(
    Plain=dict(node="Podium", mean=1.0),
    Ground=dict(node="Ground", alpha="blend", mean=1.0),
    Glow=dict(node="PodiumLines", unlit=True),
    Sky=dict(unlit=True),
)
w = props.w = World(MATS)
g = np.random.default_rng(7)
R = math.radians
WHITE, BLUE, PALE, ROSE, LILAC, SUNNY, MINT = "#ffffff", "#86cbfd", "#cfe9fc", "#ffc9d4", "#d9d0fa", "#ffe6ae", "#c6eee2"


# podium: three soft steps with a blue line, ground that melts into the air
def step(r, y0, y1, tint, b=0.035):
    a = np.linspace(0, np.pi / 2, 5)
    w.lathe([(r, y0)] + [(r - b + b * math.cos(t), y1 - b + b * math.sin(t)) for t in a], "Plain", tint, 56)


with w.set(edge=0.5):
    step(1.75, -0.34, -0.22, "#eef6fd")
    step(1.32, -0.22, -0.10, "#f8fbff")
    step(0.92, -0.10, 0, WHITE)
with w.set(edge=0.35):
    w.lathe([(1.715, -0.22), (1.32, -0.22)], "Plain", "#eef6fd", 56)
    w.lathe([(1.285, -0.10), (0.92, -0.10)], "Plain", "#f8fbff", 56)
    w.lathe([(0.885, 0), (0.6, 0), (0.3, 0), (0, 0)], "Plain", WHITE, 48)
w.lathe([(1.325, -0.185), (1.328, -0.175), (1.325, -0.165)], "Glow", "#7fcbff", 64)
w.lathe([(0.800, 0.002), (0.775, 0.002)], "Glow", "#9fd8ff", 56)
rr = [11, 8.5, 6.5, 5, 3.9, 3.0, 2.4, 1.75]
with w.set(edge=1.2):
    w.lathe(
        [(r, -0.34 + 0.05 * math.sin(r * 2.1) * S_) for r, S_ in zip(rr, (0, 0.5, 1, 1, 1, 0.6, 0.2, 0))],
        "Ground",
        "#f4f9ff",
        56,
        alpha=[0, 0.25, 0.55, 0.8, 0.95, 1, 1, 1],
    )
w.pillar(0, -0.34, 0, 0.92, 0.34, 20)
w.pillar(0, -0.34, 0, 1.32, 0.24, 20)
w.pillar(0, -0.34, 0, 1.75, 0.12, 20)
w.block(0, -0.84, 0, 22, 0.5, 22)


# ----- shapes -----
def ring(x, y, z, r, t, tint, yaw=0, pitch=0, roll=0, arc=360, mat="Plain", n=40):
    with w.at(x, y, z, yaw, pitch, roll):
        a = np.radians(np.linspace(0, arc, n + 1))
        P = np.stack([r * np.cos(a), r * np.sin(a), 0 * a], 1)
        q = 8
        V, N, F = [], [], []
        for p, b in zip(P, a):
            for j in range(q):
                c = 2 * np.pi * j / q
                d = np.array([math.cos(b) * math.cos(c), math.sin(b) * math.cos(c), math.sin(c)])
                V.append(p + d * t)
                N.append(d)
        F = [(i * q + j, (i + 1) * q + j, (i + 1) * q + (j + 1) % q, i * q + (j + 1) % q) for i in range(n) for j in range(q)]
        w.add(V, F, mat, tint, N=np.array(N))
        if arc < 360:
            [w.ball(*P[i], t, mat, tint, 8, 6) for i in (0, -1)]


def star(x, y, z, r, tint, yaw, pitch, mat="Plain"):
    with w.at(x, y, z, yaw, pitch):
        a = np.pi / 2 + np.arange(10) * np.pi / 5
        q = np.where(np.arange(10) % 2, 0.50, 1) * r
        E = np.stack([q * np.cos(a), q * np.sin(a), 0 * a], 1)
        V = np.concatenate([E * 0.94 + (0, 0, r * 0.10), E * 0.94 - (0, 0, r * 0.10), [[0, 0, r * 0.30], [0, 0, -r * 0.30]]])
        w.add(
            V,
            [(i, (i + 1) % 10, 20) for i in range(10)]
            + [(10 + (i + 1) % 10, 10 + i, 21) for i in range(10)]
            + [(i, 10 + i, 10 + (i + 1) % 10, (i + 1) % 10) for i in range(10)],
            mat,
            tint,
        )


def gem(x, y, z, r, tint, yaw):
    with w.at(x, y, z, yaw, 8, 10):
        a = np.arange(6) * np.pi / 3
        V = [(0, 1.25 * r, 0)] + [(r * 0.72 * math.sin(t), 0.2 * r, r * 0.72 * math.cos(t)) for t in a] + [(0, -1.1 * r, 0)]
        w.add(V, [(0, 1 + i, 1 + (i + 1) % 6) for i in range(6)] + [(7, 1 + (i + 1) % 6, 1 + i) for i in range(6)], "Plain", tint)


def cloud(x, y, z, s, yaw):
    with w.at(x, y, z, yaw), w.set(glow=0.92):
        for a, b, c, r in (
            (0, 0, 0, 0.40),
            (0.38, -0.06, 0.04, 0.30),
            (-0.40, -0.07, 0.02, 0.28),
            (0.16, 0.20, -0.03, 0.28),
            (-0.17, 0.15, 0.04, 0.25),
            (0.66, -0.13, 0, 0.18),
            (-0.64, -0.14, 0, 0.17),
        ):
            w.ball(a * s, b * s, c * s, r * s, "Plain", "#ffffff", 16, 10, 0.86)


def at(a, r):
    return r * math.sin(R(a)), r * math.cos(R(a))


# near things float over the head or close to the ground, far things stay behind the camera's path: nothing hides the figure
with w.thing("Halo", axis=[0, 1, 0], turns=5):
    ring(0, 2.32, 0, 1.28, 0.011, "#8fd0ff", 0, 84, mat="Glow", n=72)
    ring(0, 2.42, 0, 1.62, 0.007, "#ffc4d8", 40, 97, mat="Glow", n=72)
    for a, c, s in ((0, "#ffffff", 0.045), (130, "#ffd98a", 0.035), (235, "#8fd0ff", 0.05)):
        with w.at(0, 2.32, 0, 0, 84):
            w.ball(1.28 * math.cos(R(a)), 1.28 * math.sin(R(a)), 0, s, "Glow", c, 12, 8)
with w.thing("ShapesNear", axis=[0, 1, 0], turns=-6), w.set(glow=0.74):
    for a, r, y, k, s, c in (
        (20, 1.75, 2.35, "star", 0.15, SUNNY),
        (66, 2.1, 0.02, "cube", 0.24, BLUE),
        (98, 1.9, 2.55, "ring", 0.15, ROSE),
        (138, 2.2, 0.05, "ball", 0.14, LILAC),
        (176, 1.7, 2.30, "gem", 0.14, MINT),
        (212, 2.1, 0.04, "star", 0.14, ROSE),
        (252, 1.9, 2.50, "cube", 0.20, PALE),
        (290, 2.15, 0.03, "ring", 0.14, SUNNY),
        (328, 1.75, 2.40, "ball", 0.09, BLUE),
        (30, 2.5, -0.05, "ball", 0.09, MINT),
        (180, 2.5, -0.02, "cube", 0.15, SUNNY),
    ):
        x, z = at(a, r)
        if k == "star":
            star(x, y, z, s, c, a, 12)
        elif k == "cube":
            with w.at(x, y, z, a + 30, 24, 18):
                soft(0, -s / 2, 0, s, s, s, c, p=0.30, rings=13)
        elif k == "ring":
            ring(x, y, z, s, s * 0.30, c, a + 20, 24, n=28)
        elif k == "ball":
            w.ball(x, y, z, s, "Plain", c, 20, 12)
        else:
            gem(x, y, z, s, c, a)
with w.thing("ShapesFar", axis=[0, 1, 0], turns=3), w.set(glow=0.74):
    for a, r, y, s in (
        (15, 8.2, 0.5, 2.0),
        (60, 9.0, 2.6, 1.5),
        (105, 8.0, 0.4, 1.7),
        (150, 9.0, 2.1, 1.6),
        (195, 8.4, 0.6, 2.1),
        (243, 9.0, 2.8, 1.4),
        (288, 8.0, 0.4, 1.8),
        (330, 9.0, 2.2, 1.5),
    ):
        x, z = at(a, r)
        cloud(x, y, z, s, a)
    for i, (a, r, y, s, c) in enumerate(
        (
            (38, 7.8, 3.2, 0.8, PALE),
            (84, 8.2, 1.9, 0.55, SUNNY),
            (128, 7.8, 3.4, 0.85, ROSE),
            (218, 8.0, 3.3, 0.8, LILAC),
            (265, 8.2, 1.8, 0.6, MINT),
            (310, 7.8, 3.3, 0.8, "#a8dbfd"),
        )
    ):
        x, z = at(a, r)
        ring(x, y, z, s, s * 0.20, c, a + 15, 18, n=40)
    for i in range(14):
        a = i * 360 / 14 + 9
        x, z = at(a, 7.2 + 0.5 * (i % 3))
        w.ball(x, 0.9 + ((i * 37) % 29) / 10, z, 0.10 + 0.05 * (i % 3), "Plain", (BLUE, SUNNY, WHITE, MINT, ROSE)[i % 5], 14, 9)
    for i in range(5):
        a = i * 72 + 50
        x, z = at(a, 7.4)
        star(x, 1.4 + 0.9 * (i % 3), z, 0.26, (SUNNY, ROSE, "#a8dbfd")[i % 3], a, 10)
with w.thing("Sparks", axis=[0, 1, 0], turns=-2), w.set(cast=False):
    for i in range(46):
        a, r, y = g.uniform(0, 360), g.uniform(1.2, 3.2), g.uniform(0.1, 3.0)
        x, z = at(a, r)
        s = g.uniform(0.008, 0.022)
        w.add(
            [(x, y + s * 2, z), (x + s, y, z), (x, y, z + s), (x - s, y, z), (x, y, z - s), (x, y - s * 2, z)],
            [(0, 2, 1), (0, 3, 2), (0, 4, 3), (0, 1, 4), (5, 1, 2), (5, 2, 3), (5, 3, 4), (5, 4, 1)],
            "Glow",
            ("#ffffff", "#ffe9b0", "#bfe4ff")[i % 3],
        )
# ----- air -----
el = np.array([-90, -30, -12, -4, 0, 5, 12, 22, 36, 55, 90])
cols = [
    lin(c)
    for c in (
        "#eef5fc",
        "#eef5fc",
        "#eff6fc",
        "#f3f8fd",
        "#f6f9fe",
        "#f3f5fe",
        "#e6effd",
        "#d3e7fb",
        "#c0defa",
        "#b3d6f8",
        "#add2f7",
    )
]
m = 36
a = np.linspace(0, 2 * np.pi, m + 1)
V = np.array([(math.sin(t) * math.cos(R(e)), math.sin(R(e)), math.cos(t) * math.cos(R(e))) for e in el for t in a]) * 28
warm = 0.5 + 0.5 * np.cos(np.tile(a, len(el)) - 1)
C = np.repeat(cols, m + 1, 0)
C = C * (1 - 0.22 * warm[:, None]) + lin("#fdeef4") * 0.22 * warm[:, None]
with w.thing("Sky"), w.set(cast=False):
    w.add(
        V,
        [
            (i * (m + 1) + j, (i + 1) * (m + 1) + j, (i + 1) * (m + 1) + j + 1, i * (m + 1) + j + 1)
            for i in range(len(el) - 1)
            for j in range(m)
        ],
        "Sky",
        C,
        N=-unit(V),
    )
SUN = unit(np.array([0.55, 0.95, 0.75]))


def sky(D):
    y = D[:, 1:2]
    return np.where(y > 0, lin("#ffffff") * (1 - y) + lin("#d6e6ff") * y, lin("#e6ecfb")) * 0.86


PLACES = dict(
    name=dict(en="Welcome", ja="ようこそ"),
    cover=dict(
        position=[2.9, 1.5, 3.6],
        target=[0, 1.0, 0],
        fov=38,
        light=dict(direction=[-0.35, -0.5, -0.8], colour="#ffffff"),
        people=[dict(position=[0, 0, 0], yaw=40, clip="home-intro")],
    ),
    text=dict(en="The showcase behind the first screen.", ja="はじめの画面のショーケース。"),
    scene="scene.glb",
    collision="collision.glb",
    picture="picture.jpg",
    space="right-handed, +Y up, metres; yaw in degrees about +Y, 0 faces +Z, 90 faces +X",
    bounds=dict(min=[-0.8, -0.5, -0.8], max=[0.8, 4, 0.8]),
    fall=dict(below=-1, to="spawn"),
    sky=dict(object="Sky", zenith="#add2f7", middle="#d3e7fb", horizon="#f6f9fe", below="#eef5fc"),
    fog=None,
    light=dict(
        sun=dict(towards=[round(float(x), 3) for x in -SUN], colour="#ffffff", strength=1.0),
        ambient=dict(sky="#eaf2ff", ground="#f2f2fb"),
        shade="#dcdcf2",
        rim="#ffffff",
        follows_camera=0.8,
    ),
    spawn=[dict(position=[x, 0, z], yaw=0) for x, z in ((0, 0), (0.5, -0.25), (-0.5, -0.25), (0, -0.55))],
    spots=[
        dict(
            id="Podium",
            name=dict(en="Podium", ja="ステージ"),
            text=dict(en="One figure stands here and greets.", ja="ここに立ってごあいさつ。"),
            kind="photo",
            position=[0, 0, 0],
            yaw=0,
            clip="home",
            camera=dict(position=[0, 1.15, 4.6], target=[0, 0.92, 0], fov=32),
        )
    ],
    seats=[],
    buttons=[],
    popups=[],
    zones=[],
    props=[],
    moving=[
        dict(object=n, does="turns", axis=[0, 1, 0], degrees_a_second=d, bobs=b)
        for n, d, b in (("Halo", 4, 0.02), ("ShapesNear", -6, 0.05), ("ShapesFar", 3, 0.03), ("Sparks", -2, 0.08))
    ],
    showcase=dict(
        turns_degrees_a_second=5,
        camera_upright=dict(position=[0, 1.05, 6.2], target=[0, 0.86, 0], fov=32),
        camera_wide=dict(position=[0, 1.15, 4.6], target=[0, 0.92, 0], fov=32),
    ),
)
if __name__ == "__main__":
    P = bake(
        w,
        SUN,
        np.array([0.42, 0.40, 0.38]),
        sky,
        (),
        budget=36000,
        rays=160,
        fine=0.07,
        jump=0.035,
        spread=0.10,
        keep=0.3,
        flat=0.2,
        reach=6,
        gain=1.0,
    )
    glb(os.path.join(OUT, "scene.glb"), P, MATS, w.nodes, TEX)
    collision(os.path.join(OUT, "collision.glb"), w)
    json.dump(PLACES, open(os.path.join(OUT, "places.json"), "w"), ensure_ascii=False, indent=1)
    sys.stdout.flush()
    os._exit(0)
