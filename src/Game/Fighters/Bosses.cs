using Quenvar.Forge;

namespace Quenvar.Lirra.Fighters;

/// <summary>The bodies, sizes, poses and cameras of the bosses, by the name of their skeleton; from "look/bosses.json".</summary>
public static class Bosses
{
    static readonly Lazy<Dictionary<string, AvatarOverride>> all =
        new(() => RecipeFile.Read<Dictionary<string, AvatarOverride>>(ContentFiles.PathOf("look"), "bosses.json"));

    /// <summary>Null for an ordinary fighter, who has no skeleton of his own.</summary>
    public static AvatarOverride? Find(string skeleton) => all.Value.GetValueOrDefault(skeleton);

    /// <summary>Names the bosses of the game data that have no body.</summary>
    public static IEnumerable<string> Findings(GameData data) =>
        from boss in data.BossDataArray
        where Find(boss.Skeleton) == null
        select $"The boss {boss.AINumber} has no body \"{boss.Skeleton}\"";
}
