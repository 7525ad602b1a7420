using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Shows a battle card. While it charges it is nearly grey, and its colours fill it from the bottom.</summary>
public sealed class CardView : Graphic
{
    static readonly PanelPicture level = new("cardCharge");

    public CardPicture Card { get; set; } = new("Common");

    public string Rarity { set => Card = Card with { Rarity = value }; }
    public string Kind { set => Card = Card with { Kind = value }; }
    public ControlState State { set => Card = Card.State == value ? Card : Card with { State = value }; }
    public string Weapon { set => Card = Card with { Weapon = value }; }
    public int Cost { set => Card = Card with { Cost = value }; }
    public string Level { set => Card = Card with { Level = value }; }
    public int Copies { set => Card = Card with { Copies = value }; }
    public int CopiesNeeded { set => Card = Card with { CopiesNeeded = value }; }
    public string Move { set => Card = Card with { Move = value }; }

    /// <summary>0 to 1: the share of the card's cost that the fighter has.</summary>
    public float Charge { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    protected internal override void Draw(DrawPass pass)
    {
        if (Charge == 1)
        {
            pass.Add(this, Card);
            return;
        }
        var grey = Grey;
        Grey = Math.Max(grey, 0.8f);
        pass.Add(this, Card);
        Grey = Math.Max(grey, 0.3f);
        pass.Add(this, Card, default, pass.Size, new(0, 1 - Charge, 1, 1));
        Grey = grey;
        pass.Add(this, level, new(0, pass.Size.Y * Charge - 1), new Vector2(pass.Size.X, 2));
    }
}
