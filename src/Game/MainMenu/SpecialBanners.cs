using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.MainMenu;

/// <summary>The kinds of offer in the carousel, in their order.</summary>
public enum SpecialBannerType { EventLootBox, Promotion, Skin }

/// <summary>An offer in the main menu's carousel.</summary>
/// <param name="End">A time of the server; null for an offer without an end.</param>
public sealed record SpecialBanner(SpecialBannerType Type, string Title, string ImageURL, DateTime? End)
{
    public GameLocation Location => Type == SpecialBannerType.Skin ? GameLocation.ShopSkin : GameLocation.ShopOffer;
}

/// <summary>Collects the offers for the carousel. A feature adds its source at sign-in, with the signals that change it.</summary>
public sealed class SpecialBanners : GameFeature<SpecialBanners>
{
    readonly List<Func<IEnumerable<SpecialBanner>>> sources = [];

    public Signal Changed { get; } = new();

    public IReadOnlyList<SpecialBanner> All =>
        [.. sources.SelectMany(source => source()).Where(banner => !(banner.End <= Now)).OrderBy(banner => banner.Type)];

    static DateTime Now => BackendService.Instance.ServerDateTime;

    public void Add(Func<IEnumerable<SpecialBanner>> source, params ReadOnlySpan<SignalSource> changes)
    {
        sources.Add(source);
        Follow(Changed.Raise, changes);
    }

    protected override void OnSignedIn() => Add(GetEventLootBoxes,
        EventLootBoxManager.Instance.EventLootBoxDataChanged, CurrentPlayer.UserSegmentManager.UserSegmentDataChanged);

    static IEnumerable<SpecialBanner> GetEventLootBoxes() =>
        from box in EventLootBoxManager.Instance.GetAllEventLootBoxes()
        where box.IsMainMenuBanner && box.IsAvailable(Now) && CurrentPlayer.UserSegmentManager.IsPartOfSegment(box.UserSegment)
        orderby box.CampaignOrder descending
        select new SpecialBanner(SpecialBannerType.EventLootBox, box.Name.Get(),
            box.MainMenuBannerImageURL.For(LocalizationManager.Instance.CurrentLanguageCode), box.EndDate);
}
