namespace Quenvar.Lirra.Showcase;

/// <summary>Every face of both bodies from near.</summary>
[GalleryEntry("faces")]
class FacesGallery : Component
{
    static readonly (string Skin, string Hair, string Eyes)[] colors =
        [("E0A37E", "6A3E24", "3E6A8C"), ("F0C8A4", "D8B060", "4A7A44"), ("B87C54", "B0401C", "6A4424"), ("885436", "2A2428", "8A6A30")];

    protected override void OnWake()
    {
        Object.Add<Canvas>();
        Object.Add<Panel>().Style = "screen";
        var sheet = Object.Create("Sheet");
        var grid = sheet.Add<Grid>();
        (grid.Cell, grid.Spacing, grid.Padding) = (new(470, 530), 4, new(8, 8));
        for (var i = 0; i < 8; i++)
        {
            var renderer = sheet.Create($"Face {i}").Add<AvatarRenderer>();
            var (skin, hair, eyes) = colors[i % 4];
            Show(renderer, new() { Body = i < 4 ? "male" : "female", Face = i % 4 + 1, Skin = skin, Hair = hair, Eyes = eyes }, i);
            renderer.Avatar.Placement.LocalEuler = new(0, -40 - 15 * (i % 4), 0);
            renderer.Avatar.Dressed += () => Aim(renderer);
        }
    }

    protected virtual void Show(AvatarRenderer renderer, Look look, int number) => renderer.Show(look);

    static void Aim(AvatarRenderer renderer)
    {
        var camera = renderer.Stage.Camera;
        var head = Vector3.Transform(renderer.Avatar.Animator!.Body[Bone.Head], renderer.Avatar.Placement.World);
        camera.Target = head + .11f * Vector3.UnitY;
        (camera.Position, camera.FieldOfView) = (camera.Target + new Vector3(0, 0, 2.4f), 11);
    }
}

/// <summary>
/// The seven expressions and a face at rest. A click on an expression adds it to that face, or takes it away again; a click on the face
/// starts or stops its blinking.
/// </summary>
[GalleryEntry("expressions")]
sealed class ExpressionsGallery : FacesGallery
{
    FaceController mixed = null!;

    protected override void Show(AvatarRenderer renderer, Look look, int number)
    {
        base.Show(renderer, look, number);
        var (face, expression) = (renderer.Avatar.Face, (FaceExpression)number);
        face.StopIdle();
        if (!Enum.IsDefined(expression))
        {
            mixed = face;
            renderer.AvatarClicked += () =>
            {
                if (face.IsBlinking)
                    face.StopBlinking();
                else
                    face.StartBlinking();
            };
            return;
        }
        face.SetExpression(expression);
        renderer.AvatarClicked += () =>
        {
            if (mixed[expression] > 0)
                mixed.ResetExpression(expression);
            else
                mixed.AddExpression(expression);
        };
    }
}
