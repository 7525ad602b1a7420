/*
 * Compares fixed-point numbers, which keep 32 bits after the point, with exact BigInteger
 * arithmetic, and the generator with its known output.
 */
using System.Numerics;
using Quenvar.Numerics;

public class FPTests
{
    [Theory]
    [InlineData("12.5", 12.5)]
    [InlineData("-0.25", -0.25)]
    [InlineData("3.000", 3)]
    [InlineData("1.2.3", 0)]
    [InlineData("99999999999", 0)]
    public void Decimal_text_is_read_exactly_or_as_zero(string text, double expected) =>
        Assert.Equal(FP.FromFloat(expected), FP.Parse(text));

    [Fact]
    public void Products_round_down_and_quotients_to_nearest()
    {
        var random = new Random(7);
        for (var i = 0; i < 20_000; i++)
        {
            var a = random.NextInt64(long.MinValue, long.MaxValue) >> random.Next(64);
            var b = random.NextInt64(long.MinValue, long.MaxValue) >> random.Next(62);
            if (b == 0)
                continue;
            // The shift rounds towards negative infinity, and the mask keeps the low 64 bits, so a
            // product that is too large wraps.
            var product = (long)(ulong)(((BigInteger)a * b >> 32) & ulong.MaxValue);
            Assert.Equal(product, (FP.FromRaw(a) * FP.FromRaw(b)).Raw);

            // Twice the quotient, cut to a whole number. Adding 1 and halving rounds halves away
            // from zero: 5 gives 3. Quotients out of range are clamped, not wrapped.
            var doubled = BigInteger.Abs((BigInteger)a << 33) / BigInteger.Abs(b);
            var quotient = (doubled + 1) / 2 * (a < 0 == b < 0 ? 1 : -1);
            var expected = (long)BigInteger.Min(BigInteger.Max(quotient, long.MinValue), long.MaxValue);
            Assert.Equal(expected, (FP.FromRaw(a) / FP.FromRaw(b)).Raw);
        }
        Assert.Equal(-FP.One, FP.Half / FP.Zero);
    }

    [Fact]
    public void The_generator_gives_the_known_numbers()
    {
        var generator = new MersenneTwister(5489);
        Assert.Equal(3499211612u, generator.Next());
        // Skips outputs 2 to 9999, so the next one is the 10000th.
        for (var i = 2; i < 10_000; i++)
            generator.Next();
        Assert.Equal(4123659995u, generator.Next());
    }
}
