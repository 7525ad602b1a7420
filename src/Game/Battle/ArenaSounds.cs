using Quenvar.Lirra.Arenas;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The battle's audio listener, which follows the camera, and the positioned sounds of the arena's fires.</summary>
public sealed class ArenaSounds : Component
{
    const int MaxSources = 3;

    /// <summary>The distance up to which a fire keeps its full volume, in metres.</summary>
    const float SourceDistance = 3;

    /// <summary>The listener's position between the fighters (0) and the camera (1). A smaller value widens the stereo image.</summary>
    const float ListenerPart = .6f;

    readonly List<SoundSource> sources = [];
    AudioListener listener = null!;

    protected override void OnWake() => listener = Object.Create("Listener").Add<AudioListener>();

    public void Play(FightStage arena)
    {
        Stop();
        var sounds = SoundSettings.Current.Sources;
        var nearest = arena.Burning.Where(fire => sounds.ContainsKey(fire.Name)).OrderBy(fire => fire.Place.Length()).Take(MaxSources);
        foreach (var (name, at, _) in nearest)
        {
            var source = Object.Create(name).Add<AutoPlaySoundSource>();
            source.Sound = SoundIDs.FromString(sounds[name])!;
            source.IsLoop = true;
            source.StopAllOnDestroy = true;
            source.Placement.Position = at;
            source.Distance = SourceDistance;
            sources.Add(source);
        }
    }

    public void Stop()
    {
        sources.ForEach(source => source.Object.Destroy());
        sources.Clear();
    }

    public void Follow(Camera camera)
    {
        var offset = camera.Position - camera.Target;
        listener.Placement.Position = camera.Target + ListenerPart * offset;
        listener.Placement.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(offset.X, offset.Z));
    }
}
