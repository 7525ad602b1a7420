using System.Text.Json.Serialization;

namespace Quenvar.Forge;

/// <summary>An instrument: layers that are rendered with the pitch and length of a note.</summary>
sealed record Instrument
{
    public float Gain { get; init; }
    public SoundLayer[] Layers { get; init; } = [];
}

/// <summary>Some bars with their chords and their tune.</summary>
sealed record Section
{
    public string Chords { get; init; } = "";
    public string Tune { get; init; } = "";
}

/// <summary>A part of a piece: its instrument, and what it plays in each section.</summary>
sealed record Part
{
    /// <summary>The instrument; without one, that with the name of the part.</summary>
    public string? Plays { get; init; }
    public string Does { get; init; } = "";

    /// <summary>The drum pattern of a section's last bar.</summary>
    public string? Fill { get; init; }

    /// <summary>The lowest note.</summary>
    public string From { get; init; } = "A1";
    public string Stem { get; init; } = "";
    public int Octave { get; init; }
    public float Gain { get; init; }
    public float Pan { get; init; }
}

/// <summary>A piece of music: themes, and who plays them in which order.</summary>
sealed record MusicPiece
{
    public string Is { get; init; } = "";
    public string Key { get; init; } = "";
    public string Mode { get; init; } = "";
    public float Tempo { get; init; }
    public int Meter { get; init; } = 4;
    public bool Loop { get; init; }

    /// <summary>LUFS.</summary>
    public float Loud { get; init; }
    public float T60 { get; init; }
    public float Wet { get; init; }

    /// <summary>The piece of which it is a variation: everything but the description, key and named parts comes from there.</summary>
    public string? Varies { get; init; }

    /// <summary>The piece whose sections it borrows.</summary>
    public string? Themes { get; init; }
    public Dictionary<string, Section> Sections { get; init; } = [];
    public Dictionary<string, Part> Parts { get; init; } = [];
    public string[] Form { get; init; } = [];
}

/// <summary>All authored music.</summary>
sealed record MusicBook : IJsonOnDeserialized
{
    public Dictionary<string, Instrument> Instruments { get; init; } = [];
    public Dictionary<string, MusicPiece> Pieces { get; init; } = [];

    public void OnDeserialized()
    {
        foreach (var (name, own) in Pieces.Where(piece => piece.Value.Varies != null).ToArray())
        {
            var original = Pieces[own.Varies!];
            var parts = original.Parts.ToDictionary(part => part.Key, part => own.Parts.GetValueOrDefault(part.Key, part.Value));
            Pieces[name] = original with { Is = own.Is, Varies = own.Varies, Key = own.Key, Parts = parts };
        }
    }
}
