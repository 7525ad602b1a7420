using Quenvar.Lirra.Arenas;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;
using Quenvar.Media;

namespace Quenvar.Lirra.Cinematics;

/// <summary>Plays a <see cref="Timeline"/> on a stage of its own, as soon as the arena and the actors are built.</summary>
public sealed class CinematicDirector : Component
{
    /// <summary>Seconds after which the timeline starts even if the scenery is not uploaded; without a window it never is.</summary>
    const float MaxUploadWait = 8;

    static readonly Vector3 fireTint = new(1, .56f, .25f);

    readonly List<(ActorTrack Track, Avatar Avatar)> actors = [];
    readonly List<(EffectSpan Span, Model Model)> props = [];
    Timeline timeline = null!;
    IEnumerator preparing = null!;
    StageView view = null!;
    FightStage? arena;

    /// <summary>The timeline has reached its end.</summary>
    public event Action? Stopped;

    /// <summary>Seconds since the start; negative until then.</summary>
    public float Time { get; private set; } = -1;
    public string Subtitle { get; private set; } = "";

    internal void Init(Timeline timeline)
    {
        this.timeline = timeline;
        view = Object.Add<StageView>();
        var studio = FighterStudio.Instance;
        var props = timeline.Effects.Where(span => span.Prop != "").ToArray();
        preparing = Prepare(studio.BuildArena($"{timeline.Scene}"),
            World.Expect(Task.Run(() => Array.ConvertAll(props, span => (span, studio.Arenas.BuildProp($"{timeline.Scene}", span.Prop))))));
    }

    /// <summary>Moves the timeline on, and runs every cue on the way.</summary>
    public void Advance(float seconds)
    {
        var before = Time;
        Time = Math.Max(0, Time) + seconds;
        bool IsDue(TimedKey key) => before < key.At && key.At <= Time;

        foreach (var cue in timeline.Cues.Where(IsDue))
            Run(cue);
        foreach (var span in timeline.Effects.Where(IsDue))
            Run(span);
        foreach (var (track, avatar) in actors)
        {
            foreach (var key in track.Keys.Where(key => IsDue(key) && key.Clip != ""))
                avatar.Play(key.Clip, key.At == 0 ? 0 : .3f);
            var (from, to, share) = Timeline.Around(track.Keys, Time);
            avatar.Placement.LocalPosition = Lerp(from.Position, to.Position, share);
            avatar.Placement.LocalEuler = new(0, float.Lerp(from.Facing, to.Facing, share), 0);
        }
        // The wood stays when its fire goes out, until the next one is lit elsewhere.
        var shown = props.FindLast(prop => prop.Span.At <= Time).Model;
        foreach (var (_, model) in props)
            model.Visible = model == shown;
        ShowCameraAndLight();
        arena!.Advance(seconds);
        if (Time >= timeline.Seconds)
            Stopped?.Invoke();
    }

    protected override void OnFrame()
    {
        if (World.IsPaused)
            return;
        if (Time >= 0)
            Advance(Clock.Delta);
        // The preparation ends without a start when it has failed.
        else if (!preparing.MoveNext() && Time < 0)
            Stopped?.Invoke();
    }

    protected override void OnDestroy()
    {
        foreach (var cue in timeline?.Cues ?? [])
            InterfaceSounds.Stop(cue.Sound);
    }

    /// <summary>Continues once a frame. Not a routine, which would end for good when another dialog hides the film.</summary>
    IEnumerator Prepare(Task<FightStage> building, Task<(EffectSpan Span, MeshData[] Meshes)[]> buildingProps)
    {
        while (!building.IsCompleted || !buildingProps.IsCompleted)
            yield return null;
        arena = building.GetAwaiter().GetResult();
        arena.Stage.HasSharpScenery = timeline.Actors.Length == 0;
        foreach (var (span, meshes) in buildingProps.GetAwaiter().GetResult())
        {
            // Among the actors, so it is drawn like them and not with the distant scenery.
            var model = new Model(ModelRole.Fighter, [.. meshes.Select(mesh => new ModelPart(mesh))])
            {
                Bones = [Matrix4x4.Identity], Place = Matrix4x4.CreateTranslation(span.Position[0], 0, span.Position[2]), Visible = false,
            };
            props.Add((span, model));
            arena.Stage.Models.Add(model);
        }
        foreach (var track in timeline.Actors)
            actors.Add((track, CreateActor(track, arena.Stage)));
        while (!actors.TrueForAll(actor => actor.Avatar.IsReady))
            yield return null;

        foreach (var (_, avatar) in actors)
            arena.Stage.Effects.Add(new ContactShadow(avatar.Fighter!, FighterStudio.Instance.Effects));
        // The scenery is uploaded while its stage is drawn, in black.
        view.Tint = new(0, 0, 0);
        view.Stage = arena.Stage;
        var end = Clock.UnscaledTime + MaxUploadWait;
        while (arena.Stage.IsLoading && Clock.UnscaledTime < end)
            yield return null;
        Advance(0);
    }

    Avatar CreateActor(ActorTrack track, Stage stage)
    {
        var avatar = Object.Create(track.Person).Add<Avatar>();
        avatar.Stage = stage;
        avatar.ShowsWeapon = track.ShowsWeapon;
        avatar.Face.StartIdle();
        avatar.Wear(track.GetLook());
        return avatar;
    }

    void Run(Cue cue)
    {
        InterfaceSounds.Play(cue.Sound);
        if (cue.Subtitle is { } key)
            Subtitle = key == "" ? "" : key.Get();
        if (cue.Fires is { } isLit)
            arena!.SetFires(isLit);
    }

    void Run(EffectSpan span)
    {
        if (span.Until is { } end)
            arena!.Effects.Keep(span.Name, new(span.Position), tint: fireTint)?.End(end - Time);
        else
            arena!.Effects.Burst(span.Name, new(span.Position), tint: fireTint);
    }

    void ShowCameraAndLight()
    {
        var (from, to, share) = Timeline.Around(timeline.Camera, Time);
        share = share * share * (3 - 2 * share);
        var camera = arena!.Stage.Camera;
        camera.Position = Lerp(from.Position, to.Position, share);
        camera.Target = Lerp(from.Target, to.Target, share);
        var light = Timeline.Around(timeline.Light, Time);
        var tint = Lerp(light.From.Tint, light.To.Tint, light.Share) * 255;
        view.Tint = new((byte)tint.X, (byte)tint.Y, (byte)tint.Z);
    }

    static Vector3 Lerp(float[] from, float[] to, float share) => Vector3.Lerp(new(from), new(to), share);
}
