using Quenvar.Forge;
using Quenvar.Lirra.Effects;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The stage of character creation: a man and a woman, of whom the chosen one steps forward into the light while the other recedes.
/// </summary>
public sealed class CharacterSelectionAvatarRenderer : AvatarRenderer
{
    /// <summary>The rim brightness at the focus point, and the metres over which it fades: the figures start just outside them.</summary>
    const float FocusRim = .75f, RimReach = .65f;

    const float MoveDuration = .7f, FadedBrightness = .4f;

    // The man's positions; the woman's are mirrored.
    static readonly StagePoint origin = new(new(-.82f, 0, -.55f), -38), focusPoint = new(new(-.68f, 0, .1f), -46);
    static readonly StagePoint fadingPoint = new(new(-1.15f, 0, -1.7f), -34, FadedBrightness);

    static readonly StagePoint confirmationPoint = new(new(-.9f, 0, .4f), -20);
    static readonly CameraOrbit camera = new() { Pitch = -5, Distance = 4.4f, Height = 1.12f, FieldOfView = 26 };

    Character[] characters = [];
    StageEffects effects = null!;
    LiveEffect? selectionFx;
    Routine? moving;

    /// <summary>Dresses both figures in the active preset, without its weapon.</summary>
    public void Init()
    {
        camera.Apply(Stage.Camera);
        effects = new(Stage, FighterStudio.Instance.Effects);
        effects.Keep("motes", default);
        characters = [new(GetAvatar(Gender.Male), Gender.Male), new(GetAvatar(Gender.Female), Gender.Female)];
        foreach (var character in characters)
        {
            character.Avatar.ShowsWeapon = false;
            character.Avatar.Wear(GetLook(character.Gender, WeaponType.LongSword));
            character.Play("Idle");
            character.Place(character.Target = character.MirrorForGender(origin));
        }
    }

    /// <summary>Starts to build the first figures and the backdrop.</summary>
    public static Task[] Prepare()
    {
        BlurredPlaces.Instance.Find(CurrentPlayer.Data.GetMenuBackground()!.MainMenuSpriteName);
        return [MakeFigure(Gender.Male, WeaponType.LongSword), MakeFigure(Gender.Female, WeaponType.LongSword)];
    }

    /// <param name="playAnimation">False for a figure that comes back from the choice of weapon.</param>
    public void MoveAvatarToFocusPoint(string gender, bool playAnimation)
    {
        foreach (var character in characters)
        {
            var wasChosen = character.Target == character.MirrorForGender(focusPoint);
            character.Avatar.Visible = true;
            character.Avatar.ShowsWeapon = false;
            character.Target = character.MirrorForGender(character.Gender == gender ? focusPoint : fadingPoint);
            character.Play(character.Gender == gender ? "Select_loop" : "Idle");
            if (character.Gender == gender && playAnimation)
                character.Play("Select_start");
            else if (character.Gender != gender && wasChosen)
                character.Avatar.Play(character.IsMale ? "RestMale" : "RestFemale");
        }
        StartMoving();
    }

    /// <summary>Moves the chosen figure on and hides the other.</summary>
    public void MoveAvatarToConfirmationPoint(string gender)
    {
        foreach (var character in characters)
            character.Avatar.Visible = character.Gender == gender;
        Find(gender).Target = confirmationPoint;
        StartMoving();
    }

    /// <summary>Activates the weapon's preset, and shows the figure with that weapon.</summary>
    public void UpdateWeapon(WeaponType weapon, string gender)
    {
        var presets = CurrentPlayer.PresetManager;
        presets.SetActivePreset(presets.GetActiveSequenceByWeaponType(weapon).ID);
        var character = Find(gender);
        character.Avatar.Wear(GetLook(gender, weapon));
        character.Avatar.ShowsWeapon = true;
        character.Avatar.Play(AnimationState.Idle);
        character.Play(weapon == WeaponType.LongSword ? "Select_LS" : weapon == WeaponType.SwordAndShield ? "Select_SAS" : "Select_GW");
    }

    /// <summary>From 0 to 1: how much of the focus light is on a figure.</summary>
    public float GetFocus(string gender) => Find(gender) is { Avatar.Visible: true } character ? character.Rim / FocusRim : 0;

    /// <summary>Where a figure stands, in canvas units from the middle of the stage.</summary>
    public float GetScreenX(string gender) =>
        (Stage.Camera.ToPicture(Find(gender).Now.Position, Rect.Width / Rect.Height).X - .5f) * Rect.Width;

    protected override void OnStart() => StartRoutine(MakeOtherFigures());

