namespace Quenvar.Lirra.BattleUI;

/// <summary>One suggestion of the <see cref="GetStrongerDialog"/>.</summary>
public sealed class GetStrongerUIElement : Component
{
    [Element] RemoteSprite remoteSprite = null!;
    [Element] Label header = null!;
    [Element] Label description = null!;
    [Element] Button button = null!;

    public void Init(GetStrongerConfig config, Action<GetStrongerConfig> chosen)
    {
        remoteSprite.SetSpriteURL(config.BannerURLs.For(LocalizationManager.Instance.CurrentLanguageCode));
        header.Text = config.HeaderLocalizationKey.Get();
        description.Text = config.DescriptionLocalizationKey.Get();
        button.Text = config.ButtonTextLocalizationKey.Get();
        button.Clicked += () => chosen(config);
    }
}
