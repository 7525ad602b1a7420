/*
 * Checks that a remote sprite shows only answers for the address set last. The test object itself
 * plays the download service: it keeps the callbacks by address, and the test calls them when and
 * in whatever order it likes.
 */
using Quenvar.Engine;

namespace Quenvar.Tests;

public sealed class RemoteSpriteTests : IRemoteSpriteService, IDisposable
{
    readonly TestWorld test = new();
    readonly Dictionary<string, Action<bool, Picture?, string>> asked = [];
    readonly Picture atHand = new SpritePicture("old");

    public void Dispose()
    {
        test.Dispose();
        // Destroying the world must make the sprite unregister, which empties this list; a
        // callback left here would mean it still listens.
        Assert.Empty(asked);
        RemoteSprite.Service = null;
    }

    Picture? IRemoteSpriteService.DownloadSprite(string url, Action<bool, Picture?, string> callback)
    {
        asked[url] = callback;
        return url == "B" ? atHand : null;
    }

    void IRemoteSpriteService.UnregisterCallback(Action<bool, Picture?, string> callback) => asked.Clear();

    [Fact]
    public void Only_the_answer_for_the_current_address_is_shown()
    {
        RemoteSprite.Service = () => this;
        var standIn = new SpritePicture("stand-in");
        var sprite = test.World.Create("banner").Add<RemoteSprite>();
        sprite.DefaultSprite = standIn;
        var image = sprite.Object.GetOrAdd<Image>();
        var answers = 0;
        sprite.SpriteDownloaded += () => answers++;

        sprite.SetSpriteURL("A");
        sprite.SetSpriteURL("B");
        Assert.Same(atHand, image.Picture);
        // The answer for A comes after B was set, so it changes neither the picture nor the count.
        asked["A"](true, new SpritePicture("late"), "A");
        Assert.Equal((atHand, 0), (image.Picture, answers));
        // A failed download still counts as an answer but keeps the picture that was at hand. For
        // C there was none, so the default is shown.
        asked["B"](false, null, "B");
        Assert.Equal((atHand, 1), (image.Picture, answers));

        sprite.SetSpriteURL("C");
        asked["C"](false, null, "C");
        Assert.Equal((standIn, 2), (image.Picture, answers));
    }
}
