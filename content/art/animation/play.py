"""Put a clip on a character in Blender: play it, or print it as a strip of pictures.

  blender --python play.py -- f-wave                      play it in the window
  blender -b --python play.py -- f-wave --strip wave.png  ten moments, front and side
  ... --moments 12 --views front,side,quarter,back,face --size 180x340 --engine workbench
  ... --at 1.1 --strip one.png        a single moment     --save posed.blend        keep the result

The clip is a name (looked up in app/Resources/Animations) or a path. It plays on the plain base body, or on the
character of a .blend file named before --python. That one faces -Y, stands in a T-pose, and its
bones carry the names of the clip or anything close to them: leftUpperArm, upperArm_L, UpperArm.L, upper_arm_left ...
Pictures need a display; without one: xvfb-run -a blender -b ..."""
import bpy, sys, os, json, math, re, argparse, tempfile
import numpy as np
from mathutils import Matrix, Quaternion, Vector

HERE = os.path.dirname(os.path.abspath(__file__))
TO_BLENDER = Matrix(((1, 0, 0), (0, 0, -1), (0, 1, 0)))  # +Y up, facing +Z  ->  Z up, facing -Y


# ---------- clips ----------
def load(name):
    """A clip by path or by name."""
    p = name if os.path.exists(name) else os.path.join(HERE, "..", "..", "..", "app", "Resources", "Animations", name + ".json")
    with open(p, encoding="utf-8") as f:
        return json.load(f)


def value(track, t, rotation):
    """The track at time t: straight line between keys, shortest arc for rotations."""
    if t <= track[0][0]:
        v = track[0][1:]
    elif t >= track[-1][0]:
        v = track[-1][1:]
    else:
        i = next(i for i, k in enumerate(track) if k[0] > t)
        a, b = track[i - 1], track[i]
        u = (t - a[0]) / (b[0] - a[0])
        if rotation:
            return quat(a[1:]).slerp(quat(b[1:]), u)
        v = [x + (y - x) * u for x, y in zip(a[1:], b[1:])]
    return quat(v) if rotation else v


def quat(v):
    return Quaternion((v[3], v[0], v[1], v[2])).normalized()


# ---------- the character ----------
FINGER = ("Proximal", "Intermediate", "Distal")


def plain(name):
    """One spelling for all: side, then letters only ('UpperArm.L' -> 'l:upperarm')."""
    s = re.sub(r"([a-z])([A-Z])", r"\1_\2", name)
    parts = [p.lower() for p in re.split(r"[^A-Za-z0-9]+|_", s) if p]
    side = next((p[0] for p in parts if p in ("l", "r", "left", "right")), "")
    body = "".join(p for p in parts if p not in ("l", "r", "left", "right"))
    m = re.match(r"(thumb|index|middle|ring|little|pinky)0?([123])$", body)
    if m:
        body = m.group(1) + FINGER[int(m.group(2)) - 1].lower()
    return side + ":" + body.replace("pinky", "little").replace("toe", "toes").replace("toess", "toes")


def base_body(model):
    """Body and head of a base on one rig, with bones and expressions named as the clips name them."""
    folder = os.path.join(HERE, "..", "characters", "base", model)
    rigs = []
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    np.bool = bool  # the importer of Blender 3.4 still asks for it
    for part in ("Body", "Face"):
        bpy.ops.import_scene.gltf(filepath=os.path.join(folder, part + ".glb"))
        rigs += [o for o in bpy.data.objects if o.type == "ARMATURE" and o not in rigs]
    for o in rigs[1].children:
        o.parent = o.modifiers[0].object = rigs[0]
    bpy.data.objects.remove(rigs[1])
    with open(os.path.join(folder, "skeleton.json")) as f:
        for human, bone in json.load(f)["humanoid"].items():
            rigs[0].data.bones[bone].name = human
    for s in shapes():
        for k in s.key_blocks[1:]:
            k.name = dict(EYE_Close="blink", EYE_Close_L="blinkLeft", EYE_Close_R="blinkRight").get(
                k.name[4:], k.name[8:].lower()
            )


