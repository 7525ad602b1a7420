namespace Quenvar.Lirra.Desktop;

/// <summary>What stands behind a command: "--name value" pairs, and the rest in order.</summary>
sealed class Arguments
{
    readonly Dictionary<string, string> options = new(StringComparer.OrdinalIgnoreCase);
    readonly List<string> rest = [];

    public Arguments(IReadOnlyList<string> args)
    {
        for (var i = 0; i < args.Count; i++)
            if (!args[i].StartsWith("--", StringComparison.Ordinal))
                rest.Add(args[i]);
            else
                options[args[i][2..]] = i + 1 < args.Count && !args[i + 1].StartsWith("--", StringComparison.Ordinal) ? args[++i] : "";
    }

    /// <summary>The next word that belongs to no option.</summary>
    public string? this[int index] => rest.ElementAtOrDefault(index);
    public IReadOnlyList<string> Rest => rest;
    public string? this[string option] => options.GetValueOrDefault(option);

    /// <summary>The same options with one more.</summary>
    public Arguments With(string option, string value) =>
        new([.. rest, .. options.SelectMany(pair => new[] { $"--{pair.Key}", pair.Value }), $"--{option}", value]);

    public bool Has(string option) => options.ContainsKey(option);
    public int GetInt(string option, int otherwise) => int.TryParse(this[option], out var value) ? value : otherwise;

    public double GetDouble(string option, double otherwise) =>
        double.TryParse(this[option], System.Globalization.CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    /// <summary>"--shift 1.5": days by which the server's clock runs ahead.</summary>
    public TimeSpan Shift => TimeSpan.FromDays(GetDouble("shift", 0));

    /// <summary>Those named by "--only a,b", and of them every fourth with "--part 2/4". Null when a name is unknown.</summary>
    public T[]? Choose<T>(IReadOnlyCollection<T> all, Func<T, string> getName)
    {
        var names = this["only"]?.Split(',');
        if (names?.Except(all.Select(getName)).Any() == true)
            return null;
        var (part, parts) = this["part"]?.Split('/') is [var first, var second] && int.TryParse(first, out var index)
            && int.TryParse(second, out var count) && count > 0 ? (index - 1, count) : (0, 1);
        return [.. all.Where(item => names?.Contains(getName(item)) != false).Where((_, i) => i % parts == part)];
    }

    /// <summary>"1280x720".</summary>
    public (int Width, int Height) Size =>
        this["size"]?.Split('x') is [var width, var height] && int.TryParse(width, out var w) && int.TryParse(height, out var h)
            ? (w, h) : (1280, 720);

    public Engine.QualityLevel Quality =>
        Enum.TryParse<Engine.QualityLevel>(this["quality"], ignoreCase: true, out var quality) ? quality : Engine.QualityLevel.High;
}
