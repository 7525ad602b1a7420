namespace Quenvar.Lirra.Showcase;

/// <summary>Every widget of the interface, to be tried.</summary>
[GalleryEntry("kit")]
sealed class KitGallery : Component
{
    protected override void OnWake() => KitPage.Open(Object, "Kit");
}

/// <summary>People, cells, cloths, guidance and what the fight shows.</summary>
[GalleryEntry("kit-2")]
sealed class SecondKitGallery : Component
{
    protected override void OnWake() => KitPage.Open(Object, "Kit2");
}

static class KitPage
{
    public static void Open(SceneObject place, string layout)
    {
        place.Add<Canvas>();
        place.Add<Panel>().Style = "screen";
        place.World.Layouts.Build(layout, place);
    }
}
