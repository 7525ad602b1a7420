using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>A place in the hand with the card that lies there. It answers the press, not the click: a fight has no time for more.</summary>
public sealed class BattleCardHolder : PointerTarget
{
    // The brightness of a card while the fighter is busy and while stamina is short, and how fast it changes.
    const float BusyLight = .86f, TooDearLight = .58f, DimSpeed = 9;

    /// <summary>Canvas units by which a card sinks while stamina is short.</summary>
    const float Sinking = 16;

    [Element] CardView view = null!;
    [Element] Icon costDown = null!;
    [Element] SceneObject perkMark = null!;
    [Element] Icon perkArrow = null!;
    Animator animator = null!;
    PlayerBattleCard? shown;
    float light = 1;
    bool wasReady = true;

    public PlayerBattleCard? Card { get; private set; }

    /// <summary>The perks of the fighter whose hand this is.</summary>
    public PlayerPerkController? Perks { get; set; }

    /// <summary>The card that lies here is not the one that shows yet.</summary>
    public bool IsChanging => Card != shown;

    protected override void OnWake()
    {
        animator = Get<Animator>()!;
        animator.ClipEnded += state =>
        {
            if (state is not ("Card_Use" or "Card_Marked" or "NextCard_Out"))
                return;
            Show(Card);
            animator.Play(state == "NextCard_Out" ? "NextCard_In" : "Card_Replace");
        };
        var pictures = FighterStudio.Instance.Pictures;
        WhileAlive(Redraw, on => pictures.Ready += on, off => pictures.Ready -= off);
    }

    /// <summary>Puts a card here at once, or after the old one has left in its way.</summary>
    public void Put(PlayerBattleCard? card, string leaving = "")
    {
        Card = card;
        if (leaving.Length > 0)
            animator.Play(leaving);
        else
            Show(card);
    }

    public void Play(string state) => animator.Play(state);

    /// <summary>Shakes its head, unless the card is on its way.</summary>
    public void Refuse()
    {
        if (animator.State is "Card_Normal" or "Highlight" or "Refused")
            animator.Play("Refused");
    }

    void Show(PlayerBattleCard? card)
    {
        shown?.BattleStaminaChanged -= Redraw;
        shown = card;
        shown?.BattleStaminaChanged += Redraw;
        Redraw();
    }

    protected override void OnDestroy() => shown?.BattleStaminaChanged -= Redraw;

    void Redraw()
    {
        view.Visible = shown != null;
        if (shown == null)
            return;
        view.Card = Draw(shown) with { State = view.Card.State };
        ShowMarks(shown);
    }

    /// <summary>The picture of a card. Its figure may still be on the way, and whoever asks early has it in time.</summary>
    public static CardPicture Draw(PlayerBattleCard card)
    {
        var (data, config) = (card.GameData, card.ActionsConfig);
        var move = config.AttackType?.Value ?? config.DefenseType?.Value ?? config.SupportType!.Value;
        var kind = data.CardType!.Value;
        return new(data.Rarity.Value)
        {
            IsInHand = true,
            Kind = kind,
            Cost = card.BattleStaminaCost,
            Move = move,
            // Bright steel stands out on all three grounds; red or blue metal would not.
            Relief = FighterStudio.Instance.Pictures.Card(move, data.WeaponType!.Value, kind, Rarity.Common.Value),
        };
    }

    /// <summary>What the fighter's perks make of the card now: cheaper, stronger, or a better cure.</summary>
    void ShowMarks(PlayerBattleCard card)
    {
        costDown.Visible = card.IsStaminaCostLowered;
        var isCure = card.IsHealCard && Perks?.EffectValues[PerkEffectValueKeys.HealEffectiveness] > FP.Zero;
        var isMarked = isCure || IsStronger(card);
        perkMark.SetActive(isMarked);
        if (isMarked)
            perkArrow.Color = World.Screen.Painter.FindColor(isCure ? "success" : "madderLight");
    }

    // Asked in every frame, so without a query.
    bool IsStronger(PlayerBattleCard card)
    {
        for (var i = 0; i < Perks?.OwnPerks.Count; i++)
            if (Perks.OwnPerks[i] is { GameData.PerkEffect.Kind: PerkEffectKind.IncreaseDamage } perk && perk.PerkValue > FP.Zero && perk.Trigger.IsCardConditionValid(perk.Owner, card))
                return true;
        return false;
    }

    /// <param name="stamina">What there is to pay with.</param>
    /// <param name="isUsable">The fighter can take a card now.</param>
    public void Update(float stamina, bool isUsable, bool isSelected)
    {
        if (shown == null)
            return;
        isSelected |= animator.State == "Card_Marked";
        var isReady = stamina >= shown.BattleStaminaCost;
        // A card that is short of stamina never looks full.
        view.Charge = isReady || isSelected ? 1 : stamina / shown.BattleStaminaCost * .9f;
        view.State = isSelected ? ControlState.Selected : ControlState.Normal;
        var target = isSelected ? 1 : !isReady ? TooDearLight : isUsable ? 1 : BusyLight;
        light += Math.Clamp(target - light, -DimSpeed * Clock.Delta, DimSpeed * Clock.Delta);
        view.Rect.Shift = new(0, -Sinking * Math.Max(0, (BusyLight - light) / (BusyLight - TooDearLight)));
        var tone = (byte)(255 * light);
        view.Tint = new(tone, tone, tone);
        ShowMarks(shown);
        if (isReady && !wasReady && isUsable && animator.State == "Card_Normal")
            animator.Play("Highlight");
        wasReady = isReady;
    }
}
