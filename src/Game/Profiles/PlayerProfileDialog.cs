using Quenvar.Lirra.Clans;

namespace Quenvar.Lirra.Profiles;

/// <summary>Shows the fighter, loadout, clan and career of any player. At most one profile is open.</summary>
public sealed class PlayerProfileDialog : LirraDialog
{
    static readonly (string Key, Func<PlayerStatistics, int> Read)[] figures =
    [
        ("games-won", stats => stats.GamesWon), ("flawless", stats => stats.Flawless),
        ("close-call", stats => stats.CloseCall), ("pvp-rating-high", stats => stats.PvpRatingHigh),
        ("cards-found", stats => stats.CardsFound), ("equipment-found", stats => stats.EquipmentFound),
        ("total-donations", stats => stats.TotalDonations), ("damage-done-high", stats => stats.DamageDoneHigh),
        ("damage-avoided-high", stats => stats.DamageAvoidedHigh), ("sword-shield-fights", stats => stats.SwordShieldFights),
        ("long-sword-fights", stats => stats.LongSwordFights), ("great-weapon-fights", stats => stats.GreatWeaponFights),
    ];

    [Element] SceneObject content = null!;
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] SceneObject equipment = null!;
    [Element] Icon levelShield = null!;
    [Element] Label playerLevel = null!;
    [Element] Label playerName = null!;
    [Element] Label powerValue = null!;
    [Element] Image ratingIcon = null!;
    [Element] Label ratingValue = null!;
    [Element] Button clanButton = null!;
    [Element] Icon clanBadge = null!;
    [Element] Label clanName = null!;
    [Element] Label clanRole = null!;
    [Element] SceneObject deck = null!;
    [Element] SceneObject stats = null!;
    CardHolder[] cards = [];
    PlayerProfileStatsLine[] lines = [];
    string clanID = "";

    public string PlayerID { get; private set; } = "";

    /// <summary>An open profile comes to the top and shows the other player.</summary>
    public static void Show(string playerID) => LirraDialogHelper.ShowUniqueDialog<PlayerProfileDialog>().LoadPlayer(playerID);

    protected override void OnWake()
    {
        base.OnWake();
        clanButton.Clicked += () => LirraDialogHelper.ShowClanDialog(clanID);
        lines = [.. figures.Select(_ => World.Layouts.Build<PlayerProfileStatsLine>(stats))];
        cards = [.. Enumerable.Range(0, GameData.Current.GameConfig.PresetCardAmount).Select(_ => World.Layouts.Build<CardHolder>(deck))];
        foreach (var holder in cards)
        {
            holder.ShowsDetails = false;
            holder.Clicked += () => ShowCard(holder);
        }
    }

    void LoadPlayer(string playerID)
    {
        PlayerID = playerID;
        content.SetActive(false);
        Ask(new GetProfileStatsRequest { PlayerID = playerID }, reply =>
        {
            if (PlayerID == playerID)
                Show(new Player(reply.ToPlayerData()));
        }, failed: Close);
    }

    void Show(Player player)
    {
        content.SetActive(true);
        var user = player.Profile;
        var preset = player.PresetManager.GetPreset(user.ActivePreset);
        avatarRenderer.Show(player.GetActiveLook());
        levelShield.Symbol = user.PlayerId == CurrentPlayer.Profile.PlayerId ? "level/woad" : "level/madder";
        playerLevel.Text = $"{user.Level}";
        playerName.Text = user.GetShownName();
        powerValue.Text = preset.Power.ToText();
        ratingIcon.Sprite = user.GetPVPRank()?.GetRankSpritePath() ?? "";
        ratingValue.Text = user.PVPRating.ToText();
        ShowLoadout(preset);
        foreach (var (line, (key, read)) in lines.Zip(figures))
            line.SetData($"player/profile-dialog/stats-{key}".Get(), read(player.Data.PlayerStats.Stats));
        LoadClan(user);
    }

    void ShowLoadout(Preset preset)
    {
        foreach (var holder in equipment.GetAllInChildren<EquipmentHolder>(includeInactive: true))
        {
            if (preset.Equipments.FirstOrDefault(piece => piece.GetSlotType() == holder.SlotType) is { } piece)
                holder.SetPlayerEquipment(piece);
            else
                holder.SetEmpty();
            // A press would do nothing.
            holder.Interactable = false;
        }
        foreach (var (index, holder) in cards.Index())
            if (preset.Cards.ElementAtOrDefault(index) is { } card)
                holder.SetCard(card.GetGameData(), card);
            else
                holder.SetEmpty();
    }

    static void ShowCard(CardHolder holder)
    {
        if (holder.DataCard is { } card)
            DialogManager.Show<CardInfoDialog>(dialog =>
            {
                dialog.Init(card, holder.PlayerCard);
                dialog.DisplayProfileInfo();
            });
    }

    void LoadClan(LirraUser user)
    {
        clanButton.Visible = false;
        clanID = user.ClanID;
        if (clanID == "")
            return;
        if (ClanSystem.Instance.PlayerClan is { } own && own.Data.ID == clanID)
        {
            ShowClan(own);
            return;
        }
        CurrentPlayer.Send(new GetClanInfo(clanID), response =>
        {
            if (!IsAlive || PlayerID != user.PlayerId)
                return;
            if (response.IsSuccess)
                ShowClan(new(response.ModelData.Clan));
            else
                LirraDialogHelper.ShowMessage("common/misc/error".Get(), "clans/common/error/failed-to-load-clan".Get());
        });
    }

    void ShowClan(Clan clan)
    {
        clanButton.Visible = true;
        clanBadge.Symbol = ClanBadge.SymbolOf(clan.Data.Badge);
        clanName.Text = clan.Data.Name;
        clanRole.Text = clan.GetMemberByID(PlayerID)?.Role.GetName() ?? "";
    }
}

/// <summary>One value of a player's career, with its name.</summary>
public sealed class PlayerProfileStatsLine : Component
{
    [Element] Label label = null!;
    [Element] Label value = null!;

    public void SetData(string name, long amount) => (label.Text, value.Text) = (name, amount.ToText());
}

sealed class ProfileFeature : GameFeature<ProfileFeature>
{
    protected override void OnSignedIn()
    {
        AddLocation(GameLocation.PlayerProfile, id => PlayerProfileDialog.Show(id == "" ? CurrentPlayer.Profile.PlayerId : id));
        Listen<PlayerStatsEvent>(PlayerStatsEvent.ActionName);
    }
}

/// <summary>The player's own panel in the main menu.</summary>
public sealed class ProfileButton : MenuButton
{
    protected override void OnClicked()
    {
        CurrentPlayer.PresetManager.SaveActivePreset();
        PlayerProfileDialog.Show(CurrentPlayer.Profile.PlayerId);
    }
}
