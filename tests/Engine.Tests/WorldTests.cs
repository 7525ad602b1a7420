/*
 * Checks the order of component hooks, the life of routines, scene loading, singletons and
 * placement in a world driven frame by frame. Hooks and routines write words into one shared
 * story, and Told reads and empties it, so each assertion covers only what happened since the
 * previous one. Frames last 0.02 seconds unless stated otherwise, which in these tests brings one
 * fixed step per frame.
 */
using System.Collections;
using System.Numerics;
using Quenvar.Engine;

namespace Quenvar.Tests;

public sealed class WorldTests : WorldFixture
{
    readonly List<string> story = [];

    string Told()
    {
        var told = string.Join(" ", story);
        story.Clear();
        return told;
    }

    sealed class Teller : Component
    {
        public List<string>? Story;
        public bool IsWoken { get; private set; }

        /// <summary>
        /// Before Story is set the words go into a list that is thrown away. Adding the component
        /// to an active object already runs its first hooks, so those are not told.
        /// </summary>
        void Tell(string what) => (Story ?? []).Add($"{Name}.{what}");
        protected override void OnWake() => IsWoken = true;
        protected override void OnEnable() => Tell("enable");
        protected override void OnStart() => Tell("start");
        protected override void OnFixedStep() => Tell("fixed");
        protected override void OnFrame() => Tell("frame");
        protected override void OnLateFrame() => Tell("late");
        protected override void OnDisable() => Tell("disable");
        protected override void OnDestroy() => Tell("destroy");
    }

    Teller Tell(string name, SceneObject? parent = null)
    {
        var teller = World.Create(name, parent).Add<Teller>();
        teller.Story = story;
        return teller;
    }

    [Fact]
    public void Hooks_run_in_order()
    {
        var parent = World.Create("parent");
        // Inactive before the child is added, so that OnEnable waits until Story has been set and
        // can be told.
        parent.SetActive(false);
        var child = Tell("a", parent);
        Assert.True(child.IsWoken);
        Frames(1);
        Assert.Equal("", Told());
        parent.SetActive(true);
        Assert.Equal("a.enable", Told());
        child.StartRoutine(Steps());
        Frames(1);
        // A routine runs to its first yield inside StartRoutine, hence "now" comes first. A null
        // yield resumes between OnFrame and OnLateFrame, and EndOfFrame after OnLateFrame.
        Assert.Equal("now a.start a.fixed a.frame next a.late end", Told());
        child.Enabled = false;
        Frames(1);
        child.Enabled = true;
        // Both hooks run at once, the frame between them adds nothing, and OnStart does not come a
        // second time.
        Assert.Equal("a.disable a.enable", Told());
        parent.Destroy();
        Assert.False(child.IsAlive);
        Frames(1);
        // IsAlive is false right after Destroy, but the object still goes through one more frame
        // and gets OnDisable and OnDestroy at its end.
        Assert.Equal("a.fixed a.frame a.late a.disable a.destroy", Told());

        IEnumerator Steps()
        {
            story.Add("now");
            yield return null;
            story.Add("next");
            yield return Wait.EndOfFrame;
            story.Add("end");
        }
    }

    [Fact]
    public void Stopping_is_final_also_for_those_who_wait()
    {
        // Added directly and not through Tell, so Story stays null and only the routines write
        // into the story.
        var host = World.Create("host").Add<Teller>();
        Routine? after = null;
        var outer = host.StartRoutine(Outer());
        Frames(3);
        Assert.Equal("stopping released", Told());
        Assert.False(outer.IsRunning);
        Assert.True(after!.IsRunning);
        host.Object.SetActive(false);
        Assert.False(after.IsRunning);

        IEnumerator Outer()
        {
            yield return host.StartRoutine(Inner());
            story.Add("outer went on");
        }
        IEnumerator Inner()
        {
            try
            {
                yield return null;
                // Stops the routine that is running this very line as well as Outer, which waits
                // for it. Inner still runs on to its next yield, and then its finally block is
                // carried out. Forever starts after the stop and so survives it.
                host.StopAllRoutines();
                after = host.StartRoutine(Forever());
                story.Add("stopping");
                yield return null;
            }
            finally
            {
                story.Add("released");
            }
        }
        IEnumerator Forever()
        {
            while (true)
                yield return null;
        }
    }

