"""Key a figure by what it does (weight, feet, hands, gaze), get a clip of plain rotations.
Units: metres and degrees. 'out' is away from the body for both sides, so one description serves left and right.

Channels (all optional, each with its own keys, smooth between them):
 hx hy hz        hips: left, up, forward        hp ht hr   hips: lean forward, turn left, lift the left side
 bp bt br        back, relative to the hips     np nt nr   head, nearly relative to the room;  hf = how much it follows the chest
 ex ey           eyes: left, down
 fL fR           foot on the ground: out, forward, turned out;  lL lR lift;  pL pR heel up (+) or toes up (-);  kL kR knee out
 aL aR           arm: dict(p | palm | tip, e elbow, f fingers, n palm, sp space);  sL sR shoulder up
 gL gR           hand shape;  joy fun sorrow angry surprised a i u e o blink blinkLeft blinkRight
"""
import numpy as np, json, os, math

HERE = os.path.dirname(os.path.abspath(__file__))
OUT = os.path.join(os.path.dirname(HERE), "")
CLIPS = os.path.join(OUT, "..", "..", "..", "app", "Resources", "Animations", "")
I3 = np.eye(3)
X_, Y_, Z_ = I3


def rot(ax, a):
    a = math.radians(a)
    c, s = math.cos(a), math.sin(a)
    return np.array(
        [[1, 0, 0], [0, c, -s], [0, s, c]]
        if ax == 0
        else [[c, 0, s], [0, 1, 0], [-s, 0, c]]
        if ax == 1
        else [[c, -s, 0], [s, c, 0], [0, 0, 1]]
    )


def ypr(y, p, r):
    return rot(1, y) @ rot(0, p) @ rot(2, r)


def nrm(v):
    v = np.asarray(v, float)
    return v / max(math.sqrt(v @ v), 1e-9)


def frame(d, s):
    d = nrm(d)
    s = np.asarray(s, float)
    s = nrm(s - d * (s @ d))
    return np.stack([d, s, np.cross(d, s)], 1)


def m2q(m):
    t = m[0, 0] + m[1, 1] + m[2, 2]
    if t > 0:
        s = math.sqrt(t + 1) * 2
        q = [(m[2, 1] - m[1, 2]) / s, (m[0, 2] - m[2, 0]) / s, (m[1, 0] - m[0, 1]) / s, s / 4]
    else:
        i = int(np.argmax(np.diag(m)))
        j, k = (i + 1) % 3, (i + 2) % 3
        s = math.sqrt(max(1 + m[i, i] - m[j, j] - m[k, k], 1e-12)) * 2
        q = [0] * 4
        q[i] = s / 4
        q[j] = (m[j, i] + m[i, j]) / s
        q[k] = (m[k, i] + m[i, k]) / s
        q[3] = (m[k, j] - m[j, k]) / s
    q = np.array(q)
    return q / np.linalg.norm(q)


def q2m(q):
    x, y, z, w = q
    return np.array(
        [
            [1 - 2 * (y * y + z * z), 2 * (x * y - z * w), 2 * (x * z + y * w)],
            [2 * (x * y + z * w), 1 - 2 * (x * x + z * z), 2 * (y * z - x * w)],
            [2 * (x * z - y * w), 2 * (y * z + x * w), 1 - 2 * (x * x + y * y)],
        ]
    )


def qmul(a, b):
    x, y, z, w = a
    X, Y, Z, W = b
    return np.array(
        [
            w * X + x * W + y * Z - z * Y,
            w * Y - x * Z + y * W + z * X,
            w * Z + x * Y - y * X + z * W,
            w * W - x * X - y * Y - z * Z,
        ]
    )


def qinv(q):
    return q * [-1, -1, -1, 1]


def slerp(a, b, t):
    d = a @ b
    if d < 0:
        b = -b
        d = -d
    if d > 0.9995:
        q = a + (b - a) * t
        return q / np.linalg.norm(q)
    th = math.acos(d)
    return (math.sin((1 - t) * th) * a + math.sin(t * th) * b) / math.sin(th)


def sst(a, b, x):
    t = min(max((x - a) / (b - a), 0), 1)
    return t * t * (3 - 2 * t)


# ---------- skeletons: joints of two reference bodies in the T-pose (f 1.58 m tall, m taller) ----------
def load(b):
    return {k: np.array(v[1]) for k, v in b.items()}, {k: v[0] for k, v in b.items()}


with open(os.path.join(HERE, "bodies.json")) as _f:
    BODY = {k: load(v) for k, v in json.load(_f).items()}
ORDER = list(BODY["f"][0])

