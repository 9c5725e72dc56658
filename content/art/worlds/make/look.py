"""Pictures of a world from any place.
  xvfb-run -a blender -b --python look.py -- ../ArdelMain/scene.glb shots.json
shots.json: list of {file, size [w, h], samples, camera [x, y, z], target [x, y, z], fov (upright, degrees),
people: [{blend, clip, at, position, yaw}],
sun [x, y, z] towards the sun, light '#rrggbb', shade '#rrggbb' on people, hide [objects]}."""
import bpy, sys, os, json, struct, math, numpy as np, importlib.util, tempfile
from mathutils import Matrix, Quaternion, Vector

HERE = os.path.dirname(os.path.abspath(__file__))
ART = os.path.join(HERE, "..", "..")
spec = importlib.util.spec_from_file_location("play", os.path.join(ART, "animation", "play.py"))
play = importlib.util.module_from_spec(spec)
spec.loader.exec_module(play)


def zup(p):
    return (p[0], -p[2], p[1])


def lin(h):
    c = [int(h[i : i + 2], 16) / 255 for i in (1, 3, 5)]
    return [x / 12.92 if x <= 0.04045 else ((x + 0.055) / 1.055) ** 2.4 for x in c] + [1]


def read(path):
    b = open(path, "rb").read()
    n = struct.unpack("<I", b[12:16])[0]
    J = json.loads(b[20 : 20 + n])
    B = b[28 + n :]
    ty = {5126: np.float32, 5123: np.uint16, 5125: np.uint32}

    def get(i):
        a = J["accessors"][i]
        v = J["bufferViews"][a["bufferView"]]
        k = dict(SCALAR=1, VEC2=2, VEC3=3, VEC4=4)[a["type"]]
        return np.frombuffer(B, ty[a["componentType"]], a["count"] * k, v["byteOffset"]).reshape(-1, k)

    return J, B, get


