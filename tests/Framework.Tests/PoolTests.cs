/*
 * Checks how a pool grows, takes copies back, and lets go of them by age, size or memory warning.
 * Create registers a pool named "rows" whose factory counts into made, and Waiting counts the
 * copies lying under the pool's own object. Cleaning up happens as time passes, so tests call Run
 * before they look at its results.
 */
using Quenvar.DeviceManagement;
using Quenvar.Pooling;

namespace Quenvar.Tests;

public sealed class PoolTests : IDisposable
{
    readonly TestWorld test = new();
    int made;

    public void Dispose() => test.Dispose();

    PoolManager Create(PoolOptions options)
    {
        PoolManager.Instance.CreatePool("rows", parent =>
        {
            made++;
            return parent.Create("row").Add<PoolObject>();
        }, options);
        return PoolManager.Instance;
    }

    /// <summary>
    /// Rented copies are not counted. The name is "Pool_" followed by the name given to CreatePool,
    /// so the pool must exist first.
    /// </summary>
    int Waiting => PoolManager.Instance.Object.Find("Pool_rows")!.Children.Count;

    [Fact]
    public void A_pool_grows_up_to_its_limit_and_hides_what_came_back()
    {
        var pools = Create(new());
        Assert.Equal(4, made);
        var rented = Enumerable.Range(0, 5).Select(_ => pools.RentObject("rows")!).ToList();
        // The first four rents use up what was made at the start. The fifth makes the pool grow by
        // eight, to 12, and the limit of 16 ends the growth.
        Assert.Equal(12, made);
        while (pools.CanRent("rows"))
            rented.Add(pools.RentObject("rows")!);
        Assert.Equal((16, 16), (made, rented.Distinct().Count()));
        Assert.Null(pools.RentObject("rows"));

        pools.ReturnObject(rented[0]);
        test.Run(0.1f);
        Assert.Equal((false, true), (rented[0].Object.ActiveInHierarchy, rented[1].Object.ActiveInHierarchy));
    }

    [Fact]
    public void A_copy_returned_twice_serves_only_one_renter()
    {
        var pools = Create(new());
        var copy = pools.RentObject("rows");
        pools.ReturnObject(copy);
        pools.ReturnObject(copy);
        Assert.Equal(["Object is not rented, invalid object!"], test.Reports);
        // Had the second return been accepted, the same copy would wait twice and two of these
        // four rents would share it.
        Assert.Equal(4, Enumerable.Range(0, 4).Select(_ => pools.RentObject("rows")).Distinct().Count());
    }

    [Fact]
    public void Copies_that_went_with_their_parent_make_room_for_others()
    {
        var pools = Create(new() { MaximumSize = 4, ForceReturn = false });
        var list = test.World.Create("list");
        for (var i = 0; i < 4; i++)
            pools.RentObject("rows", list);
        list.Destroy();
        test.Run(0.1f);
        // The pool is at its maximum of 4, so this works only if the destroyed copies no longer
        // count.
        Assert.NotNull(pools.RentObject("rows"));
    }

    [Theory]
    [InlineData(true, 4)]
    [InlineData(false, 3)]
    public void Forgotten_copies_come_back_if_the_pool_wants_them(bool forceReturn, int waiting)
    {
        var pools = Create(new() { ForceReturn = forceReturn, RentingExpiration = 2 });
        pools.RentObject("rows");
        test.Run(3);
        // Of four copies one is rented, leaving 3. After 3 seconds, past the limit of 2, it is
        // back only with ForceReturn.
        Assert.Equal(waiting, Waiting);
    }

    [Fact]
    public void A_resized_pool_keeps_fewer_copies_and_a_cleared_one_none()
    {
        var pools = Create(new());
        var rented = pools.RentObject("rows")!;
        pools.ResizePool("rows", 2);
        test.Run(0.1f);
        Assert.Equal((2, true), (Waiting, rented.IsAlive));
        pools.ClearPool("rows");
        test.Run(0.1f);
        // Clearing also destroys the rented copy, which resizing spared, but the pool itself stays
        // usable.
        Assert.Equal((0, false, true), (Waiting, rented.IsAlive, pools.CanRent("rows")));
    }

    [Fact]
    public void An_idle_pool_empties_slowly_and_at_once_when_memory_is_short()
    {
        Create(new() { PooledExpiration = 1 });
        test.Run(1.6f);
        // Idle copies go one after another and not all together, so 1.6 seconds after creation
        // some of the four are still there.
        Assert.InRange(Waiting, 2, 3);
        MemoryWatch.Warn();
        test.Run(0.1f);
        Assert.Equal(0, Waiting);
    }
}
