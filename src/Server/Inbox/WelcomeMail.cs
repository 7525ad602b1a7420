namespace Quenvar.Lirra.Server;

/// <summary>A message that every new player finds.</summary>
[ServerTable("welcome_mail")]
sealed record WelcomeMessage
{
    [JsonPropertyName("message")] public string Message { get; init; } = "";
    [JsonPropertyName("days")] public int Days { get; init; }
    [JsonPropertyName("rewards")] public RewardData[] Rewards { get; init; } = [];
    [JsonPropertyName("location")] public GameLocation? Location { get; init; }
    [JsonPropertyName("link")] public string Link { get; init; } = "";
}

/// <summary>Fills a new player's inbox.</summary>
sealed class WelcomeMail : ServerFeature, IListener<PlayerRegistered>
{
    public void On(Account player, PlayerRegistered deed) => SendMail(player,
    [
        .. Table<WelcomeMessage>().Select(row => new PlayerInboxItem
        {
            Message = row.Message, EndDate = Now.AddDays(row.Days), Rewards = row.Rewards, Location = row.Location, ExternalLink = row.Link,
            Type = row.Location != null ? InboxItemType.Link : row.Link != "" ? InboxItemType.Website : InboxItemType.Text,
        }),
    ]);

    public override IEnumerable<string> CheckContent() => Table<WelcomeMessage>()
        .Where(row => !Server.Content.GetTexts(GameData.DefaultLanguageCode).Table.ContainsKey(row.Message))
        .Select(row => $"No text has the key of the welcome message \"{row.Message}\".");
}
