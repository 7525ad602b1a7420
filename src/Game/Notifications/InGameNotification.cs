namespace Quenvar.Lirra.Notifications;

public enum InGameNotificationType { Clan, Quest, Achievement, Tournament, SeasonPass, DailyQuest }

/// <summary>The order in which queued banners are shown.</summary>
public enum InGameNotificationPriority { High, Medium, Low }

/// <summary>How a bar on a banner moves. A quest's banner waits for it.</summary>
public sealed record BannerProgress(float Before, float After, float Min, float Max, bool ShowsAmount, float Seconds);

/// <summary>The texts, symbol, sound and progress bar of one banner.</summary>
public sealed record InGameNotification(InGameNotificationType Type, string Title, string Info)
{
    public string Symbol { get; init; } = "info";
    public Color? SymbolColor { get; init; }

    /// <summary>A picture in place of the symbol.</summary>
    public string? Sprite { get; init; }
    public SoundIDs? Sound { get; init; }
    public BannerProgress? Progress { get; init; }

    /// <summary>Replaces the content when the bar has finished moving.</summary>
    public InGameNotification? Afterwards { get; init; }

    /// <summary>Asked when its turn comes: true drops it, because it would tell what is no longer so.</summary>
    public Func<bool>? IsOutdated { get; init; }

    /// <summary>When it is due, by the server's clock.</summary>
    public DateTime ScheduleTime { get; init; }

    public InGameNotificationPriority Priority => Type switch
    {
        InGameNotificationType.Clan => InGameNotificationPriority.Low,
        InGameNotificationType.Achievement or InGameNotificationType.Tournament => InGameNotificationPriority.Medium,
        _ => InGameNotificationPriority.High,
    };

    public static InGameNotification Quest(PlayerQuest quest, int before, int after)
    {
        var data = quest.GetData(GameData.Current)!;
        return Quest(InGameNotificationType.Quest, data.LocalizationName, data.QuestTypeAmount, before, after) with
        {
            Symbol = Quests.QuestUIConfig.GetSymbol(data), SymbolColor = Quests.QuestUIConfig.GetColor(data.QuestLevel),
        };
    }

    public static InGameNotification DailyQuest(PlayerDailyQuest quest, int before, int after)
    {
        var data = quest.GetGameData(GameData.Current)!;
        return Quest(InGameNotificationType.DailyQuest, data.LocalizationName, data.QuestTypeAmount, before, after);
    }

    static InGameNotification Quest(InGameNotificationType type, string nameKey, int amount, int before, int after)
    {
        var begun = new InGameNotification(type, nameKey.Get(), "common/misc/in-progress".Get())
        {
            Symbol = "scroll", Progress = new(before, after, 0, amount, true, .8f),
        };
        return after < amount ? begun : begun with
        {
            Afterwards = begun with { Info = "common/misc/complete".Get(), Symbol = "check", Sound = SoundIDs.QuestCompletedDropDown },
        };
    }

    public static InGameNotification Achievement(GameDataAchievement achievement) =>
        new(InGameNotificationType.Achievement, achievement.LocalizationName.Get(),
            achievement.LocalizationDesc.Format(achievement.AchievementObjectiveValue))
        {
            Sprite = achievement.GetSpritePath(), Sound = SoundIDs.AchievementCompletedDropDown,
        };

    public static InGameNotification Tournament(string title, string info, DateTime time) =>
        new(InGameNotificationType.Tournament, title, info) { Symbol = "cup", ScheduleTime = time };

    public static InGameNotification Clan(string title, string info, bool isGood) => new(InGameNotificationType.Clan, title, info)
    {
        Symbol = "banner", Sound = isGood ? SoundIDs.ClanPositiveNotification : SoundIDs.ClanNegativeNotification,
    };

    public static InGameNotification SeasonLimit() =>
        new(InGameNotificationType.SeasonPass, "season-pass/notification-panel/season-xp-limit-title".Get(),
            "season-pass/notification-panel/season-xp-limit-message".Get()) { Symbol = "crown" };

    /// <param name="actionName">What the experience was for.</param>
    /// <param name="xp">The season's experience before and after.</param>
    /// <param name="level">The experience at which the level began, and at which it ends.</param>
    /// <param name="newLevel">Null when the level stays.</param>
    public static InGameNotification SeasonXP(string actionName, (int Before, int After) xp, (int Start, int End) level, int? newLevel)
    {
        var gain = new InGameNotification(InGameNotificationType.SeasonPass, actionName, "")
        {
            Symbol = "crown",
            Progress = new(xp.Before, xp.After, level.Start, level.End, false,
                GameData.Current.GameConfig.DefaultNotificationLifeTime / 2f),
        };
        return newLevel == null ? gain : gain with
        {
            Afterwards = new(InGameNotificationType.SeasonPass, "season-pass/notification-panel/season-level-up-title".Get(),
                $"{"season-pass/notification-panel/season-level-up-message".Get()}: {"common/misc/level-short".Format(newLevel)}")
            {
                Symbol = "crown",
            },
        };
    }
}
