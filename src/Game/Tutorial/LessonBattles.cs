using Quenvar.Lirra.Battle;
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

/// <summary>The very first fight: a fixed deck, no timer, a film before and after, and no report to the server.</summary>
sealed class CombatLessonBattle(AIEquipment? teacher) : BattleKind
{
    public override BattleType Type => BattleType.Singleplayer;
    public override Forge.Look OpponentLook => Person.LookOfOpponent(teacher?.AINumber ?? 0, base.OpponentLook);
    public override bool IsTutorialRound => true;

    /// <summary>Both films play there.</summary>
    public override PVPScene? ChooseScene(MatchmakingData match) => GameData.Current.BattleScenes[0].Scene;
    public override bool AnnouncesRound => Data.RoundCount > 0;
    public override CutsceneIDs? ClosingFilm => Checkpoint == TutorialCheckpoint.CombatCharacterComplete ? CutsceneIDs.CorvaneOutro : null;

    static TutorialCheckpoint Checkpoint => TutorialManager.Instance.Checkpoint;

    public override IEnumerator FindOpponent()
    {
        var opponent = SinglePlayerManager.CreateAI(teacher);
        PlayerCard[] cards = [.. GameData.Current.GetTutorialCards().OfType<string>()
            .Select(id => new PlayerCard(id, GameData.Current.GameConfig.TutorialCardLevel))];
        Opponent = new ComputerOpponent(SinglePlayerManager.GetMatchmakingData(opponent, cards: cards));
        // Before the arena loads, so that the film follows the title at once.
        if (Checkpoint == TutorialCheckpoint.CombatStart)
        {
            yield return PlayFilm(CutsceneIDs.CorvaneIntro);
            yield break;
        }
        // The game was closed between the rounds: there is no film to lead back into the fight.
        OpponentSearch.Open();
        yield return OpponentSearch.Announce();
    }

    public override BattleSetup Configure(BattleSetup setup)
    {
        var config = setup.Data.GameConfig;
        var cards = setup.Master.Cards.Select(card => card.GameDataID != config.CombatTutorialSpecialCardID ? card
            : new(setup.Data, card.GameDataID, card.Level) { ForcedStaminaCost = config.CombatTutorialSpecialCardStamina });
        return setup with { Master = setup.Master with { Cards = [.. cards] } };
    }

    /// <summary>A player who returns in the second round has won the first.</summary>
    public override void OnFightCreated(MainGameplayManager gameplay)
    {
        if (Checkpoint != TutorialCheckpoint.CombatComplete)
            return;
        gameplay.Score.Add(isMasterWinner: true);
        Data.OnRoundFinished(new() { RoundWon = true, MaxHP = 1 }, new());
    }

    /// <summary>Without the versus screen: the player has no name yet.</summary>
    public override IEnumerator Introduce(IntroducedFighter mine, IntroducedFighter enemy)
    {
        Loop.PlayAmbience();
        Loop.Sounds.PlayMusic();
        yield break;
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
    readonly int aiNumber = teacher.AINumber;

    public override ReplayType? RecordAs => null;
    public override Forge.Look OpponentLook => Person.LookOfOpponent(aiNumber, base.OpponentLook);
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