# ---------- hands: thumb, index, middle, ring, little bend; spread; thumb across ----------
HANDS = dict(
    relax=(20, 34, 42, 50, 58, -3, 10),
    soft=(12, 16, 22, 28, 32, 5, 0),
    open=(0, 2, 2, 3, 4, 9, -12),
    flat=(6, 4, 4, 5, 6, 0, 10),
    fist=(60, 215, 220, 220, 220, 0, 42),
    loose=(30, 90, 100, 110, 115, 0, 22),
    peace=(75, 0, 0, 205, 210, 11, 48),
    point=(62, 2, 205, 212, 215, 0, 44),
    heart=(14, 112, 118, 122, 126, -2, 0, 78),
    paw=(34, 130, 135, 138, 138, 3, 20),
    hold=(30, 60, 66, 72, 78, 3, 14),
    thumb=(-10, 215, 220, 220, 220, 0, -20),
    mfh=(22, 52, 62, 70, 76, -3, 14),
    pinch=(30, 70, 40, 32, 26, 6, 20),
)


def fingers(v, s):
    """s: +1 left, -1 right -> bone name -> matrix"""
    q = "left" if s > 0 else "right"
    o = {}
    for i, f in enumerate(("Index", "Middle", "Ring", "Little")):
        b = v[i + 1]
        sp = (0.9, 0.15, -0.6, -1.3)[i] * v[5]
        for k, (n, w) in enumerate((("Proximal", 0.36), ("Intermediate", 0.40), ("Distal", 0.24))):
            o[q + f + n] = rot(1, -s * sp if k == 0 else 0) @ rot(2, -s * b * w)
    t, op = v[0], v[6]
    pa = v[7] if len(v) > 7 else 0
    o[q + "ThumbProximal"] = (
        rot(2, -s * pa * 0.62) @ rot(0, pa) @ rot(0, op * 0.5) @ rot(1, s * op * 0.55) @ rot(2, -s * op * 0.55)
    )
    o[q + "ThumbIntermediate"] = rot(1, s * t * 0.5) @ rot(2, -s * t * 0.12)
    o[q + "ThumbDistal"] = rot(1, s * t * 0.6) @ rot(2, -s * t * 0.14)
    return o


# ---------- curves ----------
def curve(K, T, L, loop):
    """K: [(t, value or vector)], smooth without overshoot. Returns (len(T), d)."""
    K = sorted(K, key=lambda k: k[0])
    t = np.array([k[0] for k in K], float)
    v = np.array([np.atleast_1d(np.asarray(k[1], float)) for k in K])
    if loop and len(t) > 1:
        if t[-1] >= L - 1e-6 and t[0] <= 1e-6:
            t, v = t[:-1], v[:-1]
        t = np.concatenate([t - L, t, t + L])
        v = np.concatenate([v, v, v])
    if len(t) == 1:
        return np.repeat(v, len(T), 0)
    k = np.concatenate([[True], np.diff(t) > 1e-6])
    t, v = t[k], v[k]
    h = np.diff(t)[:, None]
    d = np.diff(v, axis=0) / h
    m = np.zeros_like(v)
    if len(t) > 2:
        w1 = 2 * h[1:] + h[:-1]
        w2 = h[1:] + 2 * h[:-1]
        ok = d[:-1] * d[1:] > 0
        den = w1 / np.where(ok, d[:-1], 1) + w2 / np.where(ok, d[1:], 1)
        m[1:-1] = np.where(ok, (w1 + w2) / np.where(ok, den, 1), 0)
    T = np.clip(T, t[0], t[-1])
    i = np.clip(np.searchsorted(t, T, "right") - 1, 0, len(t) - 2)
    u = ((T - t[i]) / h[i, 0])[:, None]
    H = h[i]
    return (
        (1 + 2 * u) * (1 - u) ** 2 * v[i]
        + u * (1 - u) ** 2 * H * m[i]
        + u * u * (3 - 2 * u) * v[i + 1]
        + u * u * (u - 1) * H * m[i + 1]
    )


SCAL = "hx hy hz hp ht hr bp bt br np nt nr hf ex ey lL lR pL pR kL kR sL sR".split()
EXPR = "joy angry sorrow fun surprised blink blinkLeft blinkRight a i u e o".split()
LAG = dict(bp=0.035, bt=0.045, br=0.035, np=0.05, nt=0.0, nr=0.07, gL=0.07, gR=0.07)

