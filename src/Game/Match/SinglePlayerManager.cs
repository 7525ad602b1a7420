namespace Quenvar.Lirra.Match;

/// <summary>Names and equips the opponents of the game data, and describes a match against one as the server would.</summary>
public static class SinglePlayerManager
{
    /// <summary>For matches that the server gave no ids.</summary>
    const string FakeRoomGUID = "ecf956ac-4c1b-4057-9e2c-e7dd939ebdd4", FakeAIGUID = "56aeecb0-053e-4a7a-abd4-96a262d6e73a";

    public static AIMatchmaking AIMatchmaking =>
        new(GameData.Current, CurrentPlayer.Data, CurrentPlayer.PresetManager.ActivePreset.WeaponType);

    /// <summary>Gives an opponent the name and the rating that the player sees.</summary>
    /// <param name="opponent">Null for any of the player's bracket.</param>
    public static AIBattleData CreateAI(AIEquipment? opponent)
    {
        opponent ??= AIMatchmaking.GetSameBracketAI(true) ?? throw new InvalidOperationException("The game data has no computer opponent");
        var data = GameData.Current;
        var names = data.AINames.Where(row => row.GroupName == opponent.AIGroup).ToArray();
        // The names take turns, so that none comes back soon. An opponent with a name of its own keeps its own gender too.
        var turn = (uint)CurrentPlayer.Profile.PlayerId.GetStableHash() + CurrentPlayer.Data.PlayerStats.Stats.TotalFights;
        var (name, gender) = opponent.Name != "" ? (opponent.Name.Get(), opponent.Gender)
            : names.Length > 0 && names[turn % names.Length] is var next ? (next.AIName, next.Gender)
            : ("", opponent.Gender);
        Check.That(name != "", "Empty AI name pool");
        var selection = data.AISelections.FirstOrDefault(row => row.AISelectionId == opponent.AISelectionId);
        var min = selection?.AIPVPRatingMin ?? 0;
        var max = selection?.AIPVPRatingMax ?? 0;
        return new(opponent, name, Random.Shared.Next(min, Math.Max(min, max))) { Gender = gender };
    }

    public static AIBattleData CreateBossAI(BossData boss) => CreateAI(GameData.Current.GetAIEquipmentData(boss.AINumber)) with
    {
        BossData = boss, Perks = [.. GameData.Current.AIPerks.Where(perk => boss.PerkIDs.Contains(perk.ID))], IsCampaignAI = true,
    };

    /// <param name="registration">What the server said about a ranked match against this opponent.</param>
    /// <param name="cards">The player's deck, in place of that of the active preset.</param>
    public static MatchmakingData GetMatchmakingData(
        AIBattleData opponent, StartAIMatchResponse? registration = null, IReadOnlyList<PlayerCard>? cards = null)
    {
        Check.That(registration?.RoomID != "", "Set null or empty string to roomGUID should not happen");
        Check.That(registration?.AIID != "", "Set null or empty string to aiGUID should not happen");
        Check.That(registration is not { Equipments: null }, "Missing AI equipments");
        if (registration != null)
            opponent = opponent with { PVPRating = registration.PVPRating };
        var playerID = CurrentPlayer.Profile.PlayerId;
        var opponentID = registration is { AIID: not "" } ? registration.AIID : FakeAIGUID;
        return new()
        {
            PlayerId = playerID, OpponentId = opponentID, RoomId = registration is { RoomID: not "" } ? registration.RoomID : FakeRoomGUID,
            Data = { [playerID] = DescribePlayer(cards), [opponentID] = DescribeOpponent(opponentID, opponent, registration) },
        };
    }

    static MatchmakingUserData DescribePlayer(IReadOnlyList<PlayerCard>? cards)
    {
        var player = CurrentPlayer.Data;
        var preset = CurrentPlayer.PresetManager.ActivePreset;
        var skins = CurrentPlayer.EquipmentSkinManager.GetPreset(preset.WeaponType);
        return new()
        {
            User = player.User,
            ClanInfo = Clans.ClanSystem.Instance.PlayerClan is { } clan
                ? ClanSearchResultData.Of(clan.Data, clan.Members.Count, clan.GetClanPvpRating()) : null,
            Cards = cards ?? preset.Cards,
            Equipments = preset.Equipments,
            EquipmentSkins = [.. player.EquipmentSkins.Where(skins.Contains)],
            FullBodySkinSetID = skins.FullBodySkinSet ?? "",
            IntroBanner = player.DrawIntroBanner(Random.Shared),
        };
    }

    static MatchmakingUserData DescribeOpponent(string id, AIBattleData opponent, StartAIMatchResponse? registration)
    {
        var row = opponent.AIEquipment;
        var random = opponent is { IsCampaignAI: true, BossData: null } ? row.CreateCampaignRandom() : null;
        var level = registration?.Level ?? row.GetLevel(CurrentPlayer.Profile.Level, GameData.Current.MaxPlayerLevel, Random.Shared);
        var user = new LirraUser
        {
            PlayerId = id, Name = opponent.AIName, Level = level, PVPRating = opponent.PVPRating, Gender = opponent.Gender,
        };
        // Whoever has one of the shared names has the same face each time.
        if (row.Name == "")
            user.DrawFace(GameData.Current, new(user.Name.GetStableHash()));
        return new()
        {
            User = user,
            Skeleton = opponent.BossData?.Skeleton ?? "",
            Cards = [.. row.Cards.Where(card => card.ID != "").Select(card => new PlayerCard(card.ID, card.Level))],
            Equipments = registration?.Equipments ?? row.CreateEquipments(GameData.Current, level, random),
            EquipmentSkins = registration?.Skins ?? row.CreateSkins(GameData.Current, random),
            AIBattleData = opponent,
        };
    }
}
