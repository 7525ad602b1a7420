using Quenvar.Forge;
using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Battle;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// Owns a fight: steps it with the game's fixed steps and shows its fighters on the window's stage, the player's own on the
/// left. Sources of input and everything that shows more of the fight hang on its events.
/// </summary>
public sealed class BattleLoop : MonoSingleton<BattleLoop>
{
    MainGameplayManager? gameplay;
    FighterSpacing spacing = new();
    ArenaSounds arenaSounds = null!;

    /// <summary>Right before a step: the last moment for an input that it shall take.</summary>
    public event Action? Stepping;

    /// <summary>Right after a step.</summary>
    public event Action? Stepped;

    public MainGameplayManager Gameplay => gameplay!;
    public bool IsPlaying => gameplay != null;

    /// <summary>The fighter on the left.</summary>
    public BattleFighter Mine { get; private set; } = null!;
    public BattleFighter Enemy { get; private set; } = null!;
    public FightStage Place { get; private set; } = null!;
    public BattleCameraController Camera { get; private set; } = null!;
    public BattlePerformance Performance { get; private set; } = null!;

    /// <summary>Chooses what is heard. Music and ambience begin when whoever leads the battle says so.</summary>
    public BattleSoundManager Sounds { get; private set; } = null!;

    /// <summary>The player knows that his opponent has left. It may have happened between two rounds.</summary>
    public bool IsAbsenceTold { get; set; }

    /// <summary>A viewer has chosen not to see the cards of the fighter on the right.</summary>
    public bool IsOpponentHandHidden { get; set; }

    /// <summary>Both fighters wear what they should.</summary>
    public bool IsReady => IsPlaying && Mine.Avatar.IsReady && Enemy.Avatar.IsReady;

    protected override void OnWake()
    {
        base.OnWake();
        Mine = Object.Create("Mine").Add<BattleFighter>();
        Enemy = Object.Create("Enemy").Add<BattleFighter>();
        Performance = Object.Add<BattlePerformance>();
        arenaSounds = Object.Add<ArenaSounds>();
        End();
    }

    /// <summary>Sets up a fight whose rounds somebody else begins.</summary>
    /// <param name="catchUp">Brings the fight to where it already stands, before anybody sees or hears it.</param>
    /// <param name="boss">What the enemy has of his own.</param>
    public MainGameplayManager Begin(BattleSetup setup, FightStage place, Look mine, Look enemy,
        Action<MainGameplayManager>? catchUp = null, AvatarOverride? boss = null)
    {
        setup = setup with { ArenaAngles = place.Angles, ArenaSeed = place.Seed };
        gameplay = new(setup) { CreateUsageMeter = Performance.CreateUsageMeter };
        if (boss?.TransformsRotationValue is { } angle)
            gameplay.RotationController.SetCenterRotationYValue((FP)angle);
        place.Turn((float)gameplay.RotationController.CenterRotationY);
        Enemy.Avatar.Override = boss;
        IsAbsenceTold = false;
        spacing = new(new[] { gameplay.Master, gameplay.Slave }.Any(player => player.AnimationController.WeaponSet == AnimationWeaponSet.Axe));
        catchUp?.Invoke(gameplay);
        // Another look at the same fight is no reason for new music.
        if (Place != place)
            Sounds = new() { Scene = Enum.TryParse<PVPScene>(place.Arena.Record.Scene, out var scene) ? scene : null };
        Place = place;
        gameplay.OvertimeStarted += Sounds.OnOvertimeStarted;
        gameplay.RoundEnded += (_, _) => Sounds.OnRoundEnded();
        World.Stage = place.Stage;
        Mine.Visible = Enemy.Visible = true;
        Mine.Follow(gameplay.MyController, Enemy, place, Sounds, mine);
        Enemy.Follow(gameplay.EnemyController, Mine, place, Sounds, enemy);
        foreach (var card in gameplay.MyController.PlayerBattleData.Cards)
            BattleCardHolder.Draw(card);
        Camera = new(this, gameplay.MyController.AnimationController.WeaponSet);
        return gameplay;
    }

    /// <summary>What is heard besides the fight: the place, and weapons that hum or burn.</summary>
    public void PlayAmbience()
    {
        Sounds.PlayAmbience();
        arenaSounds.Play(Place);
        BattleSoundManager.PlayCustomWeaponAmbient(Mine.Sounds.Weapon, Enemy.Sounds.Weapon);
    }

    public void StopAmbience()
    {
        Sounds.StopPlayingAmbience();
        arenaSounds.Stop();
        StopWeaponAmbience();
    }

    public void StopWeaponAmbience() => BattleSoundManager.StopCustomWeaponAmbient(Mine.Sounds.Weapon, Enemy.Sounds.Weapon);

    /// <summary>Leaves the fight as it stands, and takes the fighters off the stage.</summary>
    public void End()
    {
        gameplay = null;
        Performance.Stop();
        arenaSounds.Stop();
        Mine.Leave();
        Enemy.Leave();
        Mine.Visible = Enemy.Visible = false;
    }

    protected override void OnFixedStep()
    {
        // Before its first round a fight has nobody who could move.
        if (!IsReady || Gameplay.TimerStateMachine == null)
            return;
        Stepping?.Invoke();
        Mine.BeginStep();
        Enemy.BeginStep();
        Gameplay.FixedStep();
        // A line that broke within the step has ended the fight.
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
        // Frames fall between steps: what shows is that part of the last step which has passed.
        var part = Math.Clamp((float)((Clock.Time - Clock.FixedTime) / Clock.FixedStep), 0, 1);
        var (left, right) = spacing.Show(Mine.Locate(part), Enemy.Locate(part), Mine.Range, Enemy.Range, Clock.Delta);
        Mine.Show(left, part);
        Enemy.Show(right, part);
        Place.Advance(Clock.Delta);
        Camera.Update(Clock.Delta);
        arenaSounds.Follow(Place.Stage.Camera);
    }
}
