using Quenvar.Lirra.Effects;

public class EffectTests
{
    static readonly EffectBook book = new(ContentFiles.PathOf("look"));

    readonly Stage stage = new();
    readonly EffectBatch batch = new();
    readonly StageEffects effects;

    public EffectTests() => effects = new(stage, book);

    [Fact]
    public void The_same_blows_look_the_same_again()
    {
        Fight(20);
        var first = batch.Vertices.ToArray();
        effects.Clear();
        Fight(20);

        Assert.NotEmpty(first);
        Assert.Equal(first, batch.Vertices.ToArray());
    }

    [Fact]
    public void A_fight_takes_no_new_memory_for_its_effects()
    {
        Fight(200);
        // Otherwise a collection during the fight, caused by another test, would count the rest of this thread's allocation buffer.
        GC.Collect(0);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Fight(200);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    void Fight(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            if (frame % 10 == 0)
            {
                effects.Burst("hit heavy", new(frame % 3, 1, 0));
                effects.Number(128, Vector3.UnitY);
            }
            effects.Advance(1 / 60f);
            batch.Begin(stage.Camera);
            foreach (var effect in stage.Effects)
                effect.Draw(batch);
        }
    }
}
