using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Tutorial;

static class LessonBattles
{
    /// <summary>The fight that the current checkpoint has in place of a ranked match; null when it has none.</summary>
    public static BattleKind? Find(bool skipMatchmaking)
    {
        var tutorial = TutorialManager.Instance;
        var teacher = SinglePlayerManager.AIMatchmaking.GetTutorialAI(tutorial.ActiveSet?.CurrentCheckpointData);
        return tutorial.IsInitialBattleTutorial() ? new CombatLessonBattle(teacher)
            : teacher != null ? new RankedLessonBattle(teacher, skipMatchmaking)
            : null;
    }
}

/// <summary>The first fight of all: a fixed deck, no timer, a film before and after, and no report to the server.</summary>
sealed class CombatLessonBattle(AIEquipment? teacher) : BattleKind
{
    public override BattleType Type => BattleType.Singleplayer;
    public override bool IsTutorialRound => true;
    public override bool AnnouncesRound => Data.RoundCount > 0;
    public override CutsceneIDs? ClosingFilm => Checkpoint == TutorialCheckpoint.CombatCharacterComplete ? CutsceneIDs.CorvaneOutro : null;

    static TutorialCheckpoint Checkpoint => TutorialManager.Instance.Checkpoint;

    public override IEnumerator FindOpponent()
    {
        var opponent = SinglePlayerManager.CreateAI(teacher) with { Gender = Gender.Minion };
        PlayerCard[] cards = [.. GameData.Current.GetTutorialCards().Select(id => new PlayerCard(id, 1))];
        Opponent = new ComputerOpponent(SinglePlayerManager.GetMatchmakingData(opponent, cards: cards));
        yield break;
    }

    /// <summary>Without the versus screen: the player has no name yet.</summary>
    public override IEnumerator Introduce(IntroducedFighter mine, IntroducedFighter enemy)
    {
        if (Checkpoint == TutorialCheckpoint.CombatStart)
            yield return PlayFilm(CutsceneIDs.CorvaneIntro);
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
    }

    public override void InitRoundResult(RoundResultDialog dialog)
    {
        dialog.Init(Data.LastRoundResult, true);
        if (!Data.BattleFinished)
            dialog.ShowTutorialWinPanel();
    }

    public override void SendEndRequest() { }
}

/// <summary>The first ranked match. It counts, but cannot be cancelled, and has no room on the server and no replay.</summary>
sealed class RankedLessonBattle(AIEquipment teacher, bool skipMatchmaking) : RankedBattle(teacher, skipMatchmaking)
{
    public override ReplayType? RecordAs => null;
    protected override string? RoomID => null;

    protected override IEnumerator PretendToSearch(OpponentSearch search)
    {
        yield break;
    }

    protected override IEnumerator Register(AIBattleData opponent)
    {
        Opponent = new ComputerOpponent(opponent);
        yield break;
    }
}
