/*
 * Shows each change of a fighter's HP as a label that flies outwards and fades. Init subscribes to
 * both fighters, Add fills a label for a change, and OnFrame moves it until its age reaches
 * Duration. The list is a pool: a number whose age has run out stays in it and is taken again.
 */
using System.Numerics;
using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.Battles;

/// <summary>What a fighter loses and gains, flying off beside his head.</summary>
public sealed class DamageNumbers : Component
{
    const int Most = 8;
    const float Duration = .9f, HeavyShare = .12f;

    readonly List<Number> numbers = [];
    BattleLoop loop = null!;

    sealed class Number(Label label)
    {
        public Label Label => label;
        public Vector2 Start, Way;
        /// <summary>
        /// Starts as run out, so OnFrame leaves a new number alone until Add sets its age to 0.
        /// </summary>
        public float Age = Duration;
    }

    /// <summary>Begins a round, after the fighters were made ready for it.</summary>
    public void Init(BattleLoop loop)
    {
        this.loop = loop;
        foreach (var fighter in new[] { loop.Mine, loop.Enemy })
            fighter.Player.BattleController.HPChanged += transaction => Add(fighter, (float)transaction.ChangingHP);
    }

    void Add(BattleFighter fighter, float change)
    {
        if (change == 0 || World.Stage is not { } stage)
            return;
        // While all eight are still flying, Make returns null and the change is not shown.
        var number = numbers.Find(one => one.Age >= Duration) ?? Make();
        if (number == null)
            return;
        var place = stage.Camera.ToPicture(fighter.Find(Bone.Head), World.Screen.Size.X / World.Screen.Size.Y);
        var side = fighter.IsLeft ? -1 : 1;
        // The fight rounds in favour of the one who hits.
        number.Label.Text = change < 0 ? $"{MathF.Ceiling(-change):0}" : $"+{MathF.Ceiling(change):0}";
        number.Label.Style = change < 0 ? "damage" : "healing";
        // With a MaxHP of 1000, a loss above 120 is drawn large; healing makes the left side
        // negative and stays small.
        number.Label.FontSize = -change > (float)fighter.Player.BattleController.MaxHP * HeavyShare ? 104 : 76;
        number.Start = new Vector2(place.X, place.Y) * World.Screen.Size + new Vector2(side * Random.Shared.Next(70, 120), Random.Shared.Next(20, 70));
        number.Way = new(side * Random.Shared.Next(20, 60), Random.Shared.Next(70, 110));
        number.Age = 0;
        number.Label.Rect.Rotation = side * 6;
        number.Label.Visible = true;
    }

    Number? Make()
    {
        if (numbers.Count == Most)
            return null;
        var label = Object.Create($"Number{numbers.Count}").Add<Label>();
        label.Rect.AnchorMin = label.Rect.AnchorMax = default;
        numbers.Add(new(label));
        return numbers[^1];
    }

    protected override void OnFrame()
    {
        foreach (var number in numbers)
        {
            if (number.Age >= Duration)
                continue;
            number.Age += Clock.Delta;
            var way = Math.Min(1, number.Age / Duration);
            var rect = number.Label.Rect;
            rect.Shift = number.Start + number.Way * Ease.OutCubic.At(way);
            // Shrinks from 1.7 to 1 within the first fifth of the flight, 0.18 seconds.
            rect.Scale = new(1 + .7f * MathF.Pow(1 - Math.Min(1, way * 5), 2));
            // Opaque for three quarters of the flight, then fades: at 0.9 of the way, alpha is
            // 0.4.
            number.Label.Alpha = Math.Min(1, (1 - way) * 4);
            // Hides the label in its last pass, because the age check above skips it from then on.
            number.Label.Visible = way < 1;
        }
    }
}
