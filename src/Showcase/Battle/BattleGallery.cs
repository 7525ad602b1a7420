/*
 * Runs battles against the computer one after another without end. Choose sorts the words by what
 * they match, not by their position, builds the arena and starts Fight. Each lap of Fight begins a
 * battle, waits until the loop is ready, repeats PlayRound until the score is finished, lets
 * Finish show the outcome, and raises the seed. The seed drives the computer's play, the rounds
 * and the choice of boss, while the damage fields gather over the rounds of one battle.
 */
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Showcase;

/// <summary>
/// A whole battle against the computer: cards with the keys 1 to 4 or the mouse, steps with A and D. Words: the player's weapon and
/// the opponent's, a difficulty, "boss" for a boss as opponent, "demo" to let the computer play both, "starter" for the first armour,
/// "online" for the widgets of a match against a person, an arena such as "Quillmark", a seed, cards for the player's deck, such as
/// "LS-AT-024", and a model for the player's weapon, such as "SK-frost-ls".
/// </summary>
[GalleryEntry("battle")]
sealed class BattleGallery : Component, IGalleryChoice
{
    BattleLoop loop = null!;
    FightStage arena = null!;
    BattleDialog dialog = null!;
    string difficulty = "";
    string[] cards = [];
    string? model;
    /// <summary>
    /// The damage is summed by PlayRound, shown by Finish and cleared there for the next battle.
    /// </summary>
    int seed, damageDone, damageAvoided;
    bool isOnline, isStarter;

    public void Choose(IReadOnlyList<string> words)
    {
        SoundLibrary.Instance.Open();
        DialogFrame.Open();
        // Words that are no weapon give null and are dropped by OfType, so the first weapon left
        // is the player's and the second the opponent's.
        var weapons = words.Select(word => WeaponType.FromShortenString(word)).OfType<WeaponType>().ToArray();
        difficulty = words.FirstOrDefault(word => AIDifficulty.Members!.Any(known => known.Value == word)) ?? AIDifficulty.Normal.Value;
        // Takes the first positive whole number. Other words count as 0 and are passed over, and
        // without a number the seed comes from the low 16 bits of the system's tick count.
        seed = words.Select(word => int.TryParse(word, out var number) ? number : 0).Append(Environment.TickCount & 0xFFFF)
            .First(number => number > 0);
        (isOnline, isStarter) = (words.Contains("online"), words.Contains("starter"));
        GalleryPlayer.SignIn();
        cards = [.. words.Where(word => GameData.Current.Cards.Any(card => card.ID == word))];
        model = words.FirstOrDefault(word => word.StartsWith("SK-", StringComparison.Ordinal) ||
            word.StartsWith("EQ-", StringComparison.Ordinal));
        var studio = FighterStudio.Instance;
        var names = studio.Arenas.Names;
        // Without a named arena the seed picks one: with 10 arenas, seed 23 gives index 3. It is
        // built once here, so later battles keep it though the seed rises.
        var place = words.FirstOrDefault(word => studio.Arenas.Find(word) != null) ?? names.ElementAt(seed % names.Count());
        var data = studio.Arenas.Build(place, studio.Quality);
        arena = new(data, studio.Effects, World.Quality) { Seed = seed };
        loop = BattleLoop.Instance;
        var mine = weapons.ElementAtOrDefault(0) ?? WeaponType.LongSword;
        var enemy = weapons.ElementAtOrDefault(1) ?? WeaponType.SwordAndShield;
        StartRoutine(Fight(mine, enemy, words.Contains("demo"), words.Contains("boss")));
    }

    IEnumerator Fight(WeaponType mine, WeaponType enemy, bool isDemo, bool isBoss)
    {
        while (true)
        {
            var gameplay = loop.Begin(new()
            {
                Data = GameData.Current,
                Moves = Move.ReadAll(),
                Master = CreateFighter(mine),
                Slave = SparringMatch.CreateFighter(GameData.Current, enemy),
                IsPVE = true,
                IsBossFight = isBoss,
                BossHP = isBoss ? 34_000 : null,
            }, arena, GetLook(mine, model), GetLook(enemy, null), boss: isBoss ? FindBoss(enemy) : null);
            // The opponent is always played by the computer. In a demo the player's side gets the
            // next seed, not the same one.
            gameplay.EnemyController.EnableAI(true, difficulty, seed);
            if (isDemo)
                gameplay.MyController.EnableAI(true, difficulty, seed + 1);
            // Sound, introduction and dialog wait until the loop has the battle ready.
            yield return Wait.Until(() => loop.IsReady);
            loop.PlayAmbience();
            loop.Sounds.PlayMusic();
            if (isBoss)
                yield return new BattleIntroductionController(loop).PlayBoss();
            dialog = DialogManager.Show<BattleDialog>();
            // It is active before it is first drawn, and must know the round by then.
            yield return Wait.Until(() => dialog.IsActive);
            while (!gameplay.Score.IsFinished)
                yield return PlayRound(gameplay);
            yield return Finish(gameplay);
            // The next battle thus gets other round seeds, and possibly another boss.
            seed++;
        }
    }