def find_rig(name=None):
    rigs = [o for o in bpy.data.objects if o.type == "ARMATURE" and (not name or o.name == name)]
    if not rigs:
        sys.exit("No armature in this file.")
    return max(rigs, key=lambda o: len(o.data.bones))


def bones(rig, clip):
    have = {plain(b.name): b.name for b in rig.data.bones}
    out = {}
    for k in clip["tracks"]:
        if k.endswith(".rotation"):
            b = k[:-9]
            n = b if b in rig.data.bones else have.get(plain(b))
            if n:
                out[b] = n
    return out


# expression -> blend shapes to look for; the first name that exists counts, several parts add up
FACE = dict(
    joy=[(("joy",), 1)],
    angry=[(("angry",), 1)],
    sorrow=[(("sorrow", "sad"), 1)],
    surprised=[(("surprised",), 1)],
    fun=[(("fun", "smile"), 1), (("grin",), 0.55)],
    blink=[(("blink",), 1)],
    blinkLeft=[(("blinkLeft", "blink_L"), 1)],
    blinkRight=[(("blinkRight", "blink_R"), 1)],
    **{v: [((v, v.upper()), 1)] for v in "aiueo"}
)


def shapes():
    return [o.data.shape_keys for o in bpy.data.objects if o.type == "MESH" and o.data.shape_keys]


def apply(rig, clip, t, names=None):
    """Set the whole figure to the moment t of the clip."""
    names = names or bones(rig, clip)
    tr = clip["tracks"]
    for b in rig.pose.bones:
        b.rotation_mode = "QUATERNION"
        b.rotation_quaternion = (1, 0, 0, 0)
        b.location = (0, 0, 0)
    for b, n in names.items():
        q = value(tr[b + ".rotation"], t, True).to_matrix()
        rest = rig.data.bones[n].matrix_local.to_3x3()
        turn = TO_BLENDER @ q @ TO_BLENDER.transposed()
        p = rig.pose.bones[n]
        p.rotation_quaternion = (rest.transposed() @ turn @ rest).to_quaternion()
        if b == "hips" and "hips.position" in tr:
            p.location = rest.transposed() @ (
                TO_BLENDER @ Vector(value(tr["hips.position"], t, False)) * rig.data.bones[n].head_local.z
            )
    total = {}
    for k in tr:
        if k.startswith("expression."):
            v = value(tr[k], t, False)[0]
            for alts, w in FACE.get(k[11:], [((k[11:],), 1)]):
                total[alts] = total.get(alts, 0) + v * w
    for s in shapes():
        for k in s.key_blocks[1:]:
            k.value = 0
        for alts, v in total.items():
            n = next((a for a in alts if a in s.key_blocks), None)
            if n:
                s.key_blocks[n].value = min(1, s.key_blocks[n].value + v)


def record(rig, clip, fps=30):
    """Make an action of it, so that it plays in the window."""
    sc = bpy.context.scene
    sc.render.fps = fps
    n = max(1, round(clip["length"] * fps))
    names = bones(rig, clip)
    sc.frame_start, sc.frame_end = 0, n - (1 if clip["loop"] else 0)
    last = {}
    for f in range(n + 1):
        apply(rig, clip, f / fps, names)
        for b, nm in names.items():
            p = rig.pose.bones[nm]
            if nm in last and last[nm].dot(p.rotation_quaternion) < 0:
                p.rotation_quaternion = -p.rotation_quaternion
            last[nm] = p.rotation_quaternion.copy()
            p.keyframe_insert("rotation_quaternion", frame=f)
            if b == "hips":
                p.keyframe_insert("location", frame=f)
        for s in shapes():
            for k in s.key_blocks[1:]:
                k.keyframe_insert("value", frame=f)
    sc.frame_set(0)


# ---------- pictures ----------
VIEWS = dict(front=0, side=90, quarter=35, back=180, face=0)


def camera(target, az, height, wide):
    c = bpy.data.cameras.new("strip")
    c.type = "ORTHO"
    c.ortho_scale = height * max(1, wide)
    o = bpy.data.objects.new("strip", c)
    a, e = math.radians(az), math.radians(4)
    d = Vector((math.sin(a) * math.cos(e), -math.cos(a) * math.cos(e), math.sin(e)))
    o.location = Vector(target) + d * 6
    o.rotation_euler = d.to_track_quat("Z", "Y").to_euler()
    bpy.context.scene.collection.objects.link(o)
    return o


