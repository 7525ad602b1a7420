using Quenvar.Lirra.Fighters;
using Quenvar.Media;

namespace Quenvar.Lirra.Appearance;

/// <summary>The background behind a figure in a menu: the arena of the player's background, blurred and darkened.</summary>
public sealed class AvatarBackdrop : Component
{
    const float FadeInTime = .3f;

    [Element] Image picture = null!;

    string shownScene = "";

    /// <summary>Another arena in place of the player's background.</summary>
    public string? Scene { get; set; }

    protected override void OnWake()
    {
        picture.Rect.Aspect = 16 / 9f;
        picture.Rect.Envelops = true;
    }

    protected override void OnEnable() => ShowScene(fadesIn: false);

    protected override void OnFrame()
    {
        ShowScene(fadesIn: true);
        picture.Alpha += Clock.UnscaledDelta / FadeInTime;
    }

    void ShowScene(bool fadesIn)
    {
        var scene = Scene ?? (CurrentPlayer.Exists ? CurrentPlayer.Data.GetMenuBackground()?.MainMenuSpriteName : null);
        if (scene == null || scene == shownScene || BlurredPlaces.Instance.Find(scene) is not { } blurred)
            return;
        picture.Alpha = fadesIn && shownScene.Length == 0 ? 0 : 1;
        shownScene = scene;
        picture.Picture = new BitmapPicture(blurred);
    }
}

/// <summary>Caches small blurred pictures of arenas, which the window scales up smoothly.</summary>
sealed class BlurredPlaces : Singleton<BlurredPlaces>
{
    /// <summary>By how much the picture shrinks. Each pixel averages a square of twice that size.</summary>
    const int Reduction = 6;

    readonly Dictionary<string, Task<ImageData>> blurred = [];

    /// <summary>Null until the picture is made.</summary>
    public ImageData? Find(string scene)
    {
        if (!blurred.TryGetValue(scene, out var making) && FighterStudio.Instance.Pictures.Place(scene) is { } sharp)
            blurred[scene] = World.Current.Expect(Task.Run(() => Blur(sharp)));
        return making is { IsCompletedSuccessfully: true } ? making.Result : null;
    }

    static ImageData Blur(ImageData sharp)
    {
        var small = new ImageData(sharp.Width / Reduction, sharp.Height / Reduction);
        for (var i = 0; i < small.Pixels.Length; i++)
            small.Pixels[i] = Mean(sharp, i / 4 % small.Width * Reduction, i / 4 / small.Width * Reduction, channel: i % 4);
        return small;
    }

    static byte Mean(ImageData image, int centerX, int centerY, int channel)
    {
        var (sum, count) = (0, 0);
        for (var y = Math.Max(0, centerY - Reduction); y <= Math.Min(image.Height - 1, centerY + Reduction); y++)
            for (var x = Math.Max(0, centerX - Reduction); x <= Math.Min(image.Width - 1, centerX + Reduction); x++, count++)
                sum += image.Pixels[(y * image.Width + x) * 4 + channel];
        return (byte)(sum / count);
    }
}
