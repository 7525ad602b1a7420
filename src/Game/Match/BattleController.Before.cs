using System.Collections;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Framework;
using Quenvar.GameScene;
using Quenvar.GameState;
using Quenvar.Json;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Common;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;
using Quenvar.Localization;

namespace Quenvar.Lirra.Match;

// From the search for an opponent to the first round.
public sealed partial class BattleController
{
    static readonly Lazy<Move[]> moves = new(() => JsonText.Read<Move[]>(ContentFiles.ReadText("data/moves.json"))!);

    static Wardrobe Wardrobe => FighterStudio.Instance.Wardrobe;
    static Look PlayerLook => CurrentPlayer.Player.GetLook(CurrentPlayer.PresetManager.ActivePreset, Wardrobe);

    /// <summary>A search that is only played: the opponent is known, and the server hears of him.</summary>
    IEnumerator FindOpponent()
    {
        Enter(StateType.Matchmaking, GameStates.BattleMatchmaking);
        var dialog = DialogManager.Show<MatchmakingDialog>(dialog =>
        {
            dialog.Init(PlayerLook, FighterCast.Find("swordAndShield"), ConnectionQuality.None);
            dialog.CancelRequested += CancelMatchMaking;
        });
        var live = GameData.Current.GameConfigLive;
        CanAbort = true;
        yield return Wait.RealSeconds(float.Lerp(live.AIMatchmakingChanceMatchDelayMin, live.AIMatchmakingChanceMatchDelayMax, Random.Shared.NextSingle()));
        dialog.CanCancel = CanAbort = false;
        var notice = SoundManager.Instance.Play(SoundIDs.Notify.Path);
        yield return RegisterMatch();
        yield return Wait.While(() => SoundManager.Instance.GetSoundTypeIDByPlayID(notice) != null);
    }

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
        var loaded = new WaitSceneChanged();
        // Before the menu closes: whatever fails from now on has to load it again.
        Enter(StateType.Introduction, GameStates.BattleIntroduction);
        DialogManager.Instance.CloseAll();
        var place = DialogManager.Show<PlaceDialog>(dialog => dialog.Init(scene));
        SoundManager.Instance.Stop(SoundTypeID.Music, true, SoundFadeVolume.BattleConfig.FadingTime);
        yield return loaded;

        var (studio, quality) = (FighterStudio.Instance, FighterStudio.Instance.Quality);
        var arena = Task.Run(() => studio.Arenas.Build(scene.Scene.ToString(), quality));
        yield return Wait.Until(() => arena.IsCompleted);
        opened(place, new(arena.Result, studio.Effects, World.Quality));
    }

    /// <summary>Brings the fighters to their place, and introduces them to each other.</summary>
    IEnumerator Introduce()
    {
        var match = onlineMatch ?? SinglePlayerManager.Instance.GetMatchmakingData();
        data = new(Type, match);
        var scene = data.GetScene();
        (PlaceDialog place, FightStage stage) = (null!, null!);
        yield return OpenPlace(scene, (dialog, made) => (place, stage) = (dialog, made));
        var (mine, enemy) = (PlayerLook, GetLook(match.OpponentData));
        var isMaster = online == null || online.IsMaster;
        var (master, slave) = isMaster ? (match.PlayerData, match.OpponentData) : (match.OpponentData, match.PlayerData);
        var gameplay = Loop.Begin(new()
        {
            Data = GameData.Current, Moves = moves.Value, IsPVE = online == null, IsLocalMaster = isMaster,
            Master = PlayerBattleData.Create(GameData.Current, master), Slave = PlayerBattleData.Create(GameData.Current, slave),
        }, stage, mine, enemy);
        if (Type != BattleType.FriendlyPVP && !SinglePlayerManager.Instance.IsTutorialAI)
        {
            var type = online == null ? ReplayType.AIMatch : Type == BattleType.CustomMatch ? ReplayType.CustomMatch : ReplayType.PVP;
            var recorder = ReplayManager.Instance.Record(gameplay, match, type, scene.Scene);
            online?.Broadcast(recorder);
        }
        gameplay.RoundEnded += data.OnRoundFinished;
        if (online == null)
            SinglePlayerManager.Instance.InitBattleData(gameplay);
        else
            online.Bind(gameplay);
        Loop.Sounds.PreloadSounds();
        yield return Wait.Until(() => Loop.IsReady);
        if (online != null)
            yield return online.Meet();

        data.SendStartRoundRequest();
        Loop.Sounds.PlayAmbience();
        Loop.Sounds.PlayMusic();
        place.Close();
        yield return BattleIntroductionController.Play(Introduce(match.PlayerData, mine), Introduce(match.OpponentData, enemy));
    }

    internal static Look GetLook(MatchmakingUserData fighter) => AvatarLook.Create(GameData.Current, fighter.User, fighter.GetAvatarGender(GameData.Current),
        AvatarLook.GetSkinnedEquipments(fighter.Equipments.Select(piece => piece.GetGameData()), fighter.EquipmentSkins.Select(skin => skin.GetGameData())), Wardrobe);

    static string NameOf(MatchmakingUserData fighter) => fighter.User.GetShownName();

    static IntroducedFighter Introduce(MatchmakingUserData fighter, Look look) => new(NameOf(fighter), fighter.User.Level, look)
    {
        Power = EquipmentPower.Get(GameData.Current, fighter.User.Level, fighter.Equipments.ToArray()),
        Rating = fighter.User.PVPRating, Rank = fighter.User.GetPVPRank(),
    };
}
