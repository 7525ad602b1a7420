namespace Quenvar.Lirra.Quests;

/// <summary>The icon and colour of a quest, and the colour of its times.</summary>
public static class QuestUIConfig
{
    public static string GetSymbol(GameDataQuest quest) => quest.GetRequiredWeapon()?.Symbol ?? quest.QuestIcon switch
    {
        QuestIcon.Battle => "swords",
        QuestIcon.Card => "cards",
        QuestIcon.Equipment => "anvil",
        QuestIcon.Clan => "banner",
        QuestIcon.Tutorial => "lantern",
        _ => "scroll",
    };

    public static Color GetColor(QuestLevel level) => World.Current.Screen.Painter.FindColor($"quest{level}") ?? default;

    /// <summary>A text whose {0} is a time, in the colour of times.</summary>
    public static string GetColoredTimeMessage(string key, string time) => key.Format($"<color=fireLight>{time}</color>");
}