    protected override void OnLateFrame()
    {
        effects?.Advance(Clock.Delta);
        foreach (var character in characters)
        {
            character.Avatar.Fighter?.Model.RimBrightness = character.Rim;
            character.Avatar.Fighter?.Model.Brightness = character.Now.Brightness;
        }
    }

    /// <summary>
    /// Builds the figures with the other weapons while the player chooses a body, so that each shows at once. One after the other,
    /// as building takes many processors and much memory.
    /// </summary>
    static IEnumerator MakeOtherFigures()
    {
        foreach (var weapon in new[] { WeaponType.SwordAndShield, WeaponType.GreatWeapon })
        {
            foreach (var gender in new[] { Gender.Male, Gender.Female })
            {
                var making = MakeFigure(gender, weapon);
                yield return Wait.Until(() => making.IsCompleted);
            }
        }
    }

    static Task MakeFigure(string gender, WeaponType weapon) => FighterStudio.Instance.Make(GetLook(gender, weapon), isCloseUp: true);

    static Look GetLook(string gender, WeaponType weapon)
    {
        var player = CurrentPlayer.Player;
        var equipments = player.PresetManager.GetActiveSequenceByWeaponType(weapon).Equipments.Select(equipment => equipment.GetGameData());
        var skinned = AvatarLook.GetSkinnedEquipments(equipments, player.EquipmentSkinManager.GetPreset(weapon).GetSkins());
        // Without the helmet: the first choice is a person.
        var look = AvatarLook.Create(GameData.Current, player.Profile, gender, skinned, FighterStudio.Instance.Wardrobe);
        return look with { Helmet = new() };
    }

    Character Find(string gender) => characters.First(character => character.Gender == gender);

    void StartMoving()
    {
        moving?.Stop();
        selectionFx?.End();
        moving = StartRoutine(Move());
    }

    IEnumerator Move()
    {
        StagePoint[] starts = [.. characters.Select(character => character.Now)];
        yield return this.Tween(MoveDuration, Ease.InOutSine, part =>
        {
            foreach (var (character, start) in characters.Zip(starts))
                character.Place(start.Towards(character.Target, part));
        }, inGameTime: true);

        if (Array.Find(characters, character => character.Target == character.MirrorForGender(focusPoint)) is { } chosen)
            selectionFx = effects.Keep("chosen", chosen.Target.Position);
    }

    /// <param name="Yaw">Degrees from looking to the right; -90 faces the camera.</param>
    sealed record StagePoint(Vector3 Position, float Yaw, float Brightness = 1)
    {
        public StagePoint Towards(StagePoint to, float part) =>
            new(Vector3.Lerp(Position, to.Position, part), float.Lerp(Yaw, to.Yaw, part), float.Lerp(Brightness, to.Brightness, part));
    }

    sealed class Character(Avatar avatar, string gender)
    {
        public Avatar Avatar => avatar;
        public string Gender => gender;
        public bool IsMale => gender == Data.Gender.Male;
        public StagePoint Now { get; private set; } = origin;
        public StagePoint Target { get; set; } = origin;
        public float Rim { get; private set; }

        /// <summary>Mirrors the man's position for the woman. Poses face the camera at a yaw of -65, which is the mirror line.</summary>
        public StagePoint MirrorForGender(StagePoint point) =>
            IsMale ? point : point with { Position = point.Position with { X = -point.Position.X }, Yaw = -130 - point.Yaw };

        public void Play(string clip) => avatar.Play($"{clip}_{(IsMale ? 'm' : 'f')}");

        public void Place(StagePoint point)
        {
            avatar.Placement.LocalEuler = new(0, point.Yaw, 0);
            // The animator needs the distance covered, so that the feet step instead of sliding.
            avatar.Animator?.Travel += Vector3.Dot(point.Position - Now.Position, avatar.Placement.Right);
            avatar.Placement.LocalPosition = (Now = point).Position;
            // On the way to the confirmation point a figure keeps its light.
            if (Target != confirmationPoint)
                Rim = FocusRim * Math.Max(0, 1 - Vector3.Distance(point.Position, MirrorForGender(focusPoint).Position) / RimReach);
        }
    }
}

/// <summary>The light behind one figure of the creation stage. It moves with the figure, and is as bright as its rim light.</summary>
public sealed class CharacterSelectionBackdrop : Component
{
    CharacterSelectionAvatarRenderer? stage;

    public string Gender { get; set; } = "";

    protected override void OnLateFrame()
    {
        stage ??= Object.Parent!.GetInChildren<CharacterSelectionAvatarRenderer>()!;
        Get<Graphic>()!.Alpha = stage.GetFocus(Gender);
        Rect.Shift = new(stage.GetScreenX(Gender), 0);
    }
}
