"""Looks for clothes that come through one another: crossings.py [names such as F_Tops_2, or their beginnings]
Everything that can be worn together is tried in all poses of fit.py and at both ends of the body's sliders.
For each pair it says in how many points of a small picture the lower garment comes through the upper one,
and it leaves sheets of the worst in pictures/."""
import json, os, subprocess, sys, numpy as np
from collections import Counter
from multiprocessing import Pool
import kit as K, base as B, wardrobe as W
from fit import BODY, POSES
from tailor import OUT

SLIMMEST = {"Level2WholeBody_FigureSlender": 1, "Level2Waist_WaistScaleShrink": 1}
LOOKS = [(turn, up) for turn in range(0, 360, 45) for up in (4, 30)]
SIZE, HEIGHT = 400, 1.9
DEEP = 0.03  # a garment that lies deeper is hidden on purpose
PICTURES = os.path.join(OUT, "pictures")


def together(a, b):
    kinds = {a["kind"], b["kind"]}
    hidden = "Socks" in kinds and any(g["kind"] == "Bottoms" and "Skin_LowerLeg" in g["hides"] for g in (a, b))
    return len(kinds) == 2 and not hidden and not ("Onepiece" in kinds and kinds & {"Tops", "Bottoms"})


def states(m):
    """name -> pose and sliders"""
    sliders = [k for k in json.load(open(B.get(m).dir + "/sliders.json"))["sliders"] if any(q in k for q in BODY)]
    tried = [(p, p, {}) for p in POSES] + [("A " + k, "A", {k: 1}) for k in sliders]
    tried += [(p + " slimmest", p, SLIMMEST) for p in ("A", "sit", "bow", "twist")]
    tried += [("%s %s" % (p, k), p, {k: 1}) for k in sliders if "BustScale" in k for p in ("bow", "swing")]
    return {n: (POSES[p], s) for n, p, s in tried}


def depths(items, cam):
    """how far the cloth is from the camera in each point where it shows its outer side"""
    d = np.full((SIZE, SIZE), 1e9, np.float32)
    out = np.zeros((SIZE, SIZE, 1), np.float32)
    for q in items:
        T, P = K.i4(q["T"]), K.f4(cam.project(q["V"], SIZE, SIZE))
        face = K.f4((q["N"] * K.norm(cam.eye - q["V"])).sum(1)[:, None])
        K.LIB.raster(SIZE, SIZE, len(T), K.p(T), K.p(P), 1, K.p(face), K.p(d), K.p(out), None)
    return np.where(out[..., 0] > 0.25, d, np.inf).ravel()


def measure(m, garments, pairs, pose, slide):
    """(pair, look, points in which its first garment lies close before the second, their middle)"""
    worn = {n: W.items(m, [g], pose, slide=slide, base=False) for n, g in garments.items()}
    o = []
    for look in LOOKS:
        cam = K.Cam((0, 0.8, 0), *look, HEIGHT)
        D = {n: depths(q, cam) for n, q in worn.items()}
        for a, b in pairs:
            i = np.nonzero((D[a] < D[b]) & (D[b] < D[a] + DEEP))[0]
            if len(i):
                x, y = np.median(i % SIZE) - SIZE / 2, SIZE / 2 - np.median(i // SIZE)
                o.append(((a, b), look, len(i), cam.t + (cam.r * x + cam.u * y) * HEIGHT / SIZE))
    return o


def find(pool, m, some):
    """the worst place of each pair: (points, lower, upper, state, look, place)"""
    G = {"%s_%s_%s" % (m[0], g["kind"], g["number"]): g for g in W.index(m)["garments"]}
    pairs = [(a, b) for a in G for b in G if together(G[a], G[b]) and (a.startswith(some) or b.startswith(some))]
    wear = {n: (G[n]["kind"], G[n]["number"]) for n in {n for p in pairs for n in p}}
    S = states(m)
    found = dict(zip(S, pool.starmap(measure, [(m, wear, pairs, *s) for s in S.values()], 1)))
    over = Counter()  # on a standing figure the upper garment lies before the lower one more often
    for pair, _, n, _ in found["A"]:
        over[pair] += n
    worst = {}
    for s, L in found.items():
        for (a, b), look, n, at in L:
            if over[a, b] < over[b, a] and n > worst.get((a, b), (3,))[0]:
                worst[a, b] = n, a, b, s, look, at
    return sorted(worst.values(), key=lambda x: -x[0])


def photograph(m, path, n, a, b, state, look, at):
    pose, slide = states(m)[state]
    items = W.items(m, [x.split("_")[1:] for x in (a, b)], pose, slide=slide)
    K.save_png(path, np.concatenate([K.picture(items, K.Cam(at, *look, h), 330, 330) for h in (0.9, 0.26)], 1))
    return ["-label", "%s > %s\n%d  %s" % (a, b, n, state), path]


def main():
    some = tuple(sys.argv[1:]) or ("F", "M")
    os.makedirs(PICTURES, exist_ok=True)
    with Pool(int(os.environ.get("KIT_JOBS", "4"))) as pool:
        for m in ("F00", "M00"):
            if not any(n[0] == m[0] for n in some):
                continue
            worst = find(pool, m, some)
            for n, a, b, state, _, _ in worst:
                print("%4d  %s through %s  (%s)" % (n, a, b, state), flush=True)
            files = [os.path.join(PICTURES, "crossing-%d.png" % i) for i in range(min(len(worst), 40))]
            tiles = pool.starmap(photograph, [(m, f, *w) for f, w in zip(files, worst)], 1)
            sheet = os.path.join(PICTURES, m + "-crossings.png")
            subprocess.check_call(["montage", *sum(tiles, []), "-tile", "4x", "-geometry", "+4+4", sheet])
            for f in files:
                os.remove(f)


if __name__ == "__main__":
    main()
