"""Renders a fragment shader (inputs uv, time, resolution) to a PNG, without a window.

    python3 draw-shader.py stage-picture.frag 540 960 0 stage-picture.png

Needs EGL with OpenGL 4.1, for example Mesa's."""
import ctypes as C, struct, sys, zlib

source, width, height, time, target = sys.argv[1], int(sys.argv[2]), int(sys.argv[3]), float(sys.argv[4]), sys.argv[5]
u, i, p, f = C.c_uint, C.c_int, C.c_void_p, C.c_float

egl = C.CDLL("libEGL.so.1")
for name, result, *arguments in (
    ("eglGetPlatformDisplay", p, u, p, p),
    ("eglInitialize", u, p, p, p),
    ("eglChooseConfig", u, p, p, p, i, p),
    ("eglCreateContext", p, p, p, p, p),
    ("eglMakeCurrent", u, p, p, p, p),
    ("eglGetProcAddress", p, C.c_char_p),
):
    function = getattr(egl, name)
    function.restype = result
    function.argtypes = arguments
display = egl.eglGetPlatformDisplay(0x31DD, None, None)  # surfaceless
assert egl.eglInitialize(display, None, None), "no EGL display"
egl.eglBindAPI(0x30A2)
config, count = p(), i()
egl.eglChooseConfig(display, (i * 5)(0x3033, 0, 0x3040, 8, 0x3038), C.byref(config), 1, C.byref(count))
context = egl.eglCreateContext(display, config, None, (i * 7)(0x3098, 4, 0x30FB, 1, 0x30FD, 1, 0x3038))
assert context and egl.eglMakeCurrent(display, None, None, context), "no OpenGL 4.1"


def gl(name, result, *arguments):
    return C.CFUNCTYPE(result, *arguments)(egl.eglGetProcAddress(name.encode()))


def shader(kind, text):
    s, ok, log = gl("glCreateShader", u, u)(kind), i(), C.create_string_buffer(4096)
    gl("glShaderSource", None, u, i, p, p)(s, 1, C.byref(C.c_char_p(text.encode())), None)
    gl("glCompileShader", None, u)(s)
    gl("glGetShaderiv", None, u, u, p)(s, 0x8B81, C.byref(ok))
    gl("glGetShaderInfoLog", None, u, i, p, p)(s, 4096, None, log)
    assert ok.value, log.value.decode()
    return s


program = gl("glCreateProgram", u)()
for s in (
    shader(
        0x8B31,
        "#version 410 core\nout vec2 uv; "
        "void main() { uv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2); gl_Position = vec4(uv * 2 - 1, 0, 1); }",
    ),
    shader(0x8B30, open(source, encoding="utf-8").read()),
):
    gl("glAttachShader", None, u, u)(program, s)
gl("glLinkProgram", None, u)(program)
gl("glUseProgram", None, u)(program)

texture, frame, array = u(), u(), u()
gl("glGenTextures", None, i, p)(1, C.byref(texture))
gl("glBindTexture", None, u, u)(0x0DE1, texture)
gl("glTexImage2D", None, u, i, i, i, i, i, u, u, p)(0x0DE1, 0, 0x8058, width, height, 0, 0x1908, 0x1401, None)
gl("glGenFramebuffers", None, i, p)(1, C.byref(frame))
gl("glBindFramebuffer", None, u, u)(0x8D40, frame)
gl("glFramebufferTexture2D", None, u, u, u, u, i)(0x8D40, 0x8CE0, 0x0DE1, texture, 0)
gl("glGenVertexArrays", None, i, p)(1, C.byref(array))
gl("glBindVertexArray", None, u)(array)
gl("glViewport", None, i, i, i, i)(0, 0, width, height)
place = gl("glGetUniformLocation", i, u, C.c_char_p)
gl("glUniform1f", None, i, f)(place(program, b"time"), time)
gl("glUniform2f", None, i, f, f)(place(program, b"resolution"), width, height)
gl("glDrawArrays", None, u, i, i)(4, 0, 3)
pixels = C.create_string_buffer(width * height * 3)
gl("glPixelStorei", None, u, i)(0x0D05, 1)
gl("glReadPixels", None, i, i, i, i, u, u, p)(0, 0, width, height, 0x1907, 0x1401, pixels)

rows = b"".join(b"\0" + pixels.raw[y * width * 3 : (y + 1) * width * 3] for y in reversed(range(height)))
chunk = lambda tag, data: struct.pack(">I", len(data)) + tag + data + struct.pack(">I", zlib.crc32(tag + data))
with open(target, "wb") as out:
    out.write(
        b"\x89PNG\r\n\x1a\n"
        + chunk(b"IHDR", struct.pack(">2I5B", width, height, 8, 2, 0, 0, 0))
        + chunk(b"IDAT", zlib.compress(rows, 9))
        + chunk(b"IEND", b"")
    )
