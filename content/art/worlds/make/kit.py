"""Builds worlds in Blender's python: shapes, baked light, GLB files. Right-handed, +Y up, metres.

A world is a list of parts (triangles with normal, texture place and tint). `bake` gives every corner its light: sun with shadow,
sky, and what the neighbourhood throws back. Where the light changes inside a triangle the triangle is split, so shadows have
clean edges without a light map. The result is one colour a corner, tint times light."""
import numpy as np, math, json, re, struct, os, contextlib, multiprocessing
from mathutils import Matrix
from mathutils.bvhtree import BVHTree

HERE = os.path.dirname(os.path.abspath(__file__))
f32 = np.float32


def lin(h):
    """'#rrggbb' -> linear colour."""
    c = np.array([int(h[i : i + 2], 16) / 255 for i in (1, 3, 5)])
    return np.where(c <= 0.04045, c / 12.92, ((c + 0.055) / 1.055) ** 2.4)


def unit(v):
    v = np.asarray(v, float)
    return v / np.maximum(np.linalg.norm(v, axis=-1, keepdims=True), 1e-12)


def turn(yaw=0, pitch=0, roll=0):
    y, p, r = map(math.radians, (yaw, pitch, roll))
    c, s = math.cos, math.sin
    return (
        np.array([[c(y), 0, s(y)], [0, 1, 0], [-s(y), 0, c(y)]])
        @ np.array([[1, 0, 0], [0, c(p), -s(p)], [0, s(p), c(p)]])
        @ np.array([[c(r), -s(r), 0], [s(r), c(r), 0], [0, 0, 1]])
    )


