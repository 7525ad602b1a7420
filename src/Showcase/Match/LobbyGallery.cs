/*
 * Shows the dialogs around a custom match: creating or joining a lobby, its explanation, and the
 * room itself. In both galleries Show merely signs the player in, and Choose picks the dialog from
 * the words. Choose for the room reads the current player's profile, so it relies on that sign-in.
 * The room is made up on the spot and entered through LobbyRoomManager.
 */
namespace Quenvar.Lirra.Showcase;

/// <summary>The dialog that creates a lobby room, or with the word "join" enters one. The word "info" shows its explanation.</summary>
[GalleryEntry("lobby")]
sealed class LobbyGallery : DialogGallery, IGalleryChoice
{
    protected override void Show() => GalleryPlayer.SignIn();

    public void Choose(IReadOnlyList<string> words)
    {
        // "info" wins over "join" when both are given.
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
        // The id in ReadyPlayers has to equal the guest's PlayerId below, or the guest would not
        // count as ready.
        var room = new LobbyRoom
        {
            RoomID = "EMBER-27", Expire = now.AddHours(1), ObserverAmount = 4, ObserverDelay = 30, ReadyPlayers = ["guest"],
        };
        var guest = new LirraUser { PlayerId = "guest", Name = "Bram Holt", Level = 29, Gender = Gender.Male, SkinColor = "ch_skin_3" };
        // The player joins now and the guest a minute later, which gives the two a definite order.
        room.Add(Describe(CurrentPlayer.Profile, "marshal", now));
        if (!words.Contains("alone"))
            room.Add(Describe(guest, "bracken", now.AddMinutes(1)));
        // The dialog's Init takes no room, so the manager must have entered it before the dialog
        // is shown.
        LobbyRoomManager.Instance.Enter(room);
        DialogManager.Show<LobbyRoomDialog>(dialog => dialog.Init());
    }

    static MatchmakingUserData Describe(LirraUser user, string set, DateTime joinTime)
    {
        var data = GameData.Current;
        // The armour of the named set plus the first weapon of the game data. An unknown set
        // leaves the weapon alone. Both players carry that same weapon, so the ids made from it
        // are unique within one player, not across the room.
        GameDataEquipment[] worn = [.. data.EquipmentArmors.Where(piece => piece.Set == set), data.EquipmentWeapons[0]];
        return new()
        {
            User = user, JoinTime = joinTime,
            Equipments =
            [
                .. worn.Select(piece => new PlayerEquipment
                {
                    EquipmentDbId = piece.ID, GameDataID = piece.ID, Slot = (int)piece.SlotID, Level = 12, Stats = 300,
                }),
            ],
        };
    }
}
