namespace Quenvar.Lirra.Data;

/// <summary>A sequence of cards, steps and pauses of a computer opponent, written as "ca,fs3,d12,cds".</summary>
[Notes("mood")]
public sealed record AIPattern
{
    IReadOnlyList<AIPatternAction>? actions;

    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("pattern")] public string Pattern { get; init; } = "";

    /// <summary>The actions in order; every card after the first is a combo step.</summary>
    public IReadOnlyList<AIPatternAction> GetActions()
    {
        if (actions != null)
            return actions;
        var list = new List<AIPatternAction>();
        foreach (var action in Pattern.Split(',').Select(ParseAction).OfType<AIPatternAction>())
            list.Add(action is AICardAction card ? card with { IsCombo = list.Exists(earlier => earlier is AICardAction) } : action);
        return actions = list;
    }

    /// <summary>Reads one action; null if the text is no valid one.</summary>
    public static AIPatternAction? ParseAction(string token)
    {
        token = token.ToLowerInvariant();
        float[] digits = [.. token.Where(char.IsAsciiDigit).Select(digit => (float)(digit - '0'))];
        var min = digits.Length > 0 ? digits[0] : (float?)null;
        var max = digits.Length > 1 ? digits[1] : (float?)null;
        return token.FirstOrDefault() switch
        {
            'c' => new AICardAction([.. token.Select(CardTypeOf).OfType<CardType>()]),
            'f' or 'b' => new AIWalkAction(token.LastIndexOf('f') > token.LastIndexOf('b'), token.Contains('s'), min, max),
            'd' => new AIDelayAction(min, max),
            _ => null,
        };
    }

    static CardType? CardTypeOf(char letter) => letter switch
    {
        'a' => CardType.Attack,
        'd' => CardType.Defense,
        's' => CardType.Support,
        _ => null,
    };
}

public abstract record AIPatternAction;

/// <summary>Plays a card of one of the kinds; of any kind when there are none.</summary>
public sealed record AICardAction(CardType[] CardTypes, bool IsCombo = false) : AIPatternAction;

/// <summary>Walks to a random distance between the two; without them, the opponent's configuration decides.</summary>
public sealed record AIWalkAction(bool IsForward, bool WaitsForStamina, float? MinDistance, float? MaxDistance) : AIPatternAction;

/// <summary>Waits for a time between the two.</summary>
public sealed record AIDelayAction(float? MinDuration, float? MaxDuration) : AIPatternAction;
