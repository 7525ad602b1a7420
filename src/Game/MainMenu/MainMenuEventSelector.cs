namespace Quenvar.Lirra.MainMenu;

public enum ClanEventType { Tournament, BossFight }

/// <summary>Chooses the one clan event that the main menu shows.</summary>
public static class MainMenuEventSelector
{
    /// <summary>The event whose rewards end next; when none is to come, the one whose rewards ended last.</summary>
    public static ClanEventType Select(GameData data, DateTime now)
    {
        (ClanEventType Type, DateTime End)[] events =
        [
            .. data.TournamentDataLiveOps.Select(cup => (ClanEventType.Tournament, cup.GetRewardingEndDate())),
            .. data.BossFightGameData.Select(fight => (ClanEventType.BossFight, fight.GetRewardingEndDate())),
        ];
        return events.OrderBy(one => one.End <= now).ThenBy(one => (one.End - now).Duration()).FirstOrDefault().Type;
    }
}
