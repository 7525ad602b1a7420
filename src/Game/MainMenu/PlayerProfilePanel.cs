using System.Globalization;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The player's name, level and experience bar.</summary>
public sealed class PlayerProfilePanel : Component
{
    [Element] Label playerName = null!;
    [Element] Label currentLevel = null!;
    [Element] ProgressBar progressBar = null!;

    protected override void OnWake()
    {
        if (!CurrentPlayer.Exists)
            return;
        Follow(Refresh, CurrentPlayer.Data.UserDataChanged);
        Refresh();
    }

    void Refresh()
    {
        var profile = CurrentPlayer.Profile;
        playerName.Text = profile.GetShownName();
        currentLevel.Text = profile.Level.ToString(CultureInfo.InvariantCulture);
        var reached = GameData.Current.GetPlayerLevelByLevel(profile.Level)?.MinimumExperienceRequired ?? 0;
        var next = GameData.Current.GetPlayerLevelByLevel(profile.Level + 1, allowNull: true)?.MinimumExperienceRequired;
        // The bar is full at the level cap.
        progressBar.Value = next > reached ? (profile.XP - reached) / (float)(next.Value - reached) : 1;
    }
}
