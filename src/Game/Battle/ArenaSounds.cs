using Quenvar.Lirra.Arenas;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The listener of a battle, who follows the camera, and the fires of the arena that he hears from where they burn.</summary>
public sealed class ArenaSounds : Component
{
    const int MostSources = 3;

    /// <summary>Metres up to which a fire keeps its volume.</summary>
    const float SourceDistance = 3;

    /// <summary>How far along the way from the fighters to the camera the listener stands: the nearer, the wider left and right.</summary>
    const float ListenerPart = .6f;

    readonly List<SoundSource> sources = [];
    AudioListener listener = null!;

    protected override void OnWake() => listener = Object.Create("Listener").Add<AudioListener>();

    public void Play(FightStage place)
    {
        Stop();
        var sounds = SoundSettings.Current.Sources;
        var nearest = place.Burning.Where(fire => sounds.ContainsKey(fire.Name)).OrderBy(fire => fire.Place.Length()).Take(MostSources);
        foreach (var (name, at, _) in nearest)
        {
            var source = Object.Create(name).Add<AutoPlaySoundSource>();
            (source.Sound, source.IsLoop, source.StopAllOnDestroy) = (SoundIDs.FromString(sounds[name])!, true, true);
            (source.Placement.Position, source.Distance) = (at, SourceDistance);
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
        var way = camera.Position - camera.Target;
        listener.Placement.Position = camera.Target + ListenerPart * way;
        listener.Placement.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
    }
}
