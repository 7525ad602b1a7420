/*
 * Takes a battle from the search for an opponent to the moment before the first round.
 * FindOpponent plays a search whose result is already known and, outside the tutorial, has the
 * server register the match. Introduce then settles the match data, has OpenPlace load the scene
 * and build the arena, begins the gameplay in Loop and hands over to Present. These are routines
 * that wait at their yields, so their order matters: data and Loop, filled by Introduce, are what
 * Present and the rounds work with. Where online is null, the opponent is played on this machine.
 */
using Quenvar.Forge;
using Quenvar.GameState;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.ErrorReports;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Match;

// From the search for an opponent to the first round.
public sealed partial class BattleController
{
    /// <summary>
    /// Read when the first battle is introduced, then kept and shared by the later ones.
    /// </summary>
    static readonly Lazy<Move[]> moves = new(() => Move.ReadAll());

    static Wardrobe Wardrobe => FighterStudio.Instance.Wardrobe;
    /// <summary>
    /// Put together anew at each access, so it follows the preset that is active at that moment.
    /// </summary>
    static Look PlayerLook => CurrentPlayer.Player.GetLook(CurrentPlayer.PresetManager.ActivePreset, Wardrobe);

    /// <summary>A search that is only played: the opponent is known, and the server hears of him.</summary>
    IEnumerator FindOpponent()
    {
        var dialog = ShowSearch();
        var live = GameData.Current.GameConfigLive;
        // The button and the controller's own permission change together, here and after the wait.
        dialog.CanCancel = CanAbort = SinglePlayerManager.Instance.IsCancelAllowed;
        // The delay lies between the two configured bounds: with 2 and 6, a draw of 0.25 waits 3
        // seconds.
        if (CanAbort)
            yield return Wait.RealSeconds(float.Lerp(live.AIMatchmakingChanceMatchDelayMin, live.AIMatchmakingChanceMatchDelayMax, Random.Shared.NextSingle()));
        // From here on the search can't be cancelled, so no cancellation falls between the
        // announcement and the registration.
        dialog.CanCancel = CanAbort = false;
        // Announce is no iterator, so the sound starts with this call and plays while the request
        // is under way. The yield below only waits for what is left of it.
        var notice = Announce();
        if (!SinglePlayerManager.Instance.IsTutorialAI)
            yield return RegisterMatch();
        yield return notice;
    }

    MatchmakingDialog ShowSearch()
    {
        Enter(StateType.Matchmaking, GameStates.BattleMatchmaking);
        return DialogManager.Show<MatchmakingDialog>(dialog =>
        {
            dialog.Init(PlayerLook, FighterCast.Find("swordAndShield"), ConnectionQuality.None);
            dialog.CancelRequested += CancelMatchMaking;
        });
    }

    /// <summary>Tells the player that somebody is found. Whoever waits for it lets him hear it to its end.</summary>
    static Wait Announce()
    {
        var notice = SoundManager.Instance.Play(SoundIDs.Notify.Path);
        // The sound counts as over once its play ID no longer leads to a sound type.
        return Wait.While(() => SoundManager.Instance.GetSoundTypeIDByPlayID(notice) != null);
    }

    /// <summary>
    /// Reports the chosen opponent to the server and waits for the answer. The callback finishes
    /// the trigger with the response as its payload, which is why the payload is read only after
    /// the yield. AIBattleData must be set before.
    /// </summary>
    IEnumerator RegisterMatch()
    {
        var opponent = SinglePlayerManager.Instance.AIBattleData!;
        var registered = new YieldTrigger();
        CurrentPlayer.Send(new StartAIMatchRequest(opponent.AIName, opponent.PVPRating, opponent.AIEquipment.AINumber), registered.FinishWithPayload);
        yield return registered;
        var response = (Response<StartAIMatchResponse>)registered.Payload!;
        if (response.IsSuccess)
        {
            SinglePlayerManager.Instance.PrepareMatchmakingAIData(response.ModelData);
            yield break;
        }
        GoToMainMenu();
        LirraDialogHelper.ShowResponseError(response);
    }

    /// <summary>Loads the scene of a battle and makes its place, behind the name of it.</summary>
    IEnumerator OpenPlace(BattleScene scene, Action<PlaceDialog, FightStage> opened)
    {
        // Created before the state changes and waited for only further down, so that it already
        // exists if the scene changes during the steps between.
        var loaded = new WaitSceneChanged();
        // Before the menu closes: whatever fails from now on has to load it again.
        Enter(StateType.Introduction, GameStates.BattleIntroduction);
        DialogManager.Instance.CloseAll();
        var place = DialogManager.Show<PlaceDialog>(dialog => dialog.Init(scene));
        SoundManager.Instance.Stop(SoundTypeID.Music, true, SoundFadeVolume.BattleConfig.FadingTime);
        yield return loaded;

        var (studio, quality) = (FighterStudio.Instance, FighterStudio.Instance.Quality);
        // The arena is built on a worker thread while the routine polls for its end, so the place
        // dialog keeps running meanwhile.
        var arena = World.Expect(Task.Run(() => studio.Arenas.Build(scene.Scene.ToString(), quality)));
        yield return Wait.Until(() => arena.IsCompleted);
        // An iterator can't return a value, so the results go out through the callback. Result
        // doesn't block here, because the task has completed; a failed build throws instead, and
        // the callback isn't called.
        opened(place, new(arena.Result, studio.Effects, World.Quality));
    }

