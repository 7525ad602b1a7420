using Quenvar.Forge;

public class SkeletonTests
{
    [Fact]
    public void Bones_hang_on_their_own_side()
    {
        foreach (var skeleton in Skeleton.ReadAll(Path.Combine(AppContext.BaseDirectory, "content/look")).Values)
        {
            var left = skeleton.IndexOf("handL");
            Assert.Equal("forearmL", skeleton.Bones[skeleton.Parents[left]]);
            Assert.Equal("chest", skeleton.Bones[skeleton.Parents[skeleton.IndexOf("clavicleL")]]);
            Assert.Equal("pelvis", skeleton.Bones[skeleton.Parents[skeleton.IndexOf("thighR")]]);
            Assert.Equal("footL", skeleton.Bones[skeleton.Parents[skeleton.IndexOf("toeL")]]);
            Assert.Equal(-1, skeleton.Parents[skeleton.IndexOf("weapon")]);
            Assert.Equal(-skeleton.Joints[skeleton.IndexOf("handR")].Z, skeleton.Joints[left].Z);
        }
    }
}
