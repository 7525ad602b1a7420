/*
 * Compares a fighter drawn from separate piece meshes with the same fighter drawn from one merged
 * body. A slot button changes the worn piece and dresses the avatar again, which also starts a
 * background build of the separate meshes. The frame loop waits for both, then swaps the model's
 * parts, and does so again only when the fighter or the toggle changes.
 */
using Quenvar.Media;

namespace Quenvar.Lirra.Showcase;

/// <summary>A woman of five pieces, which change one by one and are drawn separately or as one merged mesh.</summary>
[GalleryEntry("equipment-combination")]
sealed class EquipmentCombinationGallery : WidgetGallery
{
    protected override void Fill(GameData data) => World.Layouts.Build<EquipmentCombinationPage>(Object).Init(data);
}

sealed class EquipmentCombinationPage : Component
{
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] SceneObject slotButtons = null!;
    [Element] Toggle combine = null!;
    [Element] Label partsText = null!;

    readonly Dictionary<EquipmentSlotType, GameDataEquipment> worn = [];
    Task<MeshData[]> separate = null!;
    (FighterModel Fighter, bool IsCombined)? shown;

    public void Init(GameData data)
    {
        var bySlot = data.Equipments.ToLookup(piece => piece.SlotID);
        foreach (var slot in bySlot)
            worn[slot.Key] = slot.First();
        foreach (var button in slotButtons.GetAllInChildren<Button>(includeInactive: true))
        {
            // Each button must be named exactly like a slot, or the parse throws.
            var slot = Enum.Parse<EquipmentSlotType>(button.Name);
            button.Clicked += () =>
            {
                // Takes the piece after the worn one and wraps at the end: with A, B and C,
                // wearing B gives C, and wearing C leaves nothing, so A follows.
                worn[slot] = bySlot[slot].SkipWhile(piece => piece != worn[slot]).Skip(1).FirstOrDefault() ?? bySlot[slot].First();
                Dress(data);
            };
        }
        Dress(data);
    }

    void Dress(GameData data)
    {
        var (studio, quality) = (FighterStudio.Instance, FighterStudio.Instance.Quality);
        var look = AvatarLook.Create(data, new(), Gender.Female, worn.Values, studio.Wardrobe);
        avatarRenderer.Show(look);
        separate = World.Expect(Task.Run(() => studio.Figures.BuildSeparately(look, quality)));
        // Forgets what was drawn, so the next ready frame sets the parts even if fighter and
        // toggle compare equal.
        shown = null;
    }

    protected override void OnFrame()
    {
        // The separate meshes are awaited in merged mode too, so a later toggle can switch at
        // once.
        if (avatarRenderer.Avatar is not { IsReady: true, Fighter: { } fighter } || !separate.IsCompleted
            || shown == (fighter, combine.IsOn))
            return;
        shown = (fighter, combine.IsOn);
        var figure = fighter.Figure.Figure;
        // The task has completed by now, so Result does not block; it throws if the build failed.
        MeshData[] body = combine.IsOn ? [figure.Body] : separate.Result;
        // Face and weapon stay parts of their own in both modes, so the merged figure counts 3
        // parts.
        fighter.Model.Parts = [new(figure.Face.Neutral), .. body.Select(mesh => new ModelPart(mesh)), new(figure.Weapon!, TwoSided: true)];
        partsText.Text = $"{fighter.Model.Parts.Count} parts drawn";
    }
}
