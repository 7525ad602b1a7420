using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.SettingsManagement;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Tutorial;

/// <summary>Round 1: walk, parry, strike.</summary>
sealed class SequenceCombat1() : TutorialBattleSequence(TutorialCheckpoint.CombatStart, 1, "tutorial/first-battle/")
{
    const string BlockCard = "LS-DF-001", DodgeCard = "LS-DF-002", DragonAssaultCard = "LS-AT-064", SweepCard = "LS-AT-012";

    protected override IEnumerator Teach()
    {
        yield return Explain("introduction");
        yield return Explain("movement-introduction", Hud.MovementPanel.BackwardButton, Hud.MovementPanel.ForwardButton);
        yield return AskForWalk("movement-forward", BattleMovementType.Forward);
        yield return AskForWalk("movement-backward", BattleMovementType.Backward);
        yield return AutoDetectFPS();

        yield return Explain("defense-intro");
        yield return Explain("block", FindCard(BlockCard));
        yield return Explain("parry", FindCard(DodgeCard));
        yield return ForceAIAttack(SweepCard);
        var timing = new TimingPredictor(Me);
        var sweep = Teacher.LatestCard!;
        var parry = FindCard(DodgeCard).Card!;
        yield return RunUntil(() => timing.GetCounterTime(sweep, parry, isMeantToWork: true) <= FP.Zero);
        yield return AskForCard("stamina", DodgeCard);
        yield return RunUntil(() => Me.PlayerBattleState.IsIdle);

        yield return Explain("attack-intro");
        yield return AskForWalk("", BattleMovementType.Forward);
        yield return AskForCard("attack-card", DragonAssaultCard);
        yield return RunUntil(() => Me.PlayerBattleState.IsIdle);
        yield return Explain("free");
        LirraAnalyticsTutorial.Instance.LogFirstFreeBattleStart();
    }

    /// <summary>On a slow machine, restarts the game at the lowest quality. The round then begins again.</summary>
    static IEnumerator AutoDetectFPS()
    {
        var frameRate = BattleLoop.Instance.Performance.FPSCollector.Average;
        if (frameRate >= GameData.Current.GameConfigLive.LowGraphicSettingSuggestionFPS || World.Current.Quality == QualityLevel.Low)
            yield break;
        yield return new WaitDialogClosed(LirraDialogHelper.ShowMessage("battle/popup/low-fps-header".Get(),
            "battle/popup/low-fps-message".Get(), () => QualitySettingsManager.Instance.ApplySettings(QualityLevel.Low)));
    }
}

/// <summary>Round 2: one light attack does not stop a heavy one, three quick hits do.</summary>
sealed class SequenceCombat2() : TutorialBattleSequence(TutorialCheckpoint.CombatComplete, 2, "tutorial/second-battle/")
{
    const string HeavyStrikeCard = "LS-AT-005", FullSlowCard = "LS-AT-006", FlurryCard = "LS-AT-011", TwostrikeCard = "LS-AT-014";

    /// <summary>Seconds between the teacher's heavy hit and the player's light one: a hit takes poise only from a running attack.</summary>
    static readonly FP headStart = FP.Ratio(4, 100);

    protected override IEnumerator Teach()
    {
        var mine = Me.BattleController;
        var teachers = Teacher.BattleController;
        mine.PoiseRefillSpeedMultiplier = 2;
        yield return ExplainPoise("poise-intro", Hud.PlayerPanel);
        yield return ForceAIAttack(HeavyStrikeCard);
        var heavy = Teacher.LatestCard!;
        var light = FindCard(FullSlowCard).Card!;
        yield return RunUntil(() => TimingPredictor.GetStart(Teacher, heavy) <= TimingPredictor.GetStart(Me, light) - headStart);
        yield return AskForCard("light-attack", FullSlowCard);
        yield return RunUntil(() => mine.IsPoiseRecovering || AreBothIdle());
        yield return ExplainPoise("poise-health", Hud.PlayerPanel);
        yield return RunUntil(() => Me.PlayerBattleState.IsIdle);
        yield return ExplainPoise("poise-refill", Hud.PlayerPanel);
        yield return RunUntil(() => mine.CurrentPoise >= mine.MaxPoise && AreBothIdle());

        yield return ForceAIAttack(TwostrikeCard);
        yield return AskForCard("counter-again", FlurryCard);
        yield return RunUntil(() => teachers.IsPoiseRecovering || AreBothIdle());
        yield return ExplainPoise("poise-break", Hud.OpponentPanel);
        yield return RunUntil(() => Me.PlayerBattleState.IsIdle);
        yield return ExplainPoise("poise-recovery", Hud.OpponentPanel);
        yield return Explain("poise-tutorial-end");
        mine.PoiseRefillSpeedMultiplier = 1;
    }
}

/// <summary>The main menu opens character creation by itself.</summary>
sealed class SequenceCharacterCreation1() : TutorialSequence(TutorialSetType.Combat, TutorialCheckpoint.CombatCharacterComplete)
{
    public override IEnumerator Play()
    {
        if (CurrentPlayer.Profile.CharacterCreated)
            yield break;
        yield return WaitUntil(() => CurrentPlayer.Profile.CharacterCreated);
        LirraAnalyticsTutorial.Instance.LogFinishedCharacterCreation();
    }
}
