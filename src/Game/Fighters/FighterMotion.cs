using Quenvar.Forge;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Fighters;

/// <summary>Loads the clips of all fighters, with the timing of the battle rules.</summary>
public static class FighterMotion
{
    public static MotionBook Load(string contentFolder)
    {
        var look = Path.Combine(contentFolder, "look");
        var moves = Move.ReadAll(contentFolder);
        return new(look, Skeleton.ReadAll(look)["male"], (set, clip) => FindTimes(moves, set, clip));
    }

    /// <summary>The name under which poses and models know a weapon.</summary>
    public static string GetSetName(WeaponType weapon) => weapon.WeaponSet switch
    {
        AnimationWeaponSet.LS => "sword",
        AnimationWeaponSet.SAS => "swordAndShield",
        _ => "greatWeapon",
    };

    /// <summary>The clip of a state in a fight or a menu; a hit without direction comes from the front.</summary>
    public static string GetClipName(AnimationState state, AnimStateParams parameters, char genderCode) =>
        AnimationModifiers.ConvertToTrigger(state,
            parameters.Direction == HitDirection.None ? parameters with { Direction = HitDirection.Middle } : parameters, genderCode);

    /// <summary>Describes the faults of the clips: references of the game data without a clip, and visible faults of the motion.</summary>
    public static IEnumerable<string> Check(GameData data, string contentFolder)
    {
        var motion = Load(contentFolder);
        var skeletons = Skeleton.ReadAll(Path.Combine(contentFolder, "look"));
        var named = data.Executions.SelectMany(execution => new[] { execution.AnimationName + "_Win", execution.AnimationName + "_Lose" })
            .Concat(data.Emotes.Select(emote => emote.AnimationStateName));
        var missing = from name in named
                      from set in motion.Sets
                      where motion.Find(set.Name, name) is null
                      select $"{set.Name} has no clip {name}";
        var unknown = new[] { data.GameConfig.MaleSkeletonName, data.GameConfig.FemaleSkeletonName }
            .Where(name => !skeletons.ContainsKey(name)).Select(name => $"The game configuration names an unknown skeleton: \"{name}\"");
        return missing.Concat(unknown)
            .Concat(skeletons.Keys.AsParallel().AsOrdered().SelectMany(body => MotionCheck.Findings(motion, skeletons[body])));
    }

    /// <summary>Finds the move that a clip shows: the weapon's own, else one of another weapon.</summary>
    public static Move? FindMove(IEnumerable<Move> moves, string set, string clip)
    {
        var words = clip.Split('_');
        if (!Enum.TryParse<AnimationState>(words[0], out var state))
            return null;
        // A hit in the air has the timing of a hit on the ground.
        var strength = state == AnimationState.GetHit ? words[1].Replace("MidAir", "") : null;
        var rows = moves.Where(move => move.State == state && move.Strength == strength).ToArray();
        return rows.FirstOrDefault(move => IsOf(move, set)) ?? rows.FirstOrDefault();
    }

    static bool IsOf(Move move, string set) => WeaponType.Members!.Any(type => GetSetName(type) == set && type.Value == move.WeaponClass);

    /// <summary>The move of another weapon gives the times, but no range.</summary>
    static MoveTimes? FindTimes(Move[] moves, string set, string clip) => FindMove(moves, set, clip) is not { } row ? null : new(row.Length)
    {
        Hits = row.Hits,
        Active = row.Active,
        Jump = row.Jump,
        Midpoint = row.Midpoint,
        CounterHit = row.CounterHit,
        Activate = row.Activate,
        Grab = row.Grab,
        Range = IsOf(row, set) ? (float)row.Range : 0,
        Step = (float)row.Step,
    };
}
