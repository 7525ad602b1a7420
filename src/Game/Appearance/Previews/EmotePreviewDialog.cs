/*
 * Performs an emote on a figure, inside a dialog that can also offer it for sale. The caller runs
 * ShopInit or PreviewOnlyInit first, because creation already reads the emote; creation then picks
 * the figure, wires the buttons and starts measuring the frame rate. Each activation plays the
 * emote as a routine that drives animation, camera and sound together, and its end brings back the
 * replay button. Closing restarts the music and logs the preview.
 */
using Quenvar.Forge;
using Quenvar.Lirra.Shop;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Appearance;

/// <summary>Plays an emote with its sound and camera move, with empty hands throughout.</summary>
public sealed class EmotePreviewRenderer : AvatarRenderer
{
    const string RestingClip = "EmoteRest";

    readonly BattleSoundManager sounds = new();
    Routine? playing;

    public event Action? AnimationFinished;

    /// <summary>Begins as soon as the figure is made.</summary>
    public void PlayEmote(string clip)
    {
        // The earlier routine would otherwise go on moving the same figure and camera beside the
        // new one.
        StopCheckAnimation();
        playing = StartRoutine(Perform(clip));
    }

    /// <summary>Stops without raising <see cref="AnimationFinished"/>, and fades out the sound.</summary>
    public void StopCheckAnimation()
    {
        playing?.Stop();
        SoundManager.Instance.Stop(SoundTypeID.EmotesEffect, true, SoundFadeVolume.DefaultConfig.FadingTime);
    }

    IEnumerator Perform(string clip)
    {
        // An override's camera replaces the one named after the clip.
        var shot = CameraShot.Find(Avatar.Override?.EmoteCamera ?? clip, "emote");
        Avatar.ShowsWeapon = false;
        Avatar.Play(RestingClip, 0);
        shot.At(0).Apply(Stage.Camera);
        // The figure rests in the emote's first camera view until it is ready; only then is its
        // animator read.
        yield return Wait.Until(() => Avatar.IsReady);

        var animator = Avatar.Animator!;
        Avatar.Play(Avatar.GetEmoteState(clip), 0);
        // The sound plays at the clip's cues, such as each clap; without cues it plays from the start.
        if (!animator.HasCues)
            PlaySound(default);
        animator.Cued += PlaySound;
        try
        {
            // The animator's report of looping marks the end of the emote; until then the camera
            // follows the clip's progress frame by frame.
            while (!animator.IsLooping)
            {
                shot.At(animator.NormalizedTime).Apply(Stage.Camera);
                yield return null;
            }
        }
        finally
        {
            // Left subscribed, this handler would play its sound again at the cues of the next
            // performance.
            animator.Cued -= PlaySound;
        }
        AnimationFinished?.Invoke();
        StopCheckAnimation();

        void PlaySound(Clip.Cue cue)
        {
            // Without a known id, or a sound for this fighter, the emote stays silent.
            if (SoundIDs.FromString(Avatar.Override?.EmoteSound ?? clip) is { } id
                && sounds.GetSound(id, SoundingFighter.Of(Avatar.Look!)) is { } sound)
                SoundManager.Instance.Play(sound);
        }
    }
}

/// <summary>Lets the player's fighter perform an emote while the music pauses. In shop mode it can be bought here.</summary>
public sealed class EmotePreviewDialog : LirraDialog
{
    [Element] EmotePreviewRenderer previewRenderer = null!;
    [Element] CosmeticCaption emoteNameText = null!;
    [Element] Button replayButton = null!;
    [Element] ShopBuyButton buyButton = null!;
    [Element] SceneObject purchasedButtonRoot = null!;

    GameDataEmote emoteData = null!;
    FPSCollector fpsCollector = null!;
    bool isShop;

    public void ShopInit(GameDataEmote emote)
    {
        Init(emote);
        isShop = true;
        var price = Price.Hard(emote.HardCurrencyPrice);
        buyButton.SetPrice(price);
        LirraAnalyticsGeneral.Instance.LogItemPreview(emote.ID, price);
    }

    public void PreviewOnlyInit(GameDataEmote emote)
    {
        Init(emote);
        replayButton.Style = "primary";
        LirraAnalyticsGeneral.Instance.LogItemPreview(emote.ID);
    }

    /// <summary>Shows another figure in place of the player's.</summary>
    public void SetCustomAvatar(Look look, AvatarOverride? overrides = null)
    {
        previewRenderer.Avatar.Override = overrides;
        previewRenderer.Show(look);
    }

    public void SetName(string name) => emoteNameText.Show(name);

    void Init(GameDataEmote emote)
    {
        emoteData = emote;
        emoteNameText.Show(emote, emote.LocalizationDesc);
    }

    protected override void OnCreated()
    {
        // A figure given earlier through SetCustomAvatar is kept.
        if (previewRenderer.Avatar.Look == null)
            previewRenderer.Show(CurrentPlayer.Player.GetActiveLook());
        replayButton.Clicked += PlayEmote;
        buyButton.Clicked += () => CosmeticRequests.OfferEmote(emoteData);
        previewRenderer.AnimationFinished += () => replayButton.Visible = true;
        // Lets the buy button give way to the purchased one while the dialog is open.
        Follow(RefreshButtons, CurrentPlayer.Data.Emotes.Changed);
        RefreshButtons();

        MainBGMPlayer.StopPlayingBGM(isFadeOut: true);
        LirraAnalyticsShop.Instance.OnEmotePreviewStarted(emoteData.ID);
        fpsCollector = PerformanceStatsCollector.Create<FPSCollector>(Object, samplingInterval: .5f);
    }

    protected override void OnActive()
    {
        SoundManager.Instance.Play(SoundIDs.EmotesAmbience.Path, isLoop: true);
        PlayEmote();
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        // An emote cut short here leaves the replay button hidden; the next OnActive plays it from
        // the start.
        previewRenderer.StopCheckAnimation();
        SoundManager.Instance.Stop(SoundTypeID.Ambience);
    }

    protected override void OnClosed()
    {
        // Counting ends before the collector is handed to the preview's event below.
        fpsCollector.StopCounter();
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        LirraAnalyticsShop.Instance.LogPreviewEmote(emoteData.ID, CurrentPlayer.PresetManager.ActivePreset, fpsCollector);
    }

    void PlayEmote()
    {
        replayButton.Visible = false;
        previewRenderer.PlayEmote(emoteData.AnimationStateName);
    }

    void RefreshButtons()
    {
        var isOwned = CurrentPlayer.Data.Emotes.Has(emoteData.ID);
        // In the shop, an emote not yet owned shows the buy button and an owned one the purchased
        // root; outside it both stay hidden.
        buyButton.Visible = isShop && !isOwned;
        purchasedButtonRoot.SetActive(isShop && isOwned);
    }
}