class World:
    def __init__(s, materials):
        """materials: name -> dict(texture, tile (metres a repeat), unlit colour, alpha, double, glow)."""
        s.mats = materials
        s.parts = []
        s.M = np.eye(4)
        s.node = "Town"
        s.nodes = {}
        s.edge = 1e6
        s.cast = True
        s.fade = None
        s.glow = 0
        s.solid = []
        s.slender = False  # solids that stop people but not the camera: poles, pots, rails
        s.shell = False  # walls that are seen from one side only: the camera behind a visitor may go through, a photo's may not

    @contextlib.contextmanager
    def at(s, x=0, y=0, z=0, yaw=0, pitch=0, roll=0, scale=1):
        old = s.M
        m = np.eye(4)
        m[:3, :3] = turn(yaw, pitch, roll) * np.asarray(scale, float)
        m[:3, 3] = x, y, z
        s.M = old @ m
        try:
            yield s
        finally:
            s.M = old

    @contextlib.contextmanager
    def thing(s, name, turned=False, **k):
        """A node of its own, turning about the present origin; its solids go with it. turned: it keeps the present axes."""
        old = s.node
        s.node = name
        s.nodes[name] = dict(pivot=s.M[:3, 3].copy(), axes=s.M[:3, :3].copy() if turned else None, **k)
        try:
            yield s
        finally:
            s.node = old

    @contextlib.contextmanager
    def set(s, **k):
        old = {a: getattr(s, a) for a in k}
        [setattr(s, a, b) for a, b in k.items()]
        try:
            yield s
        finally:
            [setattr(s, a, b) for a, b in old.items()]

    def add(s, V, F, mat, tint="#ffffff", uv=None, N=None, smooth=False, tile=None, alpha=None):
        V = np.asarray(V, float)
        C = lin(tint) if isinstance(tint, str) else np.asarray(tint, float)
        F = [tuple(f) for f in F]
        fl = s.mats[mat].get("tile", 1) if tile is None else tile
        R = s.M[:3, :3]
        flip = np.linalg.det(R) < 0
        n = np.zeros((len(F), 3))
        for i, f in enumerate(F):
            p = V[list(f)]
            q = np.roll(p, -1, 0)
            n[i] = np.cross(p, q).sum(0)
        nu = unit(n)
        sc = np.linalg.norm(R, axis=0)
        if smooth and N is None:
            N = np.zeros_like(V)
            for f, a in zip(F, n):
                N[list(f)] += a
            N = unit(N)
        P, NN, UV, T = [], [], [], []
        if smooth or N is not None:
            P = V
            NN = N
            T = [(f[0], f[i], f[i + 1]) for f in F for i in range(1, len(f) - 1)]
            UV = uv if uv is not None else s.box(V * sc, N) / fl
        else:
            k = 0
            for i, f in enumerate(F):
                l = list(f)
                P.append(V[l])
                NN.append(np.repeat(nu[i : i + 1], len(l), 0))
                T += [(k, k + j, k + j + 1) for j in range(1, len(l) - 1)]
                k += len(l)
                UV.append(
                    np.asarray(uv)[l]
                    if uv is not None and len(uv) == len(V)
                    else (
                        np.asarray(uv)[i * 4 : i * 4 + len(l)]
                        if uv is not None
                        else s.box(V[l] * sc, np.repeat(nu[i : i + 1], len(l), 0)) / fl
                    )
                )
            P, NN, UV = map(np.concatenate, (P, NN, UV))
        P = P @ R.T + s.M[:3, 3]
        NN = unit(NN @ np.linalg.inv(R))
        T = np.array(T).reshape(-1, 3)
        if flip:
            T = T[:, ::-1]
        C = (
            np.broadcast_to(C, (len(P), 3))
            if C.ndim == 1
            else (C if len(C) == len(P) else np.concatenate([C[list(f)] for f in F]))
        )
        a = np.ones(len(P)) if alpha is None else np.asarray(alpha, float)
        s.parts.append(
            dict(
                node=s.node,
                mat=mat,
                V=P,
                N=NN,
                UV=np.asarray(UV, float),
                C=np.column_stack([C, a]),
                T=T,
                edge=s.edge,
                cast=s.cast,
                fade=s.fade,
                glow=s.glow,
            )
        )

    @staticmethod
    def box(V, N):
        a = np.abs(N).argmax(1)
        a = np.where(np.abs(N[:, 1]) > 0.9, 1, np.where(np.abs(N[:, 0]) > np.abs(N[:, 2]), 0, 2))
        out = np.stack([V[:, 0], V[:, 2]], 1)
        out[a == 0] = np.stack([V[:, 2], -V[:, 1]], 1)[a == 0]
        out[a == 2] = np.stack([V[:, 0], -V[:, 1]], 1)[a == 2]
        return out

    # ----- shapes -----
    def cube(s, x, y, z, w, h, d, mat, tint="#ffffff", skip="", taper=1, bevel=0, **k):
        """Centre of the bottom, sizes.
        skip: sides left out, of 'bottom top left right front back' by first letter (b t l r f k)."""
        a, c, t = w / 2, d / 2, taper
        if bevel:
            b = bevel
            V = []
            for yy, i in ((0, b), (b, 0), (h - b, 0), (h, b)):
                q = t if yy > h / 2 else 1
                V += [
                    (-(a - i) * q, yy, -(c - i) * q),
                    ((a - i) * q, yy, -(c - i) * q),
                    ((a - i) * q, yy, (c - i) * q),
                    (-(a - i) * q, yy, (c - i) * q),
                ]
            F = [(12, 15, 14, 13)]
            for r in (0, 1, 2):
                F += [(r * 4 + i, r * 4 + 4 + i, r * 4 + 4 + (i + 1) % 4, r * 4 + (i + 1) % 4) for i in range(4)]
            V = np.array(V) + (x, y, z)
            s.add(V, F, mat, tint, **k)
            return
        V = np.array(
            [
                (-a, 0, -c),
                (a, 0, -c),
                (a, 0, c),
                (-a, 0, c),
                (-a * t, h, -c * t),
                (a * t, h, -c * t),
                (a * t, h, c * t),
                (-a * t, h, c * t),
            ]
        ) + (x, y, z)
        F = dict(b=(0, 1, 2, 3), t=(4, 7, 6, 5), l=(0, 3, 7, 4), r=(1, 5, 6, 2), f=(3, 2, 6, 7), k=(0, 4, 5, 1))
        s.add(V, [F[q] for q in F if q not in skip], mat, tint, **k)

    def quad(s, p, mat, tint="#ffffff", uv=None, grid=1, **k):
        """Corners: lower left, lower right, upper right, upper left, seen from the front. uv: (u0, v0, u1, v1), v down."""
        if uv is not None:
            u0, v0, u1, v1 = uv
            uv = np.array([(u0, v1), (u1, v1), (u1, v0), (u0, v0)])
        s.add(p, [(0, 1, 2, 3)], mat, tint, uv=uv, **k)

    def panel(s, x, y, z, w, h, mat, uv=None, tint="#ffffff", **k):
        s.quad([(x - w / 2, y, z), (x + w / 2, y, z), (x + w / 2, y + h, z), (x - w / 2, y + h, z)], mat, tint, uv, **k)

    def lathe(
        s,
        prof,
        mat,
        tint="#ffffff",
        n=24,
        smooth=True,
        cap=False,
        x=0,
        y=0,
        z=0,
        arc=360,
        start=0,
        sx=1,
        sz=1,
        uvs=None,
        alpha=None,
    ):
        """prof: (radius, height) from below on the outside upwards. A corner given twice stays sharp."""
        prof = np.array(prof, float)
        m = n + 1
        a = np.radians(start + np.linspace(0, arc, m))
        V = np.stack(
            [
                np.outer(prof[:, 0], np.sin(a)) * sx + x,
                np.repeat(prof[:, 1:], m, 1) + y,
                np.outer(prof[:, 0], np.cos(a)) * sz + z,
            ],
            2,
        )
        d = np.gradient(prof, axis=0)
        N0 = np.zeros_like(prof)
        F = []
        for i in range(len(prof) - 1):
            e = prof[i + 1] - prof[i]
            if np.linalg.norm(e) < 1e-6:
                continue
            q = np.array([e[1], -e[0]]) / np.linalg.norm(e)
            N0[i] += q
            N0[i + 1] += q
            F += [(i * m + j, i * m + j + 1, (i + 1) * m + j + 1, (i + 1) * m + j) for j in range(n)]
        N0 = unit(N0)
        N = np.stack([np.outer(N0[:, 0], np.sin(a)), np.repeat(N0[:, 1:], m, 1), np.outer(N0[:, 0], np.cos(a))], 2).reshape(-1, 3)
        fl = s.mats[mat].get("tile", 1)
        L = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(prof, axis=0), axis=1))])
        rr = max(prof[:, 0].max() * 0.8, 0.05)
        uv = np.stack([np.tile(a * rr / fl, len(prof)), np.repeat(-L / fl, m)], 1)
        if np.abs(np.diff(prof[:, 1])).max() < 1e-6:
            uv = V.reshape(-1, 3)[:, [0, 2]] / fl
        if uvs is not None:
            uv = np.stack(
                [np.tile(np.linspace(uvs[0], uvs[2], m), len(prof)), np.repeat(uvs[3] + (uvs[1] - uvs[3]) * L / L[-1], m)], 1
            )
        V = V.reshape(-1, 3)
        s.add(
            V,
            [f for f in F if len({tuple(np.round(V[i], 5)) for i in f}) > 2],
            mat,
            tint,
            uv=uv,
            N=N,
            alpha=None if alpha is None else np.repeat(alpha, m),
        )

    def tube(s, path, r, mat, tint="#ffffff", n=6, **k):
        P = np.array(path, float)
        R = np.broadcast_to(r, len(P))
        D = unit(np.gradient(P, axis=0))
        up = np.array([0, 1, 0]) if abs(D[0][1]) < 0.9 else np.array([1, 0, 0])
        V, N = [], []
        for p, d, q in zip(P, D, R):
            a = unit(np.cross(up, d))
            b = np.cross(d, a)
            up = b
            for j in range(n):
                t = 2 * math.pi * j / n
                w = a * math.cos(t) + b * math.sin(t)
                V.append(p + w * q)
                N.append(w)
        s.add(
            V,
            [
                (i * n + j, i * n + (j + 1) % n, (i + 1) * n + (j + 1) % n, (i + 1) * n + j)
                for i in range(len(P) - 1)
                for j in range(n)
            ],
            mat,
            tint,
            N=np.array(N),
            **k
        )

    def slab(s, outline, y0, y1, mat, tint="#ffffff", side=None, stint=None, grid=0, hole=None):
        """Flat ground from an outline (x, z) star-shaped round its middle; with grid > 0 rings of about that width."""
        P = np.array(outline, float)
        c = P.mean(0)
        n = len(P)
        r = np.linalg.norm(P - c, axis=1).max()
        k = max(1, int(r / grid)) if grid else 1
        V = [(c[0], y1, c[1])]
        F = []
        for i in range(1, k + 1):
            q = c + (P - c) * i / k
            V += [(a, y1, b) for a, b in q]
        for j in range(n):
            F.append((0, 1 + j, 1 + (j + 1) % n))
            for i in range(k - 1):
                a = 1 + i * n
                F.append((a + j, a + n + j, a + n + (j + 1) % n, a + (j + 1) % n))
        V = np.array(V)
        test = np.cross(V[F[0][1]] - V[0], V[F[0][2]] - V[0])[1]
        F = F if test > 0 else [f[::-1] for f in F]
        s.add(V, F, mat, tint)
        if y0 is not None:
            W = np.array([(a, y0, b) for a, b in P] + [(a, y1, b) for a, b in P])
            G = [(j, (j + 1) % n, n + (j + 1) % n, n + j) for j in range(n)]
            s.add(W, [g[::-1] for g in G] if test > 0 else G, side or mat, stint or tint)

    def ball(s, x, y, z, r, mat, tint="#ffffff", n=12, rings=7, sy=1, bump=None, seed=0, **k):
        a = np.linspace(0, 2 * np.pi, n + 1)
        e = np.linspace(-np.pi / 2, np.pi / 2, rings)
        D = np.stack(
            [np.outer(np.cos(e), np.sin(a)), np.repeat(np.sin(e)[:, None], n + 1, 1), np.outer(np.cos(e), np.cos(a))], 2
        ).reshape(-1, 3)
        q = np.ones(len(D))
        if bump:
            g = np.random.default_rng(seed)
            c = unit(g.normal(size=(9, 3)))
            q = 1 + bump * (np.exp(-((D[:, None] - c[None]) ** 2).sum(2) * 4).sum(1) - 0.8)
        V = D * q[:, None] * (r, r * sy, r) + (x, y, z)
        m = n + 1
        F = []
        for i in range(rings - 1):
            for j in range(n):
                f = (i * m + j, i * m + j + 1, (i + 1) * m + j + 1, (i + 1) * m + j)
                F.append(f[:1] + f[2:] if i == 0 else f[:3] if i == rings - 2 else f)
        s.add(V, F, mat, tint, N=unit(D / (1, sy, 1)), **k)

    # ----- collision -----
    def block(s, x, y, z, w, h, d, pitch=0):
        """A closed box for collisions, placed like cube; pitch leans it (ramps)."""
        a, c = w / 2, d / 2
        V = np.array([(-a, 0, -c), (a, 0, -c), (a, 0, c), (-a, 0, c), (-a, h, -c), (a, h, -c), (a, h, c), (-a, h, c)]) + (x, y, z)
        s.hull(V, [(0, 1, 2, 3), (4, 7, 6, 5), (0, 3, 7, 4), (1, 5, 6, 2), (3, 2, 6, 7), (0, 4, 5, 1)])

    def hull(s, V, F):
        """A closed convex solid; its faces are turned outwards."""
        V = np.asarray(V, float) @ s.M[:3, :3].T + s.M[:3, 3]
        T = np.array([(f[0], f[i], f[i + 1]) for f in F for i in range(1, len(f) - 1)])
        c = V[np.unique(T)].mean(0)
        n = np.cross(V[T[:, 1]] - V[T[:, 0]], V[T[:, 2]] - V[T[:, 0]])
        bad = ((V[T].mean(1) - c) * n).sum(1) < 0
        T[bad] = T[bad][:, ::-1]
        E = sorted(map(tuple, np.concatenate([T[:, [0, 1]], T[:, [1, 2]], T[:, [2, 0]]]).tolist()))
        assert len(set(E)) == len(E) and set(E) == {(b, a) for a, b in E}, "open solid"
        name = "Shell" if s.shell else "Slender" if s.slender else "Collision" if s.node == "Town" else s.node
        s.solid.append((name, V, T))

    def post(s, x, y, z, r, h):
        with s.set(slender=True):
            s.pillar(x, y, z, r, h, 6)

    def wedge(s, a, b):
        """The solid between two triangles whose corners correspond."""
        s.hull(list(a) + list(b), [(0, 1, 2), (5, 4, 3), (0, 3, 4, 1), (1, 4, 5, 2), (2, 5, 3, 0)])

    def pillar(s, x, y, z, r, h, n=10, r2=None):
        a = np.linspace(0, 2 * np.pi, n, endpoint=False)
        r2 = r if r2 is None else r2
        V = [(x + r * math.sin(t), y, z + r * math.cos(t)) for t in a] + [
            (x + r2 * math.sin(t), y + h, z + r2 * math.cos(t)) for t in a
        ]
        s.hull(V, [tuple(range(n))[::-1], tuple(range(n, 2 * n))] + [(j, (j + 1) % n, n + (j + 1) % n, n + j) for j in range(n)])

    def prism(s, outline, y0, y1):
        P = list(outline)
        n = len(P)
        area = sum(P[i][0] * P[(i + 1) % n][1] - P[(i + 1) % n][0] * P[i][1] for i in range(n))
        P = P if area < 0 else P[::-1]
        V = [(a, y0, b) for a, b in P] + [(a, y1, b) for a, b in P]
        s.hull(V, [tuple(range(n))[::-1], tuple(range(n, 2 * n))] + [(j, (j + 1) % n, n + (j + 1) % n, n + j) for j in range(n)])