def world(path, people=True):
    """The world as the program shows it: texture times corner colour; people throw a soft shadow on it."""
    J, B, get = read(path)
    tmp = tempfile.mkdtemp()
    mats = []
    for m in J.get("materials", []):
        q = bpy.data.materials.new(m["name"])
        q.use_nodes = True
        t = q.node_tree
        t.nodes.clear()
        N = lambda k: t.nodes.new("ShaderNode" + k)
        L = t.links.new
        out = N("OutputMaterial")
        em = N("Emission")
        vc = N("VertexColor")
        vc.layer_name = "K"
        col = vc.outputs[0]
        p = m["pbrMetallicRoughness"]
        alpha = None
        if "baseColorTexture" in p:
            tx = J["textures"][p["baseColorTexture"]["index"]]
            im = J["images"][tx["source"]]
            v = J["bufferViews"][im["bufferView"]]
            f = os.path.join(tmp, im["name"] + (".png" if "png" in im["mimeType"] else ".jpg"))
            open(f, "wb").write(B[v["byteOffset"] : v["byteOffset"] + v["byteLength"]])
            n = N("TexImage")
            n.image = bpy.data.images.load(f)
            n.extension = "REPEAT" if J["samplers"][tx["sampler"]]["wrapS"] == 10497 else "EXTEND"
            x = N("MixRGB")
            x.blend_type = "MULTIPLY"
            x.inputs[0].default_value = 1
            L(n.outputs[0], x.inputs[1])
            L(col, x.inputs[2])
            col = x.outputs[0]
            alpha = n.outputs[1]
        if m.get("alphaMode") == "BLEND":
            if alpha:
                x = N("Math")
                x.operation = "MULTIPLY"
                L(alpha, x.inputs[0])
                L(vc.outputs[1], x.inputs[1])
                alpha = x.outputs[0]
            else:
                alpha = vc.outputs[1]
        if (
            m["name"] not in ("Sky", "Glow", "Leaves", "Beam", "View") and people
        ):  # shadow of people: sunlight that does not arrive
            d = N("BsdfDiffuse")
            s = N("ShaderToRGB")
            L(d.outputs[0], s.inputs[0])
            d.inputs[2].links
            nv = N("CombineXYZ")
            q["sunNormal"] = 1
            nv.name = "sun"
            L(nv.outputs[0], d.inputs[2])
            mr = N("MapRange")
            mr.inputs[1].default_value = 0.2
            mr.inputs[2].default_value = 0.8
            L(s.outputs[0], mr.inputs[0])
            x = N("MixRGB")
            x.inputs[1].default_value = (0.62, 0.56, 0.74, 1)
            x.inputs[2].default_value = (1, 1, 1, 1)
            L(mr.outputs[0], x.inputs[0])
            y = N("MixRGB")
            y.blend_type = "MULTIPLY"
            y.inputs[0].default_value = 1
            L(col, y.inputs[1])
            L(x.outputs[0], y.inputs[2])
            col = y.outputs[0]
        L(col, em.inputs[0])
        mode = m.get("alphaMode", "OPAQUE")
        q.shadow_method = "NONE"
        q.use_backface_culling = not m.get("doubleSided")
        if m["name"] == "Beam":
            tr = N("BsdfTransparent")
            ad = N("AddShader")
            L(alpha, em.inputs[1])
            L(tr.outputs[0], ad.inputs[0])
            L(em.outputs[0], ad.inputs[1])
            L(ad.outputs[0], out.inputs[0])
            q.blend_method = "BLEND"  # light is added
        elif mode != "OPAQUE" and alpha:
            tr = N("BsdfTransparent")
            mx = N("MixShader")
            L(alpha, mx.inputs[0])
            L(tr.outputs[0], mx.inputs[1])
            L(em.outputs[0], mx.inputs[2])
            L(mx.outputs[0], out.inputs[0])
            q.blend_method = "CLIP" if mode == "MASK" else "BLEND"
            q.alpha_threshold = 0.5
        else:
            L(em.outputs[0], out.inputs[0])
        mats.append(q)
    for nd in J["nodes"]:
        if "mesh" not in nd:
            continue
        for pr in J["meshes"][nd["mesh"]]["primitives"]:
            at = pr["attributes"]
            x, y, z, w = nd.get("rotation", (0, 0, 0, 1))
            V = get(at["POSITION"]) @ np.array(Quaternion((w, x, y, z)).to_matrix(), np.float32).T
            V = V + np.array(nd.get("translation", (0, 0, 0)), np.float32)
            T = get(pr["indices"]).reshape(-1, 3)
            me = bpy.data.meshes.new(nd["name"])
            me.vertices.add(len(V))
            me.vertices.foreach_set("co", np.stack([V[:, 0], -V[:, 2], V[:, 1]], 1).ravel())
            me.loops.add(T.size)
            me.loops.foreach_set("vertex_index", T.ravel().astype(np.int32))
            me.polygons.add(len(T))
            me.polygons.foreach_set("loop_start", np.arange(0, T.size, 3, dtype=np.int32))
            me.polygons.foreach_set("loop_total", np.full(len(T), 3, np.int32))
            i = T.ravel()
            if "TEXCOORD_0" in at:
                u = get(at["TEXCOORD_0"])[i]
                me.uv_layers.new(name="UVMap").data.foreach_set(
                    "uv", np.stack([u[:, 0], 1 - u[:, 1]], 1).astype(np.float32).ravel()
                )
            if "COLOR_0" in at:
                c = get(at["COLOR_0"]).astype(np.float32) / 65535
                k = me.color_attributes.new("K", "FLOAT_COLOR", "CORNER")
                k.data.foreach_set("color", c[i].ravel())
            if "material" in pr:
                me.materials.append(mats[pr["material"]])
            me.update()
            o = bpy.data.objects.new(nd["name"], me)
            bpy.context.scene.collection.objects.link(o)
            o["world"] = 1
    return J


SHAPES = {}


