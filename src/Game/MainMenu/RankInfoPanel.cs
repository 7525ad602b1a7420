namespace Quenvar.Lirra.MainMenu;

/// <summary>The player's rank and rating, and the rating or the level that he lacks for the next rank.</summary>
public sealed class RankInfoPanel : Component
{
    [Element] Image rankIcon = null!;
    [Element] Icon warningRankVFX = null!;
    [Element] Label rating = null!;

    protected override void OnWake()
    {
        if (!CurrentPlayer.Exists)
            return;
        Follow(Refresh, CurrentPlayer.Data.UserDataChanged);
        Refresh();
    }

    void Refresh()
    {
        // On buffer rating: below the rank's requirement, but not yet demoted.
        warningRankVFX.Visible = CurrentPlayer.Profile.IsOnBufferRating;
        rating.Text = CurrentPlayer.Profile.PVPRating.ToText();
        if (CurrentPlayer.Profile.GetPVPRank() is not { } rank)
            return;
        rankIcon.Sprite = rank.GetRankSpritePath();
        if (GameData.Current.GetPVPRankByValue(rank.Rank + 1) is { } next)
            rating.Text += $" <color=textSecondary>/ {next.GetMissingLevel() ?? next.PVPRatingRequire.ToText()}</color>";
    }
}