    /// <summary>Brings the fighters to their place, and introduces them to each other.</summary>
    IEnumerator Introduce()
    {
        var match = onlineMatch ?? SinglePlayerManager.Instance.GetMatchmakingData(TutorialManager.Instance.IsInitialBattleTutorial());
        data = new(Type, match);
        LirraErrorTrackerHelper.SetRoomID(match.RoomId);
        var scene = data.GetScene();
        (PlaceDialog place, FightStage stage) = (null!, null!);
        // Both variables are null until OpenPlace calls back, so nothing may use them before this
        // yield is over.
        yield return OpenPlace(scene, (dialog, made) => (place, stage) = (dialog, made));
        var (mine, enemy) = (PlayerLook, GetLook(match.OpponentData));
        var isMaster = online == null || online.IsMaster;
        // Master and slave are roles in the gameplay, mine and enemy the view of this machine.
        // Without a connection the player is the master; online he can be the slave, and then the
        // opponent's data goes into Master.
        var (master, slave) = isMaster ? (match.PlayerData, match.OpponentData) : (match.OpponentData, match.PlayerData);
        var gameplay = Loop.Begin(new()
        {
            Data = GameData.Current, Moves = moves.Value, IsLocalMaster = isMaster,
            IsPVE = IsPVE, IsBossFight = IsBossFight, BossHP = BossHP,
            InitialStamina = online == null ? GameData.Current.AIConfigs.FirstOrDefault()?.InitialStamina : null,
            SpecialMode = CreateSpecialMode(),
            Master = PlayerBattleData.Create(GameData.Current, master), Slave = PlayerBattleData.Create(GameData.Current, slave),
        }, stage, mine, enemy);
        // Tutorial fights aren't recorded. Against the computer the type is AIMatch whatever the
        // battle type; online, CustomMatch is told apart and the rest counts as PVP.
        if (IsRecording && !SinglePlayerManager.Instance.IsTutorialAI)
        {
            var type = online == null ? ReplayType.AIMatch : Type == BattleType.CustomMatch ? ReplayType.CustomMatch : ReplayType.PVP;
            var recorder = ReplayManager.Instance.Record(gameplay, match, type, scene.Scene);
            online?.Broadcast(recorder);
        }
        CountPoints(gameplay);
        // Subscribed before a round can start, since FightRound recognises the end of a round by
        // the count in data.
        gameplay.RoundEnded += data.OnRoundFinished;
        if (online == null)
            SinglePlayerManager.Instance.InitBattleData(gameplay);
        else
            online.Bind(gameplay);
        Loop.Sounds.PreloadSounds();
        yield return Wait.Until(() => Loop.IsReady);
        // What building left behind would stay through the whole fight. A still picture shows meanwhile.
        World.Platform.GiveBackMemory(thoroughly: true);
        if (online != null)
            yield return online.Meet();

        data.SendStartRoundRequest();
        LirraAnalyticsBattle.Instance.LogBattleStart(Type, data);
        // The place dialog has covered the loading until now; it closes only when the fighters are
        // ready to be presented.
        place.Close();
        yield return Present(Describe(match.PlayerData, mine), Describe(match.OpponentData, enemy));
        // The cards' pictures, the first shaders and the menu's music are done with only now.
        World.Platform.GiveBackMemory(thoroughly: true);
    }

    /// <summary>Opens the fight: with both fighters, with the boss alone, or with a film for somebody who has no name yet.</summary>
    IEnumerator Present(IntroducedFighter mine, IntroducedFighter enemy)
    {
        if (TutorialManager.Instance.Checkpoint == TutorialCheckpoint.CombatStart)
            yield return PlayFilm(CutsceneIDs.CorvaneIntro);
        Loop.PlayAmbience();
        if (IsBossFight)
        {
            // A boss has his own introduction and music, so the shared ones below are left out.
            yield return new BattleIntroductionController(Loop).PlayBoss();
            Loop.Sounds.PlayBossFightMusic();
            yield break;
        }
        Loop.Sounds.PlayMusic();
        if (!data.IsFirstLesson)
            yield return BattleIntroductionController.Play(mine, enemy);
        if (Type == BattleType.Campaign)
            Loop.Enemy.Effects.ShowSmoke();
    }

    /// <summary>
    /// The skins are laid over the equipment before the look is made, so the fighter appears as his
    /// owner has dressed him.
    /// </summary>
    internal static Look GetLook(MatchmakingUserData fighter) => AvatarLook.Create(GameData.Current, fighter.User, fighter.GetAvatarGender(GameData.Current),
        AvatarLook.GetSkinnedEquipments(fighter.Equipments.Select(piece => piece.GetGameData()), fighter.EquipmentSkins.Select(skin => skin.GetGameData())), Wardrobe);

    static string NameOf(MatchmakingUserData fighter) => fighter.User.GetShownName();

    IntroducedFighter Describe(MatchmakingUserData fighter, Look look) => new(NameOf(fighter), fighter.User.Level, look)
    {
        Power = EquipmentPowerCalculator.GetEquipmentsPower(GameData.Current, fighter.User.Level, fighter.Equipments.ToArray()),
        // In the story nobody has a rating.
        Rating = fighter.User.PVPRating, Rank = Type == BattleType.Campaign ? null : fighter.User.GetPVPRank(),
        Banner = GetBanner(fighter)?.GetBannerPath() ?? "",
    };

    /// <summary>
    /// The computer's banner comes first, then the fighter's own, then the default. An ID without
    /// an entry gives null, which Describe turns into an empty path.
    /// </summary>
    static GameDataIntroBanner? GetBanner(MatchmakingUserData fighter) =>
        fighter.AIBattleData != null ? GameData.Current.GetAIIntroBannerData()
        : fighter.IntroBanner is { } own ? GameData.Current.GetGameDataIntroBannerById(own.CosmeticID)
        : GameData.Current.GetDefaultIntroBannerData();
}
