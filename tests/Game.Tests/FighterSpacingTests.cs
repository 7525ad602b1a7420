using Quenvar.Lirra.BattleUI;

public class FighterSpacingTests
{
    [Theory]
    [InlineData(1, null, 1.5f)]
    [InlineData(1, 1.55f, 1.55f)]
    [InlineData(1, 1.05f, 1.05f)]
    [InlineData(1.75f, 1.25f, 1.75f)]
    [InlineData(3.6f, 4.2f, 3.6f)]
    public void Fighters_get_room_but_no_blow_falls_short(float distance, float? range, float shown)
    {
        var (left, right) = new FighterSpacing().Show(0, distance, range, null, seconds: 5);

        Assert.Equal(shown, right - left, .01f);
    }

    [Fact]
    public void Nobody_gives_way_to_a_lunge_before_it_hits()
    {
        var spacing = new FighterSpacing();

        for (var left = -2.2f; left < -1; left += .1f)
            Assert.InRange(spacing.Show(left, 0, 1.5f, null, .02f).Right, 0, .05f);
    }
}
