using Quenvar.Social;

namespace Quenvar.Lirra.Widgets;

/// <summary>The accounts with which somebody can sign in here.</summary>
public sealed class LoginButtonsContainer : Component
{
    [Element] Button socialnetLoginButton = null!;
    [Element] Button accountLoginButton = null!;

    public event Action<PlatformType>? Chosen;

    public IReadOnlyDictionary<PlatformType, Button> LoginButtonsLookup { get; private set; } = null!;

    protected override void OnWake()
    {
        LoginButtonsLookup = new Dictionary<PlatformType, Button>
        {
            [PlatformType.Socialnet] = socialnetLoginButton,
            [PlatformType.AccountSignIn] = accountLoginButton,
        };
        foreach (var (platform, button) in LoginButtonsLookup)
            button.Clicked += () => Chosen?.Invoke(platform);
    }

    /// <summary>Locks the buttons while a sign-in runs.</summary>
    public void SetButtonsInteractableStatus(bool isInteractable)
    {
        foreach (var button in LoginButtonsLookup.Values)
            button.Interactable = isInteractable;
    }
}
