namespace Quenvar.Lirra.Effects;

/// <summary>The auras of one fighter. Their effects all show together; their glows share armour, face and weapon by priority.</summary>
public sealed class AuraPlayer(FXController owner, FXData data)
{
    /// <summary>A glow fades, and rewinds, at this many times the speed of the clock.</summary>
    const float FadeSpeed = 1.5f;
    const float ShowSpeed = 10, HiddenByHit = .45f;

    /// <summary>By priority: the glow of a later one covers that of an earlier one.</summary>
    readonly List<Playing> playing = [];

    /// <summary>The names of the auras that have not been hidden.</summary>
    public IEnumerable<string> Shown => playing.Where(aura => aura.Left > 0).Select(aura => aura.Name);

    /// <summary>Starts an aura and its children, or rewinds them if they show already.</summary>
    /// <param name="seconds">The time after which it hides by itself.</param>
    public void Show(string name, float seconds = float.PositiveInfinity) => Show(name, name, seconds);

    /// <summary>Lets an aura and its children fade.</summary>
    public void Hide(string name)
    {
        foreach (var aura in playing)
            if (aura.Root == name)
                aura.Stop();
    }

    public void HideAll() => playing.ForEach(aura => aura.Stop());

    /// <summary>Hides lasting auras for a moment, and ends timed ones.</summary>
    public void HideOnGetHit()
    {
        foreach (var aura in playing.Where(aura => aura.State.HideOnGetHit))
            if (float.IsFinite(aura.Left))
                aura.Stop();
            else
            {
                aura.HiddenFor = HiddenByHit;
                aura.Share = 0;
            }
    }

    internal void Advance(float seconds, Span<SurfaceGlow> glows)
    {
        glows.Clear();
        foreach (var aura in playing)
        {
            aura.Advance(seconds);
            for (var slot = 0; slot < glows.Length; slot++)
                if (aura.State.Covers((GlowSlot)slot))
                    glows[slot] = glows[slot].Under(aura.State.GlowAt(aura.Time, aura.Age), aura.Share);
        }
        playing.RemoveAll(aura => aura is { Left: <= 0, Share: <= 0 });
    }

    void Show(string name, string root, float seconds)
    {
        var state = data.Auras[name];
        if (playing.Find(aura => aura.Name == name && aura.Root == root && aura.Left > 0) is { } shown)
        {
            shown.Left = Math.Max(shown.Left, seconds);
            shown.IsRewinding = shown.Time > state.ReplayTimeStamp;
            if (state.HideFXOnReplay)
                StartEffects(shown);
        }
        else
        {
            var started = new Playing(name, root, state) { Left = seconds };
            playing.Insert(playing.FindLastIndex(aura => aura.State.Priority <= state.Priority) + 1, started);
            StartEffects(started);
        }
        foreach (var child in state.Children)
            Show(child, root, seconds);
    }

    void StartEffects(Playing aura)
    {
        aura.EndEffects();
        aura.Effects = [.. aura.State.Templates.SelectMany(template => owner.Place(template, aura.State.Color, asChild: true))];
    }

    /// <param name="root">The aura that was asked for: itself, or the one whose child it is.</param>
    sealed class Playing(string name, string root, AuraState state)
    {
        public string Name => name;
        public string Root => root;
        public AuraState State => state;
        public LiveEffect[] Effects { get; set; } = [];

        /// <summary>The position on its curves, in seconds.</summary>
        public float Time { get; private set; }
        public float Age { get; private set; }
        public bool IsRewinding { get; set; }

        /// <summary>Seconds until it hides.</summary>
        public float Left { get; set; }
        public float HiddenFor { get; set; }

        /// <summary>How much of it shows over the glows below it, 0 to 1.</summary>
        public float Share { get; set; }

        public void Advance(float seconds)
        {
            Age += seconds;
            HiddenFor -= seconds;
            Time = Math.Min(state.Length, Time + (IsRewinding ? -FadeSpeed : 1) * seconds);
            if (IsRewinding && Time <= state.ReplayTimeStamp)
            {
                Time = state.ReplayTimeStamp;
                IsRewinding = false;
            }
            if (Left > 0 && (Left -= seconds) <= 0)
                Stop();
            Share = Math.Clamp(Share + (Left > 0 && HiddenFor <= 0 ? ShowSpeed : -FadeSpeed * state.FadeFactor) * seconds, 0, 1);
        }

        public void Stop()
        {
            Left = 0;
            EndEffects();
        }

        public void EndEffects()
        {
            foreach (var effect in Effects)
                effect.End();
        }
    }
}
