using System.Numerics;
using Quenvar.Engine;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>Tells a world what the player did since the last frame.</summary>
sealed class PlayerInput(Input input)
{
    /// <summary>Letters and most others are called the same on both sides.</summary>
    static readonly (KeyboardKey There, Key Here)[] Keys =
    [
        .. from here in Enum.GetValues<Key>()
           let name = here is >= Key.D0 and <= Key.D9 ? DigitNames[here - Key.D0] : here.ToString()
           where here != Key.None
           select (Enum.Parse<KeyboardKey>(name), here),
        (KeyboardKey.KpEnter, Key.Enter),
    ];

    Vector2 mouse;
    bool isFullScreenAsked;

    static string[] DigitNames => ["Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];

    public void Read()
    {
        ReadMouse();
        ReadKeys();
    }

    /// <summary>Whether F11 was pressed since the last call, also while the world hears no keys.</summary>
    public bool TakeFullScreenKey()
    {
        var isAsked = isFullScreenAsked;
        isFullScreenAsked = false;
        return isAsked;
    }

    /// <summary>A finger on a touch screen moves the mouse too.</summary>
    void ReadMouse()
    {
        var place = Raylib.GetMousePosition() * Raylib.GetWindowScaleDPI();
        if (place != mouse)
            input.Move(mouse = place);
        var taps = QuickTaps.Take();
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
        {
            input.Press(place);
            taps--;
        }
        if (Raylib.IsMouseButtonReleased(MouseButton.Left))
            input.Release(place);
        for (; taps > 0 && Raylib.IsMouseButtonUp(MouseButton.Left); taps--)
        {
            input.Press(place);
            input.Release(place);
        }
        if (Raylib.GetMouseWheelMoveV() is var wheel && wheel != Vector2.Zero)
            input.Turn(wheel);
    }

    void ReadKeys()
    {
        var modifiers = (IsDown(KeyboardKey.LeftShift, KeyboardKey.RightShift) ? KeyModifiers.Shift : 0)
            | (IsDown(KeyboardKey.LeftControl, KeyboardKey.RightControl) ? KeyModifiers.Control : 0)
            | (IsDown(KeyboardKey.LeftAlt, KeyboardKey.RightAlt) ? KeyModifiers.Alt : 0);
        foreach (var (there, here) in Keys)
        {
            if (Raylib.IsKeyPressed(there) || Raylib.IsKeyPressedRepeat(there))
                input.KeyDown(here, modifiers);
            if (Raylib.IsKeyReleased(there))
                input.KeyUp(here);
        }
        // The queue also knows keys that were up again before the frame began.
        for (var there = (KeyboardKey)Raylib.GetKeyPressed(); there != KeyboardKey.Null; there = (KeyboardKey)Raylib.GetKeyPressed())
        {
            isFullScreenAsked |= there == KeyboardKey.F11;
            if (Raylib.IsKeyUp(there) && Array.Find(Keys, key => key.There == there) is { Here: not Key.None } key)
            {
                input.KeyDown(key.Here, modifiers);
                input.KeyUp(key.Here);
            }
        }
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            input.Type(char.ConvertFromUtf32(letter));
    }

    static bool IsDown(KeyboardKey left, KeyboardKey right) => Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right);
}