HANG = dict(f=dict(hang=(18, -4, 15), roll=-4, drop=-5, sp="lev"), m=dict(hang=(19, -1, 20, 0.6), roll=-14, drop=4, sp="lev"))
BASE = dict(
    f=dict(
        hx=-0.031,
        hy=0,
        hz=0.004,
        hp=3,
        ht=5,
        hr=-6.4,
        bp=-5,
        bt=-5,
        br=7.2,
        np=1,
        nt=0,
        nr=-3,
        hf=0.3,
        ex=0,
        ey=0,
        fL=(0.008, 0.040, 17),
        fR=(-0.006, -0.010, 6),
        lL=0,
        lR=0,
        pL=0,
        pR=0,
        kL=-7,
        kR=-1,
        aL=HANG["f"],
        aR=HANG["f"],
        sL=0,
        sR=0,
        gL="relax",
        gR="relax",
        fun=0.25,
    ),
    m=dict(
        hx=0.020,
        hy=0,
        hz=0.004,
        hp=2,
        ht=-4,
        hr=2.8,
        bp=-5,
        bt=4,
        br=-3.2,
        np=0,
        nt=0,
        nr=1,
        hf=0.3,
        ex=0,
        ey=0,
        fL=(0.040, -0.010, 14),
        fR=(0.048, 0.040, 17),
        lL=0,
        lR=0,
        pL=0,
        pR=0,
        kL=2,
        kR=3,
        aL=HANG["m"],
        aR=HANG["m"],
        sL=0,
        sR=0,
        gL="mfh",
        gR="mfh",
        fun=0.12,
    ),
)


