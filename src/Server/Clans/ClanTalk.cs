namespace Quenvar.Lirra.Server;

/// <summary>A line that a resident is about to say to a member.</summary>
sealed record PlannedLine(
    [property: JsonPropertyName("topic")] string Topic,
    [property: JsonPropertyName("name")] string Name,
    [property: JsonPropertyName("speaker_id")] string SpeakerID,
    [property: JsonPropertyName("time")] DateTime Time);

/// <summary>What residents say in a clan's chat.</summary>
sealed class ClanTalk : ResidentBehavior
{
    const int MaxMissedLines = 5;

    /// <summary>A planned line is dropped when nobody came to hear it for this long.</summary>
    static readonly TimeSpan planLifetime = TimeSpan.FromMinutes(10);
    static readonly TimeSpan greetingPause = TimeSpan.FromMinutes(30);
    static readonly string[] smallTalk = ["talk", "talk", "talk", "win", "lose"];

    /// <summary>Lets a resident answer what a member did, a few seconds later. Nothing happens if the speaker is a person.</summary>
    public void Plan(StoredClan clan, string topic, ClanMemberData addressee, ClanMemberData? speaker = null)
    {
        clan.Residents.Lines.RemoveAll(line => Now - line.Time > planLifetime);
        // The speaker of a welcome must be somebody other than the newcomer.
        speaker ??= DrawSpeaker(clan, except: addressee.PlayerID);
        if (speaker != null && speaker.IsResident)
            clan.Residents.Lines.Add(new(topic, addressee.PlayerName, speaker.PlayerID, Now.AddSeconds(Chance.Next(3, 8))));
    }

    /// <summary>Somebody says hello to a person who comes back after a while.</summary>
    public void Greet(Membership person)
    {
        var due = person.Clan.Residents.Due;
        if (Now - person.Member.JoinTimestamp < planLifetime || Now - due.GetValueOrDefault("greeted") < greetingPause)
            return;
        due["greeted"] = Now;
        Plan(person.Clan, "hello", person.Member);
    }

    public void Update(StoredClan clan)
    {
        foreach (var line in clan.Residents.Lines.Where(line => Now >= line.Time).ToArray())
        {
            clan.Residents.Lines.Remove(line);
            if (Now - line.Time <= planLifetime && clan.Find(line.SpeakerID) is { } speaker)
                Say(clan, line.Topic, speaker, values: new() { ["name"] = line.Name });
        }
        if (IsDue(clan, "talk", 100, 300))
            Say(clan, Draw(smallTalk)!);
    }

    /// <summary>A few lines from the hours since the last one.</summary>
    public void CatchUp(StoredClan clan)
    {
        var since = clan.Messages.Count > 0 ? clan.Messages[^1].Time : clan.Members.Min(member => member.JoinTimestamp);
        var count = (int)Math.Min((Now - since).TotalHours, MaxMissedLines);
        for (var hoursAgo = count; hoursAgo > 0; hoursAgo--)
        {
            var time = Now.AddHours(Chance.NextDouble() * 0.9 - hoursAgo);
            if (Draw(GetResidents(clan).Where(member => member.JoinTimestamp < time), GetTalkativeness) is { } speaker)
                Say(clan, Draw(smallTalk)!, speaker, time: time);
        }
    }

    /// <summary>Says the line of a topic that the clan has not heard for longest.</summary>
    /// <param name="speaker">Null for any resident who is online.</param>
    /// <param name="values">Plain texts for the line's placeholders.</param>
    /// <param name="keys">Text keys for the line's placeholders.</param>
    public void Say(StoredClan clan, string topic, ClanMemberData? speaker = null, Dictionary<string, string>? values = null,
        Dictionary<string, string>? keys = null, DateTime? time = null)
    {
        if ((speaker ?? DrawSpeaker(clan)) is not { } member)
            return;
        var line = GameData.ChatLines.Where(row => row.Topic == topic)
            .MinBy(row => (clan.Messages.FindLastIndex(said => (said as SayEvent)?.Line?.Key == row.LocalizationText), Chance.Next()))!;
        var bubble = Documents.Find<Account>(member.PlayerID)?.Data.GetActiveChatBubble()?.CosmeticID ?? GameData.ChatBubbles[0].ID;
        Clans.Announce(clan, member, new SayEvent
        {
            Role = member.Role, ChatBubbleID = bubble, Line = new(line.LocalizationText) { Values = values ?? [], Keys = keys ?? [] },
        }, time);
    }

    ClanMemberData? DrawSpeaker(StoredClan clan, string except = "")
    {
        Feature<ClanLife>().UpdatePresence(clan);
        return Draw(GetResidents(clan).Where(member => member.Online && member.PlayerID != except), GetTalkativeness);
    }

    double GetTalkativeness(ClanMemberData member) => FindResident(member)!.Talkative;

    public override IEnumerable<string> CheckContent() =>
        CheckTopics(smallTalk.Union(["hello", "welcome", "thanks", "ask_card", "gave_card", "spar_ask", "spar_win", "spar_lose"]));

    /// <summary>Finds topics without a line.</summary>
    public IEnumerable<string> CheckTopics(IEnumerable<string> topics) =>
        topics.Except(GameData.ChatLines.Select(line => line.Topic)).Select(topic => $"chat_line has no line of the topic {topic}");
}