# ----- light -----
def sphere(n):
    i = np.arange(n) + 0.5
    y = 1 - 2 * i / n
    a = np.pi * (1 + 5**0.5) * i
    r = np.sqrt(1 - y * y)
    return np.stack([r * np.cos(a), y, r * np.sin(a)], 1)


_job = {}


def _light(chunk):
    P, N = chunk
    J = _job
    tree, D, S, sky, rad = J["tree"], J["D"], J["S"], J["sky"], J["rad"]
    cast = tree.ray_cast
    out = np.zeros((len(P), 3))
    sunny = np.zeros(len(P))
    lamps = J["lamps"]
    lost = np.zeros(len(P))
    for i, (p, n) in enumerate(zip(P, N)):
        o = p + n * 0.012
        c = D @ n
        tot = 0.0
        acc = np.zeros(3)
        ot = tuple(o)
        for j in np.nonzero(c > 0.05)[0]:
            h = cast(ot, J["Dt"][j], J["reach"])
            w = c[j]
            tot += w
            if h[0] is None:
                acc += w * sky[j]
            else:
                k = h[2]
                lost[i] += w * (h[3] < 0.13 or J["n"][k] @ D[j] > 0)
                if J["n"][k] @ D[j] < 0:
                    acc += w * rad[k] * (1 if h[3] > 0.25 else 0.25 + 0.75 * h[3] / 0.25)
        out[i] = acc / max(tot, 1e-6) * (1 - J["flat"]) + J["flat"] * J["mean"]
        lost[i] /= max(tot, 1e-6)
        nl = n @ J["sun"] if J["sun"] is not None else 0
        if nl > 0:
            v = sum(cast(ot, s, 120)[0] is None for s in S) / len(S)
            sunny[i] = v
            t = min(nl / 0.30, 1)
            out[i] += J["sunc"] * (t * t * (3 - 2 * t) * 0.88 + 0.12 * nl) * v
        for lp, lc, lr in lamps:
            d = lp - o
            L = np.linalg.norm(d)
            if L < lr and L > 0.02:
                q = d / L
                b = max(0, q @ n * 0.8 + 0.2)
                if b > 0 and (L < 0.35 or cast(ot, tuple(q), L - 0.3)[0] is None):
                    out[i] += lc * b * (1 - (L / lr) ** 2) ** 2
    return out, np.stack([sunny, lost], 1)


