using Quenvar.Lirra.BossFights;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Lirra.Campaign;

/// <summary>A way to play, and the menu button that starts it.</summary>
public sealed class ModeSelect : QVStringEnum<ModeSelect>
{
    public static readonly ModeSelect Campaign = new("campaign", "campaign-mode", typeof(StoryModeButton));
    public static readonly ModeSelect CustomRoom = new("custom_room", "custom-room", typeof(CustomMatchButton));
    public static readonly ModeSelect Matchmaking = new("matchmaking", "pvp-mode", typeof(BattleButton));
    public static readonly ModeSelect Tournament = new("tournament", "tournament", typeof(TournamentButton));
    public static readonly ModeSelect BossFight = new("boss_fight", "boss-fight", typeof(BossFightModeButton));

    readonly string textKey;

    ModeSelect(string value, string textKey, Type menuButton) : base(value)
    {
        this.textKey = textKey;
        MenuButton = menuButton;
    }

    internal Type MenuButton { get; }
    internal string PictureURL => $"pictures/mode-{Value.Replace('_', '-')}.png";

    public string GetLocalizedName() => $"select-mode/dialog/{textKey}-name".Get();
    public string GetLocalizedDesc() => $"select-mode/dialog/{textKey}-desc".Get();
}

/// <summary>The choice of play modes, with the active preset.</summary>
public sealed class SelectModeDialog : LirraDialog
{
    [Element] Row horizontalLayout = null!;
    [Element] Button closeButton = null!;
    [Element] InventoryPresetInfoPanel presetInfoPanel = null!;
    readonly Dictionary<ModeSelect, ModeBanner> banners = [];

    public Button GetGameModeButton(ModeSelect mode) => banners[mode];

    /// <summary>Keeps the banners where they are while one of them is lifted out.</summary>
    public void DisableLayoutController() => horizontalLayout.Enabled = false;

    protected override void OnWake()
    {
        base.OnWake();
        closeButton.Clicked += OnBackButton;
        ModeSelect[] order =
            [ModeSelect.Campaign, ModeSelect.Matchmaking, ModeSelect.Tournament, ModeSelect.BossFight, ModeSelect.CustomRoom];
        foreach (var mode in order)
            (banners[mode] = World.Layouts.Build<ModeBanner>(horizontalLayout.Object)).SetupBanner(mode);
    }

    protected override void OnActive()
    {
        presetInfoPanel.SetupEquipmentInventoryPresetInfo(CurrentPlayer.PresetManager.ActivePreset);
        foreach (var banner in banners.Values)
            banner.Refresh();
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
    }
}

/// <summary>The button of one play mode. Its click, lock and timer are those of the mode's menu button.</summary>
public sealed class ModeBanner : Button
{
    [Element] Label title = null!;
    [Element] Label description = null!;
    [Element] Image bannerImage = null!;
    [Element] SceneObject tagNew = null!;
    [Element] SceneObject luckyHourTimer = null!;
    ModeSelect mode = null!;
    MenuButton menuButton = null!;

    public void SetupBanner(ModeSelect mode)
    {
        this.mode = mode;
        Object.Name = $"{mode.Value}Banner";
        title.Text = mode.GetLocalizedName();
        description.Text = mode.GetLocalizedDesc();
        if (mode != ModeSelect.Matchmaking)
            luckyHourTimer.DestroyNow();
        menuButton = (MenuButton)Object.Add(mode.MenuButton);
    }

    public void Refresh()
    {
        menuButton.Refresh();
        // The main menu hides the button of a mode that is not available; the banner stays.
        Visible = true;
        bannerImage.Get<RemoteSprite>()!.SetSpriteURL(mode.PictureURL);
        bannerImage.Grey = Interactable ? 0 : 1;
        tagNew.SetActive(mode == ModeSelect.Campaign && !CurrentPlayer.CampaignManager.IsLastEpisodeSeen());
    }
}
