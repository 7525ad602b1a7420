using System.Globalization;
using Quenvar.Forge;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Fighters;

public class FighterMotionTests
{
    static readonly IReadOnlyDictionary<string, Skeleton> bodies = Skeleton.ReadAll(Path.Combine(ContentFiles.Folder, "look"));
    static readonly MotionBook book = LoadOnArabicDesktop();

    /// <summary>Arabic has another minus sign, which must not change how numbers are read.</summary>
    static MotionBook LoadOnArabicDesktop()
    {
        var own = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new("ar");
        var book = FighterMotion.Load(ContentFiles.Folder);
        CultureInfo.CurrentCulture = own;
        return book;
    }

    [Fact]
    public void Every_state_of_the_fight_has_a_clip_for_each_weapon()
    {
        HitStrength[] otherStrengths = [HitStrength.None, HitStrength.BlockLoop, HitStrength.StunLoop];
        var names =
            from state in Enum.GetValues<AnimationState>()
            where state != AnimationState.None
            from strength in state == AnimationState.GetHit ? Enum.GetValues<HitStrength>().Except(otherStrengths) : otherStrengths
            from direction in Enum.GetValues<HitDirection>()
            from gender in "mf"
            select FighterMotion.GetClipName(state, AnimStateParams.Default with { Strength = strength, Direction = direction }, gender);

        var missing =
            from name in names.Distinct()
            from set in book.Sets
            where book.Find(set.Name, name) is null
            select $"{set.Name}/{name}";

        Assert.Empty(missing);
    }

    [Theory]
    [InlineData("male")]
    [InlineData("female")]
    public void No_clip_breaks_a_body_or_misses_its_blow(string body) => Assert.Empty(MotionCheck.Findings(book, bodies[body]));

    [Fact]
    public void Animator_blends_from_what_it_shows_and_reports_the_end_once()
    {
        var animator = new FighterAnimator(book, "sword", bodies["male"]) { Enabled = false };
        var ended = new List<string>();
        animator.Ended += clip => ended.Add(clip.Name);
        animator.Play("HeavyStrike");
        animator.Advance(.6f);
        var raised = animator.Body.AlongBlade(1);

        animator.Update(1);
        animator.Play("FullSlow", blend: .1f);
        animator.Advance(.001f);

        Assert.True((animator.Body.AlongBlade(1) - raised).Length() < .05f);
        Assert.Equal((.68f, true), (animator.NextLength, animator.InTransition));
        animator.Advance(.7f);
        animator.Advance(.7f);
        Assert.Equal(["FullSlow"], ended);
        Assert.False(animator.InTransition);
    }

    [Theory]
    [InlineData("GetHit_Heavy_Up", true)]
    [InlineData("GetHit_Knockback", true)]
    [InlineData("GetHit_Dead_Up", false)]
    public void A_blow_on_the_ground_leaves_the_fighter_there_before_he_gets_up(string blow, bool getsUp)
    {
        var animator = new FighterAnimator(book, "sword", bodies["male"]);
        animator.Play("GetHit_Knockdown");
        animator.Update(.5f);

        animator.Play(blow);
        animator.Update(.2f);

        Assert.InRange(animator.Body[Bone.Head].Y, 0, .5f);
        animator.Update(1.3f);
        Assert.Equal(getsUp, animator.Body[Bone.Head].Y > 1);
    }
}
