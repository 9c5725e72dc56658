"""Composes the worlds' music, checks it by its numbers, and writes it to ../music. Needs numpy and vorbis-tools.
  python3 music.py [FOLDER]     with a folder, also leaves a spectrogram of each piece there, as a PGM picture

A piece is a ring: what rings on after its last bar is heard under its first. It ends on a short rest, so that the player
may just as well go on with another piece."""
import os, subprocess, sys
import numpy as np

RATE = 44100
OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "music")
LOUDNESS_DB, HIGHEST_PEAK_DB, LOUDEST_SEAM_DB = -21, -3, -40
SEAM_SECONDS = 0.012
STEPS = dict(C=0, D=2, E=4, F=5, G=7, A=9, B=11)


def pitch(name):
    """The MIDI number of a note such as C4, F#5 or Bb3."""
    return 12 * (int(name[-1]) + 1) + STEPS[name[0]] + name[1:-1].count("#") - name[1:-1].count("b")


def decibels(value):
    return 20 * np.log10(max(value, 1e-9))


def rms(samples):
    return np.sqrt(np.mean(samples**2))


def struck(partials, attack, release):
    """An instrument of decaying sines, each given as (multiple of the pitch, level, seconds to fall to 1/e)."""

    def play(note, seconds):
        t = np.arange(int((seconds + 7 * release) * RATE)) / RATE
        hertz = 440 * 2 ** ((note - 69) / 12)
        wave = sum(level * np.sin(2 * np.pi * hertz * ratio * t) * np.exp(-t / decay) for ratio, level, decay in partials)
        return wave * (1 - np.exp(-t / attack)) * np.exp(-np.maximum(t - seconds, 0) / release)

    return play


music_box = struck([(1, 1, 0.9), (2, 0.22, 0.45), (4, 0.1, 0.14), (6, 0.02, 0.05)], 0.002, 0.12)
marimba = struck([(1, 1, 0.38), (2, 0.06, 0.2), (4, 0.2, 0.06)], 0.002, 0.09)
keys = struck([(1, 1, 1.5), (2, 0.32, 0.8), (3, 0.11, 0.45), (4, 0.05, 0.25)], 0.005, 0.09)
guitar = struck([(n, 1 / n**1.5, 0.9 / n) for n in range(1, 8)], 0.003, 0.07)
bass = struck([(1, 1, 1.0), (2, 0.45, 0.5), (3, 0.16, 0.3)], 0.008, 0.06)


def kick():
    t = np.arange(int(0.4 * RATE)) / RATE
    return np.sin(2 * np.pi * (55 * t + 1.5 * (1 - np.exp(-t / 0.03)))) * np.exp(-t / 0.06) * (1 - np.exp(-t / 0.002))


def noise(random, seconds, middle):
    """Noise of about an octave to either side of a frequency."""
    count = int(seconds * RATE)
    octaves = np.log2(np.maximum(np.fft.rfftfreq(count, 1 / RATE), 1) / middle)
    wave = np.fft.irfft(np.fft.rfft(random.standard_normal(count)) * np.exp(-(octaves**2)), count)
    return wave / rms(wave)


class Piece:
    def __init__(self, tempo, beats, chords, melody):
        """A chord is its bass note and then its voices. The melody has bars between |, of NOTE:BEATS or -:BEATS."""
        self.beat, self.beats = 60 / tempo, beats
        self.chords = [[pitch(note) for note in chord.split()] for chord in chords]
        self.melody = [[word.split(":") for word in bar.split()] for bar in melody.split("|")]
        assert len(self.melody) == len(chords), "Each bar needs a chord."
        self.ring = np.zeros((round(len(chords) * beats * self.beat * RATE), 2))
        self.random = np.random.default_rng(1)

    def add(self, wave, bar, beat, level, pan=0.0):
        start = int((SEAM_SECONDS + (bar * self.beats + beat) * self.beat) * RATE)
        sides = np.array([np.cos((pan + 1) * np.pi / 4), np.sin((pan + 1) * np.pi / 4)])
        touch = self.random.uniform(0.9, 1)
        self.ring[(start + np.arange(len(wave))) % len(self.ring)] += np.outer(wave * level * touch, sides)

    def note(self, instrument, note, bar, beat, length, level, pan=0.0):
        self.add(instrument(note, length * self.beat), bar, beat, level, pan)

    def strum(self, instrument, notes, bar, beat, length, level, pan):
        for index, note in enumerate(notes):
            self.note(instrument, note, bar, beat + 0.02 * index, length, level, pan)

    def sing(self, instrument, level):
        for bar, words in enumerate(self.melody):
            beat = 0
            for name, length in words:
                if name != "-":
                    clashes = (pitch(name) - np.array(self.chords[bar])) % 12 == 1
                    assert beat > 0 or not clashes.any(), f"{name} clashes with the chord of bar {bar + 1}."
                    self.note(instrument, pitch(name), bar, beat, float(length), level * (1 if beat == 0 else 0.85), 0.1)
                beat += float(length)
            assert beat == self.beats, f"Bar {bar + 1} has {beat} beats."

    def close(self, instrument, length):
        """The last bar is one chord, and then a rest."""
        root, *voices = self.chords[-1]
        self.note(bass, root, len(self.chords) - 1, 0, length, 0.55)
        self.strum(instrument, voices, len(self.chords) - 1, 0, length, 0.18, -0.3)

    def mix(self, room_seconds):
        count = len(self.ring)
        t = np.arange(int(1.5 * room_seconds * RATE)) / RATE
        mixed = self.ring.copy()
        for side in range(2):
            echo = noise(self.random, 1.5 * room_seconds + 1, 1200)[: len(t)] * 1e-3 ** (t / room_seconds) * (t > 0.02)
            echo *= 0.09 / np.sqrt(np.sum(echo**2))
            mixed[:, side] += np.fft.irfft(np.fft.rfft(self.ring[:, side]) * np.fft.rfft(echo, count), count)
        mixed *= 10 ** (LOUDNESS_DB / 20) / rms(mixed)
        edge = np.sin(np.linspace(0, np.pi / 2, int(SEAM_SECONDS * RATE)))[:, None] ** 2
        mixed[: len(edge)] *= edge
        mixed[-len(edge) :] *= edge[::-1]
        return mixed