    /// <summary>One of the bosses who fight with that kind of weapon.</summary>
    AvatarOverride FindBoss(WeaponType weapon)
    {
        // Keeps the bosses whose weapon is held in the same way as the wanted type.
        var fitting = GameData.Current.BossDataArray.Select(boss => Bosses.Find(boss.Skeleton)!)
            .Where(boss => FighterStudio.Instance.Figures.HoldOf(boss.Weapon!) == FighterMotion.GetSetName(weapon)).ToArray();
        // With 3 fitting bosses, seed 7 picks index 1. At least one must fit, since the remainder
        // by zero throws.
        return fitting[seed % fitting.Length];
    }

    Look GetLook(WeaponType weapon, string? model)
    {
        var look = FighterCast.Find(FighterMotion.GetSetName(weapon));
        // Applies to both fighters, while a weapon model is passed for the player alone.
        if (isStarter)
            look = look.Wearing(FighterStudio.Instance.Wardrobe.Find("gatehouse", 0));
        return model == null ? look : look with { Weapon = new(model, 3) };
    }

    /// <summary>The starter deck, with the chosen cards in place of its first ones.</summary>
    PlayerBattleData CreateFighter(WeaponType weapon)
    {
        var fighter = SparringMatch.CreateFighter(GameData.Current, weapon);
        var chosen = cards.Select(card => new PlayerBattleCard(GameData.Current, card, 1));
        // Two chosen cards push out the first two of the deck, so its size stays the same as long
        // as no more are chosen than it holds.
        return fighter with { Cards = [.. chosen, .. fighter.Cards.Skip(cards.Length)] };
    }

    IEnumerator PlayRound(MainGameplayManager gameplay)
    {
        // The score counts finished rounds, so the first round is 1.
        var round = gameplay.Score.RoundCount + 1;
        BattleRoundResult? result = null;
        // Set before InitRound. Seed 5 in round 2 gives 157, 87 and 67, and the same seed and
        // round give the same three again.
        gameplay.SetSeed(seed * 31 + round, seed * 17 + round, seed * 13 + round);
        gameplay.InitRound();
        dialog.Init("Aldric Vane", "Morwen Ashe");
        if (isOnline)
        {
            dialog.PlayerPanel.ConnectionQualityIcon.Show(ConnectionQuality.Good);
            dialog.OpponentPanel.ConnectionQualityIcon.Show(ConnectionQuality.QuiteWeak);
            dialog.Show(new TournamentScoringController(gameplay, GameData.Current.TournamentRuleLiveOps));
            dialog.ShowObservers(new RelayClient { Offline = true });
        }
        dialog.ShowGameMessageRound(round);
        yield return Wait.Seconds(1.6);
        dialog.HideGameMessage();
        // Subscribed before the start signal, so that the end of the round cannot be missed, and
        // removed afterwards because the same gameplay serves further rounds.
        gameplay.RoundEnded += OnEnded;
        gameplay.SendStartRoundSignal();
        yield return Wait.Until(() => result != null);
        gameplay.RoundEnded -= OnEnded;
        damageDone += result!.DamageDone;
        damageAvoided += result.DamageAvoided;
        yield return Wait.Seconds(1.2);
        var summary = DialogManager.Show<RoundResultDialog>(shown => shown.Init(result, gameplay.Score.IsFinished));
        // The icon of the battle's result stays silent when an execution is to follow in Finish.
        if (gameplay.Score.IsFinished)
            summary.ShowBattleResultIcon(isSilent: HasExecution(gameplay.Score));
        yield return Wait.Seconds(2);
        summary.Close();

        // Keeps the player's own result, which releases the wait above.
        void OnEnded(BattleRoundResult mine, BattleRoundResult enemy) => result = mine;
    }

    /// <summary>Somebody has won both rounds.</summary>
    static bool HasExecution(BattleScore score) => score.RoundCount == 2 && score.MasterWins != score.SlaveWins;

    /// <summary>The end as a player meets it: an execution for a clear victory, the result, and the next fight.</summary>
    IEnumerator Finish(MainGameplayManager gameplay)
    {
        var score = gameplay.Score;
        // Null stands for a draw, and the code below tests for it before it compares sides.
        var winner = score.MasterWins > score.SlaveWins ? loop.Mine : score.SlaveWins > score.MasterWins ? loop.Enemy : null;
        dialog.Close();
        loop.Sounds.StopPlayingMusic();
        // Either side may perform it. A battle won by 2 to 0 has one; a battle of three rounds
        // goes straight to the pose.
        if (winner != null && HasExecution(score))
        {
            var weapon = winner.Player.PlayerBattleData.Weapon;
            yield return new BattleFinale(loop)
                .PlayExecution(winner, GameData.Current.GetGameDataExecutionByWeaponType(weapon, Rarity.Common)!);
        }
        var state = winner == null ? BattleWinState.Draw : winner == loop.Mine ? BattleWinState.Win : BattleWinState.Lose;
        new BattleFinale(loop).Pose(state);
        var isLeft = false;
        var result = DialogManager.Show<BattleResultDialog>(shown => shown.Init(new(state)
        {
            RoundsWon = score.MasterWins, RoundsLost = score.SlaveWins, DamageDone = damageDone, DamageAvoided = damageAvoided,
            Rewards = winner == loop.Mine ? new(120, 24) : new(30, -18), CanFightAgain = true,
        }));
        // The routine waits for this flag, so the next battle does not begin before the player
        // clicks.
        result.NextClicked += _ => isLeft = true;
        yield return Wait.Until(() => isLeft);
        result.Close();
        // Cleared after the dialog was given the sums; otherwise the next battle would add to
        // them.
        damageDone = damageAvoided = 0;
        loop.StopAmbience();
    }
}
