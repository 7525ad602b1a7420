using Quenvar.Lirra.Battle;

namespace Quenvar.Lirra.BattleUI;

/// <summary>The HUD's part for replays and spectators: both hands with their stamina, and a button that hides the opponent's.</summary>
public sealed class BattleReplayDialog : Component
{
    [Element] CardPanel playerBattleCard = null!;
    [Element] CardPanel opponentBattleCard = null!;
    [Element] StaminaBar playerStamina = null!;
    [Element] StaminaBar opponentStamina = null!;
    [Element] Panel opponentHand = null!;
    [Element] Button hideDeckButton = null!;

    /// <summary>Stored outside the HUD, which is rebuilt for each round.</summary>
    static bool IsOpponentHidden
    {
        get => BattleLoop.Instance.IsOpponentHandHidden;
        set => BattleLoop.Instance.IsOpponentHandHidden = value;
    }

    protected override void OnWake() => hideDeckButton.Clicked += () =>
    {
        IsOpponentHidden = !IsOpponentHidden;
        Refresh();
    };

    // Hides by alpha, because an inactive hand would stop its animations and fall behind the fight.
    void Refresh()
    {
        opponentHand.Alpha = IsOpponentHidden ? 0 : 1;
        hideDeckButton.Text = (IsOpponentHidden ? "replay/battle/show-hand" : "replay/battle/hide-hand").Get();
    }

    public void Init(PlayerController player, PlayerController opponent)
    {
        playerBattleCard.IsWatched = opponentBattleCard.IsWatched = true;
        playerBattleCard.InitCards(player);
        opponentBattleCard.InitCards(opponent);
        playerStamina.Init(player);
        opponentStamina.Init(opponent);
        Refresh();
    }
}
