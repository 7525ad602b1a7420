using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.ErrorReports;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Match;

/// <summary>The steps of every battle that the player fights. What differs between battles comes from the kind and its opponent.</summary>
sealed class FightFlow(BattleKind kind) : BattleFlow
{
    /// <summary>Seconds after the last hit of a round in which no dialog covers the fighters.</summary>
    const float PauseAfterRound = 1;

    /// <summary>The seconds that a fight waits at most for the pictures of new cards, which show a plain face without them.</summary>
    const float MaxCardPainting = 2;

    GameDataEmote? winnerEmote;

    public override BattleType Type => kind.Type;
    public override string? RoomID => kind.Data?.MatchmakingData.RoomId;

    BattleReport Report { get; } = new(kind);
    BattleDataManager Data => kind.Data;
    IBattleOpponent Opponent => kind.Opponent!;

    public override IEnumerator Run()
    {
        using var report = Report;
        yield return kind.FindOpponent();
        kind.Data = new(Opponent.Match, Opponent.Match.GetScene(kind.ChooseScene(Opponent.Match)));
        using var started = Opponent.Start(kind);
        yield return Prepare();
        do
        {
            yield return FightRound();
            yield return ShowRoundResult();
        }
        while (!Data.BattleFinished);
        yield return ShowResult();
        kind.OnGoingHome();
        Controller.GoToMainMenu();
    }

    public override void OnAppPaused(bool isPaused) => kind.Opponent?.OnAppPaused(isPaused);

    /// <summary>Builds the arena and the fight, and introduces the fighters.</summary>
    IEnumerator Prepare()
    {
        var match = Opponent.Match;
        var moves = Moves;
        var setup = Task.Run(() => CreateSetup(moves));
        yield return OpenArena(Data.Scene, match);
        // While the menu's dialogs close, their frames already take long.
        yield return Wait.Until(() => setup.IsCompleted && DialogManager.Instance.IsSettled);
        // The arena's first picture, the fight and the opponent each take long.
        yield return null;
        var mine = kind.PlayerLook;
        var enemy = kind.OpponentLook;
        var gameplay = Loop.Begin(kind.Configure(setup.Result), Stage, mine, enemy, boss: Bosses.Find(match.OpponentData.Skeleton));
        var recorder = kind.RecordAs is { } type ? ReplayManager.Instance.Record(gameplay, match, type, Data.Scene.Scene) : null;
        kind.OnFightCreated(gameplay);
        Data.Follow(gameplay);
        Report.Follow(gameplay);
        var fighter = gameplay.MyController;
        fighter.CardUseStarted += card => LirraErrorTrackerHelper.SetKeyValue("battleCardInfo",
            $"Cost: {card.BattleStaminaCost}, Actual: {fighter.BattleController.CurrentStamina}");
        yield return null;
        Opponent.Bind(gameplay, recorder);
        Loop.Sounds.PreloadSounds();
        yield return Wait.Until(() => Loop.IsReady);
        yield return Opponent.Meet();
        var latest = Controller.Clock.Time + MaxCardPainting;
        yield return Wait.Until(() => Loop.AreCardsReady || Controller.Clock.Time > latest);

        Data.SendStartRoundRequest();
        Report.LogBattleStart();
        yield return ShowArena();
        yield return kind.Introduce(match.PlayerData.Introduce(mine), match.OpponentData.Introduce(enemy));
        Loop.Performance.InitPerformanceCollectors(gameplay, (Opponent as OnlineMatch)?.Client);
    }

    /// <summary>Runs beside the game, and prepares what would hold up the frame in which the fight begins.</summary>
    BattleSetup CreateSetup(Move[] moves)
    {
        var rules = Opponent.Rules;
        var match = Opponent.Match;
        var (master, slave) = Opponent.IsLocalMaster ? (match.PlayerData, match.OpponentData) : (match.OpponentData, match.PlayerData);
        var setup = new BattleSetup
        {
            Data = rules, Moves = moves, IsLocalMaster = Opponent.IsLocalMaster, InitialStamina = Opponent.InitialStamina,
            Master = PlayerBattleData.Create(rules, master), Slave = PlayerBattleData.Create(rules, slave),
        };
        // Compiles the moves of both weapons, which the fight then finds ready.
        MoveStates.Get(moves, setup.Master.Weapon);
        MoveStates.Get(moves, setup.Slave.Weapon);
        return setup;
    }

