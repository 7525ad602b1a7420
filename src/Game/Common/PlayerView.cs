using Quenvar.Lirra.Data;

namespace Quenvar.Lirra.Common;

/// <summary>What widgets show of the game data and the player. Sign-in and every change of the player's records fill it in.</summary>
public sealed class PlayerView : Singleton<PlayerView>
{
    /// <summary>The player's records are other ones now.</summary>
    public event Action? Changed;

    /// <summary>The player wants more of a currency, and the screen that he is on lets him go.</summary>
    public event Action<CurrencyID>? MoreWanted;

    public GameData Data { get; set; } = new();
    public LirraUser User { get; private set; } = new();

    /// <summary>The campaign's energy, which grows with time and may lie above its limit.</summary>
    public int Energy { get; private set; }

    public bool IsMale => User.Gender != "ch_gender_f";
    public int EnergyLimit => Data.PlayerLevels.FirstOrDefault(level => level.PlayerLevel == User.Level)?.MaxCampaignEnergy ?? 0;

    public void Take(LirraUser user, int energy)
    {
        (User, Energy) = (user, energy);
        Changed?.Invoke();
    }

    public long AmountOf(CurrencyID currency) =>
        currency == CurrencyID.HardCurrency ? User.HardCurrency
        : currency == CurrencyID.OverchargeCurrency ? User.OverchargeCurrency
        : currency == CurrencyID.CampaignEnergy ? Energy
        : User.SoftCurrency;

    public void WantMore(CurrencyID currency) => MoreWanted?.Invoke(currency);
}