def half_past_five():
    """A waltz in F for a music box and a guitar."""
    F, Am, Bb, C = "F2 A3 C4 F4", "A2 A3 C4 E4", "Bb2 Bb3 D4 F4", "C3 G3 C4 E4"
    Dm, Gm = "D3 A3 D4 F4", "G2 G3 Bb3 D4"
    piece = Piece(
        112,
        3,
        [F, Am, Bb, F, Gm, Dm, Gm, C, F, Am, Bb, Dm, Bb, F, C, Dm, Bb, Gm, C, F],
        "C5:1 F5:1 A5:1 | E5:2 C5:1 | D5:1 F5:1 Bb5:1 | A5:3 | G5:1.5 A5:0.5 Bb5:1 | A5:1 F5:1 D5:1 | D5:1 G5:1.5 F5:0.5 |"
        "E5:2 -:1 | C5:1 F5:1 A5:1 | C6:2 A5:1 | Bb5:1 D6:1 Bb5:1 | A5:3 | F5:1.5 G5:0.5 Bb5:1 | A5:1 F5:1 C5:1 |"
        "E5:1 G5:1 E5:1 | F5:2 A5:1 | Bb5:1.5 A5:0.5 F5:1 | G5:1 Bb5:1 D5:1 | C5:1 G5:1 E5:1 | F5:2 -:1",
    )
    piece.sing(music_box, 0.55)
    for bar, (root, *voices) in enumerate(piece.chords[:-1]):
        piece.note(bass, root, bar, 0, 1.8, 0.55)
        piece.strum(guitar, voices, bar, 1, 0.7, 0.17, -0.35)
        piece.strum(guitar, voices, bar, 2, 0.6, 0.13, -0.35)
    piece.close(guitar, 2.2)
    return piece.mix(1.3)


def cloud_hop():
    """A light dance in C for a marimba, as fast as the clips of the dances."""
    C, G, Am, F, Em = "C3 G3 C4 E4", "G2 G3 B3 D4", "A2 A3 C4 E4", "F2 A3 C4 F4", "E2 G3 B3 E4"
    piece = Piece(
        120,
        4,
        [C, G, Am, F, C, G, F, G, F, G, Em, Am, F, Em, G, C],
        "E5:1 G5:0.5 E5:1 D5:0.5 C5:1 | D5:1 G5:0.5 D5:1.5 -:1 | C5:1 E5:0.5 A5:1 G5:0.5 E5:1 | A4:1 C5:0.5 D5:0.5 C5:1 -:1 |"
        "E5:1 G5:0.5 E5:1 D5:0.5 C5:1 | D5:1 G5:0.5 B5:1.5 G5:1 | A5:1 G5:0.5 F5:1 C5:0.5 F5:1 | D5:2 -:1 G5:1 |"
        "A5:1.5 C6:1.5 A5:1 | G5:1.5 D5:1.5 G5:1 | G5:1 B5:0.5 G5:1 E5:0.5 D5:1 | E5:2 -:1 C5:0.5 E5:0.5 |"
        "F5:1.5 A5:1.5 C6:1 | B5:1.5 G5:1.5 E5:1 | D5:1 G5:0.5 D5:1 B4:0.5 D5:1 | C5:3 -:1",
    )
    piece.sing(marimba, 0.8)
    t = np.arange(int(0.15 * RATE)) / RATE
    for bar, (root, *voices) in enumerate(piece.chords[:-1]):
        for beat, step, length in [(0, 0, 1.2), (1.5, 0, 0.4), (2, 7, 0.9), (3, 0, 0.8)]:
            piece.note(bass, root + step, bar, beat, length, 0.42)
        for beat in (0.5, 1.5, 3):
            piece.strum(keys, voices, bar, beat, 0.4, 0.12, -0.35)
        for beat in (0, 2):
            piece.add(kick(), bar, beat, 0.45)
        for eighth in range(8):
            shaker = noise(piece.random, 1, 6000)[: len(t)] * (t / 0.012) * np.exp(1 - t / 0.012)
            piece.add(shaker, bar, eighth / 2, 0.022 if eighth % 2 else 0.011, 0.45)
    piece.close(keys, 3.1)
    return piece.mix(1.0)


