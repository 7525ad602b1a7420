using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Fighters;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>One slot of the hand with its card. It reacts to the press instead of the click, to save time.</summary>
public sealed class BattleCardHolder : PointerTarget
{
    // The brightness of a card while the fighter is busy and while stamina is short, and how fast it changes.
    const float BusyLight = .86f, UnaffordableLight = .58f, DimSpeed = 9;

    /// <summary>How far a card moves down while stamina is short, in canvas units.</summary>
    const float UnaffordableShift = 16;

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

    /// <summary>The preview of the next card, whose marks are white.</summary>
    public bool IsNextCard { get; set; }

    /// <summary>The animation from the old card to <see cref="Card"/> is still running.</summary>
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

    /// <summary>Shows a card at once, or after the old one has played its leaving animation.</summary>
    public void Put(PlayerBattleCard? card, string leaving = "")
    {
        Card = card;
        if (leaving.Length > 0)
            animator.Play(leaving);
        else
            Show(card);
    }

    public void Play(string state) => animator.Play(state);

    /// <summary>Shakes the card, unless it is being replaced.</summary>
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

    /// <summary>Describes the picture of a card. The first call starts to render its figure, so call it early.</summary>
    public static CardPicture Draw(PlayerBattleCard card)
    {
        var data = card.GameData;
        var config = card.ActionsConfig;
        var move = config.AttackType?.Value ?? config.DefenseType?.Value ?? config.SupportType!.Value;
        var kind = data.CardType!.Value;
        return new(data.Rarity.Value)
        {
            IsInHand = true,
            Kind = kind,
            Weapon = data.WeaponType?.Symbol,
            Cost = card.BattleStaminaCost,
            Move = move,
            // The bright steel of common cards stands out on all three card colours; red or blue metal would not.
            Relief = FighterStudio.Instance.Pictures.Card(move, data.WeaponType!.Value, kind, Rarity.Common.Value),
        };
    }

    /// <summary>Marks a card that the fighter's perks make cheaper, stronger or better at healing.</summary>
    void ShowMarks(PlayerBattleCard card)
    {
        costDown.Visible = card.IsStaminaCostLowered;
        if (IsNextCard)
            costDown.Color = Color.White;
        var isCure = card.IsHealCard && Perks?.EffectValues[PerkEffectValueKeys.HealEffectiveness] > FP.Zero;
        var isMarked = isCure || IsStronger(card);
        perkMark.SetActive(isMarked);
        if (isMarked)
            perkArrow.Color = IsNextCard ? Color.White : World.Screen.Painter.FindColor(isCure ? "success" : "madderLight");
    }

    // Called in every frame, so a loop avoids the allocations of a query.
    bool IsStronger(PlayerBattleCard card)
    {
        for (var i = 0; i < Perks?.OwnPerks.Count; i++)
            if (Perks.OwnPerks[i] is { GameData.PerkEffect.Kind: PerkEffectKind.IncreaseDamage } perk
                && perk.PerkValue > FP.Zero && perk.Trigger.IsCardConditionValid(Perks.Player, card))
                return true;
        return false;
    }

    /// <param name="stamina">The fighter's current stamina.</param>
    /// <param name="isUsable">The fighter can take a card now.</param>
    public void Update(float stamina, bool isUsable, bool isSelected)
    {
        if (shown == null)
            return;
        isSelected |= animator.State == "Card_Marked";
        var isReady = stamina >= shown.BattleStaminaCost;
        // Stays visibly below full while stamina is short.
        view.Charge = isReady || isSelected ? 1 : stamina / shown.BattleStaminaCost * .9f;
        view.State = isSelected ? ControlState.Selected : ControlState.Normal;
        var target = isSelected ? 1 : !isReady ? UnaffordableLight : isUsable ? 1 : BusyLight;
        light += Math.Clamp(target - light, -DimSpeed * Clock.Delta, DimSpeed * Clock.Delta);
        view.Rect.Shift = new(0, -UnaffordableShift * Math.Max(0, (BusyLight - light) / (BusyLight - UnaffordableLight)));
        var tone = (byte)(255 * light);
        view.Tint = new(tone, tone, tone);
        ShowMarks(shown);
        if (isReady && !wasReady && isUsable && animator.State == "Card_Normal")
            animator.Play("Highlight");
        wasReady = isReady;
    }
}
