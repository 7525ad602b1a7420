/*
 * Dresses one avatar on an arena stage and changes a single piece at a time. Waking puts on the
 * first piece of each slot; after that every frame adds to a timer, which swaps in the next piece
 * and rebuilds the look when it runs out. The worn dictionary holds one piece per slot and is the
 * source of each look.
 */
using Quenvar.Json;
using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Showcase;

/// <summary>A player's fighter who puts on one piece after the other.</summary>
[GalleryEntry("avatar")]
sealed class AvatarGallery : Component
{
    const float SecondsPerPiece = 2.5f;

    /// <summary>
    /// Built here from the authored content, so no player has to sign in to supply the game data.
    /// </summary>
    readonly GameData data = JsonText.Read<GameData>(
        new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), DateTime.UtcNow).Build(DateTime.UtcNow))!;
    readonly LirraUser user = new()
    {
        FacePreset = "ch_face_f_02", HairColor = "ch_hair_copper", EyeColor = "ch_eye_moss", SkinColor = "ch_skin_2",
    };
    readonly Dictionary<EquipmentSlotType, GameDataEquipment> worn = [];
    Avatar avatar = null!;
    int count;
    float shownSeconds;

    protected override void OnWake()
    {
        // TryAdd keeps the first piece found for a slot and ignores later ones.
        foreach (var piece in data.Equipments)
            worn.TryAdd(piece.SlotID, piece);
        World.Stage = new();
        World.Stage.SetUp(FighterStudio.Instance.Arenas.Build("Zevozur", FighterStudio.Instance.Quality));
        (World.Stage.Camera.Position, World.Stage.Camera.Target, World.Stage.Camera.FieldOfView) = (new(0, 1.2f, 5), new(0, 1, 0), 28);
        avatar = Object.Add<Avatar>();
        avatar.Placement.LocalEuler = new(0, -30, 0);
        avatar.Face.StartIdle();
        Dress();
    }

    protected override void OnFrame()
    {
        // A piece is shown for its whole time, however long it took to make.
        if (!World.IsComplete || !avatar.IsReady)
            shownSeconds = 0;
        if ((shownSeconds += Clock.Delta) < SecondsPerPiece)
            return;
        shownSeconds = 0;
        var pieces = data.Equipments.ToArray();
        // Steps of 7 mix the slots and still reach every piece as long as their number is no
        // multiple of 7: with 10 pieces the order is 0, 7, 4, 1, 8, 5, 2, 9, 6, 3.
        var next = pieces[count++ * 7 % pieces.Length];
        worn[next.SlotID] = next;
        Dress();
    }

    void Dress() => avatar.Wear(AvatarLook.Create(data, user, Gender.Female, worn.Values, FighterStudio.Instance.Wardrobe));
}
