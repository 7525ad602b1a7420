using Quenvar.Json;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Showcase;

/// <summary>
/// The replay of a match that the entry records itself. The word "live" shows the controls of a spectator instead, "outdated" what
/// the game says of a match that was fought by other rules, and "faulty" of a record that no game has made.
/// </summary>
[GalleryEntry("battle-replay")]
sealed class ReplayGallery : Component, IGalleryChoice
{
    static ReplayManager Replay => ReplayManager.Instance;

    public void Choose(IReadOnlyList<string> words)
    {
        SoundLibrary.Instance.Open();
        DialogFrame.Open();
        GalleryPlayer.SignIn();
        var moves = Move.ReadAll();
        var isOutdated = words.Contains("outdated");
        var match = new MatchReplayData { Replay = [.. Record(moves, isOutdated)] };
        var result = new MatchResult { ReplayOwnerID = "Edda Pike" };
        if (isOutdated)
            Replay.StartMatchReplayFlow(match, result);
        else if (words.Contains("faulty"))
            Replay.StartMatchReplayFlow(new() { Replay = [new() { ReplayData = "{}" }] }, result);
        else if (Replay.Load(match, result))
            StartRoutine(Watch(moves, words.Contains("live")));
    }

    /// <summary>The rounds of a match between "Edda Pike" and "Morwen Ashe", whose ids are their names.</summary>
    public static List<Replay> Record(Move[] moves, bool isOutdated = false)
    {
        var (mine, enemy) = (Describe("Edda Pike", "Long Sword"), Describe("Morwen Ashe", "Great Weapon"));
        List<Replay> rounds = [];
        var match = new SparringMatch(new()
        {
            Data = GameData.Current, Moves = moves,
            Master = PlayerBattleData.Create(GameData.Current, mine), Slave = PlayerBattleData.Create(GameData.Current, enemy),
        }, seed: 4);
        new ReplayRecorder(match.Gameplay, mine, enemy).RoundRecorded += (round, _) =>
        {
            // Other rules would have led it to another state.
            round.StateHash += isOutdated ? 1UL : 0;
            rounds.Add(new() { ReplayData = JsonText.Write(round) });
        };
        match.Run();
        return rounds;
    }

    static MatchmakingUserData Describe(string name, string weapon)
    {
        var data = GameData.Current;
        var type = WeaponType.FromString(weapon)!;
        return new()
        {
            User = new() { PlayerId = name, Name = name, Level = 12 },
            Cards = [.. data.Cards.Where(card => card.InitWeaponType == type.Shorten).Select(card => new PlayerCard(card.ID, 3))],
            Equipments = [.. CurrentPlayer.Data.Equipments.Where(piece => piece.GetWeaponType(data) is not { } other || other == type)],
        };
    }

    IEnumerator Watch(Move[] moves, bool isLive)
    {
        var (studio, loop) = (FighterStudio.Instance, BattleLoop.Instance);
        var gameplay = loop.Begin(ReplayPlayback.CreateSetup(GameData.Current, moves, Replay.RoundReplayData, "Edda Pike"),
            new(studio.Arenas.Build(studio.Arenas.Names.First(), studio.Quality), studio.Effects, World.Quality),
            FighterCast.Find("sword"), FighterCast.Find("greatWeapon"));
        Replay.InitBattleData(gameplay);
        yield return Wait.Until(() => loop.IsReady);
        while (true)
        {
            Replay.InitRound();
            var hud = DialogManager.Show<BattleDialog>();
            yield return Wait.Until(() => hud.IsOpened);
            hud.Init("Edda Pike", "Morwen Ashe");
            hud.HideGameMessage();
            if (isLive)
                hud.ShowForViewer<BattlePanelObserver>(() => { });
            else
                hud.ShowForViewer<ReplayControllerPanel>(() => { }).SetInteractable(true);
            gameplay.SendStartRoundSignal();
            yield return Wait.While(() => gameplay.IsRoundActive);
            hud.Close();
        }
    }
}