class Clip:
    def __init__(
        s,
        name,
        length,
        text,
        group,
        best=None,
        loop=False,
        home=True,
        speed=None,
        turn=None,
        base=None,
        breath=1.0,
        sway=1.0,
        blinks=True,
        who=None,
        fps=30,
        lag=None,
    ):
        s.name, s.L, s.text, s.group, s.best, s.loop, s.home, s.speed, s.turn = (
            name,
            length,
            text,
            group,
            best,
            loop,
            home,
            speed,
            turn,
        )
        s.who = who or name[0]
        s.J, s.par = BODY[s.who]
        s.base = dict(BASE[s.who], **(base or {}))
        s.K = {}
        s.fn = {}
        s.breath, s.sway, s.blinks, s.fps = breath, sway, blinks, fps
        s.bl = []
        s.lag = dict(LAG, **(lag or {}))
        s.seed = sum(map(ord, name))
        s.follow = 1.0
        s.kx = s.J["leftUpperArm"][0] / 0.112
        s.ky = s.J["hips"][1] / 0.865

    def k(s, t, **ch):
        for c, v in ch.items():
            s.K.setdefault(c, []).append((t, v))
        return s

    def blink(s, *t):
        s.bl += t
        return s

    # ----- arms -----
    def space(s, sp, F):
        if sp == "c":
            return (
                F["upperChest"][1]
                + F["upperChest"][0] @ (np.array([0, s.J["leftUpperArm"][1], s.J["leftUpperArm"][2]]) - s.J["upperChest"]),
                F["upperChest"][0],
                (s.kx, 1, 1),
            )
        if sp == "lev":
            R = F["upperChest"][0]
            y = math.degrees(math.atan2(R[0, 2], R[2, 2]))
            R2 = rot(1, y)
            o = s.space("c", F)[0]
            return o, R2, (s.kx, 1, 1)
        if sp == "h":
            return F["hips"][1], F["hips"][0], (1, 1, 1)
        if sp == "hd":
            return F["head"][1], F["head"][0], (1, 1, 1)
        if sp == "w":
            return np.zeros(3), I3, (1, s.ky, 1)

    def arm(s, a, sd, F, shr):
        """-> local quaternions of shoulder, upper arm, lower arm, hand"""
        q = "left" if sd > 0 else "right"
        O, R, k = s.space(a.get("sp", "c"), F)
        M = np.array([sd, 1, 1.0])
        J = s.J
        C = F["upperChest"][0]
        vec = lambda v: R @ (np.asarray(v, float) * M)
        f = nrm(vec(a["f"])) if "f" in a else None
        n = nrm(vec(a["n"])) if "n" in a else None
        if f is not None and n is not None:
            n = nrm(n - f * (n @ f))
        hang = a.get("hang")
        P = O if hang else O + R @ (np.asarray(a.get("p", a.get("palm", a.get("tip"))), float) * M * k)
        if "palm" in a:
            P = P - f * 0.062 - n * 0.016
        if "tip" in a:
            P = P - f * 0.145 - n * 0.010
        pole = vec(a.get("e", (0.4, -0.6, -0.6)))
        l1 = np.linalg.norm(J[q + "LowerArm"] - J[q + "UpperArm"])
        l2 = np.linalg.norm(J[q + "Hand"] - J[q + "LowerArm"])
        S0 = F["upperChest"][1] + C @ (J[q + "Shoulder"] - J["upperChest"])
        w = J[q + "UpperArm"] - J[q + "Shoulder"]
        Rs = C
        K = None
        if hang:
            o_, fw_, fl_ = [math.radians(x) for x in hang[:3]]
            h1 = np.array([math.sin(o_), -math.cos(o_) * math.cos(fw_), math.cos(o_) * math.sin(fw_)])
            g = (
                np.array([-(hang[3] if len(hang) > 3 else 0.5), 0.0, 1.0])
                if abs(fw_) < 1.2
                else np.array([-(hang[3] if len(hang) > 3 else 0.5), 1.0, 0])
            )
            g = nrm(g - h1 * (g @ h1))
            h2 = h1 * math.cos(fl_) + g * math.sin(fl_)
            h1, h2, pole = vec(h1), vec(h2), vec(-g)
        for it in range(3):
            A = S0 + Rs @ w
            if hang:
                P = A + h1 * l1 + h2 * l2
            d = P - A
            D_ = math.sqrt(d @ d)
            dm = min(max(D_, abs(l1 - l2) + 0.03), (l1 + l2) * 0.9985)
            dn = d / max(D_, 1e-6)
            x = (l1 * l1 - l2 * l2 + dm * dm) / (2 * dm)
            h = math.sqrt(max(l1 * l1 - x * x, 0))
            pp = nrm(pole - dn * (pole @ dn))
            K = A + dn * x + pp * h
            W = A + dn * dm
            if it < 2:
                u = C.T @ nrm(K - A) * M
                el = math.degrees(math.asin(max(-1, min(1, u[1]))))
                up = 24 * sst(-55, 85, el) - 2 + shr + a.get("s", 0)
                fw = 14 * max(u[2], 0) + 14 * max(-u[0], 0) - 6 * max(-u[2], 0)
                Rs = C @ rot(1, -sd * fw) @ rot(2, sd * up)
        d1, d2 = nrm(K - A), nrm(W - K)
        f0 = np.array([sd, 0, 0.0])
        e0 = np.array([0, 0, -1.0])
        F0 = frame(f0, e0).T
        ax = np.cross(dn, pp)
        g1 = np.cross(ax, d1)
        g2 = np.cross(ax, d2)
        Ru = frame(d1, g1) @ F0
        Rl = frame(d2, g2) @ F0
        if f is None:
            Rl = Rl @ rot(0, a.get("roll", 0))
            Rh = Rl @ rot(2, -sd * a.get("drop", 0)) @ rot(1, -sd * a.get("dev", 0))
            tw = sw = 0
        else:
            Rh = frame(f, n) @ frame(f0, (0, -1, 0)).T
            rel = m2q(Rl.T @ Rh)
            tw = math.degrees(2 * math.atan2(rel[0], rel[3]))
            tw = (tw + 180) % 360 - 180
            Rl = Rl @ rot(0, tw * 0.62)
            r = Rl.T @ Rh
            sw = math.degrees(math.acos(max(-1, min(1, (f0 @ r @ f0)))))
            s.strain = max(s.strain, (abs(tw), "twist", q, round(s.now, 2))) if abs(tw) > 115 else s.strain
            s.strain = max(s.strain, (sw, "wrist", q, round(s.now, 2))) if sw > 78 else s.strain
        if D_ > (l1 + l2) * 1.02:
            s.far = max(s.far, (round(D_ - l1 - l2, 3), q, round(s.now, 2)))
        return np.array([m2q(C.T @ Rs), m2q(Rs.T @ Ru), m2q(Ru.T @ Rl), m2q(Rl.T @ Rh)])

    # ----- the torso at one moment -----
    def torso(s, c):
        J = s.J
        F = {}
        g = c.get
        H = ypr(g("ht"), g("hp"), g("hr"))
        X = J["hips"] + np.array([g("hx"), g("hy"), g("hz")])
        F["hips"] = (H, X)
        R, P, b = H, X, "hips"
        for n, w in (("spine", 0.30), ("chest", 0.35), ("upperChest", 0.35)):
            L = ypr(g("bt") * w, g("bp") * w, g("br") * w)
            br = g("breath", 0)
            if n == "chest":
                L = L @ rot(0, -br * 0.7)
            if n == "upperChest":
                L = L @ rot(0, -br * 0.5)
            if n == "spine":
                L = L @ rot(0, br * 0.5)
            P = P + R @ (J[n] - J[b])
            R = R @ L
            F[n] = (R, P)
            b = n
        up = q2m(slerp(np.array([0, 0, 0, 1.0]), m2q(R), min(max(g("hf"), 0), 1)))
        T = up @ ypr(g("nt"), g("np"), g("nr"))
        loc = m2q(R.T @ T)
        a = slerp(np.array([0, 0, 0, 1.0]), loc, 0.42)
        P = P + R @ (J["neck"] - J["upperChest"])
        R = R @ q2m(a)
        F["neck"] = (R, P)
        P = P + R @ (J["head"] - J["neck"])
        F["head"] = (T, P)
        return F

    def ankle(s, c, q, sd):
        x, z, yw = c["f" + q]
        l, p = c["l" + q], c["p" + q]
        J = s.J
        n = "left" if sd > 0 else "right"
        A0 = J[n + "Foot"]
        R0 = rot(1, sd * yw)
        R = R0 @ rot(0, p)
        piv = (J[n + "Toes"] - A0) * [1, 1, 1] + np.array([0, -0.010, 0.004]) if p > 0 else np.array([0, -A0[1], -0.040])
        A = np.array([A0[0] + sd * x, A0[1] + l, A0[2] + z])
        return A + R0 @ piv - R @ piv, R, R0

    def bake(s):
        n = int(math.floor(s.L * s.fps + 1e-6))
        T = np.linspace(0, s.L, n + 1)
        s.T = T
        L = s.L
        s.strain = (0,)
        s.far = (0,)
        s.now = 0
        B = s.base
        C = {}

        def keys(c):
            K = list(s.K.get(c, []))
            b = B.get(c, 0)
            if not K:
                return [(0, b)]
            if s.home and not s.loop:
                if min(k[0] for k in K) > 0.001:
                    K.append((0, b))
                if max(k[0] for k in K) < L - 0.001:
                    K.append((L, b))
            return K

        rng = np.random.RandomState(s.seed)
        win = np.array([1.0 if s.loop else min(sst(0, 0.35, t), sst(L, L - 0.35, t)) for t in T])

        def lagT(c):
            l = s.lag.get(c, 0) * s.follow
            return T - l if s.loop else T - l * win

        for c in SCAL + EXPR:
            C[c] = s.fn[c](T) if c in s.fn else curve(keys(c), lagT(c), L, s.loop)[:, 0]
        for c in ("fL", "fR"):
            C[c] = s.fn[c](T) if c in s.fn else curve(keys(c), T, L, s.loop)
        for c in ("gL", "gR"):
            C[c] = curve([(t, (tuple(HANDS[v] if isinstance(v, str) else v) + (0,))[:8]) for t, v in keys(c)], lagT(c), L, s.loop)
        # life: breath, small sway, blinks
        nb = max(1, round(L / 3.7))
        ph = 2 * np.pi * T / L
        C["breath"] = s.breath * 1.5 * (0.5 - 0.5 * np.cos(ph * nb)) * win if s.breath else 0 * T
        bs = s.breath * 0.9 * (0.5 - 0.5 * np.cos(ph * nb - 0.25)) * win if s.breath else 0 * T
        C["sL"] = C["sL"] + bs
        C["sR"] = C["sR"] + bs

        def noise(amp, f):
            o = 0 * T
            for _ in range(3):
                k = max(1, round(L * f * rng.uniform(0.6, 1.5)))
                p = rng.uniform(0, 6.28)
                o = o + np.sin(ph * k + p) - (np.sin(p) if not s.loop else np.sin(p))
            return amp * o / 2 * win * s.sway

        for c, a, f in (
            ("hx", 0.0016, 0.16),
            ("hz", 0.0014, 0.16),
            ("br", 0.35, 0.17),
            ("np", 0.55, 0.22),
            ("nt", 0.8, 0.18),
            ("nr", 0.6, 0.17),
        ):
            C[c] = C[c] + noise(a, f)
        bl = list(s.bl)
        if s.blinks and L >= 1.9:
            t = rng.uniform(0.9, 1.8)
            while t < L - 0.35:
                if all(abs(t - b) > 0.9 for b in s.bl):
                    bl.append(t)
                t += rng.uniform(2.1, 3.9)
        for b in bl:
            C["blink"] = np.maximum(C["blink"], np.interp(T, [b - 0.07, b, b + 0.04, b + 0.17], [0, 1, 1, 0]))
        C["blink"] = np.clip(C["blink"], 0, 1) * np.clip(1 - C["joy"], 0, 1)
        arms = {}
        # torso frames and hips height
        fr = []
        for i, t in enumerate(T):
            c = {k: (v[i] if v.ndim > 1 else float(v[i])) for k, v in C.items()}
            Hr = ypr(c["ht"], c["hp"], c["hr"])
            lim = []
            J = s.J
            for q, sd, nm in (("L", 1, "left"), ("R", -1, "right")):
                A, R, R0 = s.ankle(c, q, sd)
                o = Hr @ (J[nm + "UpperLeg"] - J["hips"])
                h = np.hypot(J["hips"][0] + c["hx"] + o[0] - A[0], J["hips"][2] + c["hz"] + o[2] - A[2])
                l = (
                    np.linalg.norm(J[nm + "LowerLeg"] - J[nm + "UpperLeg"]) + np.linalg.norm(J[nm + "Foot"] - J[nm + "LowerLeg"])
                ) * 0.9988
                free = sst(0.005, 0.06, c["l" + q])
                lim.append(A[1] + math.sqrt(max(l * l - h * h, 0)) - o[1] - J["hips"][1] + free * 0.15)
            m = min(lim)
            kk = getattr(s, "kk", 0.0025)
            s.clamp = max(getattr(s, "clamp", 0), c["hy"] - m)
            y = c["hy"]
            if s.fn.get("airborne") is None or not s.fn["airborne"](t):
                y = -kk * np.logaddexp(-y / kk, -m / kk) if abs(y - m) < 0.2 else min(y, m)
            c["hy"] = float(y)
            fr.append((c, s.torso(c)))
        for q, sd in (("L", 1), ("R", -1)):
            K = sorted([(t, v) for t, v in keys("a" + q)], key=lambda k: k[0])
            near = lambda t: fr[int(round(t / L * n)) % (n + 1) if not s.loop else int(round((t % L) / L * n))]
            if s.loop and len(K) > 1 and K[-1][0] >= L - 1e-6 and K[0][0] <= 1e-6:
                K = K[:-1]
            Q = []
            for t, v in K:
                s.now = t
                c, F = near(t)
                Q.append(s.arm(v, sd, F, c["s" + q]))
            Q = np.array(Q)
            if s.loop and len(K) > 1:
                ext = [(t - L, v) for t, v in K] + K + [(t + L, v) for t, v in K]
                Q = np.concatenate([Q] * 3)
            else:
                ext = K
            A = np.zeros((n + 1, 4, 4))
            tt = np.array([k[0] for k in ext], float)
            for j in range(4):
                S = Q[:, j].copy()
                for i in range(1, len(S)):
                    if S[i] @ S[i - 1] < 0:
                        S[i] = -S[i]
                lag = (0, 0, 0.025, 0.055)[j] * s.follow * (s.lag.get("a", 1))
                te = T - lag if s.loop else T - lag * win
                A[:, j] = curve(list(zip(tt, S)), te, L, False)
                A[:, j] /= np.linalg.norm(A[:, j], axis=1, keepdims=True)
            for i, t in enumerate(T):  # keep what is tied to another space there
                c, F = fr[i]
                k = int(np.clip(np.searchsorted(tt, t, "right") - 1, 0, len(tt) - 1))
                k2 = min(k + 1, len(tt) - 1)
                u = 0 if k2 == k else (t - tt[k]) / (tt[k2] - tt[k])
                u = min(max(u, 0), 1)
                u = u * u * (3 - 2 * u)
                s.now = t
                co = []
                for kk in {k, k2}:
                    v = ext[kk][1]
                    co.append((kk, None if v.get("sp", "c") == "c" and not c["s" + q] else s.arm(v, sd, F, c["s" + q])))
                co = dict(co)
                for j in range(4):
                    a = np.array([0, 0, 0, 1.0]) if co[k] is None else qmul(co[k][j], qinv(Q[k][j]))
                    b = np.array([0, 0, 0, 1.0]) if co[k2] is None else qmul(co[k2][j], qinv(Q[k2][j]))
                    A[i, j] = qmul(slerp(a, b, u), A[i, j])
            arms[q] = A
        # assemble
        tr = {b + ".rotation": [] for b in ORDER}
        tr["hips.position"] = []
        hy = s.J["hips"][1]
        for i, t in enumerate(T):
            c, F = fr[i]
            R = {}
            W = {}
            tr["hips.position"].append((np.array([c["hx"], c["hy"], c["hz"]])) / hy)
            pr = None
            for b in ("hips", "spine", "chest", "upperChest", "neck", "head"):
                R[b] = F[b][0] if pr is None else F[pr][0].T @ F[b][0]
                pr = b
            R["leftEye"] = R["rightEye"] = ypr(c["ex"], c["ey"], 0)
            for q, sd, nm in (("L", 1, "left"), ("R", -1, "right")):
                J = s.J
                A, Rf, R0 = s.ankle(c, q, sd)
                H, X = F["hips"]
                P = X + H @ (J[nm + "UpperLeg"] - J["hips"])
                d = A - P
                l1v = J[nm + "LowerLeg"] - J[nm + "UpperLeg"]
                l2v = J[nm + "Foot"] - J[nm + "LowerLeg"]
                l1, l2 = np.linalg.norm(l1v), np.linalg.norm(l2v)
                Dd = np.linalg.norm(d)
                dm = min(max(Dd, 0.12), (l1 + l2) * 0.9995)
                if Dd > (l1 + l2) + 0.004 and c["l" + q] < 0.01:
                    s.far = max(s.far, (round(Dd - l1 - l2, 3), "leg" + q, round(t, 2)))
                dn = d / Dd
                x = (l1 * l1 - l2 * l2 + dm * dm) / (2 * dm)
                h = math.sqrt(max(l1 * l1 - x * x, 0))
                yaw = sd * (c["f" + q][2] * 0.75 + c["k" + q]) + c["ht"] * 0.25
                up_ = sst(0.35, 0.95, dn[2])
                pole = rot(1, yaw) @ np.array([0, 1.3 * up_, 1 - 0.85 * up_])
                pp = nrm(pole - dn * (pole @ dn))
                K = P + dn * x + pp * h
                W = P + dn * dm
                ax = np.cross(pp, dn)
                fu = lambda dd: np.cross(dd, ax)
                Ru = frame(K - P, fu(nrm(K - P))) @ frame(l1v, Z_).T
                Rl = frame(W - K, fu(nrm(W - K))) @ frame(l2v, Z_).T
                R[nm + "UpperLeg"] = H.T @ Ru
                R[nm + "LowerLeg"] = Ru.T @ Rl
                R[nm + "Foot"] = Rl.T @ Rf
                con = 1 - sst(0.005, 0.05, c["l" + q])
                R[nm + "Toes"] = rot(0, -max(c["p" + q], 0) * con + 4 * (1 - con))
                for b, v in zip(("Shoulder", "UpperArm", "LowerArm", "Hand"), arms[q][i]):
                    R[nm + b] = v
                R.update(fingers(c["g" + q], sd))
            for b in ORDER:
                r = R[b]
                tr[b + ".rotation"].append(r if r.ndim == 1 else m2q(r))
        for e in EXPR:
            if np.abs(C[e]).max() > 0.004:
                tr["expression." + e] = np.clip(C[e], 0, 1)[:, None]
        if s.loop:
            for k in tr:
                tr[k][-1] = tr[k][0]
        o = {}
        for k, v in tr.items():
            v = np.array(v, float)
            isq = k.endswith(".rotation")
            if isq:
                for i in range(1, len(v)):
                    if v[i] @ v[i - 1] < 0:
                        v[i] = -v[i]
                if v[0][3] < 0:
                    v = -v
            leg = any(x in k for x in ("Leg", "Foot", "hips"))
            tol = (0.00030 if leg else 0.0011) if isq else (0.00022 if k == "hips.position" else 0.012)
            o[k] = [[round(float(T[i]), 3)] + [round(float(x), 5 if leg else 4) for x in v[i]] for i in rdp(T, v, tol)]
        if all(len(x) == 1 and abs(x[0][4]) > 0.99999 for k, x in o.items() if "Eye" in k):
            o.pop("leftEye.rotation")
            o.pop("rightEye.rotation")
        rank = lambda k: (
            0 if k == "hips.position" else 2 if k.startswith("expr") else 1,
            ORDER.index(k.split(".")[0]) if k.endswith("rotation") else 0,
        )
        s.data = dict(name=s.name, length=round(s.L, 3), loop=s.loop, tracks={k: o[k] for k in sorted(o, key=rank)})
        return s.data

    def save(s, where=CLIPS):
        d = s.data
        rows = [
            "    %s: [%s]" % (json.dumps(k), ", ".join(json.dumps(x, separators=(",", ":")) for x in v))
            for k, v in d["tracks"].items()
        ]
        os.makedirs(where, exist_ok=True)
        open(where + "%s.json" % s.name, "w").write(
            '{\n  "name": %s, "length": %s, "loop": %s,\n  "tracks": {\n%s\n  }\n}\n'
            % (json.dumps(s.name), d["length"], json.dumps(d["loop"]), ",\n".join(rows))
        )


