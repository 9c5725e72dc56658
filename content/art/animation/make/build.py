"""Write the clips and their list.   python build.py            all
                                  python build.py f-wave m-*   these only (the list keeps the others)"""
import sys, os, json, fnmatch

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from concurrent.futures import ProcessPoolExecutor
from kit import OUT, check
import clips


def one(n):
    c = clips.ALL[n](n)
    d = c.bake()
    c.save()
    r = check(d, c.who, c.speed or 0, c.turn or 0)
    m = dict(
        name=n,
        group=c.group,
        text=c.text,
        best=round(c.best if c.best is not None else c.L / 2, 2),
        length=round(c.L, 3),
        loop=c.loop,
    )
    if c.speed:
        m["speed"] = round(c.speed, 2)
    if c.turn:
        m["turn"] = c.turn
    for k in ("next", "after"):
        if getattr(c, k, None):
            m[k] = getattr(c, k)
    note = []
    if r["low"] < -0.006:
        note.append("a foot %.0f mm under the floor" % (-r["low"] * 1000))
    if r["slip"] > 0.12:
        note.append("a foot slides at %.2f m/s" % r["slip"])
    if r["deep"][0] > 0.02:
        note.append("%s %.0f mm in the body at %.2f s" % (r["deep"][1], r["deep"][0] * 1000, r["deep"][2]))
    if c.strain[0]:
        note.append("strained: %s %s %.0f degrees at %.2f s" % (c.strain[2], c.strain[1], c.strain[0], c.strain[3]))
    if c.far[0]:
        note.append("out of reach: %s by %.0f mm at %.2f s" % (c.far[1], c.far[0] * 1000, c.far[2]))
    return m, note


if __name__ == "__main__":
    want = sys.argv[1:]
    names = [n for n in clips.ALL if not want or any(fnmatch.fnmatch(n, w) for w in want)]
    p = OUT + "clips.json"
    old = {m["name"]: m for m in json.load(open(p))["clips"]} if os.path.exists(p) else {}
    with ProcessPoolExecutor() as ex:
        for m, note in ex.map(one, names):
            old[m["name"]] = m
            print("%-18s %5.2f s  %s" % (m["name"], m["length"], "; ".join(note) or "fine"))
    L = sorted(
        (old[n] for n in clips.ALL if n in old),
        key=lambda m: (["stand", "move", "emote", "pose", "hold"].index(m["group"]), m["name"][0]),
    )
    open(p, "w").write('{"clips": [\n' + ",\n".join("  " + json.dumps(m, ensure_ascii=False) for m in L) + "\n]}\n")
