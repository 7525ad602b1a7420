namespace Quenvar.Lirra.Showcase;

/// <summary>The way into a lobby room: one's own, with "join" a friend's. The word "info" explains it.</summary>
[GalleryEntry("lobby")]
sealed class LobbyGallery : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    public void Choose(IReadOnlyList<string> words)
    {
        if (words.Contains("info"))
            DialogManager.Show<CustomMatchInfoDialog>();
        else
            DialogManager.Show<LobbyDialog>(dialog => dialog.Object.Find("joinTab")!.Get<Toggle>()!.IsOn = words.Contains("join"));
    }
}

/// <summary>A lobby room with two who are ready to fight. The word "alone" keeps the guest away.</summary>
[GalleryEntry("lobby-room")]
sealed class LobbyRoomGallery : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    public void Choose(IReadOnlyList<string> words)
    {
        var now = BackendService.Instance.ServerDateTime;
        var room = new LobbyRoom { RoomID = "EMBER-27", Expire = now.AddHours(1), ObserverAmount = 4, ObserverDelay = 30, ReadyPlayers = ["guest"] };
        room.Add(Describe(CurrentPlayer.Profile, "marshal", now));
        if (!words.Contains("alone"))
            room.Add(Describe(new() { PlayerId = "guest", Name = "Bram Holt", Level = 29, Gender = Gender.Male, SkinColor = "ch_skin_3" }, "bracken", now.AddMinutes(1)));
        LobbyRoomManager.Instance.Enter(room);
        DialogManager.Show<LobbyRoomDialog>(dialog => dialog.Init());
    }

    static MatchmakingUserData Describe(LirraUser user, string set, DateTime joinTime) => new()
    {
        User = user, JoinTime = joinTime,
        Equipments = [.. GameData.Current.EquipmentArmors.Concat<GameDataEquipment>(GameData.Current.EquipmentWeapons.Take(1)).Where(piece => piece.Set == set || piece.IsWeapon)
            .Select(piece => new PlayerEquipment { EquipmentDbId = piece.ID, GameDataID = piece.ID, Slot = (int)piece.SlotID, Level = 12, Stats = 300 })],
    };
}