def refine(A, T, mark_fn):
    """Longest-edge bisection: splits marked edges without leaving gaps. A: arrays a vertex."""
    V = A["V"]
    E = np.concatenate([T[:, [0, 1]], T[:, [1, 2]], T[:, [2, 0]]])
    E.sort(1)
    U, inv = np.unique(E, axis=0, return_inverse=True)
    m = len(T)
    e = inv.reshape(3, m).T
    L = np.linalg.norm(V[U[:, 0]] - V[U[:, 1]], axis=1)
    mark = mark_fn(U, L, A)
    if not mark.any():
        return T, 0
    lng = L[e].argmax(1)
    own = e[np.arange(m), lng]
    while True:
        need = mark[e].any(1) & ~mark[own]
        if not need.any():
            break
        mark[own[need]] = True
    ids = np.nonzero(mark)[0]
    new = np.full(len(U), -1)
    new[ids] = len(V) + np.arange(len(ids))
    a, b = U[ids].T
    for k in A:
        A[k] = np.concatenate([A[k], (A[k][a] + A[k][b]) / 2])
    A["N"][len(V) :] = unit(A["N"][len(V) :])
    i = np.arange(m)
    p = np.stack([T[i, lng], T[i, (lng + 1) % 3], T[i, (lng + 2) % 3]], 1)
    g = np.stack([e[i, lng], e[i, (lng + 1) % 3], e[i, (lng + 2) % 3]], 1)
    M = new[g]
    K = M >= 0
    a, b, c = p.T
    m0, m1, m2 = M.T
    out = [p[~K[:, 0]]]
    src = [i[~K[:, 0]]]

    def put(sel, *t):
        out.append(np.stack([q[sel] for q in t], 1))
        src.append(i[sel])

    k0 = K[:, 0]
    put(k0 & ~K[:, 2], a, m0, c)
    put(k0 & K[:, 2], a, m0, m2)
    put(k0 & K[:, 2], m2, m0, c)
    put(k0 & ~K[:, 1], m0, b, c)
    put(k0 & K[:, 1], m0, b, m1)
    put(k0 & K[:, 1], m0, m1, c)
    return np.concatenate(out), np.concatenate(src)