def rdp(T, v, tol):
    if np.abs(v - v[0]).max() < tol * 0.6:
        return [0]
    keep = {0, len(T) - 1}
    st = [(0, len(T) - 1)]
    while st:
        a, b = st.pop()
        if b - a < 2:
            continue
        u = ((T[a + 1 : b] - T[a]) / (T[b] - T[a]))[:, None]
        e = np.linalg.norm(v[a] + (v[b] - v[a]) * u - v[a + 1 : b], axis=1)
        i = int(e.argmax())
        if e[i] > tol:
            m = a + 1 + i
            keep.add(m)
            st += [(a, m), (m, b)]
    return sorted(keep)


# ---------- the finished data: sampling, joints, checks ----------
def sample(clip, t):
    """Every track at time t."""
    o = {}
    for k, tr in clip["tracks"].items():
        i = next((i for i, x in enumerate(tr) if x[0] > t), len(tr))
        if i == 0 or i == len(tr):
            v = np.array(tr[0 if i == 0 else -1][1:], float)
        else:
            a, b = np.array(tr[i - 1], float), np.array(tr[i], float)
            u = (t - a[0]) / (b[0] - a[0])
            v = slerp(a[1:], b[1:], u) if k.endswith(".rotation") else a[1:] + (b - a)[1:] * u
        o[k] = v if len(v) > 1 else float(v[0])
    return o


