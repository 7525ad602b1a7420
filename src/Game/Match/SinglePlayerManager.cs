using Quenvar.Lirra.Battle;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Match;

/// <summary>Sets up every match against the computer: chooses and equips the opponent, and hands him to the computer.</summary>
public sealed class SinglePlayerManager : Singleton<SinglePlayerManager>
{
    /// <summary>For matches that the server gave no ids.</summary>
    const string fakeRoomGUID = "ecf956ac-4c1b-4057-9e2c-e7dd939ebdd4";
    const string fakeAIGUID = "56aeecb0-053e-4a7a-abd4-96a262d6e73a";

    StartAIMatchResponse? registration;

    /// <summary>Another opponent waits.</summary>
    public event Action? AIChanged;

    /// <summary>The opponent of the next or the running match.</summary>
    public AIBattleData? AIBattleData { get; private set; }
    public bool IsPracticeMatch { get; private set; }

    /// <summary>The search that is only played may be cancelled.</summary>
    public bool IsCancelAllowed { get; private set; }
    public bool IsTutorialAI { get; private set; }

    /// <summary>A match against the computer is running.</summary>
    public bool IsActive { get; private set; }

    public AIMatchmaking AIMatchmaking => new(GameData.Current, CurrentPlayer.Data, CurrentPlayer.PresetManager.ActivePreset.WeaponType);

    public void SetAI(AIEquipment? opponent, bool isPracticeMatch, bool isCancelAllowed, bool isCampaignAI = false) =>
        SetAI(opponent == null ? null : Meet(opponent) with { IsCampaignAI = isCampaignAI }, isPracticeMatch, isCancelAllowed);

    public void SetBossAI(BossData? boss)
    {
        if (!Check.That(boss != null, "Boss data can not be null"))
            return;
        var data = GameData.Current;
        SetAI(Meet(data.GetAIEquipmentData(boss!.AINumber)!) with
        {
            BossData = boss,
            Perks = [.. data.AIPerks.Where(perk => boss.PerkIDs.Contains(perk.ID))],
            IsCampaignAI = true,
        }, false, false);
    }

    void SetAI(AIBattleData? opponent, bool isPracticeMatch, bool isCancelAllowed)
    {
        AIBattleData = opponent;
        IsPracticeMatch = isPracticeMatch;
        IsCancelAllowed = isCancelAllowed;
        AIChanged?.Invoke();
    }

    public void SetIsTutorialAI(bool value) => IsTutorialAI = value;
    public void Activate() => IsActive = true;

    /// <summary>Takes over what the server says about a registered match.</summary>
    public void PrepareMatchmakingAIData(StartAIMatchResponse response)
    {
        Check.That(response.RoomID != "", "Set null or empty string to roomGUID should not happen");
        Check.That(response.AIID != "", "Set null or empty string to aiGUID should not happen");
        Check.That(response.Equipments != null, "Missing AI equipments");
        registration = response;
    }

    /// <summary>Gives an opponent the name and the rating that the player sees.</summary>
    static AIBattleData Meet(AIEquipment opponent)
    {
        var data = GameData.Current;
        var names = data.AINames.Where(row => row.GroupName == opponent.AIGroup).ToArray();
        // Whoever has a name of his own has his own body too.
        var (name, gender) = opponent.Name != "" ? (opponent.Name.Get(), opponent.Gender)
            : names.Length > 0 && names[Random.Shared.Next(names.Length)] is var drawn ? (drawn.AIName, drawn.Gender) : ("", opponent.Gender);
        Check.That(name != "", "Empty AI name pool");
        var selection = data.AISelections.FirstOrDefault(row => row.AISelectionId == opponent.AISelectionId);
        var (min, max) = (selection?.AIPVPRatingMin ?? 0, selection?.AIPVPRatingMax ?? 0);
        return new(opponent, name, Random.Shared.Next(min, Math.Max(min, max))) { Gender = gender };
    }

    /// <summary>The match as the server would describe it.</summary>
    public MatchmakingData GetMatchmakingData(bool isFirstTutorialBattle = false)
    {
        var playerID = CurrentPlayer.Profile.PlayerId;
        var opponentID = registration is { AIID: not "" } ? registration.AIID : fakeAIGUID;
        return new()
        {
            PlayerId = playerID,
            OpponentId = opponentID,
            RoomId = registration is { RoomID: not "" } ? registration.RoomID : fakeRoomGUID,
            Data = { [playerID] = DescribePlayer(isFirstTutorialBattle), [opponentID] = DescribeOpponent(opponentID, isFirstTutorialBattle) },
        };
    }

    static MatchmakingUserData DescribePlayer(bool isFirstTutorialBattle)
    {
        var player = CurrentPlayer.Data;
        var preset = CurrentPlayer.PresetManager.ActivePreset;
        var skins = CurrentPlayer.EquipmentSkinManager.GetPreset(preset.WeaponType);
        var banners = player.IntroBanners.Where(banner => banner.IsActive).ToArray();
        return new()
        {
            User = player.User,
            Cards = isFirstTutorialBattle ? [.. GameData.Current.GetTutorialCards().Select(id => new PlayerCard(id, 1))] : preset.Cards,
            Equipments = preset.Equipments,
            EquipmentSkins = [.. player.EquipmentSkins.Where(skins.Contains)],
            FullBodySkinSetID = skins.FullBodySkinSet ?? "",
            IntroBanner = banners.Length > 0 ? banners[Random.Shared.Next(banners.Length)] : null,
        };
    }

    MatchmakingUserData DescribeOpponent(string id, bool isFirstTutorialBattle)
    {
        AIBattleData ??= Meet(AIMatchmaking.GetSameBracketAI(true) ?? throw new InvalidOperationException("The game data has no computer opponent"));
        var opponent = AIBattleData.AIEquipment;
        var level = opponent.GetLevel(CurrentPlayer.Profile.Level, GameData.Current.MaxPlayerLevel, Random.Shared);
        return new()
        {
            User = new()
            {
                PlayerId = id,
                Name = AIBattleData.AIName,
                Level = level,
                PVPRating = AIBattleData.PVPRating,
                Gender = isFirstTutorialBattle ? Gender.Minion : AIBattleData.Gender,
            },
            Skeleton = AIBattleData.BossData?.Skeleton ?? "",
            Cards = [.. opponent.Cards.Where(card => card.ID != "").Select(card => new PlayerCard(card.ID, card.Level))],
            Equipments = registration?.Equipments ?? opponent.CreateEquipments(GameData.Current, level),
            EquipmentSkins = registration?.Skins ?? opponent.CreateSkins(GameData.Current),
            AIBattleData = AIBattleData,
        };
    }

    /// <summary>Hands the opponent's fighter to the computer.</summary>
    public void InitBattleData(MainGameplayManager gameplay)
    {
        var opponent = gameplay.EnemyController;
        var remaining = gameplay.Setup.BossHP is { } hp ? hp / opponent.PlayerBattleData.Stats.MaxHP : FP.One;
        Activate();
        opponent.EnableAI(true, AIBattleData?.GetDifficulty(remaining), Random.Shared.Next());
    }

    public void CleanUp()
    {
        IsActive = IsTutorialAI = false;
        registration = null;
        AIBattleData = null;
    }
}
