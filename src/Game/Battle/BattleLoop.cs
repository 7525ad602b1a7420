using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Media;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Owns a fight: steps it with the game's fixed steps and shows its fighters on the window's stage, the player's own on the
/// left. Input sources and the HUD listen to its events.
/// </summary>
public sealed class BattleLoop : MonoSingleton<BattleLoop>
{
    MainGameplayManager? gameplay;
    FighterSpacing spacing = new();
    readonly HitStop hitStop = new();
    ArenaSounds arenaSounds = null!;

    /// <summary>The player's card figures that were ready before the fight. Held until its end, so that none is rendered again.</summary>
    ImageData?[] cardFigures = [];

    /// <summary>Raised right before a step: the last moment for its input.</summary>
    public event Action? Stepping;

    /// <summary>Raised right after a step.</summary>
    public event Action? Stepped;

    public MainGameplayManager Gameplay => gameplay!;
    public bool IsPlaying => gameplay != null;

    /// <summary>The fighter on the left.</summary>
    public BattleFighter Mine { get; private set; } = null!;
    public BattleFighter Enemy { get; private set; } = null!;
    public FightStage Arena { get; private set; } = null!;
    public BattleCameraController Camera { get; private set; } = null!;
    public BattlePerformance Performance { get; private set; } = null!;

    /// <summary>Chooses the sounds of the battle. Its flow starts music and ambience.</summary>
    public BattleSoundManager Sounds { get; private set; } = null!;

    /// <summary>The player has been told that the opponent has left, which may happen between two rounds.</summary>
    public bool IsDisconnectShown { get; set; }

    /// <summary>A viewer has chosen not to see the cards of the fighter on the right.</summary>
    public bool IsOpponentHandHidden { get; set; }

    /// <summary>The models of both fighters are built.</summary>
    public bool IsReady => IsPlaying && Mine.Avatar.IsReady && Enemy.Avatar.IsReady;

    /// <summary>The figures of all cards of the player are rendered.</summary>
    public bool AreCardsReady
    {
        get
        {
            var cards = Gameplay.MyController.PlayerBattleData.Cards;
            for (var i = 0; i < cardFigures.Length; i++)
                cardFigures[i] ??= BattleCardHolder.Draw(cards[i]).Relief;
            return !cardFigures.Contains(null);
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        Mine = Object.Create("Mine").Add<BattleFighter>();
        Enemy = Object.Create("Enemy").Add<BattleFighter>();
        Performance = Object.Add<BattlePerformance>();
        arenaSounds = Object.Add<ArenaSounds>();
        End();
    }

    /// <summary>Sets up a fight. The battle's flow begins its rounds.</summary>
    /// <param name="catchUp">Advances the fight to its present state, before it is shown.</param>
    /// <param name="boss">Replaces parts of the enemy's appearance.</param>
    public MainGameplayManager Begin(BattleSetup setup, FightStage arena, Look mine, Look enemy,
        Action<MainGameplayManager>? catchUp = null, AvatarOverride? boss = null)
    {
        setup = setup with { ArenaAngles = arena.Angles, ArenaSeed = arena.Seed };
        gameplay = new(setup) { CreateUsageMeter = Performance.CreateUsageMeter };
        if (boss?.TransformsRotationValue is { } angle)
            gameplay.RotationController.CenterRotationY = (FP)angle;
        arena.Turn((float)gameplay.RotationController.CenterRotationY);
        Enemy.Avatar.Override = boss;
        IsDisconnectShown = false;
        StatusEffectManager.Preload();
        PlayerController[] players = [gameplay.Master, gameplay.Slave];
        spacing = new(players.Any(player => player.AnimationController.WeaponSet == AnimationWeaponSet.Axe));
        foreach (var player in players)
            player.PlayerBattleState.GotHit += hitStop.Begin;
        catchUp?.Invoke(gameplay);
        // The music continues when the same fight is shown from the other side.
        if (Arena != arena)
            Sounds = new() { Place = arena.Arena.Record.Sound };
        Arena = arena;
        gameplay.OvertimeStarted += Sounds.OnOvertimeStarted;
        gameplay.RoundEnded += (_, _) => Sounds.OnRoundEnded();
        World.Stage = arena.Stage;
        Mine.Visible = Enemy.Visible = true;
        Mine.Follow(gameplay.MyController, Enemy, arena, Sounds, mine);
        Enemy.Follow(gameplay.EnemyController, Mine, arena, Sounds, enemy);
        cardFigures = [.. gameplay.MyController.PlayerBattleData.Cards.Select(card => BattleCardHolder.Draw(card).Relief)];
        Camera = new(this, gameplay.MyController.AnimationController.WeaponSet);
        return gameplay;
    }

    /// <summary>Plays the sounds of the arena, and of weapons that hum or burn.</summary>
    public void PlayAmbience()
    {
        Sounds.PlayAmbience();
        arenaSounds.Play(Arena);
        BattleSoundManager.PlayCustomWeaponAmbient(Mine.Sounds.Weapon, Enemy.Sounds.Weapon);
    }

    public void StopAmbience()
    {
        Sounds.StopPlayingAmbience();
        arenaSounds.Stop();
        StopWeaponAmbience();
    }

    public void StopWeaponAmbience() => BattleSoundManager.StopCustomWeaponAmbient(Mine.Sounds.Weapon, Enemy.Sounds.Weapon);

    /// <summary>Ends the fight in its present state, and removes the fighters from the stage.</summary>
    public void End()
    {
        gameplay = null;
        cardFigures = [];
        StatusEffectManager.DeletePool();
        Performance.Stop();
        arenaSounds.Stop();
        Mine.RemoveFromStage();
        Enemy.RemoveFromStage();
        Mine.Visible = Enemy.Visible = false;
    }

    protected override void OnFixedStep()
    {
        // Before the first round there is nothing to simulate.
        if (!IsReady || Gameplay.TimerStateMachine == null)
            return;
        Stepping?.Invoke();
        Mine.BeginStep();
        Enemy.BeginStep();
        Gameplay.FixedStep();
        // A disconnect during the step may have ended the fight.
        if (!IsPlaying)
            return;
        Mine.Effects.Update();
        Enemy.Effects.Update();
        Stepped?.Invoke();
    }

    protected override void OnFrame()
    {
        if (!IsReady)
            return;
        // Frames fall between steps, so positions are interpolated over the last step.
        var part = Math.Clamp((float)((Clock.Time - Clock.FixedTime) / Clock.FixedStep), 0, 1);
        var (left, right) = spacing.Show(Mine.Locate(part), Enemy.Locate(part), Mine.Range, Enemy.Range, Clock.Delta);
        var shown = hitStop.Advance(Clock.Delta);
        Mine.Show(left, part, shown);
        Enemy.Show(right, part, shown);
        Arena.Effects.IsPaused = Gameplay.IsPaused;
        Arena.Advance(Clock.Delta);
        Camera.Update(Clock.Delta);
        arenaSounds.Follow(Arena.Stage.Camera);
    }
}