def window_seat():
    """Slow broken chords in G, under a few long notes."""
    G, Em, C, D = "G2 G3 B3 D4 F#4", "E2 G3 B3 D4 E4", "C3 G3 B3 C4 E4", "D3 F#3 A3 D4 E4"
    Bm, Am = "B2 F#3 A3 B3 D4", "A2 G3 A3 C4 E4"
    piece = Piece(
        76,
        4,
        [G, Em, C, D, Bm, Em, Am, D, C, Am, D, "G2 G3 B3 D4"],
        "B4:1.5 D5:0.5 F#5:2 | E5:3 B4:1 | E5:1.5 G5:0.5 E5:1 D5:1 | A4:3 -:1 | B4:1.5 D5:0.5 F#5:1 A5:1 | G5:2 E5:2 |"
        "C5:1.5 E5:0.5 A5:1 G5:1 | F#5:2 D5:1 -:1 | G5:1.5 E5:0.5 D5:1 E5:1 | C5:2 E5:1 C5:1 | A4:1 D5:1 E5:1 F#5:1 |"
        "G5:3.25 -:0.75",
    )
    piece.sing(keys, 0.5)
    for bar, (root, *voices) in enumerate(piece.chords[:-1]):
        piece.note(bass, root, bar, 0, 3.8, 0.5)
        for eighth, voice in enumerate([0, 1, 2, 3, 2, 1, 2], 1):
            piece.note(guitar, voices[voice], bar, eighth / 2, 0.55, 0.2, -0.4 + 0.1 * voice)
    piece.close(guitar, 3.3)
    return piece.mix(1.7)


def encode(samples, path):
    raw = np.round(samples * 32767).astype("<i2").tobytes()
    subprocess.run(["oggenc", "--quiet", "--raw", "--quality=3", "--serial=1", "-o", path, "-"], input=raw, check=True)


def decode(path):
    raw = subprocess.run(["oggdec", "--quiet", "--raw", "-o", "-", path], capture_output=True, check=True).stdout
    return np.frombuffer(raw, "<i2").reshape(-1, 2) / 32768


def check(name, samples, heard):
    peak = decibels(np.abs(heard).max())
    step = decibels(np.abs(heard[0] - heard[-1]).max())
    tail = decibels(rms(heard[-RATE // 10 :]))
    print(f"{name}: {len(heard) / RATE:.1f} s, {decibels(rms(heard)):.1f} dB, peak {peak:.1f}, tail {tail:.0f}, step {step:.0f}")
    assert len(heard) == len(samples), "The encoder has changed the length."
    assert peak < HIGHEST_PEAK_DB, "The peaks are too high."
    assert max(step, tail) < LOUDEST_SEAM_DB, "The seam would be heard."


def spectrogram(heard, path):
    """Six octaves from 55 Hz upwards, with the seam in the middle."""
    mono, size = np.roll(heard.mean(axis=1), len(heard) // 2), 4096
    frames = np.lib.stride_tricks.sliding_window_view(mono, size)[::1024] * np.hanning(size)
    levels = 20 * np.log10(np.abs(np.fft.rfft(frames)) / (size / 4) + 1e-9)
    rows = np.round(55 * 2 ** np.linspace(6, 0, 360) * size / RATE).astype(int)
    picture = (np.clip((levels[:, rows].T + 80) / 65, 0, 1) * 255).astype(np.uint8)
    with open(path, "wb") as file:
        file.write(b"P5 %d %d 255\n" % picture.shape[::-1] + picture.tobytes())


if __name__ == "__main__":
    os.makedirs(OUT, exist_ok=True)
    for compose in (half_past_five, cloud_hop, window_seat):
        name, samples = compose.__name__.replace("_", "-"), compose()
        path = os.path.join(OUT, name + ".ogg")
        encode(samples, path)
        heard = decode(path)
        check(name, samples, heard)
        for folder in sys.argv[1:]:
            spectrogram(heard, os.path.join(folder, name + ".pgm"))