def strip(rig, clip, path, times, views=("front", "side"), size=(180, 340), engine="eevee"):
    """Rows: views. Columns: moments."""
    sc = bpy.context.scene
    w, h = size
    r = sc.render
    r.resolution_x, r.resolution_y, r.resolution_percentage = w, h, 100
    r.image_settings.file_format = "PNG"
    r.image_settings.color_mode = "RGB"
    if engine == "workbench":
        r.engine = "BLENDER_WORKBENCH"
        sc.display.shading.color_type = "TEXTURE"
    else:
        r.engine = "BLENDER_EEVEE"
        sc.eevee.taa_render_samples = 6
        if not any(o.type == "LIGHT" for o in bpy.data.objects):
            l = bpy.data.lights.new("sun", "SUN")
            l.energy = math.pi
            o = bpy.data.objects.new("sun", l)
            o.rotation_euler = Vector((0.8, -1, 0.7)).to_track_quat("Z", "Y").to_euler()
            sc.collection.objects.link(o)
    names = bones(rig, clip)
    hips = rig.data.bones[names["hips"]].head_local.z
    tall = hips / 0.865
    out = np.ones((len(views) * h, len(times) * w, 4), np.float32)
    head = rig.pose.bones.get(names.get("head", ""))
    tmp = os.path.join(tempfile.mkdtemp(), "one.png")
    cams = {v: camera((0, 0, 0.92 * tall), VIEWS[v], 2.0 * tall, 1) for v in views}
    for i, t in enumerate(times):
        apply(rig, clip, t, names)
        bpy.context.view_layer.update()
        for j, v in enumerate(views):
            if v == "face" and head:
                bpy.data.objects.remove(cams[v])
                cams[v] = camera(rig.matrix_world @ (head.matrix @ Vector((0, 0.09, 0))), 0, 0.42 * h / w, 1)
            sc.camera = cams[v]
            r.filepath = tmp
            bpy.ops.render.render(write_still=True)
            im = bpy.data.images.load(tmp)
            a = np.empty(w * h * 4, np.float32)
            im.pixels.foreach_get(a)
            bpy.data.images.remove(im)
            k = len(views) - 1 - j
            out[k * h : (k + 1) * h, i * w : (i + 1) * w] = a.reshape(h, w, 4)
    im = bpy.data.images.new("strip", out.shape[1], out.shape[0])
    im.pixels.foreach_set(out.ravel())
    im.filepath_raw = os.path.abspath(path)
    im.file_format = "PNG"
    im.save()
    print("strip", os.path.abspath(path))


def main(argv):
    a = argparse.ArgumentParser(prog="play.py", description="Play a clip on a character, or print a strip of it.")
    a.add_argument("clip")
    a.add_argument("--strip")
    a.add_argument("--moments", type=int, default=10)
    a.add_argument("--at", type=float)
    a.add_argument("--views", default="front,side")
    a.add_argument("--size", default="180x340")
    a.add_argument("--engine", default="eevee", choices=("eevee", "workbench"))
    a.add_argument("--rig")
    a.add_argument("--save")
    a = a.parse_args(argv)
    clip = load(a.clip)
    if not bpy.data.filepath:
        base_body("M00" if clip["name"].startswith("m-") else "F00")
    rig = find_rig(a.rig)
    missing = [k[:-9] for k in clip["tracks"] if k.endswith(".rotation") and k[:-9] not in bones(rig, clip)]
    if missing:
        print("Bones not found on this character:", ", ".join(missing))
    if a.strip:
        n = a.moments
        L = clip["length"]
        times = [a.at] if a.at is not None else [L * i / (n if clip["loop"] else max(n - 1, 1)) for i in range(n)]
        strip(rig, clip, a.strip, times, a.views.split(","), tuple(int(x) for x in a.size.split("x")), a.engine)
    if a.save or not a.strip:
        record(rig, clip)
        if a.save:
            bpy.ops.wm.save_as_mainfile(filepath=os.path.abspath(a.save))
        elif not bpy.app.background:
            bpy.ops.screen.animation_play()


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else ["-h"])
