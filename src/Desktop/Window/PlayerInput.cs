using System.Numerics;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Passes the player's input since the last frame to a world.</summary>
sealed class PlayerInput(Input input)
{
    /// <summary>The keys of the window library and those of the engine, most of which have the same names.</summary>
    static readonly (KeyboardKey Native, Key Engine)[] keys =
    [
        .. from engine in Enum.GetValues<Key>()
           let name = engine is >= Key.D0 and <= Key.D9 ? DigitNames[engine - Key.D0] : engine.ToString()
           where engine != Key.None
           select (Enum.Parse<KeyboardKey>(name), engine),
        (KeyboardKey.KpEnter, Key.Enter),
        .. from digit in Enumerable.Range(0, 10) select (KeyboardKey.Kp0 + digit, Key.D0 + digit),
    ];

    Vector2 mouse;
    bool isFullScreenAsked;

    static string[] DigitNames => ["Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];

    public void Read()
    {
        ReadMouse();
        ReadKeys();
    }

    /// <summary>Whether F11 was pressed since the last call.</summary>
    public bool TakeFullScreenKey()
    {
        var isAsked = isFullScreenAsked;
        isFullScreenAsked = false;
        return isAsked;
    }

    /// <summary>Reads the mouse, which a finger on a touch screen moves too.</summary>
    void ReadMouse()
    {
        foreach (var (isPress, place) in MouseClicks.Take())
        {
            mouse = place;
            if (isPress)
                input.Press(mouse);
            else
                input.Release(mouse);
        }
        if (Raylib.GetMousePosition() is var now && now != mouse)
            input.Move(mouse = now);
        if (Raylib.GetMouseWheelMoveV() is var wheel && wheel != Vector2.Zero)
            input.Scroll(wheel);
    }

    void ReadKeys()
    {
        var modifiers = (IsDown(KeyboardKey.LeftShift, KeyboardKey.RightShift) ? KeyModifiers.Shift : 0)
            | (IsDown(KeyboardKey.LeftControl, KeyboardKey.RightControl) ? KeyModifiers.Control : 0)
            | (IsDown(KeyboardKey.LeftAlt, KeyboardKey.RightAlt) ? KeyModifiers.Alt : 0);
        foreach (var (native, engine) in keys)
        {
            // A held Enter must not confirm the dialog that it has just opened, nor a held number play the card that comes next.
            var repeats = engine is not (Key.Enter or Key.Space or Key.Escape or >= Key.D0 and <= Key.D9);
            if (Raylib.IsKeyPressed(native) || repeats && Raylib.IsKeyPressedRepeat(native))
                input.KeyDown(engine, modifiers);
            if (Raylib.IsKeyReleased(native))
                input.KeyUp(engine);
        }
        // The queue also contains keys that were released before the frame began, such as the Ctrl+V that a clipboard tool sends.
        for (var native = (KeyboardKey)Raylib.GetKeyPressed(); native != KeyboardKey.Null; native = (KeyboardKey)Raylib.GetKeyPressed())
        {
            isFullScreenAsked |= native == KeyboardKey.F11;
            if (native is KeyboardKey.LeftControl or KeyboardKey.RightControl)
                modifiers |= KeyModifiers.Control;
            if (Raylib.IsKeyUp(native) && Array.Find(keys, key => key.Native == native) is { Engine: not Key.None } key)
            {
                input.KeyDown(key.Engine, modifiers);
                input.KeyUp(key.Engine);
            }
        }
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            input.Type(char.ConvertFromUtf32(letter));
    }

    static bool IsDown(KeyboardKey left, KeyboardKey right) => Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right);
}
