/*
 * Lets the player put a badge together from a crest and a colour. Init builds a cell for each
 * crest and a toggle for each colour, and clicks on either go through Select, which keeps the
 * choice and repaints the crests. The caller gets the result when OK is pressed.
 */
namespace Quenvar.Lirra.Clans;

/// <summary>All crests in the chosen colour, above a strip of all colours.</summary>
public sealed class ClanBadgeSelectDialog : ClanLirraDialog
{
    [Element] Grid itemsContainer = null!;
    [Element] HorizontalToggleList<GameDataClanBadge> colors = null!;
    [Element] Button okButton = null!;
    [Element] Button backButton = null!;
    readonly Dictionary<string, ClanBadge> crests = [];
    ClanBadgeData selected = null!;

    /// <param name="badgeSelected">Not called when the player goes back.</param>
    public void Init(ClanBadgeData badge, Action<ClanBadgeData> badgeSelected)
    {
        foreach (var part in GameData.Current.ClanBadges)
            if (part.IsCrest)
                AddCrest(part.BadgeId);
            else
                AddColor(part).SetWithoutReport(part.BadgeId == badge.BadgeColor);
        // The handler copies the current selection, which is null until Select runs at the end of
        // Init. That is why the toggles above are set without a report.
        colors.DataChanged += color => Select(selected with { BadgeColor = color.BadgeId });
        backButton.Clicked += OnBackButton;
        okButton.Clicked += () =>
        {
            badgeSelected(selected);
            Close();
        };
        Select(badge);
    }

    void AddCrest(string crestID)
    {
        var cell = crests[crestID] = World.Layouts.Build<ClanBadge>(itemsContainer.Object);
        cell.Object.Name = crestID;
        cell.Style = "badgeCell";
        cell.Sound = nameof(SoundIDs.GeneralClick);
        cell.Clicked += () => Select(selected with { BadgeCrest = crestID });
    }

    Toggle AddColor(GameDataClanBadge part)
    {
        var toggle = colors.AddElement(part);
        toggle.Object.Name = part.BadgeId;
        toggle.Style = $"badgeColor/{part.GetColor()}";
        return toggle;
    }

    void Select(ClanBadgeData badge)
    {
        selected = badge;
        foreach (var (crestID, cell) in crests)
        {
            // Each cell keeps its own crest and takes the chosen colour, so a new colour changes
            // the whole grid.
            cell.SetData(badge with { BadgeCrest = crestID });
            cell.IsChosen = crestID == badge.BadgeCrest;
        }
    }
}
