using System.Net;
using System.Text;
using Quenvar.Media;
using Quenvar.Social;

namespace Quenvar.Lirra.Sharing;

/// <summary>
/// Shows a picture of the fight without the HUD, and shares it: as a link to a page on the server if the player is signed in
/// with the social network and the server is on another machine, otherwise as a file.
/// </summary>
public sealed class CameraToScreenshotDialog : LirraDialog
{
    const int Width = 1920, Height = 1080, JpegQuality = 75;

    [Element] Image displayUI = null!;
    [Element] Label statusText = null!;
    [Element] Button shareButton = null!;
    [Element] Button closeButton = null!;
    byte[] screenshotBytes = [];
    string? savedPath;

    /// <summary>Layout attribute: never uploads, always shares the file.</summary>
    public bool UseNativeShare { get; set; }

    /// <summary>The link to the page; null until the picture and the page are both uploaded.</summary>
    public Uri? UploadedURI { get; private set; }

    static ISocialMediaPlatform Socialnet => PlatformManager.Instance.Get(PlatformType.Socialnet)!;

    protected override void OnCreated()
    {
        closeButton.Clicked += Close;
        shareButton.Clicked += Share;
        shareButton.Interactable = false;
        if (Check.That(World.Stage != null, "This scene don't have main camera"))
            World.Photos.Enqueue(new(World.Stage!, Width, Height, OnTaken) { IsAsSeen = true });
    }

    void OnTaken(ImageData picture)
    {
        if (IsAlive)
            StartRoutine(Prepare(picture));
    }

    IEnumerator Prepare(ImageData picture)
    {
        displayUI.Picture = new BitmapPicture(picture);
        var painter = World.Screen.Painter;
        var encoding = World.Expect(Task.Run(() => painter.EncodeJpeg(picture, JpegQuality)));
        yield return Wait.Until(() => encoding.IsCompleted);
        screenshotBytes = encoding.Result;
        if (UseNativeShare || !Socialnet.IsLoggedIn)
            OnShareReady(null);
        else
            Upload();
    }

    static string UploadKey => CurrentPlayer.Data.Utils.Crypt.Key;

    void Upload() => SharedFiles.Upload(screenshotBytes, AWSWebFormBuilder.ContentType.IMAGE, UploadKey, picture =>
    {
        if (picture == null)
            OnShareReady(null);
        else
            SharedFiles.Upload(GetModifiedHtml(picture), AWSWebFormBuilder.ContentType.HTML, UploadKey, OnShareReady);
    });

    /// <param name="page">Null when there is only the file to share.</param>
    void OnShareReady(Uri? page)
    {
        if (IsAlive)
        {
            UploadedURI = page;
            shareButton.Interactable = true;
        }
    }

    internal static byte[] GetModifiedHtml(Uri picture)
    {
        var config = GameData.Current.GameConfigLive;
        var pattern = ContentFiles.ReadText("text/SocialShareRedirectPattern.html");
        string[] values =
        [
            config.SocialShareTitle.Get(config.SocialShareTitle), config.SocialShareDescription.Get(config.SocialShareDescription),
            picture.AbsoluteUri, $"{Width}", $"{Height}", ServerAddress.Resolve(config.SocialShareRedirect),
        ];
        return Encoding.UTF8.GetBytes(string.Format(null, pattern, [
            .. values.Select(object? (value) => WebUtility.HtmlEncode(value)),
            ContentFiles.ReadText("pages/frame.css"), LocalizationManager.Instance.CurrentLanguageCode,
        ]));
    }

    void Share()
    {
        // Nobody else can open a link to the server on this machine.
        if (UploadedURI is not { IsLoopback: false } || !Socialnet.IsLoggedIn)
        {
            ShareFile();
            return;
        }
        var overlay = LoadingOverlay.Show(this);
        Socialnet.Share(new(UploadedURI, "", ""), isShared => World.Post(() =>
        {
            overlay.Dispose();
            statusText.Text = (isShared ? "share/link-copied" : "social/screenshot-share-button/unable-to-share").Get();
        }));
    }

    void ShareFile()
    {
        try
        {
            savedPath ??= SaveToFile();
            World.Platform.ShowFile(savedPath);
            statusText.Text = "share/saved".Format(savedPath);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            statusText.Text = "social/screenshot-share-button/unable-to-share".Get();
        }
    }

    string SaveToFile()
    {
        var path = $"Screenshots/CorvaneScreenshot_{Width}x{Height}_{DateTime.Now:yyyy-MM-dd_HH-mm-ss}.jpg";
        FileWrapper.Save(path, screenshotBytes);
        return DirectoryWrapper.GetAbsolutePath(path);
    }
}