def bake(
    w,
    sun,
    sunc,
    sky,
    lamps=(),
    budget=58000,
    rays=72,
    fine=0.16,
    jump=0.10,
    reach=25,
    gain=1.0,
    spread=0.012,
    jobs=5,
    flat=0.25,
    ambient=None,
    keep=0.2,
):
    """sky: function of directions (n,3) -> colours (n,3). keep: how much bright light keeps its hue instead of turning white."""

    def key(*a):
        return np.concatenate([np.round(x * s).astype(np.int64) for x, s in a], 1)

    off = 0
    A = {k: [] for k in ("V", "N", "UV", "C", "E")}
    T, tag, cast = [], [], []
    names = []
    for p in w.parts:
        if (p["node"], p["mat"]) not in names:
            names.append((p["node"], p["mat"]))
        g = names.index((p["node"], p["mat"]))
        n = len(p["V"])
        [A[k].append(p[k]) for k in ("V", "N", "UV", "C")]
        A["E"].append(
            np.column_stack(
                [
                    np.full(n, p["edge"], float),
                    np.full(n, g, float),
                    np.zeros(n) if p["fade"] is None else np.full(n, p["fade"]),
                    np.full(n, p["glow"], float),
                ]
            )
        )
        T.append(p["T"] + off)
        tag.append(np.full(len(p["T"]), g))
        cast.append(np.full(len(p["T"]), p["cast"]))
        off += n
    A = {k: np.concatenate(v) for k, v in A.items()}
    T, tag, cast = map(np.concatenate, (T, tag, cast))
    _, first, inv = np.unique(
        key((A["V"], 2000), (A["N"], 50), (A["UV"], 500), (A["E"][:, 1:2], 1), (A["C"], 200), (A["E"][:, 2:], 20)),
        axis=0,
        return_index=True,
        return_inverse=True,
    )
    A = {k: v[first] for k, v in A.items()}
    T = inv[T]
    ok = (T[:, 0] != T[:, 1]) & (T[:, 1] != T[:, 2]) & (T[:, 2] != T[:, 0])
    T, tag, cast = T[ok], tag[ok], cast[ok]
    start = len(T)
    unlit = np.array([w.mats[m].get("unlit", False) for _, m in names])
    casts = cast & ~unlit[tag]
    B = T[casts]
    tree = BVHTree.FromPolygons(A["V"].tolist(), B.tolist(), all_triangles=True)
    D = sphere(rays)
    J = _job
    J.clear()
    sun = None if sun is None else unit(sun)
    mean = np.array([w.mats[m].get("mean", 0.8) for _, m in names])
    rn = unit(np.cross(A["V"][B[:, 1]] - A["V"][B[:, 0]], A["V"][B[:, 2]] - A["V"][B[:, 0]]))
    alb = A["C"][B].mean(1)[:, :3] * mean[tag[casts]][:, None]
    S = []
    if sun is not None:
        t1 = unit(np.cross(sun, (0, 1, 0)))
        t2 = np.cross(sun, t1)
        S = [tuple(unit(sun + spread * (t1 * math.cos(a) + t2 * math.sin(a)))) for a in (0, 2.1, 4.2)] + [tuple(sun)]
    if sun is not None and spread > 0.05:
        S = [
            tuple(unit(sun + spread * math.sqrt((i + 0.5) / 20) * (t1 * math.cos(i * 2.4) + t2 * math.sin(i * 2.4))))
            for i in range(20)
        ]
    J.update(
        tree=tree,
        D=D,
        Dt=[tuple(d) for d in D],
        S=S,
        sky=sky(D),
        flat=flat,
        mean=sky(D).mean(0) if ambient is None else np.asarray(ambient, float),
        sun=sun,
        sunc=np.asarray(sunc, float),
        lamps=[(np.array(p, float), np.array(c, float), r) for p, c, r in lamps],
        n=rn,
        rad=np.zeros((len(B), 3)),
        reach=reach,
    )
    amb = J["sky"].mean(0) * 0.45 if ambient is None else J["mean"]
    E0 = np.tile(amb, (len(B), 1))
    mid = A["V"][B].mean(1)
    for i in range(len(B)):
        if sun is not None:
            nl = rn[i] @ sun
            if nl > 0 and tree.ray_cast(tuple(mid[i] + rn[i] * 0.02), S[-1], 120)[0] is None:
                E0[i] += J["sunc"] * nl
        for lp, lc, lr in J["lamps"]:
            d = lp - mid[i]
            q = np.linalg.norm(d)
            if q < lr:
                E0[i] += lc * max(0, d @ rn[i] / max(q, 0.1)) * (1 - (q / lr) ** 2) ** 2
    J["rad"] = alb * E0
    pool = multiprocessing.get_context("fork").Pool(jobs)

    def light(P, N):
        if not len(P):
            return np.zeros((0, 3)), np.zeros((0, 2))
        k = max(1, len(P) // 400)
        r = pool.map(_light, list(zip(np.array_split(P, k), np.array_split(N, k))), chunksize=1)
        return np.concatenate([a for a, _ in r]), np.concatenate([b for _, b in r])

    def split(fn):
        nonlocal T, tag, cast
        n = len(A["V"])
        T, src = refine(A, T, fn)
        if isinstance(src, int):
            return 0
        tag, cast = tag[src], cast[src]
        return len(A["V"]) - n

    def heal():
        """Corners that lie inside or right behind something take the light of their neighbours."""
        bad = A["S"][:, 1] > 0.5
        U = np.concatenate([T[:, [0, 1]], T[:, [1, 2]], T[:, [2, 0]]])
        U = np.concatenate([U, U[:, ::-1]])
        for _ in range(8):
            if not bad.any():
                break
            e = U[bad[U[:, 0]] & ~bad[U[:, 1]]]
            if not len(e):
                break
            s = np.zeros((len(bad), 4))
            np.add.at(s, e[:, 0], np.column_stack([A["L"][e[:, 1]], np.ones(len(e))]))
            ok = s[:, 3] > 0
            A["L"][ok] = s[ok, :3] / s[ok, 3:]
            bad = bad & ~ok

    for _ in range(12):
        if not split(lambda U, L, A: L > np.minimum(A["E"][U[:, 0], 0], A["E"][U[:, 1], 0]) * 1.02):
            break
    un = unlit[A["E"][:, 1].astype(int)]
    A["L"] = np.ones((len(A["V"]), 3))
    A["S"] = np.tile([1.0, 0], (len(A["V"]), 1))
    l, q = light(A["V"][~un], A["N"][~un])
    A["L"][~un] = l
    A["S"][~un] = q
    heal()
    print("triangles", start, "->", len(T))
    ghost = sum((tag == i).sum() for i, (_, m) in enumerate(names) if m == "Ghost")
    budget += ghost
    if os.environ.get("COUNT"):
        print({(n if n != "Town" else "") + " " + m: int((tag == i).sum()) for i, (n, m) in enumerate(names)})
    for step in range(14):
        room = budget - len(T)
        if room < 300:
            break

        def marks(U, L, A):
            a, b = U.T
            g = A["E"][a, 1].astype(int)
            d = np.abs(A["L"][a] - A["L"][b]).max(1) / (0.35 + np.minimum(A["L"][a], A["L"][b]).max(1))
            s = d * np.minimum(L / fine, 3)
            s[(L < fine * 1.6) | (d < jump) | unlit[g] | (A["E"][a, 0] > 8)] = 0
            k = int(room * 0.30)
            cut = np.partition(s, -k)[-k] if len(s) > k else 0
            return s > max(cut, 1e-9)

        n = split(marks)
        if not n:
            break
        k = len(A["V"]) - n
        u = unlit[A["E"][k:, 1].astype(int)]
        l, q = light(A["V"][k:][~u], A["N"][k:][~u])
        A["L"][k:][~u] = l
        A["S"][k:][~u] = q
        heal()
    pool.close()
    pool.join()
    L = A["L"] * gain
    roll = lambda x: np.where(x < 0.7, x, 0.7 + 0.3 * (1 - np.exp(-(x - 0.7) / 0.3)))
    m = np.maximum(L.max(1, keepdims=True), 1e-6)
    L = roll(L) * (1 - keep) + L * roll(m) / m * keep
    L[unlit[A["E"][:, 1].astype(int)]] = 1
    L = np.maximum(L, A["E"][:, 3:4])
    A["K"] = np.clip(A["C"][:, :3] * L, 0, 1)
    f = A["E"][:, 2:3]
    A["K"] = A["K"] * (1 - f) + np.asarray(w.air if hasattr(w, "air") else (1, 1, 1)) * f
    A["K"] = np.column_stack([A["K"], A["C"][:, 3]])
    print("baked", len(A["V"]), "corners", len(T), "triangles")
    out = []
    for g, (node, mat) in enumerate(names):
        t = T[tag == g]
        if not len(t):
            continue
        ids, i = np.unique(t, return_inverse=True)
        out.append(dict(node=node, mat=mat, T=i.reshape(-1, 3), **{k: A[k][ids] for k in ("V", "N", "UV", "K", "S")}))
    return out


# ----- files -----
def glb(path, prims, mats, nodes=None, folder="", extras=None):
    """prims: dict(node, mat, V, N, UV, K, T). Things of their own keep their pivot as the node's place."""
    B = bytearray()
    views, acc, meshes, gn = [], [], [], []
    nodes = nodes or {}

    def raw(b, target=None):
        while len(B) % 4:
            B.append(0)
        v = dict(buffer=0, byteOffset=len(B), byteLength=len(b))
        if target:
            v["target"] = target
        views.append(v)
        B.extend(b)
        return len(views) - 1

    def add(a, target, mm=False, norm=False):
        a = np.ascontiguousarray(a)
        r = dict(
            bufferView=raw(a.tobytes(), target),
            componentType={"float32": 5126, "uint16": 5123, "uint32": 5125}[a.dtype.name],
            count=len(a),
            type={1: "SCALAR", 2: "VEC2", 3: "VEC3", 4: "VEC4"}[1 if a.ndim == 1 else a.shape[1]],
        )
        if mm:
            r["min"] = a.min(0).tolist()
            r["max"] = a.max(0).tolist()
        if norm:
            r["normalized"] = True
        acc.append(r)
        return len(acc) - 1

    used = [m for m in mats if any(p["mat"] == m for p in prims)]
    imgs, tex, M = [], [], []
    for m in used:
        d = mats[m]
        pbr = dict(metallicFactor=0, roughnessFactor=1)
        if d.get("texture"):
            t = d["texture"]
            if t not in imgs:
                imgs.append(t)
                tex.append(dict(source=len(imgs) - 1, sampler=0 if d.get("repeat", True) else 1))
            pbr["baseColorTexture"] = dict(index=imgs.index(t))
        j = dict(name=m, pbrMetallicRoughness=pbr, extensions=dict(KHR_materials_unlit={}), doubleSided=bool(d.get("double")))
        if d.get("alpha") == "cut":
            j.update(alphaMode="MASK", alphaCutoff=0.5)
        if d.get("alpha") == "blend":
            j["alphaMode"] = "BLEND"
        M.append(j)
    prims = [
        dict(p, node=mats[p["mat"]].get("node", p["mat"])) if p["node"] == "Town" else p for p in prims
    ]  # what stands still: one object a material
    order = []
    [order.append(p["node"]) for p in prims if p["node"] not in order]
    for n in order:
        piv = nodes.get(n, {}).get("pivot", np.zeros(3))
        axes = nodes.get(n, {}).get("axes")
        own = np.eye(3) if axes is None else axes
        pr = []
        for p in (p for p in prims if p["node"] == n):
            at = dict(POSITION=add(((p["V"] - piv) @ own).astype(f32), 34962, True))
            if "N" in p:
                at["NORMAL"] = add(unit(p["N"] @ own).astype(f32), 34962)
            if "UV" in p:
                at["TEXCOORD_0"] = add(p["UV"].astype(f32), 34962)
            if "K" in p:
                at["COLOR_0"] = add(np.round(p["K"] * 65535).astype(np.uint16), 34962, norm=True)
            q = dict(attributes=at, indices=add(p["T"].ravel().astype(np.uint16 if len(p["V"]) < 65535 else np.uint32), 34963))
            if p["mat"] in used:
                q["material"] = used.index(p["mat"])
            pr.append(q)
        meshes.append(dict(name=n, primitives=pr))
        nd = dict(name=n, mesh=len(meshes) - 1)
        if np.abs(piv).max() > 0:
            nd["translation"] = [float(x) for x in piv]
        if axes is not None:
            q = Matrix(axes.tolist()).to_quaternion()
            nd["rotation"] = [q.x, q.y, q.z, q.w]
        gn.append(nd)
    J = dict(
        asset=dict(version="2.0", generator="Kelvo world kit"),
        scene=0,
        scenes=[dict(nodes=list(range(len(gn))))],
        nodes=gn,
        meshes=meshes,
    )
    if M:
        J.update(materials=M, extensionsUsed=["KHR_materials_unlit"])
    if imgs:
        J["images"] = [
            dict(
                name=os.path.splitext(t)[0],
                mimeType="image/png" if t.endswith("png") else "image/jpeg",
                bufferView=raw(open(os.path.join(folder, t), "rb").read()),
            )
            for t in imgs
        ]
        J.update(
            textures=tex,
            samplers=[
                dict(magFilter=9729, minFilter=9987, wrapS=10497, wrapT=10497),
                dict(magFilter=9729, minFilter=9987, wrapS=33071, wrapT=33071),
            ],
        )
    J.update(accessors=acc, bufferViews=views)
    while len(B) % 4:
        B.append(0)
    J["buffers"] = [dict(byteLength=len(B))]
    js = json.dumps(J, separators=(",", ":")).encode()
    js += b" " * (-len(js) % 4)
    with open(path, "wb") as f:
        f.write(
            struct.pack("<4sII", b"glTF", 2, 28 + len(js) + len(B))
            + struct.pack("<I4s", len(js), b"JSON")
            + js
            + struct.pack("<I4s", len(B), b"BIN\0")
            + B
        )
    print(
        os.path.basename(path),
        sum(len(p["T"]) for p in prims),
        "triangles",
        len(used),
        "materials",
        len(order),
        "objects",
        round(os.path.getsize(path) / 1e6, 1),
        "MB",
    )


def collision(path, w):
    prims = []
    for node in dict.fromkeys(n for n, _, _ in w.solid):
        own = [(v, t) for n, v, t in w.solid if n == node]
        first = np.cumsum([0] + [len(v) for v, _ in own])
        T = np.concatenate([t + k for (_, t), k in zip(own, first)])
        prims.append(dict(node=node, mat=None, V=np.concatenate([v for v, _ in own]), T=T))
    glb(path, prims, {}, w.nodes)


def places(path, data):
    """Writes places.json with each list of numbers on one line."""
    text = json.dumps(data, ensure_ascii=False, indent=1)
    open(path, "w").write(re.sub(r"\[[-\d.,e\s]+\]", lambda m: json.dumps(json.loads(m[0])), text) + "\n")
