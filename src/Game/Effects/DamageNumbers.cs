namespace Quenvar.Lirra.Effects;

/// <summary>Numbers that jump out of a fighter, rise and fade.</summary>
sealed class DamageNumbers(EffectBook book) : IStageEffect
{
    const int Capacity = 16;
    const float Length = 1.1f, Jump = .12f, FadeAt = .75f, Rise = .35f, Lean = .1f;

    /// <summary>Half the height of a digit's picture, in metres, and the distance to the next digit.</summary>
    const float HalfHeight = .165f, DigitStep = .145f, Width = DigitStep * 6, Line = HalfHeight * 2.2f;

    readonly (int Value, Vector3 At, Vector3 Tint, float Age)[] numbers = new (int, Vector3, Vector3, float)[Capacity];
    int next;

    public EffectLayer Layer => EffectLayer.Front;

    public void Show(int value, Vector3 at, Vector3 tint)
    {
        // From the newest to the oldest: each number that would touch the one below it moves a line above that.
        var below = at.Y;
        for (var back = 1; back <= Math.Min(next, Capacity); back++)
        {
            ref var number = ref numbers[(next - back) % Capacity];
            var height = number.At.Y + Rise * number.Age / Length;
            if (number.Age == 0 || MathF.Abs(number.At.X - at.X) > Width || height < at.Y - Line)
                continue;
            below = Math.Max(height, below + Line);
            number.At.Y += below - height;
        }
        numbers[next++ % Capacity] = (value, at, tint, float.Epsilon);
    }

    public void Clear() => Array.Clear(numbers);

    public void Advance(float seconds)
    {
        foreach (ref var number in numbers.AsSpan())
            if (number.Age > 0)
                number.Age = number.Age < Length ? number.Age + seconds : 0;
    }

    public void Draw(EffectBatch batch)
    {
        batch.IsInFront = true;
        foreach (ref readonly var number in numbers.AsSpan())
            if (number.Age > 0)
                Draw(batch, number.Value, number.At + Vector3.UnitY * (Rise * number.Age / Length), number.Tint, number.Age);
        batch.IsInFront = false;
    }

    void Draw(EffectBatch batch, int value, Vector3 at, Vector3 tint, float age)
    {
        var jumped = Math.Min(1, age / Jump);
        var size = jumped < 1 ? .5f + jumped : 1 + .5f * MathF.Exp(-18 * (age - Jump));
        var color = new Vector4(tint, Math.Clamp((Length - age) / (Length * (1 - FadeAt)), 0, 1));
        var half = new Vector2(HalfHeight * book.DigitShape.Width / book.DigitShape.Height, HalfHeight) * size;
        var step = (batch.Right * MathF.Cos(Lean) + batch.Up * MathF.Sin(Lean)) * (DigitStep * size);
        var count = 1;
        for (var rest = value; rest >= 10; rest /= 10)
            count++;
        // The last digit first, so that each lies over the one to its right.
        for (var place = count - 1; place >= 0; place--, value /= 10)
            batch.Sprite(book.Digits[value % 10], at + step * (place - (count - 1) / 2f), half, color, EffectBlend.Cover, Lean);
    }
}
