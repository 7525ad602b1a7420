/*
 * Checks in each skeleton that the right hand has positive Z and the left hand is its exact
 * mirror, with equal X and Y.
 */
using Quenvar.Forge;

public class SkeletonTests
{
    [Fact]
    public void The_hands_are_on_their_own_sides()
    {
        foreach (var skeleton in Skeleton.ReadAll(Path.Combine(AppContext.BaseDirectory, "content/look")).Values)
        {
            var right = skeleton.Joints[skeleton.IndexOf("handR")];
            Assert.True(right.Z > 0);
            Assert.Equal(right with { Z = -right.Z }, skeleton.Joints[skeleton.IndexOf("handL")]);
        }
    }
}