    IEnumerator FightRound()
    {
        Controller.Enter(StateType.BattleRound);
        var gameplay = Loop.Gameplay;
        var match = Opponent.Match;
        var round = Data.RoundCount;
        yield return Opponent.SeedRound(gameplay);
        var isTutorialRound = kind.IsTutorialRound;
        gameplay.InitRound(isTutorialRound);
        var hud = DialogManager.Show<BattleDialog>();
        // The dialog becomes active just before it is first drawn.
        yield return Wait.Until(() => hud.IsActive);
        hud.Init(match.PlayerData.User.GetShownName(), match.OpponentData.User.GetShownName(), showTimer: !isTutorialRound);
        Opponent.InitHud(hud);
        kind.InitHud(hud);
        Report.Follow(hud.MovementPanel);
        if (kind.AnnouncesRound)
            yield return AnnounceRound(hud, round + 1);
        gameplay.SendStartRoundSignal();
        yield return Wait.While(() => Data.RoundCount == round);
        Report.LogRoundEnd();
        // At once: whoever closes the game after the last hit has already reported it.
        if (Data.BattleFinished)
            kind.SendEndRequest();
        hud.Close();
        yield return Wait.While(() => gameplay.Master.PlayerBattleState.IsAttacking || gameplay.Slave.PlayerBattleState.IsAttacking);
        yield return Wait.Seconds(PauseAfterRound);
    }

    IEnumerator ShowRoundResult()
    {
        Controller.Enter(StateType.BattleRoundResult);
        var dialog = DialogManager.Show<RoundResultDialog>(kind.InitRoundResult);
        var closeTime = Controller.Clock.Time + RoundResultDuration;
        if (Data.BattleFinished)
        {
            if (kind.ClosingFilm == null)
            {
                yield return Wait.Seconds(dialog.BattleResultDelay);
                dialog.ShowBattleResultIcon(isSilent: Data.WinnerExecution != null);
            }
            if (Data.WinnerExecution != null)
            {
                Loop.Sounds.StopPlayingMusic();
                Loop.Sounds.PlayPreExecutionSound();
            }
            yield return AgreeOnEmote();
            yield return Wait.While(() => Data.IsAwaitingResult);
            LirraErrorTrackerHelper.SetRoomID(null);
        }
        yield return Wait.Until(() => Controller.Clock.Time > closeTime);
        dialog.Close();
    }

    IEnumerator ShowResult()
    {
        Controller.Enter(StateType.BattleResult);
        if (Data.Refusal is { } refusal)
        {
            // The game's records may now differ from the server's, and only a restart loads them again.
            yield return new WaitDialogClosed(LirraDialogHelper.ShowResponseError(refusal, GameRestart.RestartGame));
            yield break;
        }
        if (kind.ClosingFilm is { } film)
        {
            Loop.StopAmbience();
            Loop.Mine.Visible = Loop.Enemy.Visible = false;
            yield return BattleKind.PlayFilm(film);
            yield break;
        }
        kind.OnFinaleStarted();
        Loop.StopWeaponAmbience();
        yield return PlayFinale();
        Loop.Sounds.StopPlayingMusic();
        var result = Data.Result;
        new BattleFinale(Loop).Pose(result.WinState);
        kind.LogEnd(Report);
        var dialog = DialogManager.Show<BattleResultDialog>(dialog => dialog.Init(kind.DescribeResult(new(result.WinState)
        {
            // A drawn round counts for both, as in the HUD and the match history.
            RoundsWon = result.RoundsWins + result.RoundsDraw, RoundsLost = result.RoundsLost + result.RoundsDraw,
            DamageDone = result.DamageDone, DamageAvoided = result.DamageAvoided,
        })));
        dialog.NextClicked += battleAgain => Controller.AutoStartMatchMaking = battleAgain;
        yield return WaitForNext(dialog);
        yield return kind.ShowRewards();
    }

    /// <summary>The winner's execution and emote.</summary>
    IEnumerator PlayFinale()
    {
        var winner = Data.Result.WinState == BattleWinState.Win ? Loop.Mine : Loop.Enemy;
        var finale = new BattleFinale(Loop);
        if (Data.WinnerExecution is { } execution)
        {
            yield return Skippable(finale.PlayExecution(winner, execution));
            Loop.Sounds.StopPreExecutionSound();
        }
        if (winnerEmote != null)
            yield return Skippable(finale.PlayEmote(winner, winnerEmote));
    }

    /// <summary>The winner's game chooses and both show the same. Agreed before the execution, which each player may skip alone.</summary>
    IEnumerator AgreeOnEmote()
    {
        if (Data.Result.WinState != BattleWinState.Draw)
        {
            var isWin = Data.Result.WinState == BattleWinState.Win;
            winnerEmote = DrawEmote(isWin);
            yield return Opponent.Meet(isWin ? winnerEmote?.ID : null,
                chosen => winnerEmote = chosen == null ? winnerEmote : GameData.Current.GetGameDataEmoteById(chosen) ?? winnerEmote);
        }
        Opponent.SendWinnerEmote(winnerEmote?.ID ?? "");
    }

    /// <summary>One of the player's active emotes, or of the computer's.</summary>
    static GameDataEmote? DrawEmote(bool isMine)
    {
        string[] emotes = isMine
            ? [.. CurrentPlayer.Data.Emotes.Where(emote => emote.IsActive).Select(emote => emote.CosmeticID)]
            : GameData.Current.GameConfig.AIEmotes;
        return emotes.Length == 0 ? null : GameData.Current.GetGameDataEmoteById(emotes[Random.Shared.Next(emotes.Length)]);
    }
}
