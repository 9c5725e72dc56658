/*
 * Maps one SDL event to at most one input record, so that code behind it needs no SDL types.
 * Translate picks the case by event type; small helpers convert buttons, keys, modifiers, fingers
 * and composed text, and a null from them means that the event is dropped. Nothing is kept between
 * calls, but positions depend on the current size of Screen, which must already match the window
 * when an event is translated.
 */
using SDL;
using static SDL.SDL3;

namespace Kelvo.Engine.Hosting;

/// <summary>Turns SDL's input into ours.</summary>
internal static unsafe class SdlInput
{
    /// <summary>Null for what is no input or means nothing to us.</summary>
    /// <param name="pixelDensity">Pixels for each of the window's own coordinates.</param>
    public static InputEvent? Translate(in SDL_Event raw, float pixelDensity)
    {
        switch (raw.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                return new MouseMoved(Pixel(raw.motion.x, raw.motion.y));
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                return new MouseExited();
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when ButtonOf(raw.button.Button) is { } button:
                return new MouseButtonChanged(button, raw.button.down, Pixel(raw.button.x, raw.button.y), raw.button.clicks);
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when raw.button.Button == SDLButton.SDL_BUTTON_X1:
                // The mouse's back button is one more back key.
                return new KeyChanged(Key.Escape, raw.button.down);
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                return new WheelTurned(new Vector2(raw.wheel.x, raw.wheel.y), Pixel(raw.wheel.mouse_x, raw.wheel.mouse_y));
            case SDL_EventType.SDL_EVENT_PINCH_UPDATE:
                // The position comes from the mouse state, in window coordinates like those of
                // mouse events.
                float x, y;
                SDL_GetMouseState(&x, &y);
                return new Pinched(raw.pinch.scale, Pixel(x, y));
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                return Finger(raw.tfinger, FingerPhase.Down);
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                return Finger(raw.tfinger, FingerPhase.Moved);
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                return Finger(raw.tfinger, FingerPhase.Up);
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                return Finger(raw.tfinger, FingerPhase.Cancelled);
            // A key without a counterpart fails the guard and ends in the default case, so it
            // yields null; the text it types arrives separately as a text input event.
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when KeyOf(raw.key.key) is { } key:
                return new KeyChanged(key, raw.key.down, ModifiersOf(raw.key.mod), raw.key.repeat);
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                return new TextEntered(raw.text.GetText() ?? "");
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                return Composed(raw.edit.GetText() ?? "", raw.edit.start, raw.edit.length);
            case SDL_EventType.SDL_EVENT_USER:
                return X11InputMethod.Take();
            default:
                return null;
        }

        // SDL counts y from the top in window coordinates, so it is scaled to pixels first and
        // then flipped: with a density of 2 and a height of 600, y = 100 becomes 600 - 200 = 400.
        Vector2 Pixel(float x, float y) => new(x * pixelDensity, Screen.Height - y * pixelDensity);
    }

    /// <summary>SDL counts code points, and says -1 where the input method does not tell.</summary>
    public static TextComposed Composed(string text, int start, int length)
    {
        // Without a start the caret goes to the end of the text and nothing is selected. For "a😀b"
        // with start 2 and length 1, the caret is 1 + 2 = 3 chars and the selection 4 - 3 = 1.
        var caret = start < 0 ? text.Length : CharsOf(start);
        return new TextComposed(text, caret, start < 0 || length < 0 ? 0 : CharsOf(start + length) - caret);

        // Take stops at the end of the text, so a count that is too large gives text.Length and
        // not an error.
        int CharsOf(int codePoints) => text.EnumerateRunes().Take(codePoints).Sum(rune => rune.Utf16SequenceLength);
    }

    /// <summary>
    /// SDL gives touch positions as fractions of the window, so they are multiplied by the screen's
    /// size and need no pixel density. Fingers on a trackpad are not direct touches and give null.
    /// </summary>
    private static FingerChanged? Finger(in SDL_TouchFingerEvent finger, FingerPhase phase) =>
        SDL_GetTouchDeviceType(finger.touchID) == SDL_TouchDeviceType.SDL_TOUCH_DEVICE_DIRECT
            ? new FingerChanged((long)finger.fingerID, phase, new Vector2(finger.x, 1 - finger.y) * Screen.Size)
            : null;

    /// <summary>
    /// Null for the side buttons makes the first button case fail its guard, which lets the back
    /// button reach the case after it.
    /// </summary>
    private static MouseButton? ButtonOf(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        _ => null,
    };

    private static KeyModifiers ModifiersOf(SDL_Keymod held)
    {
        var control = SDL_Keymod.SDL_KMOD_CTRL | (OperatingSystem.IsMacOS() ? SDL_Keymod.SDL_KMOD_GUI : 0);
        return ((held & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : 0)
            | ((held & control) != 0 ? KeyModifiers.Control : 0)
            | ((held & SDL_Keymod.SDL_KMOD_ALT) != 0 ? KeyModifiers.Alt : 0);
    }

    /// <summary>
    /// Letters are mapped by their distance from A, so C is Key.A + 2; this needs A to Z to stay
    /// together and in order in Key.
    /// </summary>
    private static Key? KeyOf(SDL_Keycode key) => key switch
    {
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Escape,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(key - SDL_Keycode.SDLK_A),
        _ => null,
    };
}
