/*
 * Plays the executions of one weapon in an endless round. Choose reads the weapon and starts Show,
 * which waits for SetUp and then hands one execution after another to a BattleFinale, with the
 * player's fighter performing it. SetUp also serves ResultGallery, which needs the same two
 * fighters behind its dialogs.
 */
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Showcase;

/// <summary>Executions, one after the other. Words: the weapon.</summary>
[GalleryEntry("execution")]
sealed class ExecutionGallery : Component, IGalleryChoice
{
    public void Choose(IReadOnlyList<string> words)
    {
        GalleryPlayer.SignIn();
        SoundLibrary.Instance.Open();
        // No word and an unknown word both lead to the long sword.
        var weapon = words.Count == 0 ? WeaponType.LongSword : WeaponType.FromShortenString(words[0]) ?? WeaponType.LongSword;
        StartRoutine(Show(weapon));
    }

    static IEnumerator Show(WeaponType weapon)
    {
        var loop = BattleLoop.Instance;
        // Has to finish before loop.Mine is used below.
        yield return SetUp(weapon);
        while (true)
            foreach (var execution in GameData.Current.Executions.Where(execution => execution.WeaponType == weapon))
                yield return new BattleFinale(loop).PlayExecution(loop.Mine, execution);
    }

    /// <summary>Two fighters in an arena, who fight no round. To be waited for.</summary>
    internal static Wait SetUp(WeaponType weapon, string? arena = null, AvatarOverride? boss = null)
    {
        var studio = FighterStudio.Instance;
        var loop = BattleLoop.Instance;
        // Starts no round and no computer player, so the fighters wait for whatever the caller
        // plays. The opponent has sword and shield whatever the weapon.
        loop.Begin(new()
        {
            Data = GameData.Current,
            Moves = Move.ReadAll(),
            Master = SparringMatch.CreateFighter(GameData.Current, weapon),
            Slave = SparringMatch.CreateFighter(GameData.Current, WeaponType.SwordAndShield),
        }, new FightStage(studio.Arenas.Build(arena ?? studio.Arenas.Names.First(), studio.Quality), studio.Effects, loop.World.Quality),
            FighterCast.Find(FighterMotion.GetSetName(weapon)), FighterCast.Find("swordAndShield"), boss: boss);
        // Returns at once with the wait, which the caller must yield.
        return Wait.Until(() => loop.IsReady);
    }
}