def joints(pose, who):
    """Bone -> (turn, place) on the reference body."""
    J, par = BODY[who]
    F = {}
    for b in J:
        R = q2m(pose.get(b + ".rotation", (0, 0, 0, 1)))
        p = par[b]
        F[b] = (
            (R, J[b] + np.array(pose["hips.position"]) * J["hips"][1])
            if p is None
            else (F[p][0] @ R, F[p][1] + F[p][0] @ (J[b] - J[p]))
        )
    return F


# a loose jumper: height, half width, front, back
TORSO = np.array(
    [
        [0.790, 0.143, -0.101, 0.117],
        [0.868, 0.155, -0.112, 0.121],
        [0.935, 0.150, -0.113, 0.112],
        [0.990, 0.137, -0.109, 0.102],
        [1.060, 0.129, -0.110, 0.098],
        [1.125, 0.126, -0.111, 0.100],
        [1.175, 0.121, -0.101, 0.101],
        [1.215, 0.106, -0.080, 0.098],
    ]
)


def check(clip, who, speed=0, turn=0):
    """Lowest point of the feet, fastest slide of a foot on the floor (m/s), deepest reach of an arm into the body or head
    (m, where, when)."""
    J = BODY[who][0]
    L = clip["length"]
    n = max(8, int(L * 24))
    slip = 0
    low = 9
    deep = (0,)
    prev = None
    sc = J["hips"][1] / 0.865
    for t in np.linspace(0, L, n + 1):
        F = joints(sample(clip, t), who)
        foot = {}
        for sd in ("left", "right"):
            (Rf, f), (Rt, to) = F[sd + "Foot"], F[sd + "Toes"]
            hf, ht = J[sd + "Foot"][1], J[sd + "Toes"][1]
            heel, ball, tip = (
                f + Rf @ np.array([0, -hf, -0.04]),
                to + Rt @ np.array([0, -ht, 0]),
                to + Rt @ np.array([0, -ht, 0.045]),
            )
            low = min(low, heel[1], ball[1], tip[1])
            foot[sd] = (heel, ball)
            for nm, r, end in (
                ("LowerArm", 0.040, "Hand"),
                ("Hand", 0.022, None),
                ("MiddleProximal", 0.012, None),
                ("MiddleDistal", 0.008, None),
            ):
                for u in (0, 0.5) if end else (0,):
                    P = F[sd + nm][1]
                    P = P + (F[sd + end][1] - P) * u if end else P
                    for tb, lo, hi in (
                        ("hips", 0.79, 0.935),
                        ("spine", 0.935, 1.035),
                        ("chest", 1.035, 1.13),
                        ("upperChest", 1.13, 1.215),
                    ):
                        R, X = F[tb]
                        q = (R.T @ (P - X) + J[tb]) / [1, sc, 1]
                        if lo <= q[1] < hi:
                            w, a, b = [np.interp(q[1], TORSO[:, 0], TORSO[:, c]) for c in (1, 2, 3)]
                            d = (1 - math.hypot(q[0] / (w + r), (q[2] + (a + b) / 2) / ((b - a) / 2 + r))) * (
                                min(w, (b - a) / 2) + r
                            )
                            deep = max(deep, (round(d, 3), sd + nm, round(t, 2)))
                    R, X = F["head"]
                    d = (1 - np.linalg.norm((R.T @ (P - X) - [0, 0.105, 0]) / (np.array([0.082, 0.115, 0.092]) + r))) * 0.09
                    deep = max(deep, (round(d, 3), sd + nm + " in the head", round(t, 2)))
        if prev:
            for sd in foot:
                for a, b in zip(prev[sd], foot[sd]):
                    if a[1] < 0.004 and b[1] < 0.004:
                        v = (b - rot(1, -turn * L / n) @ a) * n / L
                        v[1] = 0
                        v[2] += speed * sc
                        slip = max(slip, np.linalg.norm(v))
        prev = foot
    return dict(low=round(float(low), 3), slip=round(float(slip), 2), deep=deep)
