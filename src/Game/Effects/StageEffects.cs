namespace Quenvar.Lirra.Effects;

/// <summary>
/// The particle effects, damage numbers and camera shake of a stage. Effects that are started in the same order always look
/// the same. Bursts and frames allocate no memory.
/// </summary>
public sealed class StageEffects
{
    readonly List<LiveEffect> live = [];
    readonly Stack<LiveEffect> spare = new();
    readonly DamageNumbers numbers;
    uint started;

    public StageEffects(Stage stage, EffectBook book)
    {
        Stage = stage;
        Book = book;
        numbers = new(book);
        foreach (var layer in Enum.GetValues<EffectLayer>())
            stage.Effects.Add(new Painter(this, layer));
        stage.Effects.Add(numbers);
    }

    public Stage Stage { get; }
    public EffectBook Book { get; }
    public CameraShake Shake { get; } = new();

    /// <summary>Stops the effects and numbers of a paused fight. The fires of the scenery burn on.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Starts a short effect, such as "hit heavy".</summary>
    /// <param name="facing">1 when whoever causes it looks to the right, -1 to the left.</param>
    public void Burst(string name, Vector3 at, float facing = 1, Vector3? tint = null) => Start(name, at, facing, tint, stays: false);

    /// <summary>Starts an effect that lasts until it is ended, such as an aura. Null for an unknown name.</summary>
    public LiveEffect? Keep(string name, Vector3 at, float facing = 1, Vector3? tint = null) => Start(name, at, facing, tint, stays: true);

    /// <summary>Shows a number in the colour of its style, with that style's burst; below 1 the burst alone.</summary>
    public void Number(int value, NumberStyle style, Vector3 at)
    {
        var look = Book.FX.Numbers[style];
        if (look.Burst != null)
            Burst(look.Burst, at, tint: look.Color);
        if (value >= 1)
            Number(value, at, look.Color);
    }

    /// <summary>Shows a number that jumps out and rises.</summary>
    public void Number(int value, Vector3 at, Vector3? tint = null) => numbers.Show(value, at, tint ?? Vector3.One);

    public void Advance(float seconds)
    {
        var fightSeconds = IsPaused ? 0 : seconds;
        for (var i = live.Count - 1; i >= 0; i--)
        {
            live[i].Advance(live[i].IsScenery ? seconds : fightSeconds);
            if (live[i].IsOver)
                Remove(i);
        }
        numbers.Advance(fightSeconds);
        Shake.Advance(seconds);
    }

    /// <summary>Removes everything at once and restarts the random sequence.</summary>
    public void Clear()
    {
        live.Clear();
        numbers.Clear();
        started = 0;
    }

    LiveEffect? Start(string name, Vector3 at, float facing, Vector3? tint, bool stays)
    {
        if (Book.Find(name) is not { } record)
            return null;
        // The caller holds a lasting effect, so only bursts are reused.
        var effect = !stays && spare.TryPop(out var used) ? used : new();
        effect.Start(record, ++started * 104729, at, facing, tint ?? Vector3.One, stays);
        live.Add(effect);
        if (record.Shake > 0)
            Shake.Start(record.Shake);
        return effect;
    }

    void Remove(int place)
    {
        if (!live[place].IsKept)
            spare.Push(live[place]);
        live.RemoveAt(place);
    }

    sealed class Painter(StageEffects owner, EffectLayer layer) : IStageEffect
    {
        public EffectLayer Layer => layer;

        public void Draw(EffectBatch batch)
        {
            // Drawn without a depth test: a flash on the chest must not be cut off by the shield.
            batch.IsInFront = layer == EffectLayer.Front;
            foreach (var effect in owner.live)
                effect.Draw(batch, layer);
            batch.IsInFront = false;
        }
    }
}