    [Fact]
    public void Waits_end_when_they_should()
    {
        var host = World.Create("host").Add<Teller>();
        var isReady = false;
        World.Clock.Scale = 0.5f;
        host.StartRoutine(Waits());
        // Nine frames are 0.18 real seconds, enough for the wait of 0.1. The scaled wait of 0.08
        // takes 0.16 real seconds at half speed, so it ends only within the next five frames.
        Frames(9);
        Assert.Equal("real", Told());
        Frames(5);
        Assert.Equal("nested scaled", Told());
        isReady = true;
        Exception? failure = null;
        // The exception goes to the callback and does not leave RunFrame, so the other routine
        // still gets its turn in the same frame.
        host.StartRoutine(Failing(), caught => failure = caught);
        Frames(1);
        Assert.Equal("ready", Told());
        Assert.IsType<InvalidOperationException>(failure);

        IEnumerator Waits()
        {
            yield return Wait.RealSeconds(0.1);
            story.Add("real");
            // A yielded enumerator runs to its end before the outer one goes on, so "nested" comes
            // before "scaled".
            yield return Nested();
            story.Add("scaled");
            yield return Wait.Until(() => isReady);
            story.Add("ready");
        }
        IEnumerator Nested()
        {
            yield return Wait.Seconds(0.08);
            story.Add("nested");
        }
        IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException();
        }
    }

    sealed class Service : MonoSingleton<Service>;

    [Fact]
    public void Scene_loads_take_all_but_kept_objects()
    {
        var service = Service.Instance;
        Assert.Same(service, Service.Instance);
        var gone = World.Create("old");
        World.DefineScene("Battle", () => World.Create("arena"));
        var names = new List<string>();
        World.ActiveSceneChanged += names.Add;
        var load = World.LoadScene("Battle");
        // Both loads wait for the next frame. The additive one takes nothing away, does not become
        // the active scene and raises no event.
        World.LoadScene("Light", additive: true);
        Assert.False(load.IsDone);
        Frames(1);
        Assert.True(load.IsDone && service.IsAlive && !gone.IsAlive);
        Assert.Equal("Battle", World.ActiveScene.Name);
        Assert.Equal(["Battle"], names);
        Assert.Equal("arena", Assert.Single(World.ActiveScene.Roots).Name);

        World.Create("second").Add<Service>();
        // A second singleton gives way to the first, which remains the only one found.
        Frames(1);
        Assert.Same(service, Assert.Single(World.FindAll<Service>()));
        service.Destroy();
        // With only the component destroyed, the next read makes a new one. After its whole object
        // is destroyed and a frame has passed, Instance reads null.
        Assert.NotSame(service, Service.Instance);
        Service.Instance.Object.Destroy();
        Frames(1);
        Assert.Null(Service.Instance);
    }

    [Fact]
    public void Two_worlds_live_side_by_side()
    {
        var mine = Service.Instance;
        using var other = new World(new Session());
        // Instance belongs to the entered world; leaving the inner scope brings back the world of
        // the fixture.
        using (other.Enter())
            Assert.NotSame(mine, Service.Instance);
        Assert.Same(mine, Service.Instance);
    }

    [Fact]
    public void Places_follow_their_parents()
    {
        var parent = World.Create("parent");
        parent.Placement.LocalPosition = new(1, 2, 3);
        parent.Placement.LocalEuler = new(20, 90, 10);
        var child = World.Create("child");
        child.Placement.Position = new(5, 5, 5);
        child.SetParent(parent, keepWorldPlace: true);
        // The parent is moved and turned, so the local place has to be worked out anew for the
        // world place to stay.
        Assert.True(Vector3.Distance(new(5, 5, 5), child.Placement.Position) < 1e-4f);
        Assert.True(Vector3.Distance(new(20, 90, 10), parent.Placement.LocalEuler) < 1e-3f);
    }
}
