using System.Xml.Linq;

namespace Quenvar.Lirra.MainMenu;

/// <summary>
/// Opens a feature from the main menu. The feature derives a class with the name of its place in "MainMenuDialog.xml"; places
/// without a class are hidden.
/// </summary>
public abstract class MenuButton : Component
{
    static readonly Lazy<Dictionary<string, Type>> types = new(() => typeof(MenuButton).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(MenuButton)) && !type.IsAbstract).ToDictionary(type => type.Name));

    protected Button Button => Get<Button>()!;

    /// <summary>The player sees the button now.</summary>
    public virtual bool IsAvailable => true;

    /// <summary>The number on the button's badge.</summary>
    public virtual int GetNotificationCount() => 0;

    protected abstract void OnClicked();

    /// <summary>Runs when the menu becomes active or the player's records change. A button follows other signals itself.</summary>
    public virtual void Refresh()
    {
        Visible = IsAvailable;
        Object.GetInChildren<Badge>(includeInactive: true)?.Count = GetNotificationCount();
    }

    /// <summary>Finds button classes without a place in any layout: a misspelt name would only hide the button.</summary>
    public static IEnumerable<string> Findings(string contentFolder)
    {
        var places = Directory.GetFiles(Path.Combine(contentFolder, "ui"), "*.xml", SearchOption.AllDirectories)
            .SelectMany(file => XDocument.Load(file).Descendants().Attributes("name")).Select(name => name.Value);
        return types.Value.Keys.Except(places).Except(Campaign.ModeSelect.Members!.Select(mode => mode.MenuButton.Name))
            .Select(name => $"No layout has a place for the menu button {name}.");
    }

    internal static IEnumerable<Button> Places(SceneObject menu) =>
        menu.GetAllInChildren<Button>(includeInactive: true).Where(button => button.Name.EndsWith("Button", StringComparison.Ordinal));

    /// <summary>Adds its button class to each place below an object, and hides places without one.</summary>
    internal static MenuButton[] FillPlaces(SceneObject menu)
    {
        List<MenuButton> found = [];
        foreach (var place in Places(menu))
            if (types.Value.TryGetValue(place.Name, out var type))
                found.Add((MenuButton)place.Object.Add(type));
            else
                place.Visible = false;
        return [.. found];
    }

    protected override void OnWake() => Button.Clicked += OnClicked;
}