def person(blend, clip, at, position, yaw, light, shade):
    with bpy.data.libraries.load(blend, link=False) as (a, b):
        b.objects = list(a.objects)
    new = [o for o in b.objects if o and o.type in ("MESH", "ARMATURE") and not o.name.startswith(("blob", "browOver"))]
    for o in new:
        bpy.context.scene.collection.objects.link(o)
        o["person"] = 1
    rig = next(o for o in new if o.type == "ARMATURE")
    keep = play.shapes
    play.shapes = lambda: [o.data.shape_keys for o in new if o.type == "MESH" and o.data.shape_keys]
    c = play.load(clip)
    play.apply(rig, c, at if at is not None else 0)
    play.shapes = keep
    M = Matrix.Translation(Vector(zup(position))) @ Matrix.Rotation(math.radians(yaw), 4, "Z")
    for o in new:
        if not o.parent:
            o.matrix_world = M @ o.matrix_world
        for m in o.data.materials if o.type == "MESH" else []:
            if m and m.use_nodes and "lit" not in m:  # the light of the place on the figure
                m["lit"] = 1
                t = m.node_tree
                for e in [n for n in t.nodes if n.type == "EMISSION"]:
                    x = t.nodes.new("ShaderNodeMixRGB")
                    x.blend_type = "MULTIPLY"
                    x.inputs[0].default_value = 1
                    x.inputs[2].default_value = lin(light)
                    s = e.inputs[0]
                    if s.is_linked:
                        t.links.new(s.links[0].from_socket, x.inputs[1])
                    else:
                        x.inputs[1].default_value = s.default_value[:]
                    t.links.new(x.outputs[0], s)
    return new


def main(glb, shots):
    bpy.ops.wm.read_factory_settings(use_empty=True)
    sc = bpy.context.scene
    sc.render.engine = "BLENDER_EEVEE"
    sc.view_settings.view_transform = "Standard"
    sc.eevee.shadow_cascade_size = "2048"
    sc.eevee.use_soft_shadows = True
    w = bpy.data.worlds.new("w")
    sc.world = w
    w.use_nodes = True
    w.node_tree.nodes["Background"].inputs[1].default_value = 0
    world(glb)
    l = bpy.data.lights.new("sun", "SUN")
    l.energy = math.pi
    l.angle = 0.02
    l.shadow_cascade_max_distance = 30
    l.shadow_buffer_bias = 0.3
    so = bpy.data.objects.new("sun", l)
    sc.collection.objects.link(so)
    cam = bpy.data.cameras.new("c")
    co = bpy.data.objects.new("c", cam)
    sc.collection.objects.link(co)
    sc.camera = co
    cam.clip_end = 500
    cam.clip_start = 0.05
    last = None
    new = []
    for s in shots:
        sun = Vector(zup(s.get("sun", (-0.83, 0.34, 0.44)))).normalized()
        so.rotation_euler = sun.to_track_quat("Z", "Y").to_euler()
        for m in bpy.data.materials:
            n = m.node_tree and m.node_tree.nodes.get("sun")
            if n:
                for i in range(3):
                    n.inputs[i].default_value = sun[i]
        if json.dumps(s.get("people")) != last:
            for o in new:
                bpy.data.objects.remove(o)
            new = []
            last = json.dumps(s.get("people"))
            for p in s.get("people") or []:
                new += person(
                    p["blend"],
                    p["clip"],
                    p.get("at"),
                    p["position"],
                    p["yaw"],
                    s.get("light", "#fff0dc"),
                    s.get("shade", "#d8cfe8"),
                )
        for o in bpy.data.objects:
            if o.get("world"):
                o.hide_render = o.name.split(".")[0] in s.get("hide", [])
        c, t = Vector(zup(s["camera"])), Vector(zup(s["target"]))
        co.location = c
        co.rotation_euler = (c - t).to_track_quat("Z", "Y").to_euler()
        W, H = s.get("size", (960, 540))
        cam.sensor_fit = "VERTICAL"
        cam.sensor_height = 24
        cam.lens = 12 / math.tan(math.radians(s.get("fov", 40)) / 2)
        r = sc.render
        r.resolution_x, r.resolution_y = W, H
        sc.eevee.taa_render_samples = s.get("samples", 8)
        r.image_settings.file_format = "JPEG" if s["file"].endswith("jpg") else "PNG"
        r.image_settings.quality = 92
        r.image_settings.color_mode = "RGB"
        for o in new:  # lines keep their width on the picture
            for m in o.modifiers:
                if m.name == "hull":
                    if "hull" not in o:
                        o["hull"] = m.thickness
                    m.thickness = o["hull"] * min(max(0.5 + 0.22 * (c - t).length * s.get("fov", 40) / 24, 0.6), 4)
        r.filepath = os.path.abspath(s["file"])
        bpy.ops.render.render(write_still=True)
        print("shot", s["file"])


if __name__ == "__main__":
    a = sys.argv[sys.argv.index("--") + 1 :]
    main(a[0], json.load(open(a[1])))
    sys.stdout.flush()
    os._exit(0)
